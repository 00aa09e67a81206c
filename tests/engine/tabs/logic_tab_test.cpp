/*
 * Checks that a logic row draws the sum of two models, one for the logic cells and one for the
 * signals they drive, and that the usage table adds up rows and divides by the right device
 * resource. The expected power is computed per kind of resource and then added, which lets one row
 * be filled, emptied and compared step by step.
 */
#include "models/fabric/lxe_logic.h"
#include "models/fabric/signal.h"
#include "tests/support/model_cases.h"
#include "tests/support/tab_cases.h"

namespace {

using Logic = QELMKelvraLxeLogicParams;
using Signal = QELMKelvraSignalParams;

// What one kind of resource draws in its logic and in the routing behind it, in mW.
float powerOf(std::string const& logic, std::string const& signal, std::string const& inputs,
              std::string const& routing) {
    // Both models get the same voltage, clock and toggle rate, but routing goes to the signal
    // model alone. The strings are joined as they are, so inputs and routing have to begin with a
    // blank.
    return checkModel(QELMKelvraLxeLogicModel::getGlobal(), logic + inputs + " ->")[Logic::ZAM_LOGIC_POWER] +
           checkModel(QELMKelvraSignalModel::getGlobal(), signal + inputs + routing + " ->")[Signal::SIGNAL_POWER];
}

TEST(LogicTab, AddsLogicAndRoutingOfEachResource) {
    const std::string inputs = " VCCINT=0.7 CLOCK_FREQ=200 TOGGLE_RATE=0.3";
    const std::string routing = " ROUTING_COMPLEXITY=8";
    const float luts = powerOf("INSTANCE_TYPE=LUT_LOGIC INSTANCE_COUNT=10000",
                               "DRIVER_TYPE=LUT_LOGIC SIGNAL_COUNT=10000", inputs, routing);
    const float others =
        powerOf("INSTANCE_TYPE=LUT_SRL INSTANCE_COUNT=2000", "DRIVER_TYPE=LUT_SRL SIGNAL_COUNT=2000", inputs, routing) +
        powerOf("INSTANCE_TYPE=LUT_DRAM INSTANCE_COUNT=3000", "DRIVER_TYPE=LUT_DRAM SIGNAL_COUNT=3000", inputs,
                routing) +
        powerOf("INSTANCE_TYPE=REG_FF INSTANCE_COUNT=40000", "DRIVER_TYPE=REG SIGNAL_COUNT=40000", inputs, routing);
    // Toggle rate and routing complexity are left out rather than set to 0, since a blank cell has
    // to give what the models do without them.
    const float blankRates = powerOf("INSTANCE_TYPE=LUT_LOGIC INSTANCE_COUNT=10000",
                                     "DRIVER_TYPE=LUT_LOGIC SIGNAL_COUNT=10000", " VCCINT=0.7 CLOCK_FREQ=200", "");
    // The row draws 0 until it has a count, and emptying the three added counts has to lead back
    // to the power of the LUTs alone. Removing the clock brings the row to 0, unlike a JRAM row,
    // which goes on at a substitute frequency.
    checkTabs({{"VCCINT", 0.7f}}, {},
              R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME=a CLOCK_FREQUENCY=200 ->
        LOGIC.LOGIC_CONFIGURATION[7] CLOCK='200 MHz (a)' TOGGLE_RATE=0.3 ROUTING_COMPLEXITY=8 -> VCCINT_POWER=0
        LOGIC.LOGIC_CONFIGURATION[7] LUT_AS_LOGIC=10000 -> VCCINT_POWER=)" +
                  watts(luts) + R"(
        LOGIC.LOGIC_CONFIGURATION[7] LUT_AS_SRL=2000 LUT_AS_DRAM=3000 REGISTERS=40000 -> VCCINT_POWER=)" +
                  watts(luts + others) + R"(
        LOGIC.POWER[VCCINT] -> ACTIVE_POWER=)" +
                  watts(luts + others) + R"(
        LOGIC.LOGIC_CONFIGURATION[7] LUT_AS_SRL='' LUT_AS_DRAM='' REGISTERS='' -> VCCINT_POWER=)" +
                  watts(luts) + R"(
        LOGIC.LOGIC_CONFIGURATION[7] TOGGLE_RATE='' ROUTING_COMPLEXITY='' -> VCCINT_POWER=)" +
                  watts(blankRates) + R"(
        CLOCK.CLOCK_CONFIGURATION[1] NAME='' ->
        LOGIC.LOGIC_CONFIGURATION[7] -> VCCINT_POWER=0)");
}

TEST(LogicTab, ComparesWithTheDevice) {
    // LUTs of all three uses share one total: 60 + 40 + 20 + 30 = 150 of 1000 is 0.15. Shift
    // registers and distributed RAMs are each measured against LUTRAM instead, 20 of 500 being
    // 0.04, so setting LUTRAM to 0 blanks their share but not that of the LUTs. The indented rows
    // are found by number, and the quotes keep the blanks in their names.
    checkTabs({}, {{"LUT", 1000}, {"LUTRAM", 500}, {"FF", 2000}}, R"(
        LOGIC.LOGIC_CONFIGURATION[1] LUT_AS_LOGIC=60 LUT_AS_SRL=20 REGISTERS=50 ->
        LOGIC.LOGIC_CONFIGURATION[2] LUT_AS_LOGIC=40 LUT_AS_DRAM=30             ->
        LOGIC.UTILIZATION[Registers]               -> USED=50 UTILIZATION=0.025
        LOGIC.UTILIZATION[LUTs]                    -> USED=150 UTILIZATION=0.15
        LOGIC.UTILIZATION[3]                       -> TYPE='   Combinatorial' USED=100 UTILIZATION=0.1
        LOGIC.UTILIZATION[4]                       -> TYPE='   Shift Registers' USED=20 UTILIZATION=0.04
        LOGIC.UTILIZATION[5]                       -> TYPE='   Distributed RAMs' USED=30 UTILIZATION=0.06
        SUMMARY.RESOURCES[LUTRAM] AVAILABLE_COUNT=0 ->
        LOGIC.UTILIZATION[4]                       -> USED=20 UTILIZATION=''
        LOGIC.UTILIZATION[LUTs]                    -> USED=150 UTILIZATION=0.15
    )");
}

}  // namespace
