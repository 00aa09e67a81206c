#pragma once

#include "models/framework/model.h"
#include "models/ps/pspll_cells.h"

class QELMKelvraPspllData final : public QELMTables {
    QELM_TABLES(QELMKelvraPspllData)
    QELM_TABLE(float, CommonData, "COMMON_DATA")
};

struct QELMKelvraPspllSlots {
    QELM_SLOTS(Int, (CLKOUT_DIVIDE_EXP, D_COUNTER, M_COUNTER), (), (CLKOUT_DIVIDE))
    QELM_SLOTS(Float, (INPUT_FREQUENCY), (VCCINT_CURRENT, VCC_AUX_CURRENT),
               (CLOCKOUT, FVCO, PFD_CLOCK, VCCINT_BASE_CURRENT, VCCINT_CLKOUT_CURRENT, VCCINT_INT_CURRENT,
                VCCINT_PFD_CLOCK_CURRENT, VCCINT_VCO_CURRENT, VCC_AUX_BASE_CURRENT, VCC_AUX_INT_CURRENT,
                VCC_AUX_VCO_CURRENT))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraPspllParams, QELMKelvraPspllSlots)

// A PLL of the processing system, with one output that is divided by a power of two. Currents are in mA.
class QELMKelvraPspllModel final : public QELMSheet<QELMKelvraPspllParams, QELMKelvraPspllData> {
    QELM_MODEL(QELMKelvraPspllModel)
};
