#pragma once

#include "models/clocking/clock_manager.h"
#include "models/clocking/kpll_cells.h"

class QELMKelvraKpllData final : public QELMTables {
    QELM_TABLES(QELMKelvraKpllData)
    QELM_TABLE(float, CommonData, "COMMON_DATA")
};

struct QELMKelvraKpllSlots {
    QELM_SLOTS(Int,
               (CLKOUT0_DIVIDE, CLKOUT1_DIVIDE, CLKOUT2_DIVIDE, CLKOUT3_DIVIDE, D_COUNTER, M_COUNTER, KVPHY_DIVIDE), (),
               ())
    QELM_SLOTS(Float, (INPUT_FREQUENCY, VCCAUX, VCCINTIO), (VCCAUX_PWR, VCCINTIO_PWR),
               (CLOCKFBOUT, CLOCKOUT0, CLOCKOUT1, CLOCKOUT2, CLOCKOUT3, FVCO, PFD_CLOCK, VCCINTIO_BASE_CURRENT,
                VCCINTIO_CLKOUT0_CURRENT, VCCINTIO_CLKOUT1_CURRENT, VCCINTIO_CLKOUT2_CURRENT, VCCINTIO_CLKOUT3_CURRENT,
                VCCINTIO_CLOCKFBOUT_CURRENT, VCCINTIO_INT_CURRENT, VCCINTIO_PFD_CLOCK_CURRENT,
                VCCINTIO_KVPHY_CLK_CURRENT, VCC_AUX_BASE_CURRENT, VCC_AUX_INT_CURRENT, VCC_AUX_VCO_CURRENT,
                VCC_AUX_KVPHY_CLOCK_CURRENT, KVPHY_CLOCK))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraKpllParams, QELMKelvraKpllSlots)

// The PLL of an I/O bank: four outputs, each in use until its divide is 1, and the clock of the bank's KVPHY, in use
// until KVPHY_DIVIDE is 0. Powers are in mW.
class QELMKelvraKpllModel final : public QELMClockManagerSheet<QELMKelvraKpllParams, QELMKelvraKpllData, 4> {
    QELM_MODEL(QELMKelvraKpllModel)
};
