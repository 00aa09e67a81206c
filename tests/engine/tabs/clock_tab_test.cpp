/*
 * Checks the clock tab in two respects: the power of each clock row, and how blocks on other tabs
 * keep pointing at their clocks while rows are edited. For the power, the expected watts are put
 * together from the separate models or given as ranges, and compared with the cells of a scripted
 * book. For the references, sendClocks plays one request of a front end: it writes all its rows,
 * lets the blocks follow, and only then recalculates. What a block shows afterwards depends on the
 * whole series of requests and not just on the last state of the rows, so their order matters.
 */
#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/lxe_clk.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

// Puts the chain of models together by hand: the clock model turns the fanout into counts, which
// feed the network and slice logic models, and the manager is added on top. The tab must reach the
// same watts from the cells of a single row.
TEST(ClockTab, AddsNetworkLogicAndManager) {
    using Clock = QELMKelvraClockParams;
    using Network = QELMKelvraClkDistParams;
    using Logic = QELMKelvraLxeClkParams;
    using Dpll = QELMKelvraDpllParams;
    const Clock clock = checkModel(QELMKelvraClockModel::getGlobal(), "FANOUT=200000 FANOUT_PER_SITE=5 ->");
    // the other outputs of the clock model are what the models behind it take by default
    const auto outputs = [&clock](std::initializer_list<Clock::IntEnum> slots) {
        // Each pair ends in a space, so that further parameters can be appended directly.
        std::string text;
        for (auto slot : slots) text += Clock::enum_to_string(slot) + "=" + std::to_string(clock[slot]) + " ";
        return text;
    };
    const Network network =
        checkModel(QELMKelvraClkDistModel::getGlobal(),
                   outputs({Clock::HD_COUNT, Clock::LEAF_1_COUNT}) + "VCCINT=0.7 VCCRAM=0.9 CLOCK_FREQ=500 ->");
    // This average is appended on its own, because the helper above accepts only IntEnum slots.
    // PROB_SLICE_CE matches the SLICE_CLOCK_ENABLE of 0.25 that is entered in the row.
    const Logic logic = checkModel(
        QELMKelvraLxeClkModel::getGlobal(),
        outputs({Clock::NUM_CLOCKED_SLICES, Clock::NUM_FF_SLICES, Clock::NUM_LUTRAM_SLICES, Clock::NUM_SRL_SLICES}) +
            "AVG_CE_FF_GROUPS_PER_SLICE=" + std::to_string(clock[Clock::AVG_CE_FF_GROUPS_PER_SLICE]) +
            " VCCINT=0.7 CLOCK_FREQ=500 PROB_SLICE_CE=0.25 ->");
    // The manager runs from its own input frequency of 100 and its counters, not from the 500 of
    // the clock.
    const Dpll dpll = checkModel(QELMKelvraDpllModel::getGlobal(), R"(
        VCCINT=0.7 VCCRAM=0.9 VCCAUX=1.5 INPUT_FREQUENCY=100 D_COUNTER=2 M_COUNTER=20
        CLKOUT0_DIVIDE=2 CLKOUT1_DIVIDE=3 CLKOUT2_DIVIDE=4 CLKOUT3_DIVIDE=5 ->
    )");
    // The row enters a buffer enable of 0.5, which halves the power of the network but not that of
    // the slice logic or the manager.
    const float vccint =
        network[Network::CLK_NETWORK_VCCINT_PWR] / 2 + logic[Logic::LXE_CLOCK_POWER] + dpll[Dpll::VCCINT_PWR];
    // Here the buffers are halved together with the network, and again the manager counts in full.
    const float vccram =
        (network[Network::CLK_NETWORK_VCCRAM_PWR] + network[Network::CLK_BUF_VCCRAM_PWR]) / 2 + dpll[Dpll::VCCRAM_PWR];

    // The manager is picked by the start of SOURCE, here DPLL. It draws nothing from VCCINTIO, so
    // VCCIO_PWR is 0 although that rail has a voltage. The text ends at "VCCINT_PWR=" to take the
    // computed sum.
    const std::string edits = R"(
        CLOCK.CLOCK_CONFIGURATION[3] FANOUT=200000 FANOUT_PER_SITE=5 CLOCK_FREQUENCY=500 SLICE_CLOCK_ENABLE=0.25 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLOCK_BUFFER_ENABLEClock BUffer Enable=0.5 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLKMGR_FREQUENCY=100 DIV_COUNTER=2 MULT_COUNTER=20 SOURCE=DPLL_X0Y1 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLK0DIV=2 CLK1DIV=3 CLK2DIV=4 CLK3DIV=5 -> VCCIO_PWR=0 VCCINT_PWR=)";
    checkTabs({{"VCCINT", 0.7f}, {"VCCRAM", 0.9f}, {"VCCINTIO", 0.8f}, {"VCCAUX", 1.5f}}, {},
              edits + watts(vccint) + " VCCRAM_PWR=" + watts(vccram) + " VCCAUX_PWR=" + watts(dpll[Dpll::VCCAUX_PWR]));
}

// No row has a clock frequency, so all power shown comes from the managers. The prefix of SOURCE
// selects the kind and is case sensitive: dpll_3 is not counted, which leaves 2 of 8 DPLLs used,
// or 0.25. With no KPLL available the ratio is blank, though one is used. Setting a rail to 0 V
// removes the power of that rail and leaves VCCAUX as it was.
TEST(ClockTab, ManagersWorkWithoutAClock) {
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}, {"VCCINTIO", 0.8f}, {"VCCAUX", 1.5f}},
              {{"ZCM", 8}, {"DPLL", 8}, {"KPLL", 0}}, R"(
        CLOCK.CLOCK_CONFIGURATION[1] CLKMGR_FREQUENCY=100 DIV_COUNTER=1 MULT_COUNTER=10 ->
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=ZCM_X0Y1 -> VCCINT_PWR=0 VCCRAM_PWR=0.003..0.0035 VCCIO_PWR=0 VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[1] CLK6DIV=2       -> VCCRAM_PWR=0.004..0.0045
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=KPLL_1   -> VCCINT_PWR=0 VCCRAM_PWR=0 VCCIO_PWR=0.0001..1 VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[2] SOURCE=DPLL_1   ->
        CLOCK.CLOCK_CONFIGURATION[3] SOURCE=DPLL_2   ->
        CLOCK.CLOCK_CONFIGURATION[4] SOURCE=dpll_3   -> VCCINT_PWR=0 VCCAUX_PWR=0
        CLOCK.POWER[VCCINTIO]                        -> ACTIVE_POWER=0.0001..1
        CLOCK.UTILIZATION[ZCM]                       -> USED=0 UTIL=0
        CLOCK.UTILIZATION[DPLL]                      -> USED=2 UTIL=0.25
        CLOCK.UTILIZATION[KPLL]                      -> USED=1 UTIL=''
        POWER_DESIGN.POWER_DESIGN[VCCINTIO] VOLTAGE=0          ->
        CLOCK.POWER[VCCINTIO]                        -> ACTIVE_POWER=0
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=DPLL_1   -> VCCINT_PWR=0.0001..1
        POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0  ->
        CLOCK.CLOCK_CONFIGURATION[1]                 -> VCCINT_PWR=0 VCCAUX_PWR=0.0001..1
    )");
}

// Rows that name the same manager share it, and one row carries its power: the first with an input
// frequency, or else the first of all. So ZCM_0 starts on row 2, goes to row 4 when that gets 200,
// and to row 3 when that gets 100. Names are compared as text, so ZCM_01 is a second manager and 2
// of 8 are used. When row 4 loses its frequency, the power falls back to row 2, and then to row 1
// once that names ZCM_0.
TEST(ClockTab, CountsAManagerOnce) {
    checkTabs({{"VCCAUX", 1.5f}}, {{"ZCM", 8}}, R"(
        CLOCK.CLOCK_CONFIGURATION[2] SOURCE=ZCM_0         -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[3] SOURCE=ZCM_0         -> VCCAUX_PWR=0
        CLOCK.CLOCK_CONFIGURATION[4] SOURCE=ZCM_0         -> VCCAUX_PWR=0
        CLOCK.CLOCK_CONFIGURATION[4] CLKMGR_FREQUENCY=200 -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[2]                      -> VCCAUX_PWR=0
        CLOCK.CLOCK_CONFIGURATION[3] CLKMGR_FREQUENCY=100 -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[4]                      -> VCCAUX_PWR=0
        CLOCK.UTILIZATION[ZCM]                            -> USED=1 UTIL=0.125
        CLOCK.CLOCK_CONFIGURATION[3] SOURCE=ZCM_01        -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[4]                      -> VCCAUX_PWR=0.0001..1
        CLOCK.UTILIZATION[ZCM]                            -> USED=2 UTIL=0.25
        CLOCK.CLOCK_CONFIGURATION[4] CLKMGR_FREQUENCY=''  -> VCCAUX_PWR=0
        CLOCK.CLOCK_CONFIGURATION[2]                      -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=ZCM_0         -> VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[2]                      -> VCCAUX_PWR=0
    )");
}

// A tag needs both a name and a frequency and is blank as soon as either is missing. Row 500 shows
// that rows far down the table are handled too.
TEST(ClockTab, TagsAClockByFrequencyAndName) {
    checkTabs({}, {}, R"(
        CLOCK.CLOCK_CONFIGURATION[500] NAME=clk_main          -> CLOCK_TAG=''
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=156.25 -> CLOCK_TAG='156.25 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=100    -> CLOCK_TAG='100 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=''     -> CLOCK_TAG=''
    )");
}

using Rows = std::vector<std::pair<std::string, std::string>>;  // of clocks: frequency and name

void sendClocks(Rows const& rows) {
    // Only the rows in the list are written, from row 1 on; those below keep what they had. A
    // request that shortens the table must therefore carry blank rows, as the cases with deleted
    // rows do by sending abc[3].
    for (std::size_t row = 0; row < rows.size(); ++row) {
        const std::string address = "CLOCK.CLOCK_CONFIGURATION[" + std::to_string(row + 1) + "]";
        edit(findCell(address, "CLOCK_FREQUENCY"), rows[row].first);
        edit(findCell(address, "NAME"), rows[row].second);
    }
    // Runs once, after all cells are written. A call between the edits would see half-moved rows,
    // and a clock that is merely on its way to another row would look deleted or changed.
    QELEKelvraClockTab::followClocks(*QELEBookMgr::getGlobal().getOrCreateCurrentBook());
    // Comes after the blocks have their new tags, so that formulas which depend on those cells are
    // calculated from them.
    EXPECT_TRUE(QELECalculationMgr::getGlobal().incrCalculate());
    showInFrontEnd();
}

// The other tabs name clocks by their tags. A front end deletes, inserts and sorts rows by writing them to other
// places, all in one request.
TEST(ClockTab, BlocksFollowTheirClocks) {
    // The fourth row is blank and serves as abc[3] wherever a case moves rows up and has to empty
    // the last one.
    const Rows abc{{"100", "a"}, {"200", "b"}, {"300", "c"}, {"", ""}};
    const std::string a = "100 MHz (a)", b = "200 MHz (b)", c = "300 MHz (c)";
    // In "sorted", a moves from row 1 to row 3 and its block still shows a. In "both at once", row
    // 1 turns from 100 a into 150 x with the others in place, and the block takes the new tag. In
    // "a row deleted", b moves up into row 1, yet the block on a keeps its old text instead of
    // taking b.
    struct {
        char const* behaviour;
        // The way to a state counts as well as the state. If row 2 turns from b into a copy of a
        // in one request, its block stays on b. If it gets there by way of 100 b, each step is a
        // change of the same clock and the block ends on "100 MHz (a)".
        std::vector<Rows> requests;
        // Blocks that show the same tag can still belong to different rows. In "made a twin, and
        // the other one renamed", the first block goes to "100 MHz (x)" while the second stays on
        // "100 MHz (a)". In "one of twins changes", the block stays on the copy that is left, and
        // goes to "160 MHz (a)" only when that copy changes too.
        std::vector<std::string> expected;  // the clocks of three blocks that were on a, b and c
    } const cases[] = {
        {"renamed", {{{"100", "x"}, abc[1], {"300", "y"}}}, {"100 MHz (x)", b, "300 MHz (y)"}},
        {"retuned", {{{"150", "a"}, abc[1], abc[2]}}, {"150 MHz (a)", b, c}},
        {"both at once", {{{"150", "x"}, abc[1], abc[2]}}, {"150 MHz (x)", b, c}},
        {"a row deleted", {{abc[1], abc[2], abc[3]}}, {a, b, c}},
        {"a row deleted, and back", {{abc[1], abc[2], abc[3]}, abc}, {a, b, c}},
        {"a row inserted", {{{"", ""}, abc[0], abc[1], abc[2]}}, {a, b, c}},
        {"a row inserted and filled", {{{"", ""}, abc[0], abc[1], abc[2]}, {{"50", "x"}}}, {a, b, c}},
        {"sorted", {{abc[2], abc[1], abc[0]}}, {a, b, c}},
        {"names exchanged", {{{"100", "b"}, {"200", "a"}}}, {"100 MHz (b)", "200 MHz (a)", c}},
        {"frequencies exchanged", {{{"200", "a"}, {"100", "b"}}}, {"200 MHz (a)", "100 MHz (b)", c}},
        {"made a twin", {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}}, {a, a, c}},
        {"made a twin, cleared, and back",
         {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}, {abc[0], {"100", ""}}, {abc[0], {"100", "b"}}},
         {a, "100 MHz (b)", c}},
        {"made a twin, then another, and back",
         {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}, {abc[0], {"100", "x"}}, {abc[0], {"100", "b"}}, abc},
         {a, b, c}},
        {"copied over another, and back", {{abc[0], abc[0]}, abc}, {a, b, c}},
        {"copied down one by one, then a new clock above",
         {{abc[0], abc[1], abc[2], abc[2]}, {abc[0], abc[1], abc[1]}, {abc[0], abc[0]}, {{"50", "x"}}},
         {a, b, c}},
        {"one of twins changes", {{abc[0], abc[0]}, {{"150", "a"}}}, {a, b, c}},
        {"and the other", {{abc[0], abc[0]}, {{"150", "a"}}, {{"150", "a"}, {"160", "a"}}}, {"160 MHz (a)", b, c}},
        {"retuned, and a row inserted above", {{{"50", "x"}, {"120", "a"}, abc[1], abc[2]}}, {"120 MHz (a)", b, c}},
        {"a row deleted, and the next retuned", {{{"250", "b"}, abc[2], abc[3]}}, {a, "250 MHz (b)", c}},
        {"another of its former name", {{{"150", "core"}, abc[1], abc[2], {"400", "a"}}}, {"400 MHz (a)", b, c}},
        {"replaced beside one of its name, and back",
         {{abc[0], {"200", "a"}}, {abc[0], {"250", "x"}}, {abc[0], {"200", "a"}}},
         {a, "200 MHz (a)", c}},
        {"retuned in two steps", {{{"", "a"}}, {{"150", "a"}}}, {"150 MHz (a)", b, c}},
        {"deleted, then another of that name",
         {{abc[1], abc[2], abc[3]}, {{"250", "b"}, abc[2], {"120", "a"}}},
         {"120 MHz (a)", "250 MHz (b)", c}},
        {"renamed in two steps", {{{"100", ""}}, {{"100", "x"}}}, {"100 MHz (x)", b, c}},
        {"renamed and retuned in three steps", {{{"", "a"}}, {{"", "x"}}, {{"150", "x"}}}, {"150 MHz (x)", b, c}},
        {"sorted without frequencies",
         {{{"", "a"}, {"", "b"}, {"", "c"}}, {{"", "c"}, {"", "b"}, {"", "a"}}, {{"350", "c"}}, {abc[2], {"250", "b"}}},
         {a, "250 MHz (b)", c}},
        {"a row inserted above one without a frequency",
         {{abc[0], {"", "b"}},
          {abc[0], {"", "x"}, {"", "b"}, abc[2]},
          {abc[0], {"50", "x"}},
          {abc[0], {"50", "x"}, {"250", "b"}}},
         {a, "250 MHz (b)", c}},
        {"made a twin, then given its right name",
         {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}, {abc[0], {"100", "x"}}},
         {a, "100 MHz (x)", c}},
        {"made a twin, deleted, and back in two steps",
         {{abc[0], {"100", "b"}},
          {abc[0], {"100", "a"}},
          {abc[0], abc[2], abc[3]},
          {abc[0], {"100", "a"}, abc[2]},
          {abc[0], {"100", "b"}}},
         {a, "100 MHz (b)", c}},
        {"made a twin, deleted, and back at once",
         {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}, {abc[0], abc[2], abc[3]}, {abc[0], {"100", "b"}, abc[2]}},
         {a, "100 MHz (b)", c}},
        {"made a twin, and the other one renamed",
         {{abc[0], {"100", "b"}}, {abc[0], {"100", "a"}}, {{"100", "x"}}},
         {"100 MHz (x)", a, c}},
        {"made a twin, moved, and renamed",
         {{abc[0], {"100", "b"}},
          {abc[0], {"100", "a"}},
          {{"50", "x"}, {"60", "y"}, abc[0], abc[0], abc[2]},
          {{"50", "x"}, {"60", "y"}, abc[0], {"100", "b"}}},
         {a, "100 MHz (b)", c}},
        {"another of its name retuned while it has no frequency",
         {{abc[0], {"200", "a"}}, {{"", "a"}}, {{"", "a"}, {"250", "a"}}, {{"150", "a"}}},
         {"150 MHz (a)", "250 MHz (a)", c}},
        {"rows copied down one by one while they lack frequencies",
         {{{"", "a"}, {"", "b"}, abc[2], abc[2]},
          {{"", "a"}, {"", "b"}, {"", "b"}},
          {{"", "a"}, {"", "a"}},
          {{"50", "x"}},
          {{"50", "x"}, {"", "a"}, {"250", "b"}},
          {{"50", "x"}, {"150", "a"}}},
         {"150 MHz (a)", "250 MHz (b)", c}},
        {"cleared in part, then replaced", {{abc[0], {"", "b"}}, {abc[0], {"200", "x"}}}, {a, b, c}},
        {"cleared, then a new clock", {{{"100", ""}}, {{"", ""}}, {{"100", "x"}}}, {a, b, c}},
        {"cleared in part, then as a whole, and typed anew",
         {{abc[0], {"200", ""}}, {abc[0], {"", ""}}, {abc[0], {"200", ""}}, {abc[0], {"200", "x"}}},
         {a, "200 MHz (x)", c}},
        {"sorted so that a new clock of its former name stands in its row",
         {{abc[0], {"200", "x"}}, {abc[0], {"200", "x"}, abc[2], abc[1]}, {abc[0], abc[1], abc[2], {"200", "x"}}},
         {a, "200 MHz (x)", c}},
        {"a copy inserted above, and edited", {{abc[2], abc[0], abc[1], abc[2]}, {{"50", "x"}}}, {a, b, c}},
        {"merged and deleted, then a copy edited",
         {{abc[0], {"100", "b"}},
          {abc[0], abc[0]},
          {abc[0], abc[2], abc[3]},
          {abc[0], abc[2], abc[0]},
          {abc[0], abc[2], {"100", "x"}}},
         {a, a, c}},
        {"merged and deleted, then another made its namesake, and it renamed",
         {{abc[0], {"100", "b"}},
          {abc[0], abc[0]},
          {abc[0], abc[2], abc[3]},
          {abc[0], {"300", "a"}},
          {{"100", "x"}, {"300", "a"}}},
         {"100 MHz (x)", "100 MHz (x)", "300 MHz (a)"}},
        {"deleted, then one of its name retuned, and all undone",
         {{abc[0], {"200", "a"}}, {abc[0], abc[2], abc[3]}, {{"150", "a"}}, {abc[0]}, {abc[0], {"200", "a"}, abc[2]}},
         {a, "200 MHz (a)", c}},
        {"exchanged, then moved together without names",
         {{abc[1], abc[0]},
          {abc[1], {"200", "a"}},
          {{"200", ""}, {"200", ""}},
          {{"50", "x"}, {"60", "y"}, {"200", ""}, {"200", ""}, abc[2]},
          {{"50", "x"}, {"60", "y"}, abc[1], {"200", "a"}}},
         {"200 MHz (a)", b, c}},
        {"a twin replaced, and back", {{{"200", "a"}}, {{"200", "b"}}, {{"50", "x"}}, {{"200", "b"}}}, {b, b, c}},
        {"merged and deleted, then all undone",
         {{{"100", "b"}},
          {{"200", "b"}},
          {abc[1], abc[2], abc[3]},
          {{"200", "b"}, abc[1], abc[2]},
          {{"100", "b"}},
          {abc[0]}},
         {a, b, c}},
        {"typed anew elsewhere after its name was cleared",
         {{{"100", ""}}, {{"100", ""}, abc[1], abc[2], abc[0]}, {{"100", "x"}, abc[1], abc[2], {"150", "a"}}},
         {"150 MHz (a)", b, c}},
        {"replaced by a list in which a stands in b's row, at its frequency",
         {{abc[2], {"200", "a"}, {"400", "d"}}},
         {"200 MHz (a)", "200 MHz (a)", c}},
        {"two of one name retuned and moved",
         {{{"100", "k"}, abc[1], {"300", "k"}}, {{"110", "k"}, {"60", "y"}, abc[1], {"310", "k"}}},
         {"110 MHz (k)", b, "310 MHz (k)"}},
        {"a nameless row inserted above one without a name",
         {{{"100", ""}}, {{"50", ""}, abc[0], abc[1], abc[2]}, {{"50", "x"}}},
         {a, b, c}},
    };
    for (auto const& test : cases) {
        // All cases share the expectations below, so a failure has to say which one it belongs to.
        SCOPED_TRACE(test.behaviour);
        const BlockBook book({}, {});
        // The clocks must be there before the blocks choose them, so that each tag belongs to a
        // row from the start.
        sendClocks(abc);
        // Two cells of one row and a cell on another tab, so that following covers both ports and
        // more than one kind of block.
        QELECell* const blocks[] = {findCell("BRAM.BRAM_CONFIGURATION[1]", "PORT_A_CLOCK"),
                                    findCell("BRAM.BRAM_CONFIGURATION[1]", "PORT_B_CLOCK"),
                                    findCell("DSP.DSP_CONFIGURATION[1]", "CLOCK")};
        edit(blocks[0], a), edit(blocks[1], b), edit(blocks[2], c);
        QELECell* const nameless = findCell("BRAM.BRAM_CONFIGURATION[2]", "PORT_A_CLOCK");
        // A text without a name in brackets is no tag of a clock. It must stay as it is, even in
        // the case where a row holds 50 and no name.
        edit(nameless, "50 MHz");
        // The block on the DSP tab must follow even while its tab is disabled: in "renamed" it is
        // expected to show "300 MHz (y)".
        blocks[2]->getRow()->getTable()->getTab()->setIsEnabled(false);  // a device without it may only be a try
        for (Rows const& rows : test.requests) sendClocks(rows);
        for (int i : {0, 1, 2}) EXPECT_EQ(valueOf<std::string>(blocks[i]), test.expected[i]);
        EXPECT_EQ(valueOf<std::string>(nameless), "50 MHz");
        // The requests were calculated incrementally, so the outcome is also held against a full
        // calculation.
        EXPECT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull());
    }
}

// A block goes with the clock that it shows, whatever its cell or another row held before.
TEST(ClockTab, BlocksFollowTheClockThatIsChosen) {
    const BlockBook book({}, {});
    QELECell* const block = findCell("DSP.DSP_CONFIGURATION[1]", "CLOCK");
    const std::string a = "100 MHz (a)";
    sendClocks({{"100", "a"}});
    edit(block, a);
    // The tag is still there, but in row 2 now, while row 1 keeps only the frequency it had.
    sendClocks({{"100", ""}, {"100", "a"}});
    edit(block, "");
    // The block was cleared by hand, so no later change of the clocks may fill it again.
    sendClocks({{"100", ""}, {"100", "a"}, {"50", "b"}});
    EXPECT_EQ(valueOf<std::string>(block), "");
    edit(block, a);
    // The block chose the tag when row 2 held it, so it goes to 200 with row 2. That it once stood
    // on the clock in row 1 no longer counts.
    sendClocks({{"100", ""}, {"200", "a"}});
    EXPECT_EQ(valueOf<std::string>(block), "200 MHz (a)");
    edit(block, "");
    // Blanks all three rows written so far, which gives the next part an empty table.
    sendClocks({{"", ""}, {"", ""}, {"", ""}});
    sendClocks({{"200", "a"}});
    edit(block, "200 MHz (a)");
    // Row 2 becomes a twin after the block chose row 1. Renaming the twin to x must not take the
    // block along.
    sendClocks({{"200", "a"}, {"200", "a"}});
    sendClocks({{"200", "a"}, {"200", "x"}});
    EXPECT_EQ(valueOf<std::string>(block), "200 MHz (a)");
    edit(block, "");
    // Row 2 changes back from x to a, so both rows carry the tag again, this time while the block
    // is blank.
    sendClocks({{"200", "a"}, {"200", "a"}});
    sendClocks({{"200", ""}, {"200", "a"}});
    // Only row 2 has the tag at this moment, so the block belongs to it. Row 1 used to be 200 a as
    // well, but its new name x must not reach the block.
    edit(block, "200 MHz (a)");
    sendClocks({{"200", "x"}, {"200", "a"}});
    EXPECT_EQ(valueOf<std::string>(block), "200 MHz (a)");
}

}  // namespace
