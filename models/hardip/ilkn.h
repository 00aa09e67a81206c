/*
 * Ties the Interlaken block's own count slot to the tables, slots and formulas that blocks with an
 * FEC mode share, without adding a formula.
 */
#pragma once

#include "models/hardip/ilkn_cells.h"
#include "models/hardip/mode_power.h"

class QELMKelvraIlknData final : public QELMFecModeTables {
    QELM_TABLES(QELMKelvraIlknData)
};

struct QELMKelvraIlknSlots : QELMFecModeSlots {
    QELM_SLOTS(Int, (NUM_ILKN), (), ())
};

QELM_STORE(QELMKelvraIlknParams, QELMKelvraIlknSlots)

// The Interlaken block.
class QELMKelvraIlknModel final : public QELMFecModeSheet<QELMKelvraIlknParams, QELMKelvraIlknData> {
    QELM_MODEL(QELMKelvraIlknModel)
};
