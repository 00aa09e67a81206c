/*
 * Checks the block RAM tab against its power model and against the clock tab that it takes
 * frequencies from. Several tests first run the model directly with written-out parameters, then
 * enter the same inputs as cell edits and expect the same watts. The scripts run from top to
 * bottom on one book, with the edits of a line before the arrow and the expected cells after it,
 * so later lines build on what earlier ones left. The rest covers offered choices, widths that do
 * not suit the mode, and the use of the device.
 */
#include "models/fabric/bram.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

// The two ports get different clocks, rates, widths and write modes, so that a mix-up of A and B
// would change the power. Row 7 is used to show that the result does not hang on the first row.
TEST(BramTab, GivesItsRowToTheModel) {
    using P = QELMKelvraBramParams;
    // Nothing follows the arrow, since only the resulting parameters are wanted here. They supply
    // the expected powers below.
    const P store = checkModel(QELMKelvraBramModel::getGlobal(), R"(
        VCCINT=0.7 VCCRAM=0.9 NUM_BRAMS=1000 CASCADE_GROUP_SIZE=3 MODE=BLKR36 TOGGLE_RATE_A=0.3 TOGGLE_RATE_B=0.3
        PORT_A_CLOCK=200 PORT_A_ENABLE_RATE=0.4 PORT_A_BIT_WIDTH=18 PORT_A_WRITE_MODE=READ_FIRST PORT_A_WRITE_ENABLE=0.05
        PORT_B_CLOCK=100 PORT_B_ENABLE_RATE=0.6 PORT_B_BIT_WIDTH=36 PORT_B_WRITE_MODE=WRITE_FIRST PORT_B_WRITE_ENABLE=0.2
        ->
    )");
    // The tab has a single TOGGLE_RATE, which has to reach both toggle rates of the model. The
    // text stops after "VCCINT_POWER=" so that the computed value can be appended.
    const std::string edits = R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100 ->
        CLOCK.CLOCK_CONFIGURATION[2] NAME=b CLOCK_FREQUENCY=200 ->
        BRAM.BRAM_CONFIGURATION[7] BRAM_COUNT=1000 CASCADE_GROUP_SIZE=3 MODE=BLKR36 TOGGLE_RATE=0.3 ->
        BRAM.BRAM_CONFIGURATION[7] PORT_A_CLOCK='200 MHz (b)' PORT_A_ENABLE_RATE=0.4 PORT_A_BIT_WIDTH=18 ->
        BRAM.BRAM_CONFIGURATION[7] PORT_A_WRITE_MODE=READ_FIRST PORT_A_WRITE_ENABLE=0.05 ->
        BRAM.BRAM_CONFIGURATION[7] PORT_B_CLOCK='100 MHz (a)' PORT_B_ENABLE_RATE=0.6 PORT_B_BIT_WIDTH=36 ->
        BRAM.BRAM_CONFIGURATION[7] PORT_B_WRITE_MODE=WRITE_FIRST PORT_B_WRITE_ENABLE=0.2 ->
        BRAM.BRAM_CONFIGURATION[7] -> VCCINT_POWER=)";
    checkTabs({{"VCCINT", 0.7f}, {"VCCRAM", 0.9f}}, {},
              edits + watts(store[P::VCCINT_POWER]) + " VCCRAM_POWER=" + watts(store[P::VCCRAM_POWER]));
}

// A blank write enable is 0 and a cascade group has at least one block; the other blank inputs are the model's matter.
TEST(BramTab, BlankInputs) {
    using P = QELMKelvraBramParams;
    // Toggle rate, enable rates and mode are not given, so the model uses its own defaults. The
    // row with blank cells must arrive at the same power.
    const P store = checkModel(QELMKelvraBramModel::getGlobal(), R"(
        VCCINT=0.8 VCCRAM=0.8 NUM_BRAMS=1000 CASCADE_GROUP_SIZE=1 PORT_A_CLOCK=100 PORT_B_CLOCK=100
        PORT_A_WRITE_ENABLE=0 PORT_A_WRITE_MODE=NO_CHANGE PORT_B_WRITE_ENABLE=0 PORT_B_WRITE_MODE=NO_CHANGE ->
    )");
    std::string lines = R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100 ->
        BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=1000 TOGGLE_RATE='' ->
        BRAM.BRAM_CONFIGURATION[1] PORT_A_CLOCK='100 MHz (a)' PORT_A_ENABLE_RATE='' PORT_A_WRITE_ENABLE='' ->
        BRAM.BRAM_CONFIGURATION[1] PORT_B_CLOCK='100 MHz (a)' PORT_B_ENABLE_RATE='' PORT_B_WRITE_ENABLE='' ->
    )";
    // Blank, 0 and -3 must all give the power of a cascade group of 1.
    for (std::string const size : {"1", "''", "0", "-3"}) {
        lines += "BRAM.BRAM_CONFIGURATION[1] CASCADE_GROUP_SIZE=" + size +
                 " -> VCCINT_POWER=" + watts(store[P::VCCINT_POWER]) + "\n";
    }
    // A blank count means no blocks at all, so the power is 0 even though both clocks are set.
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}}, {},
              lines + "BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT='' -> VCCINT_POWER=0");
}

// Rows 1 and 2 share the tag "100 MHz (a)", which is offered just once, and the list ends in an
// empty choice. Clearing the name in row 1 changes nothing for the block, as row 2 still carries
// the tag. When row 2 goes to 200 MHz, the block is retagged and its power range doubles. When
// that name is cleared too, the block keeps its text but finds no clock, and its power drops to 0.
TEST(BramTab, FollowsItsClocks) {
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}}, {}, R"(
        BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=10                 -> PORT_A_CLOCK?='' VCCINT_POWER=0
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100  -> CLOCK_TAG='100 MHz (a)'
        CLOCK.CLOCK_CONFIGURATION[2] NAME=a CLOCK_FREQUENCY=100  ->
        CLOCK.CLOCK_CONFIGURATION[4] NAME=b CLOCK_FREQUENCY=62.5 ->
        BRAM.BRAM_CONFIGURATION[1]                               -> PORT_A_CLOCK?='100 MHz (a),62.5 MHz (b),'
        BRAM.BRAM_CONFIGURATION[1] PORT_A_CLOCK='100 MHz (a)'    -> VCCINT_POWER=0.0005..0.001
        CLOCK.CLOCK_CONFIGURATION[1] NAME=''                     -> CLOCK_TAG=''
        BRAM.BRAM_CONFIGURATION[1]                               -> VCCINT_POWER=0.0005..0.001
        BRAM.POWER[VCCINT]                                       -> ACTIVE_POWER=0.0005..0.001
        CLOCK.CLOCK_CONFIGURATION[2] CLOCK_FREQUENCY=200         ->
        BRAM.BRAM_CONFIGURATION[1]                               -> PORT_A_CLOCK='200 MHz (a)' VCCINT_POWER=0.001..0.002
        BRAM.BRAM_CONFIGURATION[1]                               -> PORT_A_CLOCK?='200 MHz (a),62.5 MHz (b),'
        CLOCK.CLOCK_CONFIGURATION[2] NAME=''                     ->
        BRAM.BRAM_CONFIGURATION[1]                               -> PORT_A_CLOCK='200 MHz (a)' VCCINT_POWER=0
    )");
}

// In the SDP modes, a port may be narrow only if the other one has the full width. For BLKR18SDP
// both ports offer just 36 at first; once port A is set to 36, port B offers 1 to 36. An unknown
// mode offers only 0.
TEST(BramTab, OffersTheWidthsOfAMode) {
    checkTabs({}, {}, R"(
        BRAM.BRAM_CONFIGURATION[1] MODE=BLKR18         -> PORT_A_BIT_WIDTH?=0,1,2,4,9,18 PORT_B_BIT_WIDTH?=0,1,2,4,9,18
        BRAM.BRAM_CONFIGURATION[1] MODE=BLKR36         -> PORT_A_BIT_WIDTH?=0,1,2,4,9,18,36
        BRAM.BRAM_CONFIGURATION[1] MODE=BLKR18SDP      -> PORT_A_BIT_WIDTH?=36 PORT_B_BIT_WIDTH?=36
        BRAM.BRAM_CONFIGURATION[1] PORT_A_BIT_WIDTH=36 -> PORT_A_BIT_WIDTH?=36 PORT_B_BIT_WIDTH?=1,2,4,9,18,36
        BRAM.BRAM_CONFIGURATION[1] MODE=BLKR36SDP      -> PORT_A_BIT_WIDTH?=72 PORT_B_BIT_WIDTH?=72
        BRAM.BRAM_CONFIGURATION[1] PORT_B_BIT_WIDTH=72 -> PORT_A_BIT_WIDTH?=1,2,4,9,18,36,72 PORT_B_BIT_WIDTH?=72
        BRAM.BRAM_CONFIGURATION[1] MODE=BLKR36SDP_ECC  -> PORT_A_BIT_WIDTH?=64 PORT_B_BIT_WIDTH?=64
        BRAM.BRAM_CONFIGURATION[1] MODE=other          -> PORT_A_BIT_WIDTH?=0
    )");
}

// A row keeps the widths of its former mode. The power is that of the next wider ports, or of the widest.
TEST(BramTab, WidthsThatTheModeLacks) {
    // The clocks and the count are set once. The cases below are appended to the same script and
    // edit the same row, so each one overwrites the mode and widths of the one before.
    std::string lines = R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=100 ->
        BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=100 PORT_A_CLOCK='100 MHz (a)' PORT_B_CLOCK='100 MHz (a)' ->
    )";
    struct Case {
        char const* mode;
        // Held as text so that a case can also enter a blank cell, written as two quotes.
        char const* widthA;
        int widthB, usedA, usedB;
    };
    // With 9 and 9 in BLKR18SDP neither port is at 36, so both count as 36. With 36 on port A, a 5
    // on port B becomes 9, the next wider choice. A 100 exceeds every choice and counts as 72. A
    // width of 0 or blank stays 0 and leaves the other port at the full 72.
    for (Case const& c : {Case{"BLKR18SDP", "9", 9, 36, 36},
                          {"BLKR18SDP", "36", 5, 36, 9},
                          {"BLKR36SDP", "64", 64, 72, 72},
                          {"BLKR36SDP", "72", 100, 72, 72},
                          {"BLKR36SDP", "0", 36, 0, 72},
                          {"BLKR36SDP", "''", 36, 0, 72}}) {
        using P = QELMKelvraBramParams;
        std::ostringstream inputs;
        inputs << "VCCINT=0.8 VCCRAM=0.8 NUM_BRAMS=100 CASCADE_GROUP_SIZE=1 TOGGLE_RATE_A=0.125 TOGGLE_RATE_B=0.125 "
               << "PORT_A_CLOCK=100 PORT_B_CLOCK=100 PORT_A_WRITE_MODE=NO_CHANGE PORT_B_WRITE_MODE=NO_CHANGE MODE="
               << c.mode << " PORT_A_BIT_WIDTH=" << c.usedA << " PORT_B_BIT_WIDTH=" << c.usedB << " ->";
        const P store = checkModel(QELMKelvraBramModel::getGlobal(), inputs.str());
        // Without this, a model that gives 0 would let the comparison with the tab pass without
        // showing anything.
        EXPECT_GT(store[P::VCCRAM_POWER], 0);
        std::ostringstream line;
        // The entered width of port A is expected back unchanged: the replacement is used for the
        // power but not written into the cell.
        line << "BRAM.BRAM_CONFIGURATION[1] MODE=" << c.mode << " PORT_A_BIT_WIDTH=" << c.widthA
             << " PORT_B_BIT_WIDTH=" << c.widthB << " -> PORT_A_BIT_WIDTH=" << c.widthA
             << " VCCINT_POWER=" << watts(store[P::VCCINT_POWER]) << " VCCRAM_POWER=" << watts(store[P::VCCRAM_POWER]);
        lines += line.str() + "\n";
    }
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}}, {}, lines);
}

// Of 100 blocks, the 10 + 6 primitives of rows 1 and 2 use 16 of 200 halves, which is 0.08, and
// the 5 in ECC mode use 5 of 100. Row 1 sets no mode and is counted with BLKR18. With none
// available the ratio is blank rather than a division by zero.
TEST(BramTab, CountsAnEighteenKPrimitiveAsHalfABlock) {
    checkTabs({}, {{"BRAM", 100}}, R"(
        BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=10                   ->
        BRAM.BRAM_CONFIGURATION[2] BRAM_COUNT=6 MODE=BLKR18SDP     ->
        BRAM.BRAM_CONFIGURATION[3] BRAM_COUNT=5 MODE=BLKR36SDP_ECC ->
        BRAM.UTILIZATION[BLKR18]                                   -> USED=16 UTILIZATION=0.08
        BRAM.UTILIZATION[BLKR36]                                   -> USED=5 UTILIZATION=0.05
        SUMMARY.RESOURCES[BRAM] AVAILABLE_COUNT=0                  ->
        BRAM.UTILIZATION[BLKR36]                                   -> USED=5 UTILIZATION=''
    )");
}

}  // namespace
