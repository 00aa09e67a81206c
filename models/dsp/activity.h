#pragma once

#include "models/dsp/activity_cells.h"
#include "models/framework/model.h"

class QELMKelvraDspActivityData final : public QELMTables {
    QELM_TABLES(QELMKelvraDspActivityData)
    QELM_TABLE(std::string, OperationalModeMap, "OPERATIONAL_MODE_MAP")  // usage
    QELM_TABLE(std::string, DspConfigData, "DSP_CONFIG_DATA")            // operational mode, field
};

struct QELMKelvraDspActivitySlots {
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float, (A_TR, B_TR, C_TR, GLOBAL_TR), (OUTPUT_TOGGLE_RATE), ())
    // DSP_MODE: listed in OPERATIONAL_MODE_MAP, "DSQ2_INT24"; OPMODE_USAGE: "CONST" or "DYNAMIC"
    // the others: "YES" or "NO"
    // A_TR, B_TR, C_TR, GLOBAL_TR, USE_GLOBAL_TR: without effect
    QELM_SLOTS(String,
               (C_INPUT_USED, DSP_MODE, FPADDER_USED, FPB16_USED, MULT_USED, OPMODE_USAGE, PREADD_USED, USE_GLOBAL_TR),
               (DISPLAY_CONFIG_STR, DSP_USAGE, OPERATIONAL_MODE), ())
};

QELM_STORE(QELMKelvraDspActivityParams, QELMKelvraDspActivitySlots)

// How often the output of a DSP slice toggles, and the name under which the user knows its configuration.
class QELMKelvraDspActivityModel final : public QELMSheet<QELMKelvraDspActivityParams, QELMKelvraDspActivityData> {
    QELM_MODEL(QELMKelvraDspActivityModel)
};
