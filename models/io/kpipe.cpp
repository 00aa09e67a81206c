/*
 * Finds the power of a link in a table, by a tag of mode, width and speed, and scales it to the
 * chosen VCCINT.
 */
#include "models/io/kpipe.h"

using namespace qelm;

QELM_GLOBAL_OBJECT(QELMKelvraKpipeData)
QELM_GLOBAL_OBJECT(QELMKelvraKpipeModel)

QELMKelvraKpipeModel::QELMKelvraKpipeModel() {
    rows({
        {P::VCCINT, 0.78f},
        {P::KPIPE_MODE, "PCIE_A0"},
        {P::LINK_SPEED, "GEN4"},
        {P::LINK_WIDTH, 8},

        {P::POWER_DATA_TAG,
         [](Cells& c) { return c[P::KPIPE_MODE] + "_CH" + std::to_string(c[P::LINK_WIDTH]) + "_" + c[P::LINK_SPEED]; }},
        {P::INVALID_CONFIG, [](Cells& c) { return isUnset(c.data.getPowerData(c[P::POWER_DATA_TAG])) ? "YES" : "NO"; }},
        {P::VCCINT_POWER,
         [](Cells& c) {
             // Tested first, so that no power is read for a tag missing from the table.
             if (c[P::INVALID_CONFIG] == "YES") return 0.0;
             return c.data.PowerData(c[P::POWER_DATA_TAG]) * voltageScaling(c[P::VCCINT], c.data.Factors("VCCINT_SIM"));
         }},
    });
}
