#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/fabric/bram.h"
#include "models/hardip/qsc.h"
#include "models/ps/pspll.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"
#include "models/ps/sysmon.h"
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

TEST_F(SampleData, ProcessingSystem) {
    checkModel(QELMKelvraSmxModel::getGlobal(), R"(
        -> TOTAL_DYNAMIC_POWER=50..500 SMX_AMS_SYSMON_DYNAMIC_POWER=2..20
        IOU_CLOCK_FREQ=0 INTERCONNECT_CLOCK_FREQ=0 -> TOTAL_DYNAMIC_POWER=20..200
    )");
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
