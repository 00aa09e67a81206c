/*
 * Works out the power of input multiplexers: the signal rate and the mode give the current of one,
 * which the count and the voltage turn into power.
 */
#include "models/clocking/jxi_imux.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraJxiImuxData)
QELM_GLOBAL_OBJECT(QELMKelvraJxiImuxModel)

QELMKelvraJxiImuxModel::QELMKelvraJxiImuxModel() {
    rows({
        {P::OP_SIGNAL_RATE, 200.0f},
        {P::VCCINT, 0.72f},
        {P::NUM_IMUX, 1},
        {P::MODE, "LATCH"},

        {P::ONE_IMUX_CURRENT,
         [](Cells& c) {
             auto const& mode = c[P::MODE];
             const float current = c.data.Current(mode, "SLOPE") * c[P::OP_SIGNAL_RATE] + c.data.Current(mode, "CONST");
             // With a COUNT of 8, a tabled current of 1000 becomes 0.001 and then 0.000125 for one
             // multiplexer.
             return ratioOf(current * 1e-9 * 1000, c.data.Current(mode, "COUNT"));
         }},
        {P::IMUX_POWER,
         [](Cells& c) {
             const float power = c[P::NUM_IMUX] * c[P::ONE_IMUX_CURRENT] * c[P::VCCINT];
             return power * ratioOf(c[P::VCCINT], c.data.Factor("SIM_VOLTAGE"));
         }},
    });
}
