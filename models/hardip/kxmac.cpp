/*
 * Hands the shared FEC mode sheet this MAC's count slot and defaults.
 */
#include "models/hardip/kxmac.h"

QELM_GLOBAL_OBJECT(QELMKelvraKxmacData)
QELM_GLOBAL_OBJECT(QELMKelvraKxmacModel)

QELMKelvraKxmacModel::QELMKelvraKxmacModel() : QELMFecModeSheet(P::NUM_KXMAC, "6x100GE", "Enabled") {}
