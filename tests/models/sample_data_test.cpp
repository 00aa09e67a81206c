/*
 * Runs the clocking, memory and hard block models on the sample coefficient files and checks that
 * the powers fall into broad ranges. The ranges catch a wrong unit or a lost factor without fixing
 * exact numbers, so moderate changes to the sample data pass. The fixture also captures stdout
 * around each test, which turns any warning about an absent coefficient into a failure.
 */
#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/hardip/ilkn.h"
#include "models/hardip/kxmac.h"
#include "models/hardip/lxmac.h"
#include "models/hardip/pcie.h"
#include "models/hardip/qfec.h"
#include "models/hardip/qsc.h"
#include "models/hardip/qxm.h"
#include "models/hardip/qxm5.h"
#include "tests/support/model_cases.h"

// The sample coefficient files have every key that the models read, and describe a plausible chip. Powers are in mW.
class SampleData : public testing::Test {
  protected:
    // Each test gets its own capture, so a warning is charged to the test that caused it. Printing
    // to stdout inside a test would make it fail too.
    void SetUp() override { testing::internal::CaptureStdout(); }
    void TearDown() override { EXPECT_EQ(testing::internal::GetCapturedStdout(), ""); }  // no absent coefficient
};

TEST_F(SampleData, Bram) {
    // The second case uses 5000 blocks at the default port settings, so its range is not 5000
    // times the first one.
    checkModel(QELMKelvraBramModel::getGlobal(), R"(
        NUM_BRAMS=1 CASCADE_GROUP_SIZE=1 PORT_A_CLOCK=500 PORT_A_ENABLE_RATE=1 PORT_A_WRITE_ENABLE=0.5
        PORT_B_CLOCK=500 PORT_B_ENABLE_RATE=1 PORT_B_WRITE_ENABLE=0.5 -> VCCINT_POWER=2..6 VCCRAM_POWER=1..5
        NUM_BRAMS=5000 CASCADE_GROUP_SIZE=1 -> VCCINT_POWER=1000..5000 VCCRAM_POWER=500..4000
    )");
    // Each string is pasted behind MODE= and may carry further settings, here the port widths. The
    // simple dual port entries keep at least one port at full width, 36 bits for BLKR18SDP and 72
    // for BLKR36SDP, and cover both ways of narrowing the other.
    for (std::string mode :
         {"BLKR18 PORT_A_BIT_WIDTH=18", "BLKR36 PORT_A_BIT_WIDTH=36",
          "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=36", "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=18",
          "BLKR18SDP PORT_A_BIT_WIDTH=18 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP_ECC", "BLKR36SDP_ECC_ENCODE_ONLY", "BLKR36SDP_ECC_DECODE_ONLY"}) {
        // Both ports get the same write mode, which makes 11 * 3 = 33 combinations. One common
        // range has to hold for all of them.
        for (std::string write : {"READ_FIRST", "WRITE_FIRST", "NO_CHANGE"}) {
            checkModel(QELMKelvraBramModel::getGlobal(), "PORT_A_WRITE_MODE=" + write + " PORT_B_WRITE_MODE=" + write +
                                                             " MODE=" + mode + " -> VCCINT_POWER=10..100");
        }
    }
}

TEST_F(SampleData, Clocks) {
    // The 622 slices are slightly fewer than the plain quotient 10000 / 16 = 625. The same number
    // is entered by hand as input to the LXE clock check below, so the two have to be changed
    // together.
    checkModel(QELMKelvraClockModel::getGlobal(), "FANOUT=10000 FANOUT_PER_SITE=16 -> NUM_FF_SLICES=622");
    // The first case uses only a few short segments, while the second adds one of each remaining
    // kind and expects a higher range on VCCRAM.
    checkModel(QELMKelvraClkDistModel::getGlobal(), R"(
        CLOCK_FREQ=300 HD_COUNT=1 LEAF_1_COUNT=2 -> CLK_NETWORK_VCCINT_PWR=0.1..5 CLK_NETWORK_VCCRAM_PWR=0.1..5
        HR_COUNT=1 VR_COUNT=1 VR_MDLX_COUNT=1 HD_HSR_COUNT=1 VD_COUNT=1 VD_L1_COUNT=1 VD_L2_COUNT=1 VD_MDLX_COUNT=1
        -> CLK_NETWORK_VCCRAM_PWR=1..10 CLK_BUF_VCCRAM_PWR=0.1..5
    )");
    checkModel(QELMKelvraLxeClkModel::getGlobal(), R"(
        CLOCK_FREQ=300 NUM_CLOCKED_SLICES=622 NUM_FF_SLICES=622 -> LXE_CLOCK_POWER=2..20
    )");
    checkModel(QELMKelvraZcmModel::getGlobal(), "-> VCCAUX_PWR=20..80 VCCRAM_PWR=10..60");
    checkModel(QELMKelvraDpllModel::getGlobal(), "-> VCCAUX_PWR=10..50 VCCINT_PWR=1..20 VCCRAM_PWR=1..20");
    checkModel(QELMKelvraKpllModel::getGlobal(), "-> VCCAUX_PWR=10..50 VCCINTIO_PWR=5..40");
}

TEST_F(SampleData, HardBlocks) {
    checkModel(QELMKelvraQscModel::getGlobal(), "MODE=Normal -> VCCINT_POWER=50..500");
    checkModel(QELMKelvraQscModel::getGlobal(), "MODE=Slow -> VCCINT_POWER=50..200");
    // The ranges overlap, so this does not prove that FEC costs power or that a faster mode costs
    // more; it shows that each listed mode finds a coefficient. Power_gated must still give more
    // than 0.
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
    // Here the power is proportional to DATARATE, so the rates belong to the expected range as
    // much as the modes do.
    checkModel(QELMKelvraQfecModel::getGlobal(), R"(
        MODES=Turbo_LTE    DATARATE=2.67 -> POWER=200..2000
        MODES=LDPC_Decoder DATARATE=3.6  -> POWER=200..2000
    )");
    for (std::string rate : {"25GE", "50GE", "100GE"}) {
        for (std::string activity : {"TYPICAL", "HIGH"}) {
            // FEC_USED=NO is tried only together with TRANSCODE_BYPASS=NO; the other two entries
            // leave it at its default.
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
            // This model is checked up to GEN4 and x8 only, 4 * 4 = 16 links, whereas the one on
            // the next line has to cover all 25. Without the condition, links outside that set
            // would be tested as well.
            if (speed != "GEN5" && width != "x16") checkModel(QELMKelvraPciebModel::getGlobal(), link);
            checkModel(QELMKelvraPcieb5Model::getGlobal(), link);
        }
    }
    for (std::string speed : {"GEN1", "GEN2", "GEN3", "GEN4", "ESM20G", "ESM25G"}) {
        // Widths are plain numbers for this model, without the x that the PCIe models above
        // expect.
        for (std::string width : {"2", "4", "8", "16"}) {
            // Both controllers get the same speed and width in one case, yet A0 and A1 have
            // separate ranges.
            checkModel(QELMKelvraQxmModel::getGlobal(),
                       "LINK_SPEED_A0=" + speed + " LINK_WIDTH_A0=" + width + " LINK_SPEED_A1=" + speed +
                           " LINK_WIDTH_A1=" + width +
                           " -> VCCINT_POWER_A0=500..4000 VCCINT_POWER_A1=100..2000 VCCAUX_POWER=10..100");
        }
    }
    // A1 is switched off in the first case only; the other two change one setting of A0 and leave
    // A1 at its default.
    checkModel(QELMKelvraQxm5Model::getGlobal(), R"(
        VCC_QXM5=0.8 A1_MODES=NONE        -> DYNAMIC_PWR_VCC_QXM5=2000..5000 DYNAMIC_PWR_VCCAUX=10..50
        VCC_QXM5=0.8 A0_LINK_WIDTH=x16    -> DYNAMIC_PWR_VCC_QXM5=3000..8000
        VCC_QXM5=0.8 A0_LINK_SPEED=ESM20G -> DYNAMIC_PWR_VCC_QXM5=2000..6000
    )");
}
