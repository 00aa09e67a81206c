/*
 * Adds only a block count to the shared FEC mode slots; the table layout and the power formulas
 * come from the base classes in mode_power.h.
 */
#pragma once

#include "models/hardip/kxmac_cells.h"
#include "models/hardip/mode_power.h"

class QELMKelvraKxmacData final : public QELMFecModeTables {
    QELM_TABLES(QELMKelvraKxmacData)
};

struct QELMKelvraKxmacSlots : QELMFecModeSlots {
    QELM_SLOTS(Int, (NUM_KXMAC), (), ())
};

QELM_STORE(QELMKelvraKxmacParams, QELMKelvraKxmacSlots)

// The channelised Ethernet MAC for 100 to 400 Gb/s.
class QELMKelvraKxmacModel final : public QELMFecModeSheet<QELMKelvraKxmacParams, QELMKelvraKxmacData> {
    QELM_MODEL(QELMKelvraKxmacModel)
};
