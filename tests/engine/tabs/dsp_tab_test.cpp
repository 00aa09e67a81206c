/*
 * Checks the DSP tab against the models behind it. The first test asks a model directly for its
 * power and writes the answer into the text that the tab must then match, so it proves the choice
 * of model and inputs, not the numbers themselves. The second compares configurations with each
 * other on a single row, and the third follows what a row shows and offers while it is edited. In
 * the lines of text, edits stand before the arrow and expected values behind it; "?=" compares the
 * choices that a cell offers.
 */
#include "models/dsp/slice.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

// What a model answers for the slices of the cases below, as the tab shows it. A complex multiplier takes two slices.
template <typename Model>
std::string power(Model const& model, std::string const& inputs) {
    // A row of 100 slices holds 50 complex multipliers, but the model is asked about 100 of them,
    // so its answer is halved.
    constexpr float slices = std::is_same_v<Model, QELMKelvraDspCplxModel> ? 2 : 1;
    auto store = checkModel(model, "VCCINT=0.8 CLOCK_FREQ=400 NUM_DSP=100 USE_GLOBAL_TR=YES " + inputs + " ->");
    const float milliwatts = store[decltype(store)::DYNAMIC_VCCINT_POWER];
    // Without this, a model that answers 0 would agree with a tab that calculates nothing.
    EXPECT_GT(milliwatts, 0);
    return " -> VCCINT_POWER=" + watts(milliwatts / slices) + "\n";
}

// Each case is a row of its own: a choice that was made before stays when the configuration no longer offers it.
TEST(DspTab, GivesARowToTheModelOfItsConfiguration) {
    auto const& int24 = QELMKelvraDspInt24Model::getGlobal();
    auto const& previous = QELMKelvraDspLegacyModel::getGlobal();
    auto const& int8 = QELMKelvraDspInt8Model::getGlobal();
    auto const& complex = QELMKelvraDspCplxModel::getGlobal();
    auto const& fp32 = QELMKelvraDspFp32Model::getGlobal();
    const std::string rate = "GLOBAL_TR=0.2 ";

    unsigned row = 0;
    std::string lines = "CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=400 ->\n";
    // Nothing is calculated here: each call takes the next row, from 1 on, and appends two lines,
    // one with the common settings and one with the edits and the result. The common line comes
    // first, so a case can blank a setting again.
    const auto expect = [&](std::string const& edits, std::string const& result) {
        const std::string address = "DSP.DSP_CONFIGURATION[" + std::to_string(++row) + "] ";
        lines += address + "DSQ2_SLICES=100 CLOCK='400 MHz (a)' TOGGLE_RATE=0.2 ->\n" + address + edits + result;
    };
    expect("CONFIGURATION='27x24 + 58'", power(int24, rate + "MULT_USED=YES MREG_USED=YES"));
    expect("CONFIGURATION='27x24 + 58, dynamic opmode' MREG_USED=No ADREG_USED=Yes",
           power(int24, rate + "MULT_USED=YES ADREG_USED=YES OPMODE_USAGE=DYNAMIC"));
    // Blank register cells must act like registers that are not used: the model is told of
    // neither.
    expect("CONFIGURATION='(27 + 27)x24 + 58' MREG_USED='' ADREG_USED=''",
           power(int24, rate + "MULT_USED=YES PREADD_USED=YES"));
    // The model gets neither MULT_USED nor MREG_USED, although the row has not touched its
    // register cells. Registers that the configuration does not offer may not reach the model.
    expect("CONFIGURATION='58-bit ALU'", power(int24, rate));
    expect("CONFIGURATION='(27 + 27)x18 + 48'", power(previous, rate + "MULT_USED=YES PREADD_USED=YES MREG_USED=YES"));
    expect("CONFIGURATION='Dot product of three 9x8'", power(int8, rate + "MULT_USED=YES MREG_USED=YES"));
    expect("CONFIGURATION='18x18 complex' ADREG_USED=Yes", power(complex, rate + "MREG_USED=YES ADREG_USED=YES"));
    // For the floating point model the choice in MREG_USED arrives as FPMPIPEREG_USED.
    expect("CONFIGURATION='FP32 add' MREG_USED=No",
           power(fp32, rate + "MULT_USED=NO ADD_USED=YES B16_USED=NO FPMPIPEREG_USED=NO"));
    expect("CONFIGURATION='B16 multiply-add'",
           power(fp32, rate + "MULT_USED=YES ADD_USED=YES B16_USED=YES FPMPIPEREG_USED=YES"));
    // A name that is not in the list counts as '27x24 + 58': the inputs are those of the first
    // case.
    expect("CONFIGURATION=unknown", power(int24, rate + "MULT_USED=YES MREG_USED=YES"));
    // Only the model of complex numbers has a rate of its own for a blank one.
    expect("TOGGLE_RATE=''", power(int24, "GLOBAL_TR=0 MULT_USED=YES MREG_USED=YES"));
    expect("CONFIGURATION='18x18 complex' TOGGLE_RATE=''", power(complex, "MREG_USED=YES"));
    // The results of rows without slices or without a clock are written by hand, because power()
    // insists on more than 0.
    expect("DSQ2_SLICES=''", " -> VCCINT_POWER=0\n");
    expect("CLOCK=''", " -> VCCINT_POWER=0\n");
    checkTabs({{"VCCINT", 0.8f}}, {}, lines);
}

TEST(DspTab, ASliceThatDoesLessDrawsLess) {
    const BlockBook book({{"VCCINT", 0.8f}}, {});
    checkLines("CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=400 ->", false);
    // Every call edits the same row, so slices and clock are equal for both sides of a comparison.
    // The power is returned by value, and it therefore does not matter which side is evaluated
    // first.
    const auto powerOf = [](std::string const& configuration) {
        const std::string row = "DSP.DSP_CONFIGURATION[1]";
        checkLines(row + " DSQ2_SLICES=100 CLOCK='400 MHz (a)' CONFIGURATION='" + configuration + "' ->", false);
        return valueOf<float>(findCell(row, "VCCINT_POWER"));
    };
    // The first element fixes the type of the list, which lets the others be plain braces. The
    // last two pairs form a chain: 27x18 + 48 below 27x24 + 58 below the one with the pre-adder.
    for (auto const& [less, more] : {std::pair("FP32 multiply", "FP32 multiply-add"),
                                     {"B16 multiply", "B16 multiply-add"},
                                     {"27x18 + 48", "27x24 + 58"},
                                     {"27x24 + 58", "(27 + 27)x24 + 58"}}) {
        EXPECT_LT(powerOf(less), powerOf(more)) << less;
    }
}

// The order of the lines matters, as each builds on the edits before it. Rows of 10 and 2 slices
// make 12 of 400, a utilization of 0.03. With 0 available, AVAIL and UTILIZATION turn blank
// instead of dividing by zero. After the clock is renamed, the row must follow to '400 MHz (b)'
// and keep its power.
TEST(DspTab, FollowsTheConfiguration) {
    checkTabs({{"VCCINT", 0.8f}}, {{"DSP", 400}}, R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=400  ->
        DSP.DSP_CONFIGURATION[1] DSQ2_SLICES=10                  -> CONFIGURATION='27x24 + 58' MODE=INT24 MULT_USED=YES
        DSP.DSP_CONFIGURATION[1]                                 -> PREADD_USED=NO MREG_USED?=Yes,No ADREG_USED?=Yes,No
        DSP.DSP_CONFIGURATION[1]                                 -> TOGGLE_RATE=0.125
        DSP.DSP_CONFIGURATION[1] CONFIGURATION='58-bit ALU'      -> MODE=INT24 MULT_USED=NO MREG_USED=Yes MREG_USED?=NO
        DSP.DSP_CONFIGURATION[1] CONFIGURATION='18x18 complex'   -> MODE=CINT18 PREADD_USED=YES MREG_USED?=Yes,No
        DSP.DSP_CONFIGURATION[1] CLOCK='400 MHz (a)'             -> VCCINT_POWER=0.001..0.1
        DSP.POWER[VCCINT]                                        -> ACTIVE_POWER=0.001..0.1
        DSP.DSP_CONFIGURATION[2] DSQ2_SLICES=2                   ->
        DSP.UTILIZATION[DSQ2]                                    -> AVAIL=400 USED=12 UTILIZATION=0.03
        SUMMARY.RESOURCES[DSP] AVAILABLE_COUNT=0                 ->
        DSP.UTILIZATION[DSQ2]                                    -> AVAIL='' USED=12 UTILIZATION=''
        CLOCK.CLOCK_CONFIGURATION[1] NAME=b                      ->
        DSP.DSP_CONFIGURATION[1]                                 -> CLOCK='400 MHz (b)' VCCINT_POWER=0.001..0.1
    )");
}

}  // namespace
