#pragma once

#include "models/fabric/krm_cells.h"
#include "models/framework/model.h"

class QELMKelvraKrmData final : public QELMTables {
    QELM_TABLES(QELMKelvraKrmData)
    QELM_TABLE(float, KrmPowerParam, "KRM_POWER_PARAM")  // coefficient: mW, the dynamic ones for a MHz
    QELM_TABLE(float, SimConditions, "SIM_CONDITIONS")   // PSIM_VOLTAGE: where the coefficients of interfaces hold
};

struct QELMKelvraKrmSlots {
#define PL_INTERFACES(SLOTS) SLOTS(PL_INTERFACE_1), SLOTS(PL_INTERFACE_2), SLOTS(PL_INTERFACE_3)
#define USE(NAME) NAME##_INTF_WIDTH, NAME##_NO_OF_MEM_BANKS, NAME##_USAGE_MODES, NAME##_USER_INTERFACE_BANDWIDTH
#define FREQUENCY(NAME) NAME##_INTF_FREQ
#define POWERS(NAME) NAME##_DYNAMIC_POWER, NAME##_STATIC_POWER, NAME##_TOTAL_POWER
#define EFFICIENCIES(NAME) NAME##_MEM_MAX_BANDWIDTH, NAME##_READ_EFFICIENCY, NAME##_WRITE_EFFICIENCY
    QELM_SLOTS(Int,
               (PL_INTERFACES(USE), PS_INTERFACE_NO_OF_MEM_BANKS, PS_INTERFACE_USAGE_MODES,
                PS_INTERFACE_USER_BANDWIDTH),
               (), ())
    QELM_SLOTS(Float, (MEM_FREQ, PL_INTERFACES(FREQUENCY), PSUPPLY_VOLTAGE),
               (DYNAMIC_VOLTAGE_SCALING, LEAKAGE_VOLTAGE_SCALING, POWERS(OCM_CONTROLLER), PL_INTERFACES(POWERS),
                POWERS(PS_INTERFACE), KRM_TOP_DYNAMIC_POWER, KRM_TOP_STATIC_POWER),
               (PL_INTERFACES(EFFICIENCIES), EFFICIENCIES(PS_INTERFACE)))
    QELM_SLOTS(String, (), (), ())
#undef PL_INTERFACES
#undef USE
#undef FREQUENCY
#undef POWERS
#undef EFFICIENCIES
};

QELM_STORE(QELMKelvraKrmParams, QELMKelvraKrmSlots)

// On-chip memory that the programmable logic reaches through three interfaces, the processing system through one.
// Powers are in mW, bandwidths in MB/s. Each interface carries traffic until its USAGE_MODES is 1.
class QELMKelvraKrmModel final : public QELMSheet<QELMKelvraKrmParams, QELMKelvraKrmData> {
    QELM_MODEL(QELMKelvraKrmModel)
};
