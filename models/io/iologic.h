#pragma once

#include "models/framework/model.h"
#include "models/io/iologic_cells.h"

class QELMKelvraIologicData final : public QELMTables {
    QELM_TABLES(QELMKelvraIologicData)
    QELM_TABLE(float, FinalData, "FINAL_DATA")    // mode, "IDDR_CURR": the current for each MHz
    QELM_TABLE(float, SimVoltage, "SIM_VOLTAGE")  // rail: the voltage at which the currents hold
};

struct QELMKelvraIologicSlots {
    QELM_SLOTS(Int, (), (), ())
    // VCC_IO: without effect
    QELM_SLOTS(Float, (FREQUENCY, VCC_IO), (VCC_IO_PWR), (VCC_IO_CURRENT))
    QELM_SLOTS(String, (MODE), (), (MODE_CURR_DATA_TAG))  // listed in FINAL_DATA, without "_CURR"
};

QELM_STORE(QELMKelvraIologicParams, QELMKelvraIologicSlots)

// The registers at a pin, such as those for double data rate. Powers are in mW.
class QELMKelvraIologicModel final : public QELMSheet<QELMKelvraIologicParams, QELMKelvraIologicData> {
    QELM_MODEL(QELMKelvraIologicModel)
};
