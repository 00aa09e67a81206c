#pragma once

#include "models/framework/model.h"

class QELMKelvraQscData final : public QELMTables {
    QELM_TABLES(QELMKelvraQscData)
    QELM_TABLE(float, NormalModePower, "NORMAL_MODE_POWER")  // VALUE: mW of one block at 0.88 V
    QELM_TABLE(float, SlowModePower, "SLOW_MODE_POWER")      // VALUE
};

struct QELMKelvraQscSlots {
    QELM_SLOTS(Int, (NUM_QSC), (), ())
    QELM_SLOTS(Float, (VCCINT), (VCCINT_POWER), (VCCINT_POWER_CALC))
    QELM_SLOTS(String, (MODE), (), ())
};

class QELMKelvraQscParams final : public QELMStore<QELMKelvraQscSlots> {
  public:
    std::string className() const override { return "QELMKelvraQscParams"; }
};

class QELMKelvraQscModel final : public QELMSheet<QELMKelvraQscParams, QELMKelvraQscData> {
    QELM_MODEL(QELMKelvraQscModel)
};
