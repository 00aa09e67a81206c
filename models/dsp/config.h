#pragma once

#include "models/dsp/config_cells.h"
#include "models/framework/model.h"

// The configurations of a DSP slice that a designer chooses from.
class QELMKelvraDspConfigData final : public QELMTables {
    QELM_TABLES(QELMKelvraDspConfigData)
    QELM_TABLE(std::string, DspConfigMap, "DSP_CONFIG_MAP")    // configuration: the text shown to the user
    QELM_TABLE(std::string, DspConfigData, "DSP_CONFIG_DATA")  // configuration, field
};

struct QELMKelvraDspConfigSlots {
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float, (), (), ())
    QELM_SLOTS(String, (DSP_MODE), (DSP_MODE_USED), ())  // listed in DSP_CONFIG_MAP
};

QELM_STORE(QELMKelvraDspConfigParams, QELMKelvraDspConfigSlots)

// The configuration in use: the chosen one, or else the usual one.
class QELMKelvraDspConfigModel final : public QELMSheet<QELMKelvraDspConfigParams, QELMKelvraDspConfigData> {
    QELM_MODEL(QELMKelvraDspConfigModel)
};
