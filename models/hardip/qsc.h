#pragma once

#include "models/hardip/mode_power.h"
#include "models/hardip/qsc_cells.h"

class QELMKelvraQscData final : public QELMTables {
    QELM_TABLES(QELMKelvraQscData)
    QELM_TABLE(float, NormalModePower, "NORMAL_MODE_POWER")  // VALUE: mW of one block at 0.88 V
    QELM_TABLE(float, SlowModePower, "SLOW_MODE_POWER")      // VALUE
};

struct QELMKelvraQscSlots : QELMModePowerSlots {
    QELM_SLOTS(Int, (NUM_QSC), (), ())
    QELM_SLOTS(String, (MODE), (), ())  // "Normal" or "Slow"
};

QELM_STORE(QELMKelvraQscParams, QELMKelvraQscSlots)

// The QSC block, in its normal or its slow mode.
class QELMKelvraQscModel final : public QELMModePowerSheet<QELMKelvraQscParams, QELMKelvraQscData> {
    QELM_MODEL(QELMKelvraQscModel)
};
