#pragma once

#include "models/framework/model.h"
#include "models/io/kpipe_cells.h"

class QELMKelvraKpipeData final : public QELMTables {
    QELM_TABLES(QELMKelvraKpipeData)
    QELM_TABLE(float, PowerData, "POWER_DATA")  // mode, width and speed, "PCIE_A0_CH8_GEN4"
    QELM_TABLE(float, Factors, "FACTORS")       // VCCINT_SIM: the VCCINT at which the powers hold
};

struct QELMKelvraKpipeSlots {
    QELM_SLOTS(Int, (LINK_WIDTH), (), ())
    QELM_SLOTS(Float, (VCCINT), (VCCINT_POWER), ())
    QELM_SLOTS(String, (LINK_SPEED, KPIPE_MODE), (), (INVALID_CONFIG, POWER_DATA_TAG))  // listed in POWER_DATA
};

QELM_STORE(QELMKelvraKpipeParams, QELMKelvraKpipeSlots)

// The pipeline between the I/O and a link. Powers are in mW.
class QELMKelvraKpipeModel final : public QELMSheet<QELMKelvraKpipeParams, QELMKelvraKpipeData> {
    QELM_MODEL(QELMKelvraKpipeModel)
};
