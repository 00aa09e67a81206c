/*
 * Hands the shared FEC mode sheet the Interlaken block's count slot and defaults.
 */
#include "models/hardip/ilkn.h"

QELM_GLOBAL_OBJECT(QELMKelvraIlknData)
QELM_GLOBAL_OBJECT(QELMKelvraIlknModel)

QELMKelvraIlknModel::QELMKelvraIlknModel() : QELMFecModeSheet(P::NUM_ILKN, "600G_ILKN", "ENABLED") {}
