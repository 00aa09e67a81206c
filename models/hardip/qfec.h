#pragma once

#include "models/hardip/qfec_cells.h"
#include "models/hardip/scaled_current.h"

class QELMKelvraQfecData final : public QELMScaledCurrentTables {
    QELM_TABLES(QELMKelvraQfecData)
};

struct QELMKelvraQfecSlots {
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float, (DATARATE, VCCINT), (POWER), (CURRENT_FROM_SPEC))
    QELM_SLOTS(String, (MODES), (), ())  // listed in DYNAMIC_CURRENTS
};

QELM_STORE(QELMKelvraQfecParams, QELMKelvraQfecSlots)

// The soft-decision FEC block. Its currents are those for each Gb/s of DATARATE. Powers are in mW.
class QELMKelvraQfecModel final : public QELMSheet<QELMKelvraQfecParams, QELMKelvraQfecData> {
    QELM_MODEL(QELMKelvraQfecModel)
};
