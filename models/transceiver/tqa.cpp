/*
 * Turns channels into quads, rounded up, and charges common power for each quad: 5 channels give
 * 1.25, hence 2 quads.
 */
#include "models/transceiver/tqa.h"

QELM_GLOBAL_OBJECT(QELMKelvraTqaData)
QELM_GLOBAL_OBJECT(QELMKelvraTqaModel)

QELMKelvraTqaModel::QELMKelvraTqaModel() {
    rows({
        {P::NUM_TQAQUADS, [](Cells& c) { return QELMHelperUtils::ROUNDUP(c[P::CHANNELS] * 0.25f, 0); }},
        {P::MTQAAVCC_COMMON_PWR, [](Cells& c) { return c[P::NUM_TQAQUADS] * commonAvccPower(c); }},
        {P::MTQAAVTT_COMMON_PWR, [](Cells& c) { return c[P::NUM_TQAQUADS] * commonAvttPower(c); }},
    });
}
