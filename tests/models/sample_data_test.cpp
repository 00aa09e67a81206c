#include <map>
#include <set>

#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"
#include "models/dsp/activity.h"
#include "models/dsp/config.h"
#include "models/dsp/slice.h"
#include "models/fabric/bram.h"
#include "models/hardip/qsc.h"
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

using DspFlags = std::map<std::string, std::string>;

// The power of 1000 slices. Each type of slice knows some of the flags.
template <typename Model, typename Params>
float dspPower(DspFlags const& flags) {
    Params store;
    for (auto const& [name, value] : flags) {
        if (const auto flag = Params::string_to_string_enum(name); flag != Params::LastString) store[flag] = value;
    }
    store[Params::NUM_DSP] = 1000;
    store[Params::CLOCK_FREQ] = 500;
    store[Params::USE_GLOBAL_TR] = "YES";
    store[Params::GLOBAL_TR] = 0.125f;
    return Model::getGlobal().value(Params::DYNAMIC_VCCINT_POWER, store);
}

TEST_F(SampleData, DspConfigurations) {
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
        const bool isPrevious = data.DspConfigMap(key).find("48") != std::string::npos;
        const std::string type = data.DspConfigData(key, "MODE") + (isPrevious ? ", previous generation" : "");
        reached.insert(type);
        for (unsigned choice = 0; choice < 8; ++choice) {  // a row may keep registers that are no longer offered
            const std::string mreg = choice & 1 ? "YES" : "NO";
            const std::string adreg = choice & 2 ? "YES" : "NO";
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
            EXPECT_GT(power, 500) << key << " " << choice;
            EXPECT_LT(power, 10000) << key << " " << choice;
        }
    }
    EXPECT_EQ(reached.size(), models.size());
}

TEST_F(SampleData, DspActivity) {
    checkModel(QELMKelvraDspActivityModel::getGlobal(), "-> OUTPUT_TOGGLE_RATE=0.1..0.5");
}
