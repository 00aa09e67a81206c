#pragma once

#include "models/framework/model.h"
#include "models/hardip/lxmac_cells.h"

class QELMKelvraLxmacData final : public QELMTables {
    QELM_TABLES(QELMKelvraLxmacData)
    QELM_TABLE(float, SimVoltage, "SIM_VOLTAGE")         // rail: the voltage at which the powers hold
    QELM_TABLE(float, ConfigPwrData, "CONFIG_PWR_DATA")  // configuration, "NO_FEC_25GE"; activity: mW of one block
};

struct QELMKelvraLxmacSlots {
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float, (VCCINT), (POWER), ())
    // FEC_USED, TRANSCODE_BYPASS: "YES" or "NO"; the others: listed in CONFIG_PWR_DATA
    QELM_SLOTS(String, (ACTIVITY, FEC_USED, PORT_DATA_RATE, TRANSCODE_BYPASS), (),
               (INVALID_CONFIG, LXMAC_CONFIGURATION))
};

QELM_STORE(QELMKelvraLxmacParams, QELMKelvraLxmacSlots)

// The Ethernet MAC for 25 to 100 Gb/s. Only its FEC runs until TRANSCODE_BYPASS is "NO". Powers are in mW.
class QELMKelvraLxmacModel final : public QELMSheet<QELMKelvraLxmacParams, QELMKelvraLxmacData> {
    QELM_MODEL(QELMKelvraLxmacModel)
};
