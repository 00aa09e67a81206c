/*
 * Checks the JRAM tab against the JRAM power model and against fixed figures. Each test writes a
 * script whose lines hold cell edits left of the arrow and expected cells right of it, and runs it
 * on a workbook. Where exact power matters, the same inputs also go straight to the model and its
 * answer is pasted in as the expectation. Lines build on the cells left by earlier ones, so their
 * order counts.
 */
#include "models/fabric/jram.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using P = QELMKelvraJramParams;

std::string powersOf(P const& store) {
    return " VCCINT_POWER=" + watts(store[P::VCCINT_PWR_N_JRAMS]) +
           " VCCRAM_POWER=" + watts(store[P::VCCRAM_PWR_N_JRAMS]) + "\n";
}

TEST(JramTab, GivesItsRowToTheModel) {
    // The two rails and the two ports carry different figures, so a tab that exchanged them would
    // hand the model other inputs than these.
    const P store = checkModel(QELMKelvraJramModel::getGlobal(), R"(
        VCCINT=0.7 VCCRAM=0.9 NUM_JRAMS=1000 CASCADE_GROUP_SIZE=4 LATENCY=3 MODE=JRAM288_with_ECC AUTO_SLEEP_ENABLED=NO
        SLEEP_RATE=0.2 AVG_INACTIVE_CYCLES=30 INPUT_TOGGLE_RATE=0.3 OUTPUT_TOGGLE_RATE=0.4 CLOCK_FREQ=200
        DATA_WIDTH_A=36 ENABLE_RATE_A=0.5 WRITE_ENABLE_A=0.1 DATA_WIDTH_B=18 ENABLE_RATE_B=0.7 WRITE_ENABLE_B=0.6 ->
    )");
    // The clock comes first because the row names it by a label made of its frequency and name.
    // Disabled is the tab's word for the model's NO.
    const std::string edits = R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=200 ->
        JRAM.JRAM_CONFIGURATION[7] JRAM_COUNT=1000 CASCADE_GROUP_SIZE=4 LATENCY=3 MODE=JRAM288_with_ECC ->
        JRAM.JRAM_CONFIGURATION[7] AUTO_SLEEP=Disabled SLEEP_RATE=0.2 AVG_INACTIVE_CYCLES=30 CLOCK='200 MHz (a)' ->
        JRAM.JRAM_CONFIGURATION[7] INPUT_TOGGLE_RATE=0.3 OUTPUT_TOGGLE_RATE=0.4 ->
        JRAM.JRAM_CONFIGURATION[7] PORT_A_DATA_WIDTH=36 PORT_A_ENABLE_RATE=0.5 PORT_A_WRITE_ENABLE=0.1 ->
        JRAM.JRAM_CONFIGURATION[7] PORT_B_DATA_WIDTH=18 PORT_B_ENABLE_RATE=0.7 PORT_B_WRITE_ENABLE=0.6 ->)";
    checkTabs({{"VCCINT", 0.7f}, {"VCCRAM", 0.9f}}, {}, edits + powersOf(store));
}

// They are the model's matter, but for the latency. So is the frequency of a clock that is gone.
TEST(JramTab, BlankInputs) {
    auto const& model = QELMKelvraJramModel::getGlobal();
    // The row leaves AUTO_SLEEP alone, which has to amount to YES here. Blank cells are left out
    // of the model's inputs, while a blank latency is passed as 0.
    const std::string inputs = "VCCINT=0.8 VCCRAM=0.8 NUM_JRAMS=1000 LATENCY=0 AUTO_SLEEP_ENABLED=YES ";
    const std::string lines = R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100 ->
        JRAM.JRAM_CONFIGURATION[1] JRAM_COUNT=1000 CASCADE_GROUP_SIZE='' AVG_INACTIVE_CYCLES='' ->
        JRAM.JRAM_CONFIGURATION[1] INPUT_TOGGLE_RATE='' OUTPUT_TOGGLE_RATE='' ->
        JRAM.JRAM_CONFIGURATION[1] PORT_A_DATA_WIDTH='' PORT_A_ENABLE_RATE='' PORT_A_WRITE_ENABLE='' ->
        JRAM.JRAM_CONFIGURATION[1] PORT_B_DATA_WIDTH='' PORT_B_ENABLE_RATE='' PORT_B_WRITE_ENABLE='' ->
        JRAM.JRAM_CONFIGURATION[1] CLOCK='100 MHz (a)' ->)";
    // Once its name is cleared the clock is gone, yet the row keeps the label and is expected to
    // draw what the model gives at 500 MHz instead of 100. Clearing the CLOCK cell itself brings
    // both powers to 0.
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}}, {},
              lines + powersOf(checkModel(model, inputs + "CLOCK_FREQ=100 ->")) +
                  "CLOCK.CLOCK_CONFIGURATION[1] NAME='' ->\n JRAM.JRAM_CONFIGURATION[1] -> CLOCK='100 MHz (a)'" +
                  powersOf(checkModel(model, inputs + "CLOCK_FREQ=500 ->")) +
                  "JRAM.JRAM_CONFIGURATION[1] CLOCK='' -> VCCINT_POWER=0 VCCRAM_POWER=0");
}

TEST(JramTab, LatencyAndInactiveCyclesFollowTheCascade) {
    // A blank latency is filled from a cascade size above 1, and the figures fit a third of it
    // rounded up: 5 and 6 give 2, 20 gives 7. A filled latency stays, so going from 6 to 20 keeps
    // 2 until the cell is cleared. Inactive cycles have a lower bound, 10 for small sizes and 18
    // for size 20, which lifts 12 to 18 but leaves 30 and a cleared cell alone. The smallest
    // 32-bit integer has to behave like any size without a cascade, whatever arithmetic is done on
    // it.
    checkTabs({}, {}, R"(
        JRAM.JRAM_CONFIGURATION[1] CASCADE_GROUP_SIZE=1   -> LATENCY='' AVG_INACTIVE_CYCLES=10
        JRAM.JRAM_CONFIGURATION[1] CASCADE_GROUP_SIZE=''  -> LATENCY='' AVG_INACTIVE_CYCLES=10
        JRAM.JRAM_CONFIGURATION[1] CASCADE_GROUP_SIZE=6   -> LATENCY=2 AVG_INACTIVE_CYCLES=10
        JRAM.JRAM_CONFIGURATION[1] CASCADE_GROUP_SIZE=20  -> LATENCY=2 AVG_INACTIVE_CYCLES=18
        JRAM.JRAM_CONFIGURATION[1] LATENCY=''             -> LATENCY=7
        JRAM.JRAM_CONFIGURATION[1] LATENCY=5              -> LATENCY=5
        JRAM.JRAM_CONFIGURATION[1] AVG_INACTIVE_CYCLES=12 -> AVG_INACTIVE_CYCLES=18
        JRAM.JRAM_CONFIGURATION[1] AVG_INACTIVE_CYCLES=30 -> AVG_INACTIVE_CYCLES=30
        JRAM.JRAM_CONFIGURATION[1] AVG_INACTIVE_CYCLES='' -> AVG_INACTIVE_CYCLES=''
        JRAM.JRAM_CONFIGURATION[2] CASCADE_GROUP_SIZE=2   -> LATENCY=1
        JRAM.JRAM_CONFIGURATION[3] CASCADE_GROUP_SIZE=5   -> LATENCY=2
        JRAM.JRAM_CONFIGURATION[4] CASCADE_GROUP_SIZE=-2147483648 AVG_INACTIVE_CYCLES=1 -> LATENCY='' AVG_INACTIVE_CYCLES=10
    )");
}

TEST(JramTab, SleepRateIsOpenWithoutAutoSleep) {
    const BlockBook book({}, {});
    QELECell const* sleepRate = findCell("JRAM.JRAM_CONFIGURATION[1]", "SLEEP_RATE");
    checkLines("JRAM.JRAM_CONFIGURATION[1] AUTO_SLEEP=Disabled -> SLEEP_RATE=0", false);
    EXPECT_TRUE(sleepRate->m_isEditable);
    checkLines("JRAM.JRAM_CONFIGURATION[1] SLEEP_RATE=0.3 -> SLEEP_RATE=0.3", false);
    // Switching auto sleep on discards the typed 0.3 and locks the cell, where switching it off
    // had set 0 and opened it.
    checkLines("JRAM.JRAM_CONFIGURATION[1] AUTO_SLEEP=Enabled -> SLEEP_RATE=''", false);
    EXPECT_FALSE(sleepRate->m_isEditable);
}

TEST(JramTab, CountsBlocksOfEveryMode) {
    // Rows far apart, one with a mode of its own, count in the same line: 3 + 5 = 8 of 10 blocks
    // is 0.8. With 0 available there is nothing to divide by, so the share turns blank while the
    // count stays.
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}}, {{"JRAM", 10}}, R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100                  ->
        JRAM.JRAM_CONFIGURATION[1] JRAM_COUNT=3 CLOCK='100 MHz (a)'              -> VCCINT_POWER=0.0001..1
        JRAM.JRAM_CONFIGURATION[500] JRAM_COUNT=5 MODE=JRAM288_with_ECC          ->
        JRAM.UTILIZATION[JRAM288]                                                -> USED=8 UTILIZATION=0.8
        JRAM.POWER[VCCINT]                                                       -> ACTIVE_POWER=0.0001..1
        JRAM.POWER[VCCRAM]                                                       -> ACTIVE_POWER=0.0001..1
        SUMMARY.RESOURCES[JRAM] AVAILABLE_COUNT=0                                ->
        JRAM.UTILIZATION[JRAM288]                                                -> USED=8 UTILIZATION=''
    )");
}

}  // namespace
