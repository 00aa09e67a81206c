/*
 * Checks the power of routed signals, from the number of nodes through the wire capacitance to the
 * switching power.
 */
#include "models/fabric/signal.h"

#include "tests/support/coefficient_files.h"
#include "tests/support/model_cases.h"

TEST(Signal, Power) {
    CoefficientFiles files;
    files.write("QELMKelvraSignalData", "PER_NODE_CAP = { OTHER = 1; REG = 2; };");
    // The nodes are 10^(ROUTING_COMPLEXITY / 10) - 1, so 10 gives 9, 0 gives none and -10 gives
    // -0.9. The power is C * VCCINT^2 * CLOCK_FREQ * TOGGLE_RATE / 2: 9 * 0.5184 * 200 * 0.125 / 2
    // = 58.32.
    checkModel(QELMKelvraSignalModel::getGlobal(), R"(
        -> VCCINT=0.72 CLOCK_FREQ=200 TOGGLE_RATE=0.125 ROUTING_COMPLEXITY=10 SIGNAL_COUNT=1 DRIVER_TYPE=OTHER
        -> NUM_NODES_PER_SIGNAL=9 WIRE_CAPACITANCE=9 SIGNAL_POWER=58.32
        DRIVER_TYPE=REG SIGNAL_COUNT=10 TOGGLE_RATE=0.25 -> WIRE_CAPACITANCE=180 SIGNAL_POWER=2332.8
        ROUTING_COMPLEXITY=20  -> NUM_NODES_PER_SIGNAL=99
        ROUTING_COMPLEXITY=0   -> SIGNAL_POWER=0
        ROUTING_COMPLEXITY=-10 -> NUM_NODES_PER_SIGNAL=-0.9
    )");
}
