#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/lxe_clk.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

TEST(ClockTab, AddsNetworkLogicAndManager) {
    using Clock = QELMKelvraClockParams;
    using Network = QELMKelvraClkDistParams;
    using Logic = QELMKelvraLxeClkParams;
    using Dpll = QELMKelvraDpllParams;
    const Clock clock = checkModel(QELMKelvraClockModel::getGlobal(), "FANOUT=200000 FANOUT_PER_SITE=5 ->");
    // the other outputs of the clock model are what the models behind it take by default
    const auto outputs = [&clock](std::initializer_list<Clock::IntEnum> slots) {
        std::string text;
        for (auto slot : slots) text += Clock::enum_to_string(slot) + "=" + std::to_string(clock[slot]) + " ";
        return text;
    };
    const Network network =
        checkModel(QELMKelvraClkDistModel::getGlobal(),
                   outputs({Clock::HD_COUNT, Clock::LEAF_1_COUNT}) + "VCCINT=0.7 VCCRAM=0.9 CLOCK_FREQ=500 ->");
    const Logic logic = checkModel(
        QELMKelvraLxeClkModel::getGlobal(),
        outputs({Clock::NUM_CLOCKED_SLICES, Clock::NUM_FF_SLICES, Clock::NUM_LUTRAM_SLICES, Clock::NUM_SRL_SLICES}) +
            "AVG_CE_FF_GROUPS_PER_SLICE=" + std::to_string(clock[Clock::AVG_CE_FF_GROUPS_PER_SLICE]) +
            " VCCINT=0.7 CLOCK_FREQ=500 PROB_SLICE_CE=0.25 ->");
    const Dpll dpll = checkModel(QELMKelvraDpllModel::getGlobal(), R"(
        VCCINT=0.7 VCCRAM=0.9 VCCAUX=1.5 INPUT_FREQUENCY=100 D_COUNTER=2 M_COUNTER=20
        CLKOUT0_DIVIDE=2 CLKOUT1_DIVIDE=3 CLKOUT2_DIVIDE=4 CLKOUT3_DIVIDE=5 ->
    )");
    const float vccint =
        network[Network::CLK_NETWORK_VCCINT_PWR] / 2 + logic[Logic::LXE_CLOCK_POWER] + dpll[Dpll::VCCINT_PWR];
    const float vccram =
        (network[Network::CLK_NETWORK_VCCRAM_PWR] + network[Network::CLK_BUF_VCCRAM_PWR]) / 2 + dpll[Dpll::VCCRAM_PWR];

    const std::string edits = R"(
        CLOCK.CLOCK_CONFIGURATION[3] FANOUT=200000 FANOUT_PER_SITE=5 CLOCK_FREQUENCY=500 SLICE_CLOCK_ENABLE=0.25 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLOCK_BUFFER_ENABLEClock BUffer Enable=0.5 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLKMGR_FREQUENCY=100 DIV_COUNTER=2 MULT_COUNTER=20 SOURCE=DPLL_X0Y1 ->
        CLOCK.CLOCK_CONFIGURATION[3] CLK0DIV=2 CLK1DIV=3 CLK2DIV=4 CLK3DIV=5 -> VCCIO_PWR=0 VCCINT_PWR=)";
    checkTabs({{"VCCINT", 0.7f}, {"VCCRAM", 0.9f}, {"VCCINTIO", 0.8f}, {"VCCAUX", 1.5f}}, {},
              edits + watts(vccint) + " VCCRAM_PWR=" + watts(vccram) + " VCCAUX_PWR=" + watts(dpll[Dpll::VCCAUX_PWR]));
}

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

TEST(ClockTab, TagsAClockByFrequencyAndName) {
    checkTabs({}, {}, R"(
        CLOCK.CLOCK_CONFIGURATION[500] NAME=clk_main          -> CLOCK_TAG=''
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=156.25 -> CLOCK_TAG='156.25 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=100    -> CLOCK_TAG='100 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=''     -> CLOCK_TAG=''
    )");
}

// The other tabs name clocks by their tags. The edits of a case are one request.
TEST(ClockTab, BlocksFollowTheirClocks) {
    const std::string clocks = "CLOCK.CLOCK_CONFIGURATION", blocks = "BRAM.BRAM_CONFIGURATION";
    struct {
        char const* behaviour;
        std::vector<std::array<std::string, 3>> edits;
        char const* chosen;
    } const cases[] = {
        {"first entries", {{clocks + "[1]", "NAME", "a"}, {clocks + "[1]", "CLOCK_FREQUENCY", "100"}}, ",,"},
        {"a clock and its choice",
         {{clocks + "[2]", "NAME", "b"},
          {clocks + "[2]", "CLOCK_FREQUENCY", "200"},
          {blocks + "[1]", "PORT_A_CLOCK", "100 MHz (a)"},
          {blocks + "[1]", "PORT_B_CLOCK", "200 MHz (b)"}},
         "100 MHz (a),200 MHz (b),"},
        {"a swap",
         {{clocks + "[1]", "NAME", "b"},
          {clocks + "[1]", "CLOCK_FREQUENCY", "200"},
          {clocks + "[2]", "NAME", "a"},
          {clocks + "[2]", "CLOCK_FREQUENCY", "100"}},
         "200 MHz (b),100 MHz (a),"},
        {"a twin",
         {{clocks + "[3]", "NAME", "a"}, {clocks + "[3]", "CLOCK_FREQUENCY", "100"}},
         "200 MHz (b),100 MHz (a),"},
        {"the twin still has the tag", {{clocks + "[2]", "NAME", "c"}}, "200 MHz (b),100 MHz (a),"},
        {"and now changes too", {{clocks + "[3]", "CLOCK_FREQUENCY", "110"}}, "200 MHz (b),110 MHz (a),"},
        {"a choice counts as made, whatever had its tag before",
         {{clocks + "[1]", "CLOCK_FREQUENCY", "300"},
          {clocks + "[2]", "NAME", "b"},
          {clocks + "[2]", "CLOCK_FREQUENCY", "200"},
          {blocks + "[2]", "PORT_A_CLOCK", "200 MHz (b)"}},
         "300 MHz (b),110 MHz (a),200 MHz (b)"},
        {"a clock that is gone", {{clocks + "[1]", "NAME", ""}}, "300 MHz (b),110 MHz (a),200 MHz (b)"},
        {"has no successor", {{clocks + "[1]", "NAME", "d"}}, "300 MHz (b),110 MHz (a),200 MHz (b)"},
        {"a hidden tab", {{clocks + "[3]", "CLOCK_FREQUENCY", "120"}}, "300 MHz (b),120 MHz (a),200 MHz (b)"},
    };
    const BlockBook book({}, {});
    QELECell* const ports[] = {findCell(blocks + "[1]", "PORT_A_CLOCK"), findCell(blocks + "[1]", "PORT_B_CLOCK"),
                               findCell(blocks + "[2]", "PORT_A_CLOCK")};
    QELETab* const tab = ports[0]->getRow()->getTable()->getTab();
    for (auto const& test : cases) {
        SCOPED_TRACE(test.behaviour);
        tab->setIsEnabled(test.behaviour != std::string("a hidden tab"));
        for (auto const& [row, column, value] : test.edits) edit(findCell(row, column), value);
        QELEKelvraClockTab::followClocks(*tab->getBook());
        EXPECT_TRUE(QELECalculationMgr::getGlobal().incrCalculate());
        showInFrontEnd();
        std::string chosen;
        for (QELECell* port : ports) chosen += valueOf<std::string>(port) + (port == ports[2] ? "" : ",");
        EXPECT_EQ(chosen, test.chosen);
    }
    EXPECT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull());
}

}  // namespace
