/*
 * Computes routing power by turning a complexity into nodes, nodes into capacitance, and
 * capacitance into power.
 */
#include "models/fabric/signal.h"

#include <cmath>

QELM_GLOBAL_OBJECT(QELMKelvraSignalData)
QELM_GLOBAL_OBJECT(QELMKelvraSignalModel)

QELMKelvraSignalModel::QELMKelvraSignalModel() {
    rows({
        {P::VCCINT, 0.72f},
        {P::CLOCK_FREQ, 200.0f},
        {P::TOGGLE_RATE, 0.125f},
        {P::ROUTING_COMPLEXITY, 10.0f},
        {P::SIGNAL_COUNT, 1},
        {P::DRIVER_TYPE, "OTHER"},

        {P::NUM_NODES_PER_SIGNAL, [](Cells& c) { return std::pow(10.0, c[P::ROUTING_COMPLEXITY] / 10) - 1; }},
        {P::WIRE_CAPACITANCE,
         [](Cells& c) {
             // The default complexity of 10 gives 10^1 - 1 = 9 nodes; 0 gives none, and so no
             // power.
             return c.data.PerNodeCap(c[P::DRIVER_TYPE]) * (c[P::NUM_NODES_PER_SIGNAL] * c[P::SIGNAL_COUNT]);
         }},
        {P::SIGNAL_POWER,
         [](Cells& c) {
             // nF times MHz times volts squared is already mW.
             return c[P::WIRE_CAPACITANCE] * c[P::VCCINT] * c[P::VCCINT] * c[P::TOGGLE_RATE] * c[P::CLOCK_FREQ] * 0.5f;
         }},
    });
}
