/*
 * Takes the current for each MHz from the row that the mode names, scales it by the frequency and
 * turns it into power.
 */
#include "models/io/iologic.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraIologicData)
QELM_GLOBAL_OBJECT(QELMKelvraIologicModel)

QELMKelvraIologicModel::QELMKelvraIologicModel() {
    rows({
        {P::FREQUENCY, 125.0f},
        {P::VCC_IO, 0.85f},
        {P::MODE, "IDDR"},

        {P::MODE_CURR_DATA_TAG, [](Cells& c) { return c[P::MODE] + "_CURR"; }},
        {P::VCC_IO_CURRENT, [](Cells& c) { return c.data.FinalData(c[P::MODE_CURR_DATA_TAG]) * c[P::FREQUENCY]; }},
        {P::VCC_IO_PWR,
         [](Cells& c) {
             const double voltage = c[P::VCC_IO];
             // VCC_IO cancels out: 0.85 * (0.9 / 0.85) leaves the simulated 0.9 V times the
             // current.
             return voltage * ratioOf(c.data.SimVoltage("VCCINT_IO"), c[P::VCC_IO]) * c[P::VCC_IO_CURRENT];
         }},
    });
}
