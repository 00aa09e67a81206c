#pragma once

#include "models/clocking/jxi_imux_cells.h"
#include "models/framework/model.h"

class QELMKelvraJxiImuxData final : public QELMTables {
    QELM_TABLES(QELMKelvraJxiImuxData)
    QELM_TABLE(float, Current, "CURRENT")  // mode; SLOPE: for each MHz, CONST, COUNT: of the multiplexers that draw it
    QELM_TABLE(float, Factor, "FACTOR")    // SIM_VOLTAGE: the VCCINT at which the currents hold
};

struct QELMKelvraJxiImuxSlots {
    QELM_SLOTS(Int, (NUM_IMUX), (), ())
    QELM_SLOTS(Float, (OP_SIGNAL_RATE, VCCINT), (IMUX_POWER), (ONE_IMUX_CURRENT))
    QELM_SLOTS(String, (MODE), (), ())  // listed in CURRENT
};

QELM_STORE(QELMKelvraJxiImuxParams, QELMKelvraJxiImuxSlots)

// The multiplexers at the inputs of sites. Powers are in mW.
class QELMKelvraJxiImuxModel final : public QELMSheet<QELMKelvraJxiImuxParams, QELMKelvraJxiImuxData> {
    QELM_MODEL(QELMKelvraJxiImuxModel)
};
