/*
 * Checks the DSP slice models, which look up an operational mode by how the slice is used, scale
 * that mode's coefficients to currents and add them up to a power. Five models share one set of
 * coefficients, written to a file for each in the layout it reads. The suite writes these files
 * before a test fetches a model.
 */
#include "models/dsp/slice.h"
#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

namespace {

// A slice in which only AB_DATA and the complex stages draw current, and 0.02 mA per MHz that no component explains.
constexpr char const* coefficients = R"(
    AB_DATA        = { DYNAMIC_MA_MHZ = 0.02; OFF_CURRENT_MA = 0.004; };
    COMPLEX        = { DYNAMIC_MA_MHZ = 0.04; };
    COMPLEX_STG0   = { DYNAMIC_MA_MHZ = 0.02; };
    COMPLEX_STG1   = { DYNAMIC_MA_MHZ = 0.04; };
    TOTAL_MEASURED = { DYNAMIC_MA_MHZ = 0.10; };
    COMPONENT_SUM  = { DYNAMIC_MA_MHZ = 0.08; };
)";

// Builds the text of one file: the usage string leads to the mode, and the mode to its
// coefficients. FP32 holds them directly under the mode, the other types under CONST or DYNAMIC,
// of which DYNAMIC gets a measured total and nothing else.
std::string tables(std::string const& type, std::string const& usage, std::string const& mode) {
    std::string data = coefficients;
    if (type != "FP32") data = "CONST = {" + data + "}; DYNAMIC = { TOTAL_MEASURED = { DYNAMIC_MA_MHZ = 0.10; }; };";
    return "SCALE_FACTORS = { VCCINT_NORMALIZED = 0.8; CURRENT_VOLTAGE_EXPONENTIAL_FACTOR = 2; SIMULATED_TR = 0.5; };" +
           ("OPERATIONAL_MODE_MAP = { " + type + " = { " + usage + " = \"" + mode + "\"; }; };") +
           ("DYNAMIC_DATA = { " + type + " = { " + mode + " = {" + data + "}; }; WIDE_XOR_CURRENT = 8; };");
}

class DspCurrents : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        static CoefficientFiles files;
        const std::string none = "MULT_NO_MREG_NO_PREADD_NO_ADREG_NO";
        files.write("QELMKelvraDspInt24Data", tables("INT24", none, "ALU_ONLY"));
        files.write("QELMKelvraDspInt8Data", tables("INT8", none, "MULT_NOMREG"));
        files.write("QELMKelvraDspLegacyData", tables("LEGACY_INT24", none, "ALU_ONLY"));
        files.write("QELMKelvraDspCplxData", tables("CPLX", "MULT_YES_MREG_NO_PREADD_YES_ADREG_NO", "MULT_ALU"));
        files.write("QELMKelvraDspFp32Data", tables("FP32", "B16_NO_MULT_YES_ADD_NO_FPMPIPEREG_NO", "MULT_ONLY"));
    }
};

// Ends in a blank so that further inputs or the arrow can follow; of two settings of one input the
// later one holds.
const std::string row = "USE_GLOBAL_TR=YES GLOBAL_TR=0.25 CLOCK_FREQ=500 NUM_DSP=2 VCCINT=0.8 ";

TEST_F(DspCurrents, AddUpToThePower) {
    // The toggle rate halves the dynamic part, 0.25 / 0.5, but not the off current: AB_DATA is
    // 0.02 * 500 / 2 + 0.004 * 500 = 7. The adjustment is the unexplained (0.10 - 0.08) * 500 =
    // 10, and two slices draw 2 * (7 + 10 + 10) = 54.
    const std::string usual = row +
                              "-> AB_DATA_CURRENT=7 COMPLEX_CURRENT=10 TOTAL_COMPONENT_ADJ_CURRENT=10 "
                              "DYNAMIC_VCCINT_CURRENT=54 DYNAMIC_VCCINT_POWER=43.2\n";
    // Doubling the voltage scales the current by (1.6 / 0.8)^2 = 4. DYNAMIC has no COMPONENT_SUM,
    // and without it the adjustment is 0 rather than the whole measured total.
    checkModel(QELMKelvraDspInt24Model::getGlobal(), usual + row + R"(VCCINT=1.6
        -> VOLTAGE_SCALING=4 DYNAMIC_VCCINT_CURRENT=216 DYNAMIC_VCCINT_POWER=345.6
        OPMODE_USAGE=DYNAMIC -> TOTAL_COMPONENT_ADJ_CURRENT=0 DYNAMIC_VCCINT_POWER=0
        -> TOTAL_MEASURED_DYNAMIC_CURRENT=0.1 COMPONENT_SUM_DYNAMIC_CURRENT=unset AB_DATA_OFF_CURRENT=unset
    )");
    checkModel(QELMKelvraDspInt8Model::getGlobal(), usual);
    checkModel(QELMKelvraDspFp32Model::getGlobal(), usual);
    checkModel(QELMKelvraDspLegacyModel::getGlobal(),
               usual + row + "WIDEXOR_USED=YES -> WIDE_XOR_CURRENT=2 DYNAMIC_VCCINT_POWER=46.4");
    // The total counts the DSQ2C part twice and each stage once: 2 * (2 * 13.6 + 4 + 8) = 78.4.
    checkModel(QELMKelvraDspCplxModel::getGlobal(),
               row +
                   "-> DYNAMIC_VCCINT_DSQ2C_POWER=13.6 DYNAMIC_VCCINT_STAGE0_POWER=4 DYNAMIC_VCCINT_STAGE1_POWER=8 "
                   "DYNAMIC_VCCINT_POWER=78.4");
    QELMKelvraDspCplxParams store;
    store[store.MULT_USED] = store[store.PREADD_USED] = "NO";  // outputs, on which nothing depends
    EXPECT_EQ(QELMKelvraDspCplxModel::getGlobal().value(store.OPERATIONAL_MODE, store), "MULT_ALU");
}

TEST_F(DspCurrents, WeighTheAggregatedToggleRate) {
    // The store is taken by value, so P is its plain type and each model starts from unset slots.
    // With the one rate of 0.25 the results are 0.5, 0.625 and 0.75 of it.
    const auto rate = [](auto const& model, auto store) {
        using P = decltype(store);
        store[P::USE_GLOBAL_TR] = "YES";
        store[P::GLOBAL_TR] = 0.25f;
        return model.value(P::AGGREGATED_TR, store);
    };
    EXPECT_FLOAT_EQ(rate(QELMKelvraDspInt24Model::getGlobal(), QELMKelvraDspInt24Params()), 0.125f);
    EXPECT_FLOAT_EQ(rate(QELMKelvraDspCplxModel::getGlobal(), QELMKelvraDspCplxParams()), 0.15625f);
    EXPECT_FLOAT_EQ(rate(QELMKelvraDspFp32Model::getGlobal(), QELMKelvraDspFp32Params()), 0.1875f);
}

TEST_F(DspCurrents, AreZeroWithoutAnOperationalModeWhichIsReportedOnce) {
    using P = QELMKelvraDspInt24Params;
    P store;
    // The usage key takes the text as it is, so lower case "yes" finds no entry in the map.
    store[P::MULT_USED] = "yes";
    testing::internal::CaptureStdout();
    QELMKelvraDspInt24Model::getGlobal().calculate(store);
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "Warning: no coefficient QELMKelvraDspInt24Data OPERATIONAL_MODE_MAP "
              "INT24.MULT_yes_MREG_NO_PREADD_NO_ADREG_NO\n");
    EXPECT_EQ(store[P::DYNAMIC_VCCINT_POWER], 0);
    EXPECT_EQ(store[P::AB_DATA_TR], 0);
    // A rate that belongs to one mode keeps its default, though no mode was found.
    EXPECT_EQ(store[P::INT24_ALU_ONLY_C_DATA_TR], 0.125f);
}

}  // namespace
