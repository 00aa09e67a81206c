#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/hardip/qsc.h"
#include "models/transceiver/tqa.h"
#include "models/transceiver/tqb.h"
#include "models/transceiver/tqc.h"
#include "tests/support/model_cases.h"

// The sample coefficient files have every key that the models read, and describe a plausible chip. Powers are in mW.
class SampleData : public testing::Test {
  protected:
    void SetUp() override { testing::internal::CaptureStdout(); }
    void TearDown() override { EXPECT_EQ(testing::internal::GetCapturedStdout(), ""); }  // no absent coefficient
};

TEST_F(SampleData, Bram) {
    checkModel(QELMKelvraBramModel::getGlobal(), R"(
        NUM_BRAMS=1 CASCADE_GROUP_SIZE=1 PORT_A_CLOCK=500 PORT_A_ENABLE_RATE=1 PORT_A_WRITE_ENABLE=0.5
        PORT_B_CLOCK=500 PORT_B_ENABLE_RATE=1 PORT_B_WRITE_ENABLE=0.5 -> VCCINT_POWER=2..6 VCCRAM_POWER=1..5
        NUM_BRAMS=5000 CASCADE_GROUP_SIZE=1 -> VCCINT_POWER=1000..5000 VCCRAM_POWER=500..4000
    )");
    for (std::string mode :
         {"BLKR18 PORT_A_BIT_WIDTH=18", "BLKR36 PORT_A_BIT_WIDTH=36",
          "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=36", "BLKR18SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=18",
          "BLKR18SDP PORT_A_BIT_WIDTH=18 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP PORT_A_BIT_WIDTH=72 PORT_B_BIT_WIDTH=36", "BLKR36SDP PORT_A_BIT_WIDTH=36 PORT_B_BIT_WIDTH=72",
          "BLKR36SDP_ECC", "BLKR36SDP_ECC_ENCODE_ONLY", "BLKR36SDP_ECC_DECODE_ONLY"}) {
        for (std::string write : {"READ_FIRST", "WRITE_FIRST", "NO_CHANGE"}) {
            checkModel(QELMKelvraBramModel::getGlobal(), "PORT_A_WRITE_MODE=" + write + " PORT_B_WRITE_MODE=" + write +
                                                             " MODE=" + mode + " -> VCCINT_POWER=10..100");
        }
    }
}

TEST_F(SampleData, Clocks) {
    checkModel(QELMKelvraClockModel::getGlobal(), "FANOUT=10000 FANOUT_PER_SITE=16 -> NUM_FF_SLICES=622");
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
}

TEST_F(SampleData, Transceivers) {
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

    const std::string cases = R"(
        OOB=ON ACJTAG=ON EYESCAN=ON                -> VCCINT_POWER=2..20 MTQAVCCAUX_POWER=4..10 MTQAAVTT_POWER=30..100
        POWER_MODE=DFE OOB=ON ACJTAG=ON            -> MTQAAVCC_POWER=40..100 MTQAAVTT_POWER=40..100
        RX_CLOCK_SOURCE=RPLL TX_CLOCK_SOURCE=RPLL  -> PLL_MTQAAVCC_POWER=5..30 PLL_MTQAAVTT_POWER=5..20
        POWER_MODE=DFE RX_DATA_RATE=32 TX_DATA_RATE=32 -> TOTAL_POWER=150..400
    )";
    checkModel(QELMKelvraTqaModel::getGlobal(), cases);
    checkModel(QELMKelvraTqbModel::getGlobal(), cases);
}
