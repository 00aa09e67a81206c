/*
 * Fills both common-power rows directly, where the TQA model multiplies them by its quads.
 */
#include "models/transceiver/tqb.h"

QELM_GLOBAL_OBJECT(QELMKelvraTqbData)
QELM_GLOBAL_OBJECT(QELMKelvraTqbModel)

QELMKelvraTqbModel::QELMKelvraTqbModel() {
    rows({
        {P::MTQAAVCC_COMMON_PWR, commonAvccPower},
        {P::MTQAAVTT_COMMON_PWR, commonAvttPower},
    });
    countGroups();
}
