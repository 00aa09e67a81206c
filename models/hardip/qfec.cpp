/*
 * Turns the table current of the chosen mode, divided by 0.78, into power through scaledPower,
 * then multiplies by DATARATE, as the currents are per Gb/s.
 */
#include "models/hardip/qfec.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraQfecData)
QELM_GLOBAL_OBJECT(QELMKelvraQfecModel)

QELMKelvraQfecModel::QELMKelvraQfecModel() {
    rows({
        {P::VCCINT, 0.88f},
        {P::DATARATE, 1.0f},
        {P::MODES, "Turbo_LTE"},

        {P::CURRENT_FROM_SPEC, [](Cells& c) { return c.data.DynamicCurrents(c[P::MODES]) / 0.78; }},
        {P::POWER,
         [](Cells& c) { return scaledPower(c.data, c[P::CURRENT_FROM_SPEC], c[P::VCCINT]) * c[P::DATARATE]; }},
    });
}
