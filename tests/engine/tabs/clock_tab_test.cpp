#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/lxe_clk.h"
#include "tests/support/tab_cases.h"

namespace {

using Clock = QELMKelvraClockParams;
using Network = QELMKelvraClkDistParams;
using Logic = QELMKelvraLxeClkParams;
using Dpll = QELMKelvraDpllParams;

// What the clock model does not say is the same for the models behind it, so their defaults do.
TEST(ClockTab, AddsNetworkLogicAndManager) {
    Clock clock;
    clock[Clock::FANOUT] = 200000;
    clock[Clock::FANOUT_PER_SITE] = 5;
    QELMKelvraClockModel::getGlobal().calculate(clock);
    Network network;
    network[Network::VCCINT] = 0.7f;
    network[Network::VCCRAM] = 0.9f;
    network[Network::CLOCK_FREQ] = 500;
    network[Network::HD_COUNT] = clock[Clock::HD_COUNT];
    network[Network::LEAF_1_COUNT] = clock[Clock::LEAF_1_COUNT];
    QELMKelvraClkDistModel::getGlobal().calculate(network);
    Logic logic;
    logic[Logic::VCCINT] = 0.7f;
    logic[Logic::CLOCK_FREQ] = 500;
    logic[Logic::PROB_SLICE_CE] = 0.25f;
    logic[Logic::AVG_CE_FF_GROUPS_PER_SLICE] = clock[Clock::AVG_CE_FF_GROUPS_PER_SLICE];
    logic[Logic::NUM_CLOCKED_SLICES] = clock[Clock::NUM_CLOCKED_SLICES];
    logic[Logic::NUM_FF_SLICES] = clock[Clock::NUM_FF_SLICES];
    logic[Logic::NUM_LUTRAM_SLICES] = clock[Clock::NUM_LUTRAM_SLICES];
    logic[Logic::NUM_SRL_SLICES] = clock[Clock::NUM_SRL_SLICES];
    QELMKelvraLxeClkModel::getGlobal().calculate(logic);
    Dpll dpll;
    dpll[Dpll::VCCINT] = 0.7f;
    dpll[Dpll::VCCRAM] = 0.9f;
    dpll[Dpll::VCCAUX] = 1.5f;
    dpll[Dpll::INPUT_FREQUENCY] = 100;
    dpll[Dpll::D_COUNTER] = 2;
    dpll[Dpll::M_COUNTER] = 20;
    for (unsigned n = 0; n < 4; ++n) dpll[nth(Dpll::CLKOUT0_DIVIDE, n)] = static_cast<int>(n) + 2;
    QELMKelvraDpllModel::getGlobal().calculate(dpll);

    const float vccint = network[Network::CLK_NETWORK_VCCINT_PWR] / 2 + logic[Logic::LXE_CLOCK_POWER];
    const float vccram = (network[Network::CLK_NETWORK_VCCRAM_PWR] + network[Network::CLK_BUF_VCCRAM_PWR]) / 2;
    const auto watts = [](std::string const& column, float milliwatts) {
        return " " + column + "=" + std::to_string(milliwatts / 1000);
    };
    const std::string row = "CLOCK.CLOCK_CONFIGURATION[3] ";
    checkTabs({{"VCCINT", 0.7f}, {"VCCRAM", 0.9f}, {"VCCINTIO", 0.8f}, {"VCCAUX", 1.5f}}, {},
              row + "FANOUT=200000 FANOUT_PER_SITE=5 CLOCK_FREQUENCY=500 SLICE_CLOCK_ENABLE=0.25 ->\n" +  //
                  row + "CLOCK_BUFFER_ENABLEClock BUffer Enable=0.5 ->" + watts("VCCINT_PWR", vccint) +
                  watts("VCCRAM_PWR", vccram) + " VCCIO_PWR=0 VCCAUX_PWR=0\n" +      //
                  row + "CLKMGR_FREQUENCY=100 DIV_COUNTER=2 MULT_COUNTER=20 ->\n" +  //
                  row + "CLK0DIV=2 CLK1DIV=3 CLK2DIV=4 CLK3DIV=5 SOURCE=DPLL_X0Y1 ->" +
                  watts("VCCINT_PWR", vccint + dpll[Dpll::VCCINT_PWR]) +
                  watts("VCCRAM_PWR", vccram + dpll[Dpll::VCCRAM_PWR]) + watts("VCCAUX_PWR", dpll[Dpll::VCCAUX_PWR]) +
                  " VCCIO_PWR=0");
}

TEST(ClockTab, ManagersWorkWithoutAClock) {
    checkTabs({{"VCCINT", 0.8f}, {"VCCRAM", 0.8f}, {"VCCINTIO", 0.8f}, {"VCCAUX", 1.5f}},
              {{"ZCM", 8}, {"DPLL", 8}, {"KPLL", 0}}, R"(
        CLOCK.CLOCK_CONFIGURATION[1] CLKMGR_FREQUENCY=100 DIV_COUNTER=1 MULT_COUNTER=10 ->
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=ZCM_X0Y1 -> VCCINT_PWR=0 VCCRAM_PWR=0.0001..1 VCCIO_PWR=0 VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[1] SOURCE=KPLL_1   -> VCCINT_PWR=0 VCCRAM_PWR=0 VCCIO_PWR=0.0001..1 VCCAUX_PWR=0.0001..1
        CLOCK.CLOCK_CONFIGURATION[2] SOURCE=DPLL_1   ->
        CLOCK.CLOCK_CONFIGURATION[3] SOURCE=DPLL_2   ->
        CLOCK.CLOCK_CONFIGURATION[4] SOURCE=dpll_3   -> VCCINT_PWR=0 VCCAUX_PWR=0
        CLOCK.POWER[VCCINTIO]                        -> ACTIVE_POWER=0.0001..1
        CLOCK.UTILIZATION[ZCM]                       -> USED=0 UTIL=0
        CLOCK.UTILIZATION[DPLL]                      -> USED=2 UTIL=0.25
        CLOCK.UTILIZATION[KPLL]                      -> USED=1 UTIL=''
    )");
}

TEST(ClockTab, TagsAClockByFrequencyAndName) {
    checkTabs({}, {}, R"(
        CLOCK.CLOCK_CONFIGURATION[500] NAME=clk_main         -> CLOCK_TAG=''
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=156.25 -> CLOCK_TAG='156.25 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=100   -> CLOCK_TAG='100 MHz (clk_main)'
        CLOCK.CLOCK_CONFIGURATION[500] CLOCK_FREQUENCY=''    -> CLOCK_TAG=''
    )");
}

}  // namespace
