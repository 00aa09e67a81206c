/*
 * Pins the layout of the parameter stores: how many slots each has per kind, and the numbers of a
 * few named ones. One template does the comparing, and the single test calls it once per store
 * with the expected figures. No model is calculated and no coefficient file is needed, since the
 * figures come from the enums and name lookups of the parameter classes. Adding, removing or
 * moving a slot makes the matching row fail, and the row has to be changed together with the
 * class.
 */
#include <gtest/gtest.h>

#include <map>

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
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"

// How many int, float and text slots a store has, and where some of them stand.
template <typename Params>
void expectSlots(std::array<unsigned, 3> counts, std::map<std::string, unsigned> const& slots) {
    // The end marker of each enum serves as the count, because numbering starts at 0. The order is
    // int, float, text, and a row has to follow it. The extra parentheses keep the macro from
    // splitting its argument at the commas inside the braces.
    EXPECT_EQ(counts, (std::array<unsigned, 3>{Params::LastInt, Params::LastFloat, Params::LastString}));
    // The lookup takes a name without its kind and returns the number within that kind. The class
    // name goes into the message because many stores share slot names. These are EXPECT checks, so
    // one wrong row does not hide those after it.
    for (auto const& [name, slot] : slots)
        EXPECT_EQ(Params::string_to_enum(name), slot) << Params().className() << name;
}

// The parameter class appears in no function argument, so it cannot be deduced and each call has
// to name it.
TEST(Stores, HaveTheirSlots) {
    // The counts tell which kind a large number belongs to. KVPHY_DIVIDE at 47 can only be one of
    // the 51 int slots, as there are just 22 float and 8 text slots.
    expectSlots<QELMKelvraClockParams>({51, 22, 8}, {{"JRAMS_USING_CLK", 16}, {"KVPHY_DIVIDE", 47}, {"SITES", 17}});
    expectSlots<QELMKelvraClkDistParams>({20, 28, 7}, {{"VR_MDLX_COUNT", 14}, {"HR_CUR", 14}, {"VR_MDLX_CUR", 24}});
    expectSlots<QELMKelvraLxeClkParams>({11, 25, 6}, {{"NUM_SRL_SLICES", 5}, {"VCCINT", 8}, {"SRL_CLK_CAP_FREQ", 23}});
    expectSlots<QELMKelvraZcmParams>({15, 36, 7}, {{"M_COUNTER", 9}, {"FVCO", 18}, {"VCCRAM_VCO_CURRENT", 34}});
    expectSlots<QELMKelvraDpllParams>({12, 35, 6}, {{"M_COUNTER", 6}, {"FVCO", 16}, {"VCC_AUX_VCO_CURRENT", 33}});
    expectSlots<QELMKelvraKpllParams>({13, 32, 6}, {{"KVPHY_DIVIDE", 7}, {"FVCO", 15}, {"KVPHY_CLOCK", 30}});
    // Numbers near the end of a range guard the most: WRITE_RATE_B at 69 of 71 moves whenever a
    // float slot is put in anywhere before it.
    expectSlots<QELMKelvraBramParams>({14, 71, 9}, {{"MOD", 11}, {"READ_RATE_A", 54}, {"WRITE_RATE_B", 69}});
    expectSlots<QELMKelvraJramParams>({17, 49, 13}, {{"NUM_JRAMS", 9}, {"VCCINT_PWR_N_JRAMS", 16}, {"TR_STDBY", 45}});
    expectSlots<QELMKelvraLxeLogicParams>({10, 83, 8},
                                          {{"VCCINT", 18}, {"A6_PIN_COMPONENT", 56}, {"REG_CAP_FREQ", 78}});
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
    // CURRENT and DATA_TAG both stand at 7 without a clash, since each kind is numbered
    // separately. The store has only 6 int slots, so one is a float and the other a text.
    expectSlots<QELMKelvraPciebParams>({6, 9, 9}, {{"POWER", 4}, {"CURRENT", 7}, {"DATA_TAG", 7}});
    expectSlots<QELMKelvraPcieb5Params>({6, 9, 9}, {{"VCCINT", 1}, {"LINK_SPEED", 1}, {"LINK_WIDTH", 2}});
    expectSlots<QELMKelvraQfecParams>({6, 10, 7}, {{"DATARATE", 1}, {"POWER", 5}, {"CURRENT_FROM_SPEC", 8}});
    expectSlots<QELMKelvraQxmParams>({17, 20, 14}, {{"TOP_FREQ", 15}, {"TOP_DYNAMIC_POWER", 18}, {"CONFIG_TAG", 9}});
    expectSlots<QELMKelvraQxm5Params>({14, 21, 14}, {{"CMN_CLK_FREQ", 3}, {"VCC_QXM5", 2}, {"A1_QXM5_MODES", 10}});
    expectSlots<QELMKelvraTqaParams>({12, 63, 15}, {{"NUM_TQAQUADS", 10}, {"TX_VCO_RPLL", 61}, {"TX_DATA_MODE", 9}});
    // A name that the store does not have yields ~0u, the largest unsigned number, which no slot
    // can reach. NUM_TQAQUADS is slot 10 of the TQA store above and must stay unknown here,
    // although the two stores are alike in many ways.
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
    // The same name may stand elsewhere in another store: PREADD_TR is 221 here but 196 in the
    // Int8 store. A number is therefore valid only with the class it came from.
    expectSlots<QELMKelvraDspFp32Params>({7, 224, 13}, {{"FP32_B16_MULT_AGGREGATED_TR", 95}, {"PREADD_TR", 221}});
    expectSlots<QELMKelvraDspConfigParams>({6, 6, 8}, {{"DSP_MODE", 1}, {"DSP_MODE_USED", 4}});
    expectSlots<QELMKelvraDspActivityParams>({6, 11, 17}, {{"OUTPUT_TOGGLE_RATE", 7}, {"DSP_USAGE", 12}});
    expectSlots<QELMKelvraJxiClkParams>({9, 14, 6}, {{"NON_LXE_SITE_FANOUT", 1}, {"JXI_CLOCK_POWER", 7}});
    expectSlots<QELMKelvraJxiImuxParams>({7, 10, 7}, {{"NUM_IMUX", 1}, {"ONE_IMUX_CURRENT", 8}, {"MODE", 1}});
    // With 931 float slots, the names are spread over the range so that a failure narrows down the
    // place of a change. A slot put in at 100, for example, would leave the entries at 12, 38 and
    // 47 alone and move those from 179 on by one. The last entry, 929, also catches changes close
    // to the end.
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
    // Spread in the same way over 313 float slots, from 11 to 311. An exchange of two neighbours
    // that are not listed keeps the count and all these numbers, so it goes unnoticed.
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
}
