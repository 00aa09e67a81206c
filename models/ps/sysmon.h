#pragma once

#include "models/framework/model.h"
#include "models/ps/sysmon_cells.h"

class QELMKelvraSysmonData final : public QELMTables {
    QELM_TABLES(QELMKelvraSysmonData)
    QELM_TABLE(float, SysmonData, "SYSMON_DATA")        // mW of a satellite, or of the root for each slice
    QELM_TABLE(float, DeviceData, "DEVICE_DATA")        // device; its satellites and slices
    QELM_TABLE(float, SimConditions, "SIM_CONDITIONS")  // PSIM_VOLTAGE: the voltage at which the powers hold
};

struct QELMKelvraSysmonSlots {
    QELM_SLOTS(Int, (), (), (ANALOG_POWER, NUM_DECOMMISSIONED_SATS, NUM_SATELLITE, NUM_SLICES))
    QELM_SLOTS(Float, (VCCAUX, VCCAUXSMX, VCCAUXSMON, VCCSMX, VCCPSFP, VCCPSLP, VCCSOC),
               (TOTAL_STATIC_POWER, VCCAUXSMX_POWER, VCCAUXSMX_SCALING, VCCAUXSMON_SCALING, VCCAUXSYSMON_POWER,
                VCCAUX_POWER, VCCAUX_SCALING, VCCSMX_POWER, VCCSMX_SCALING, VCCPSFP_POWER, VCCPSFP_SCALING,
                VCCPSLP_POWER, VCCPSLP_SCALING, VCCSOC_POWER, VCCSOC_SCALING),
               ())
    // DEVICE: listed in DEVICE_DATA; SYSMON_ENABLED, VCCAUX, VCCAUXSMX, VCCAUXSMON: without effect
    QELM_SLOTS(String, (DEVICE, SYSMON_ENABLED), (), ())
};

QELM_STORE(QELMKelvraSysmonParams, QELMKelvraSysmonSlots)

// The system monitor: a root in each slice of the device, and satellites that measure for it. Powers are in mW,
// those of the rails at PSIM_VOLTAGE: TOTAL_STATIC_POWER adds each of them times its ..._SCALING.
class QELMKelvraSysmonModel final : public QELMSheet<QELMKelvraSysmonParams, QELMKelvraSysmonData> {
    QELM_MODEL(QELMKelvraSysmonModel)
};
