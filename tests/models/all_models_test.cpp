/*
 * Checks the power models in two ways: that each parameter store keeps its layout of slots, and
 * that the models give plausible results with the sample coefficient files. The layout test needs
 * no model. The others run in a fixture that captures standard output and fails if anything was
 * printed, so a lookup that reports an absent coefficient fails the test even when the power is
 * within bounds. Most cases are lines of text for checkModel, with inputs to the left of an arrow
 * and expected outputs to the right. Models and data are global objects, while the inputs live in
 * stores.
 */
#include <map>
#include <set>

#include "models/catalogue/parts.h"
#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/jxi_clk.h"
#include "models/clocking/jxi_imux.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/dsp/activity.h"
#include "models/dsp/config.h"
#include "models/dsp/slice.h"
#include "models/fabric/bram.h"
#include "models/fabric/jram.h"
#include "models/fabric/krm.h"
#include "models/fabric/lxe_logic.h"
#include "models/fabric/signal.h"
#include "models/hardip/ilkn.h"
#include "models/hardip/kxmac.h"
#include "models/hardip/lxmac.h"
#include "models/hardip/pcie.h"
#include "models/hardip/qfec.h"
#include "models/hardip/qsc.h"
#include "models/hardip/qxm.h"
#include "models/hardip/qxm5.h"
#include "models/io/dnio.h"
#include "models/io/iologic.h"
#include "models/io/kphy.h"
#include "models/io/kpio.h"
#include "models/io/kpipe.h"
#include "models/noc/ddrmc.h"
#include "models/noc/noc.h"
#include "models/noc/vxl.h"
#include "models/ps/pspll.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"
#include "models/ps/sysmon.h"
#include "models/static/static.h"
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"
#include "tests/support/model_cases.h"

using namespace qelm;

// How many int, float and text slots a store has, and where some of them stand.
template <typename Params>
void expectSlots(std::array<unsigned, 3> counts, std::map<std::string, unsigned> const& slots) {
    // The Last enumerators close the int, float and text slots, so they serve as the counts. A
    // slot added at the very end shows up here, where no named slot would move.
    EXPECT_EQ(counts, (std::array<unsigned, 3>{Params::LastInt, Params::LastFloat, Params::LastString}));
    for (auto const& [name, slot] : slots)
        EXPECT_EQ(Params::string_to_enum(name), slot) << Params().className() << name;
}

// A slot that is inserted or removed shifts the numbers after it, which the names sampled below
// reveal. The three kinds are numbered separately, so an int and a text slot can share a number.
// Whoever changes a store on purpose has to update its counts and the names behind the change.
TEST(Stores, HaveTheirSlots) {
    expectSlots<QELMKelvraClockParams>({51, 22, 8}, {{"JRAMS_USING_CLK", 16}, {"KVPHY_DIVIDE", 47}, {"SITES", 17}});
    expectSlots<QELMKelvraClkDistParams>({20, 28, 7}, {{"VR_MDLX_COUNT", 14}, {"HR_CUR", 14}, {"VR_MDLX_CUR", 24}});
    expectSlots<QELMKelvraLxeClkParams>({11, 25, 6}, {{"NUM_SRL_SLICES", 5}, {"VCCINT", 8}, {"SRL_CLK_CAP_FREQ", 23}});
    expectSlots<QELMKelvraZcmParams>({15, 36, 7}, {{"M_COUNTER", 9}, {"FVCO", 18}, {"VCCRAM_VCO_CURRENT", 34}});
    expectSlots<QELMKelvraDpllParams>({12, 35, 6}, {{"M_COUNTER", 6}, {"FVCO", 16}, {"VCC_AUX_VCO_CURRENT", 33}});
    expectSlots<QELMKelvraKpllParams>({13, 32, 6}, {{"KVPHY_DIVIDE", 7}, {"FVCO", 15}, {"KVPHY_CLOCK", 30}});
    expectSlots<QELMKelvraBramParams>({14, 71, 9}, {{"MOD", 11}, {"READ_RATE_A", 54}, {"WRITE_RATE_B", 69}});
    expectSlots<QELMKelvraJramParams>({17, 49, 13}, {{"NUM_JRAMS", 9}, {"VCCINT_PWR_N_JRAMS", 16}, {"TR_STDBY", 45}});
    expectSlots<QELMKelvraLxeLogicParams>({10, 83, 8},
                                          {{"VCCINT", 18}, {"A6_PIN_COMPONENT", 56}, {"REG_CAP_FREQ", 78}});
    // SIGNAL_COUNT and DRIVER_TYPE both stand at 1 without a clash, since one is an int slot and
    // the other a text slot.
    expectSlots<QELMKelvraSignalParams>({7, 13, 7}, {{"SIGNAL_COUNT", 1}, {"SIGNAL_POWER", 7}, {"DRIVER_TYPE", 1}});
    expectSlots<QELMKelvraKrmParams>(
        {21, 42, 6}, {{"MEM_FREQ", 1}, {"PS_INTERFACE_USER_BANDWIDTH", 15}, {"KRM_TOP_STATIC_POWER", 26}});
    expectSlots<QELMKelvraNocParams>({18, 18, 9}, {{"NUM_SWITCHES", 6}, {"RAW_BW", 16}, {"INT_DEVICE_NAME", 7}});
    expectSlots<QELMKelvraDdrmcParams>({9, 16, 13},
                                       {{"TOTAL_DATA_WIDTH", 7}, {"VCCSOC_POWER", 8}, {"DDRMC_CONFIG_STR", 10}});
    expectSlots<QELMKelvraVxlParams>({14, 33, 8},
                                     {{"PL_STREAMS", 12}, {"VOLTAGE_SCALING", 17}, {"VXL_TILE_POWER", 31}});
    expectSlots<QELMKelvraQscParams>({7, 9, 7}, {{"NUM_QSC", 1}, {"VCCINT_POWER_CALC", 7}, {"MODE", 1}});
    expectSlots<QELMKelvraKxmacParams>({7, 9, 9}, {{"NUM_KXMAC", 1}, {"VCCINT_POWER", 4}, {"MODE_KEYSTR", 7}});
    expectSlots<QELMKelvraIlknParams>({7, 9, 9}, {{"NUM_ILKN", 1}, {"VCCINT_POWER_CALC", 7}, {"MODE", 2}});
    expectSlots<QELMKelvraLxmacParams>({6, 8, 12}, {{"POWER", 4}, {"TRANSCODE_BYPASS", 4}, {"INVALID_CONFIG", 9}});
    expectSlots<QELMKelvraPciebParams>({6, 9, 9}, {{"POWER", 4}, {"CURRENT", 7}, {"DATA_TAG", 7}});
    expectSlots<QELMKelvraPcieb5Params>({6, 9, 9}, {{"VCCINT", 1}, {"LINK_SPEED", 1}, {"LINK_WIDTH", 2}});
    expectSlots<QELMKelvraQfecParams>({6, 10, 7}, {{"DATARATE", 1}, {"POWER", 5}, {"CURRENT_FROM_SPEC", 8}});
    expectSlots<QELMKelvraQxmParams>({17, 20, 14}, {{"TOP_FREQ", 15}, {"TOP_DYNAMIC_POWER", 18}, {"CONFIG_TAG", 9}});
    expectSlots<QELMKelvraQxm5Params>({14, 21, 14}, {{"CMN_CLK_FREQ", 3}, {"VCC_QXM5", 2}, {"A1_QXM5_MODES", 10}});
    expectSlots<QELMKelvraTqaParams>({12, 63, 15}, {{"NUM_TQAQUADS", 10}, {"TX_VCO_RPLL", 61}, {"TX_DATA_MODE", 9}});
    // The value ~0u is what string_to_enum gives for a name that the store lacks: this store has
    // no NUM_TQAQUADS, while the store in the line above has it at slot 10.
    expectSlots<QELMKelvraTqbParams>({14, 63, 15}, {{"NUM_TQAQUADS", ~0u}, {"NUM_OF_LCPLL_USED", 12}, {"VCCINT", 6}});
    expectSlots<QELMKelvraTqcParams>({18, 77, 10}, {{"SPEEDGRADE", 4}, {"TOTAL_POWER", 22}, {"QPLL_RX", 57}});
    expectSlots<QELMKelvraSmxParams>({33, 102, 20},
                                     {{"SMX_USB0_OUTPUTS", 27}, {"VCC_FIO_POWER", 72}, {"SMX_USB0_USAGE", 14}});
    expectSlots<QELMKelvraPssParams>({41, 101, 9}, {{"GEM0_BIDIS", 31}, {"VCCPSLP", 36}, {"LP_INTECONNECT_POWER", 73}});
    expectSlots<QELMKelvraPspllParams>({10, 20, 6},
                                       {{"CLKOUT_DIVIDE", 8}, {"VCCINT_CURRENT", 4}, {"VCC_AUX_VCO_CURRENT", 18}});
    expectSlots<QELMKelvraSysmonParams>({10, 28, 8}, {{"NUM_SLICES", 8}, {"VCCSOC", 7}, {"VCCSOC_SCALING", 24}});
    expectSlots<QELMKelvraDspInt24Params>({7, 219, 15}, {{"INT24_PREADD_MULT_ALU_NOMREG_OPTINV_TR", 177},
                                                         {"PREADD_DYNAMIC_CURRENT", 212},
                                                         {"TOTAL_MEASURED_OFF_CURRENT", 217}});
    expectSlots<QELMKelvraDspInt8Params>({7, 201, 14}, {{"VCCINT", 10}, {"PREADD_TR", 196}, {"DSP_USAGE", 12}});
    expectSlots<QELMKelvraDspLegacyParams>({7, 228, 15}, {{"WIDEXOR_USED", 7}, {"WIDE_XOR_TR", 226}});
    expectSlots<QELMKelvraDspCplxParams>({7, 178, 14}, {{"CPLX_MULT_ALU_OPTINV_TR", 125}, {"C_DATA_CURRENT", 130}});
    expectSlots<QELMKelvraDspFp32Params>({7, 224, 13}, {{"FP32_B16_MULT_AGGREGATED_TR", 95}, {"PREADD_TR", 221}});
    expectSlots<QELMKelvraDspConfigParams>({6, 6, 8}, {{"DSP_MODE", 1}, {"DSP_MODE_USED", 4}});
    expectSlots<QELMKelvraDspActivityParams>({6, 11, 17}, {{"OUTPUT_TOGGLE_RATE", 7}, {"DSP_USAGE", 12}});
    expectSlots<QELMKelvraJxiClkParams>({9, 14, 6}, {{"NON_LXE_SITE_FANOUT", 1}, {"JXI_CLOCK_POWER", 7}});
    expectSlots<QELMKelvraJxiImuxParams>({7, 10, 7}, {{"NUM_IMUX", 1}, {"ONE_IMUX_CURRENT", 8}, {"MODE", 1}});
    // With 931 float slots, the names are spread over the whole range, from 12 to 929. The two
    // nearest to a shift on either side show roughly where the layout changed.
    expectSlots<QELMKelvraKpioParams>({6, 931, 11}, {{"VCC_IO", 12},
                                                     {"VCCO_POWER", 38},
                                                     {"IBUF_DIFF_HSTL_I_12_AC_VCCAUX_CURRENT", 47},
                                                     {"IBUF_ENABLE_FACTOR", 179},
                                                     {"IBUF_OFFCHIP_MULTIPLIER", 323},
                                                     {"IBUF_SSTL12_AC_VCCIO_CURRENT", 347},
                                                     {"OBUF_DIFF_POD12_DC_VCCO_PREDRV_CURRENT", 494},
                                                     {"OBUF_DIFF_POD12_OFFCHIP_POWER", 508},
                                                     {"OBUF_LVDS15_FIR_AC_VCCAUX_CURRENT", 742},
                                                     {"OBUF_OFFCHIP_MULTIPLIER", 838},
                                                     {"OBUF_POD12_AC_VCCO_CURRENT", 854},
                                                     {"OBUF_SSTL15_VOH80_VOL", 929}});
    expectSlots<QELMKelvraDnioParams>({6, 313, 10}, {{"VCCO", 11},
                                                     {"VCCO_POWER", 34},
                                                     {"IBUF_DIFF_HSTL_I_18_VOL", 52},
                                                     {"IBUF_ENABLE_FACTOR", 63},
                                                     {"IBUF_OFFCHIP_MULTIPLIER", 134},
                                                     {"OBUF_LVCMOS18_12_AC_VCCAUX_CURRENT", 181},
                                                     {"OBUF_SSTL18_I_VOL", 311}});
    expectSlots<QELMKelvraKpipeParams>({7, 8, 10}, {{"LINK_WIDTH", 1}, {"VCCINT", 1}, {"POWER_DATA_TAG", 8}});
    expectSlots<QELMKelvraIologicParams>({6, 10, 8}, {{"VCC_IO", 2}, {"VCC_IO_CURRENT", 8}, {"MODE", 1}});
    expectSlots<QELMKelvraKphyParams>({13, 31, 6},
                                      {{"NUM_RXTX_IOS", 1}, {"CLOCK_FREQ", 1}, {"TX_TRI_CURRENT_PER_IO", 29}});
    expectSlots<QELMKelvraPartsParams>({7, 6, 14}, {{"RESOURCE_COUNT", 3}, {"PACKAGE", 11}});
    // KPIOBANK_VCCO15_STATIC_CURRENT stands at 1498 of 1500 float slots, so it moves with nearly
    // any insertion into the floats, and the earlier names narrow down the place.
    expectSlots<QELMKelvraStaticParams>({74, 1500, 69}, {{"USED_ADC_CORE", 1},
                                                         {"KPIOBANK_ACTIVE_VCCO15_MULTIPLIER", 72},
                                                         {"JUNCTION_TEMPERATURE", 6},
                                                         {"VCCINT", 27},
                                                         {"VTTPSGTA_STATIC_CURRENT", 202},
                                                         {"KPIOBANK_VCCO15_STATIC_CURRENT", 1498},
                                                         {"SKU_NAME", 29}});
}

// The sample coefficient files have every key that the models read, and describe a plausible chip. Powers are in mW.
class SampleData : public testing::Test {
  protected:
    // Only one capture of standard output can be active at a time, so TearDown has to end the one
    // that SetUp begins. Googletest prints failures to standard output as well: an expectation
    // that fails in the body is captured, and its text then appears in the failure that TearDown
    // reports.
    void SetUp() override { testing::internal::CaptureStdout(); }
    void TearDown() override { EXPECT_EQ(testing::internal::GetCapturedStdout(), ""); }  // no absent coefficient
};

TEST_F(SampleData, Bram) {
    // A pair such as 2..6 gives the lower and upper bound of an output, and a single value is an
    // exact expectation. The bounds are wide on purpose of plausibility, so they do not pin down
    // the formula.
    checkModel(QELMKelvraBramModel::getGlobal(), R"(
        NUM_BRAMS=1 CASCADE_GROUP_SIZE=1 PORT_A_CLOCK=500 PORT_A_ENABLE_RATE=1 PORT_A_WRITE_ENABLE=0.5
        PORT_B_CLOCK=500 PORT_B_ENABLE_RATE=1 PORT_B_WRITE_ENABLE=0.5 -> VCCINT_POWER=2..6 VCCRAM_POWER=1..5
        NUM_BRAMS=5000 CASCADE_GROUP_SIZE=1 -> VCCINT_POWER=1000..5000 VCCRAM_POWER=500..4000
    )");
    // Each text begins with the value for MODE and may carry further settings behind it, because
    // it is pasted in right after "MODE=". Eleven of them with three write modes make 33 cases.
    for (std::string mode :
         {"BLKR18 PORT_A_BIT_WIDTH=18", "BLKR36 PORT_A_BIT_WIDTH=36",
          "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=36", "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=18",
          "BLKR18SDP PORT_A_BIT_WIDTH=18 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP_ECC", "BLKR36SDP_ECC_ENCODE_ONLY", "BLKR36SDP_ECC_DECODE_ONLY"}) {
        for (std::string write : {"READ_FIRST", "WRITE_FIRST", "NO_CHANGE"}) {
            // One band has to hold for all the modes, so it cannot tell them apart. What the loop
            // adds is that the coefficients of each combination get looked up, and an absent one
            // is caught by TearDown.
            checkModel(QELMKelvraBramModel::getGlobal(), "PORT_A_WRITE_MODE=" + write + " PORT_B_WRITE_MODE=" + write +
                                                             " MODE=" + mode + " -> VCCINT_POWER=10..100");
        }
    }
}

TEST_F(SampleData, Clocks) {
    // The expected 622 is exact and differs from the plain quotient, 10000 / 16 = 625, so the
    // model does more than divide.
    checkModel(QELMKelvraClockModel::getGlobal(), "FANOUT=10000 FANOUT_PER_SITE=16 -> NUM_FF_SLICES=622");
    // An arrow may open a line, in which case the inputs on the line above belong to it. The
    // second case uses the kinds of clock tracks that the first does not mention.
    checkModel(QELMKelvraClkDistModel::getGlobal(), R"(
        CLOCK_FREQ=300 HD_COUNT=1 LEAF_1_COUNT=2 -> CLK_NETWORK_VCCINT_PWR=0.1..5 CLK_NETWORK_VCCRAM_PWR=0.1..5
        HR_COUNT=1 VR_COUNT=1 VR_MDLX_COUNT=1 HD_HSR_COUNT=1 VD_COUNT=1 VD_L1_COUNT=1 VD_L2_COUNT=1 VD_MDLX_COUNT=1
        -> CLK_NETWORK_VCCRAM_PWR=1..10 CLK_BUF_VCCRAM_PWR=0.1..5
    )");
    // The 622 slices repeat the result of the clock model's case above. They are typed in by hand,
    // so a change there does not reach this case.
    checkModel(QELMKelvraLxeClkModel::getGlobal(), R"(
        CLOCK_FREQ=300 NUM_CLOCKED_SLICES=622 NUM_FF_SLICES=622 -> LXE_CLOCK_POWER=2..20
    )");
    // With nothing to the left of the arrow, a case sets no inputs of its own.
    checkModel(QELMKelvraZcmModel::getGlobal(), "-> VCCAUX_PWR=20..80 VCCRAM_PWR=10..60");
    checkModel(QELMKelvraDpllModel::getGlobal(), "-> VCCAUX_PWR=10..50 VCCINT_PWR=1..20 VCCRAM_PWR=1..20");
    checkModel(QELMKelvraKpllModel::getGlobal(), "-> VCCAUX_PWR=10..50 VCCINTIO_PWR=5..40");
    checkModel(QELMKelvraJxiClkModel::getGlobal(), "NON_LXE_SITE_FANOUT=1000 -> CLOCK_POWER=0.1..5");
    checkModel(QELMKelvraJxiImuxModel::getGlobal(), "NUM_IMUX=1000 -> IMUX_POWER=0.1..5");
}

TEST_F(SampleData, HardBlocks) {
    // The two bands overlap between 50 and 200, so these cases do not prove that Slow takes less
    // than Normal, only that it stays at or below 200.
    checkModel(QELMKelvraQscModel::getGlobal(), "MODE=Normal -> VCCINT_POWER=50..500");
    checkModel(QELMKelvraQscModel::getGlobal(), "MODE=Slow -> VCCINT_POWER=50..200");
    // The band for Power_gated ends at 50, below the lowest bound of any other mode, 100. It is
    // therefore the one mode here that is shown to differ clearly from the rest.
    checkModel(QELMKelvraKxmacModel::getGlobal(), R"(
        MODE=6x100GE           FEC=Enabled  -> VCCINT_POWER=1000..4000
        MODE=6x100GE           FEC=Disabled -> VCCINT_POWER=500..3000
        MODE=3x200GE           FEC=Enabled  -> VCCINT_POWER=1000..4000
        MODE=1x400G            FEC=Enabled  -> VCCINT_POWER=500..3000
        MODE=1x200G            FEC=Enabled  -> VCCINT_POWER=300..2000
        MODE=1x100G            FEC=Enabled  -> VCCINT_POWER=100..1000
        MODE=1x100G            FEC=Disabled -> VCCINT_POWER=100..1000
        MODE=Transcoder_Bypass FEC=Enabled  -> VCCINT_POWER=500..3000
        MODE=Power_gated       FEC=Disabled -> VCCINT_POWER=1..50
    )");
    checkModel(QELMKelvraIlknModel::getGlobal(), R"(
        MODE=600G_ILKN                  FEC=Enabled  -> VCCINT_POWER=1000..4000
        MODE=600G_ILKN                  FEC=Disabled -> VCCINT_POWER=1000..3000
        MODE=300G_ILKN                  FEC=Enabled  -> VCCINT_POWER=500..2000
        MODE=300G_ILKN                  FEC=Disabled -> VCCINT_POWER=500..2000
        MODE=150G_ILKN                  FEC=Disabled -> VCCINT_POWER=200..1000
        MODE=FEC_ONLY_TRANSCODER_BYPASS FEC=Enabled  -> VCCINT_POWER=500..2000
    )");
    checkModel(QELMKelvraQfecModel::getGlobal(), R"(
        MODES=Turbo_LTE    DATARATE=2.67 -> POWER=200..2000
        MODES=LDPC_Decoder DATARATE=3.6  -> POWER=200..2000
    )");
    // Three rates, two activities and three settings of the error correction make 18 cases.
    // FEC_USED is named only in the last setting, together with TRANSCODE_BYPASS=NO.
    for (std::string rate : {"25GE", "50GE", "100GE"}) {
        for (std::string activity : {"TYPICAL", "HIGH"}) {
            for (std::string fec : {"TRANSCODE_BYPASS=YES", "TRANSCODE_BYPASS=NO", "TRANSCODE_BYPASS=NO FEC_USED=NO"}) {
                checkModel(QELMKelvraLxmacModel::getGlobal(),
                           "PORT_DATA_RATE=" + rate + " ACTIVITY=" + activity + " " + fec + " -> POWER=50..1000");
            }
        }
    }
}

TEST_F(SampleData, PcieBlocks) {
    for (std::string speed : {"GEN1", "GEN2", "GEN3", "GEN4", "GEN5"}) {
        for (std::string width : {"x1", "x2", "x4", "x8", "x16"}) {
            const std::string link = "LINK_SPEED=" + speed + " LINK_WIDTH=" + width + " -> POWER=10..2000";
            // The first model is asked only for links below GEN5 and narrower than x16, which
            // leaves 4 x 4 = 16 of the 25 combinations. The second gets all 25, with the same
            // bounds.
            if (speed != "GEN5" && width != "x16") checkModel(QELMKelvraPciebModel::getGlobal(), link);
            checkModel(QELMKelvraPcieb5Model::getGlobal(), link);
        }
    }
    for (std::string speed : {"GEN1", "GEN2", "GEN3", "GEN4", "ESM20G", "ESM25G"}) {
        for (std::string width : {"2", "4", "8", "16"}) {
            // Both ports get the same link, 24 combinations in all, yet their bands differ:
            // 500..4000 for A0 against 100..2000 for A1. The bounds should not be copied from one
            // port to the other.
            checkModel(QELMKelvraQxmModel::getGlobal(),
                       "LINK_SPEED_A0=" + speed + " LINK_WIDTH_A0=" + width + " LINK_SPEED_A1=" + speed +
                           " LINK_WIDTH_A1=" + width +
                           " -> VCCINT_POWER_A0=500..4000 VCCINT_POWER_A1=100..2000 VCCAUX_POWER=10..100");
        }
    }
    checkModel(QELMKelvraQxm5Model::getGlobal(), R"(
        VCC_QXM5=0.8 A1_MODES=NONE        -> DYNAMIC_PWR_VCC_QXM5=2000..5000 DYNAMIC_PWR_VCCAUX=10..50
        VCC_QXM5=0.8 A0_LINK_WIDTH=x16    -> DYNAMIC_PWR_VCC_QXM5=3000..8000
        VCC_QXM5=0.8 A0_LINK_SPEED=ESM20G -> DYNAMIC_PWR_VCC_QXM5=2000..6000
    )");
}

TEST_F(SampleData, ProcessingSystem) {
    // Even with both clocks at 0 the total must stay at 20 or more, so the model has to count
    // power that does not depend on these two frequencies.
    checkModel(QELMKelvraSmxModel::getGlobal(), R"(
        -> TOTAL_DYNAMIC_POWER=50..500 SMX_AMS_SYSMON_DYNAMIC_POWER=2..20
        IOU_CLOCK_FREQ=0 INTERCONNECT_CLOCK_FREQ=0 -> TOTAL_DYNAMIC_POWER=20..200
    )");
    // The MIO power is bounded at two voltages, 1.8 and 2.5, and the higher one gets the higher
    // band. GEM0_LOAD=0 still leaves GEM0_POWER at 1 or more, so an idle block is not expected to
    // be free.
    checkModel(QELMKelvraPssModel::getGlobal(), R"(
        -> FPD_TOTAL_DYNAMIC_POWER=500..3000 LPD_TOTAL_DYNAMIC_POWER=200..1000
        LPD_MIO_GEM0_VOLTAGE=1.8 LPD_MIO_GEM1_VOLTAGE=1.8
        -> LPD_GEM0_DYNAMIC_MIO_POWER=5..50 LPD_GEM1_DYNAMIC_MIO_POWER=5..50
        GEM0_LOAD=0 LPD_MIO_GEM0_VOLTAGE=2.5 LPD_MIO_GEM1_VOLTAGE=2.5
        -> GEM0_POWER=1..20 LPD_GEM0_DYNAMIC_MIO_POWER=10..100 LPD_GEM1_DYNAMIC_MIO_POWER=10..100
    )");
    checkModel(QELMKelvraPspllModel::getGlobal(), "-> VCC_AUX_CURRENT=2..30 VCCINT_CURRENT=1..20");
    for (std::string device : {"K20", "K40", "K80"}) {
        checkModel(QELMKelvraSysmonModel::getGlobal(), "DEVICE=" + device + " -> TOTAL_STATIC_POWER=20..200");
    }
}

using DspFlags = std::map<std::string, std::string>;

// The power of 1000 slices. Each type of slice knows some of the flags.
template <typename Model, typename Params>
float dspPower(DspFlags const& flags) {
    // Starts from a new store on each call, so no flag is carried over from an earlier
    // combination.
    Params store;
    for (auto const& [name, value] : flags) {
        // string_to_string_enum gives LastString for an unknown name, which is no slot to write
        // to. Skipping it lets one set of flags serve all five stores. The cost is that a misspelt
        // flag is ignored without a message.
        if (const auto flag = Params::string_to_string_enum(name); flag != Params::LastString) store[flag] = value;
    }
    store[Params::NUM_DSP] = 1000;
    store[Params::CLOCK_FREQ] = 500;
    // One toggle rate for the whole slice replaces the need to supply rates for its separate
    // inputs, so the results depend on the flags alone.
    store[Params::USE_GLOBAL_TR] = "YES";
    store[Params::GLOBAL_TR] = 0.125f;
    return Model::getGlobal().value(Params::DYNAMIC_VCCINT_POWER, store);
}

TEST_F(SampleData, DspConfigurations) {
    // The keys must match, letter for letter, the type that the loop below puts together,
    // including the suffix for the previous generation. The function pointers give the five
    // template instances one common type.
    std::map<std::string, float (*)(DspFlags const&)> const models{
        {"INT24", dspPower<QELMKelvraDspInt24Model, QELMKelvraDspInt24Params>},
        {"INT24, previous generation", dspPower<QELMKelvraDspLegacyModel, QELMKelvraDspLegacyParams>},
        {"INT8", dspPower<QELMKelvraDspInt8Model, QELMKelvraDspInt8Params>},
        {"CINT18", dspPower<QELMKelvraDspCplxModel, QELMKelvraDspCplxParams>},
        {"FP32", dspPower<QELMKelvraDspFp32Model, QELMKelvraDspFp32Params>},
    };
    auto const& data = QELMKelvraDspConfigData::getGlobal();
    std::set<std::string> reached;
    for (std::string const& key : data.getCfgKeys({"DSP_CONFIG_MAP"})) {
        // The generation is told from the mapped name: if it contains "48" anywhere, the row goes
        // to the legacy model. An INT24 row then becomes "INT24, previous generation".
        const bool isPrevious = data.DspConfigMap(key).find("48") != std::string::npos;
        const std::string type = data.DspConfigData(key, "MODE") + (isPrevious ? ", previous generation" : "");
        reached.insert(type);
        // The three bits of the number stand for three independent settings. For example 5, binary
        // 101, gives MREG_USED=YES, ADREG_USED=NO and OPMODE_USAGE=DYNAMIC.
        for (unsigned choice = 0; choice < 8; ++choice) {  // a row may keep registers that are no longer offered
            const std::string mreg = choice & 1 ? "YES" : "NO";
            const std::string adreg = choice & 2 ? "YES" : "NO";
            // A type without a model makes at() throw, which ends the test as a failure instead of
            // leaving out the row. Bit 0 sets MREG_USED and FPMPIPEREG_USED alike.
            const float power = models.at(type)({
                {"MULT_USED", data.DspConfigData(key, "MULT")},
                {"MREG_USED", mreg},
                {"FPMPIPEREG_USED", mreg},
                {"PREADD_USED", data.DspConfigData(key, "PREADD")},
                {"ADREG_USED", adreg},
                {"B16_USED", data.DspConfigData(key, "FPB16")},
                {"ADD_USED", data.DspConfigData(key, "FP_ADD")},
                {"OPMODE_USAGE", choice & 4 ? "DYNAMIC" : "CONST"},
            });
            // For 1000 slices these bounds mean between 0.5 and 10 mW per slice. The message names
            // the row and the number of the combination.
            EXPECT_GT(power, 500) << key << " " << choice;
            EXPECT_LT(power, 10000) << key << " " << choice;
        }
    }
    // Each type in the set has passed at(), so it is a key of the models. Equal sizes then mean
    // that all five models were reached, and an empty list of configurations cannot pass.
    EXPECT_EQ(reached.size(), models.size());
}

TEST_F(SampleData, DspActivity) {
    checkModel(QELMKelvraDspActivityModel::getGlobal(), "-> OUTPUT_TOGGLE_RATE=0.1..0.5");
}

TEST_F(SampleData, Jram) {
    // The second case has 500 blocks in cascades of 4, which reaches the cascading that a single
    // block would not show. The last two differ in the sleep setting and in the width of port B.
    checkModel(QELMKelvraJramModel::getGlobal(), R"(
        ENABLE_RATE_A=1 ENABLE_RATE_B=1 MODE=JRAM288_with_ECC -> VCCINT_PWR_N_JRAMS=2..10 VCCRAM_PWR_N_JRAMS=1..10
        NUM_JRAMS=500 CASCADE_GROUP_SIZE=4 -> VCCINT_PWR_N_JRAMS=200..2000 VCCRAM_PWR_N_JRAMS=50..1000
        DATA_WIDTH_A=36 AUTO_SLEEP_ENABLED=YES -> VCCINT_PWR_N_JRAMS=1..10
        DATA_WIDTH_A=36 DATA_WIDTH_B=36 -> VCCINT_PWR_N_JRAMS=1..10
    )");
}

TEST_F(SampleData, Logic) {
    // The two models spell a register differently: REG_FF is an instance type here, while REG is
    // the driver type in the loop below. The lists cannot be merged.
    for (std::string type : {"LUT_LOGIC", "LUT_SRL", "LUT_DRAM", "REG_FF"}) {
        checkModel(QELMKelvraLxeLogicModel::getGlobal(),
                   "INSTANCE_COUNT=100000 INSTANCE_TYPE=" + type + " -> ZAM_LOGIC_POWER=10..200 LOGIC_POWER=10..200");
    }
    for (std::string type : {"LUT_LOGIC", "LUT_SRL", "LUT_DRAM", "REG", "OTHER"}) {
        checkModel(QELMKelvraSignalModel::getGlobal(),
                   "SIGNAL_COUNT=100000 DRIVER_TYPE=" + type + " -> SIGNAL_POWER=10..200");
    }
}

TEST_F(SampleData, Krm) {
    checkModel(QELMKelvraKrmModel::getGlobal(), "-> KRM_TOP_DYNAMIC_POWER=50..200 KRM_TOP_STATIC_POWER=10..50");
}

TEST_F(SampleData, Noc) {
    // The number of switches is a count and is therefore checked exactly, whereas the powers get
    // bands.
    checkModel(QELMKelvraNocModel::getGlobal(), R"(
        DATA_PATH=PS_TO_DDRC BANDWITH_READ=10000 BANDWITH_WRITE=10000 -> NUM_SWITCHES=4 VCC_SOC_PWR=50..300
        NUM_CLOCK_BUFFERS=20 -> NOC_CLK_PWR=50..500
    )");
    // one device goes by the same names in every file, and the tab offers what the imports write
    auto const& data = QELMKelvraNocData::getGlobal();
    // The devices come from the static data and are looked up in the data of the network. A name
    // spelt differently in the two files breaks the round trip from internal to external name and
    // back.
    for (std::string const& device : QELMKelvraStaticData::getGlobal().getCfgKeys({"INT_TO_EXT_DEV_MAP"})) {
        EXPECT_EQ(data.DeviceIntNames(QELMKelvraStaticData::getGlobal().IntToExtDevMap(device)), device);
        // The comparison is strict: a device must allow more clock buffers in total than the
        // figure for DDR alone.
        EXPECT_GT(data.ClockBufferMax(device), data.ClockBufferDdr(device));
        EXPECT_GT(data.DeviceData(device, "PS_TO_DDR", "AVG_SW"), 0);
    }
    // This list comes from the vector array's own data, since its devices need entries in both
    // files: clock buffers in one and a shim value in the other.
    for (std::string const& device : QELMKelvraVxlData::getGlobal().getCfgKeys({"VXL_STREAMS"})) {
        EXPECT_GT(data.DeviceData(device, "PS_TO_VEXEL", "AVG_CLK_BUFFERS"), 0);
        EXPECT_GT(QELMKelvraVxlData::getGlobal().ShimData(device, "SHIM_B"), 0);
    }
}

TEST_F(SampleData, MemoryControllers) {
    // As with the memory modes above, each text starts with a value, here for DDR_STANDARD, and
    // brings its own rate and width. Some add the channel count or turn ECC off, so that those
    // variants are looked up too.
    for (std::string memory : {"DDR4 DATA_RATE=3200 DATA_WIDTH=64", "DDR4 DATA_RATE=3200 DATA_WIDTH=32 NUM_CHANNELS=2",
                               "DDR4 DATA_RATE=3200 DATA_WIDTH=32 ECC_USAGE=NO", "LP4 DATA_RATE=4266 DATA_WIDTH=32",
                               "LP4 DATA_RATE=4266 DATA_WIDTH=16 ECC_USAGE=NO"}) {
        checkModel(QELMKelvraDdrmcModel::getGlobal(),
                   "READ_BAND_WIDTH=5000 WRITE_BAND_WIDTH=2000 DDR_STANDARD=" + memory + " -> VCCSOC_POWER=50..500");
    }
}

TEST_F(SampleData, VectorArray) {  // in W
    // The load is the same for all five kernels, so only what depends on KERNEL_TYPE changes from
    // one case to the next.
    for (std::string kernel : {"Int16", "Int8", "Complex", "Floating", "FFT"}) {
        checkModel(QELMKelvraVxlModel::getGlobal(), "VXL_CORES=400 CORE_LOAD=0.8 NUM_MEMORY_BANKS=3200 KERNEL_TYPE=" +
                                                        kernel + " MEMORY_READ_WRITE_RATE=0.2 -> TOTAL_POWER=10..40");
    }
}

// The standards of a bank's I/O list, each on a pin that a tab would fill from it.
template <typename Params, typename Data>
void checkIoList(QELMSheet<Params, Data> const& model, std::string const& supply, std::string const& preset) {
    // Params and Data are deduced from the model that is passed in, so the I/O list is sure to be
    // the one that belongs to this model.
    auto const& data = Data::getGlobal();
    std::set<std::string> names;
    for (std::string const& row : data.getCfgKeys({"IO_LIST"})) {
        const std::string input = data.getIoList(row, "IBUF_INT_NAME");
        const std::string output = data.getIoList(row, "OBUF_INT_NAME");
        // insert reports false in second when the name is already in the set, so two rows with the
        // same external name fail here.
        EXPECT_TRUE(names.insert(data.getIoList(row, "EXT_NAME")).second) << row;
        // The supply is taken from the input standard, which every row is expected to have. The
        // output standard is optional and must agree with it.
        const float voltage = data.getIbuf(input, "VCCO");
        const std::set<float> rails{3.3f, 2.5f, 1.8f, 1.5f, 1.35f, 1.2f, 1.1f, 1.0f};
        // The set compares floats exactly, so a voltage has to be one of these eight values and
        // not just close to one.
        EXPECT_TRUE(rails.contains(voltage)) << row;
        // Each standard is tried at its own supply voltage, since one fixed voltage would not suit
        // a list that may run from 1.0 to 3.3. The preset supplies what is common to all rows of
        // the bank.
        const std::string pin = supply + "=" + QELMHelperUtils::ToString(voltage) + " " + preset;
        // OFFCHIP_POWER may be negative, so its band is symmetric around 0, unlike the supply
        // powers, which must be above 0.
        checkModel(model, pin + " IO_DIRECTION=INPUT INPUT_IO_STANDARD=" + input +
                              " -> VCCAUX_POWER=0.01..5 VCCO_POWER=0.01..50 OFFCHIP_POWER=-20..20");
        // A row without an output standard is for inputs only. The checks of its name, voltage and
        // input power have already run by now.
        if (isUnset(output)) continue;
        EXPECT_EQ(data.getObuf(output, "VCCO"), voltage) << row;
        checkModel(model, pin + " IO_DIRECTION=OUTPUT OUTPUT_ENABLE=0.5 OUTPUT_IO_STANDARD=" + output +
                              " -> VCCAUX_POWER=0.1..2 VCCO_POWER=0.01..20 OFFCHIP_POWER=-20..20");
    }
    // Without this, an empty or truncated list would pass, because the loop would have little or
    // nothing to check.
    EXPECT_GE(names.size(), 20u);
}

TEST_F(SampleData, IoBanks) {
    // The two banks name their supplies differently, VCCO15 and VCC_IO here against VCCO and
    // VCCINT below, which is why the names are passed in as text.
    checkIoList(QELMKelvraKpioModel::getGlobal(), "VCCO15", "VCC_IO=0.8 DATA_RATE=Clock CLOCK_FREQ=200");
    checkIoList(QELMKelvraDnioModel::getGlobal(), "VCCO", "VCCINT=0.8 DATA_RATE=Clock CLOCK_FREQ=200");
}

TEST_F(SampleData, IoBlocks) {
    // INVALID_CONFIG is a text output. Checking it along with the power shows that the inputs left
    // unset form a valid configuration.
    checkModel(QELMKelvraKpipeModel::getGlobal(), "-> INVALID_CONFIG=NO VCCINT_POWER=50..100");
    checkModel(QELMKelvraIologicModel::getGlobal(), "MODE=IDDR -> VCC_IO_PWR=0.01..0.1");
    checkModel(QELMKelvraKphyModel::getGlobal(), "NUM_RX_IOS=6 -> RX_POWER=10..50");
}

TEST_F(SampleData, Transceivers) {
    // Two modulations, three power modes and three rates make 18 cases, each with the same rate in
    // both directions. The bands are shared, so they must be wide enough for 10 as well as 56.
    for (std::string modulation : {"PAM4", "NRZ"}) {
        for (std::string power : {"LR", "VSR", "XSR"}) {
            for (std::string rate : {"10", "25", "56"}) {
                checkModel(QELMKelvraTqcModel::getGlobal(),
                           "ACJTAG=ON MODULATION=" + modulation + " POWER_MODE=" + power + " RX_DATA_RATE=" + rate +
                               " TX_DATA_RATE=" + rate + " -> VCCINT_POWER=5..50 VCCINT_GT_POWER=10..200" +
                               " MTQCVCCAUX_POWER=5..20 MTQCAVCC_POWER=50..200 MTQCAVTT_POWER=50..200");
            }
        }
    }
    checkModel(QELMKelvraTqcModel::getGlobal(), "-> TOTAL_POWER=300..700");

    // Both models take this same text, so each has to know all of these names and stay within the
    // same bands. A change to a bound affects both.
    const std::string cases = R"(
        OOB=ON ACJTAG=ON EYESCAN=ON                -> VCCINT_POWER=2..20 MTQAVCCAUX_POWER=4..10 MTQAAVTT_POWER=30..100
        POWER_MODE=DFE OOB=ON ACJTAG=ON            -> MTQAAVCC_POWER=40..100 MTQAAVTT_POWER=40..100
        RX_CLOCK_SOURCE=RPLL TX_CLOCK_SOURCE=RPLL  -> PLL_MTQAAVCC_POWER=5..30 PLL_MTQAAVTT_POWER=5..20
        POWER_MODE=DFE RX_DATA_RATE=32 TX_DATA_RATE=32 -> TOTAL_POWER=150..400
    )";
    checkModel(QELMKelvraTqaModel::getGlobal(), cases);
    checkModel(QELMKelvraTqbModel::getGlobal(), cases);
}

// A key that the model spells in another way than the file would only be a block that leaks nothing.
TEST_F(SampleData, LeakageOfEveryBlock) {
    using P = QELMKelvraStaticParams;
    P store;
    // These two inputs together select the SKU that is checked below as "LPL". The choice matters,
    // because the test of the factors relies on none of them being 1 for this SKU.
    store[P::VOLTAGE_GRADE] = "LP";
    store[P::POWER_SCREEN] = "LOW_POWER";
    // calculate writes its results into the store that holds the inputs, so everything below is
    // read from there.
    QELMKelvraStaticModel::getGlobal().calculate(store);
    EXPECT_EQ(store[P::SKU_NAME], "LPL");  // where no factor is 1
    // FirstICFloat and LastICFloat only mark the range, so both ends are left out. A block added
    // between them is tested without any change here.
    for (unsigned i = P::FirstICFloat + 1; i < P::LastICFloat; ++i) {
        // The cast restores the enum type, which tells the store that a float slot is meant and
        // not an int or text slot with the same number.
        const auto slot = static_cast<P::FloatEnum>(i);
        const std::string name = P::enum_to_string(slot);
        if (name.starts_with("COMMON_")) continue;
        if (name.ends_with("_VT_LEAKAGE")) {
            EXPECT_GT(store[slot], 0) << name;
        } else if (name.ends_with("_VOLT_BINNING") || name.ends_with("_V_SCALING")) {
            // A factor of 1 would change nothing, so it could hide a key that was not found. Names
            // with none of the three endings are passed over.
            EXPECT_NE(store[slot], 1) << name;
        }
    }
    // These names end in _STATIC_CURRENT, which the loop does not look for, so the two
    // transceivers are checked by name.
    EXPECT_GT(store[P::TQA_VCCINT_STATIC_CURRENT], 0);
    EXPECT_GT(store[P::TQC_VCCINT_STATIC_CURRENT], 0);
}

TEST_F(SampleData, LargerAndHotterDevicesLeakMore) {
    // Each call fills a new store, so the runs differ only in device, process and temperature and
    // cannot affect one another.
    const auto total = [](char const* device, char const* process, float temperature) {
        using P = QELMKelvraStaticParams;
        P store;
        store[P::DEVICE_NAME] = device;
        store[P::PROCESS] = process;
        store[P::JUNCTION_TEMPERATURE] = temperature;
        QELMKelvraStaticModel::getGlobal().calculate(store);
        return store[P::TOTAL_STATIC_POWER];
    };
    // Also the lower bound for the first device. The list has to run from the smallest to the
    // largest, as each total must exceed the one before: 10 < KLAA1200 < KLAA2100 < KLAB3600 < 60.
    float smaller = 10;  // watts
    for (char const* device : {"KLAA1200", "KLAA2100", "KLAB3600"}) {
        const float hot = total(device, "MAX", 100);
        EXPECT_GT(hot, smaller) << device;
        EXPECT_LT(hot, 60) << device;
        // Cooling from 100 to 25 degrees must cut the total to less than a third. A device at 30 W
        // when hot, for instance, has to stay below 10 W.
        EXPECT_LT(total(device, "MAX", 25), hot / 3) << device;
        // Only the process differs from the hot case, so this shows that MAX is the higher
        // estimate at the same temperature.
        EXPECT_LT(total(device, "TYP", 100), hot) << device;
        smaller = hot;
    }
}
