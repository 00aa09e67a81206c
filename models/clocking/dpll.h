/*
 * Declares the digital PLL's coefficient table, its slots and its model. The inputs are frequency,
 * counters, divides and voltages, the outputs one power for each rail, with the currents as steps
 * in between.
 */
#pragma once

#include "models/clocking/clock_manager.h"
#include "models/clocking/dpll_cells.h"

class QELMKelvraDpllData final : public QELMTables {
    QELM_TABLES(QELMKelvraDpllData)
    QELM_TABLE(float, CommonData, "COMMON_DATA")
};

// The divides, the CLOCKOUT clocks and both groups of CLKOUT currents are reached by stepping from
// their first member. Each run must stay unbroken, in order, and as long as the output count given
// to the base class.
struct QELMKelvraDpllSlots {
    QELM_SLOTS(Int, (CLKOUT0_DIVIDE, CLKOUT1_DIVIDE, CLKOUT2_DIVIDE, CLKOUT3_DIVIDE, D_COUNTER, M_COUNTER), (), ())
    // VCCAUX: without effect
    QELM_SLOTS(Float, (INPUT_FREQUENCY, VCCAUX, VCCINT, VCCRAM), (VCCAUX_PWR, VCCINT_PWR, VCCRAM_PWR),
               (CLOCKOUT0, CLOCKOUT1, CLOCKOUT2, CLOCKOUT3, FVCO, PFD_CLOCK, VCCINT_BASE_CURRENT,
                VCCINT_CLKOUT0_CURRENT, VCCINT_CLKOUT1_CURRENT, VCCINT_CLKOUT2_CURRENT, VCCINT_CLKOUT3_CURRENT,
                VCCINT_INT_CURRENT, VCCINT_PFD_CLOCK_CURRENT, VCCINT_VCO_CURRENT, VCC_AUX_BASE_CURRENT,
                VCC_AUX_CLKOUT0_CURRENT, VCC_AUX_CLKOUT1_CURRENT, VCC_AUX_CLKOUT2_CURRENT, VCC_AUX_CLKOUT3_CURRENT,
                VCC_AUX_INT_CURRENT, VCC_AUX_PFD_CLOCK_CURRENT, VCC_AUX_VCO_CURRENT))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraDpllParams, QELMKelvraDpllSlots)

// The digital PLL with four outputs, each in use until its divide is 1. Powers are in mW.
class QELMKelvraDpllModel final : public QELMClockManagerSheet<QELMKelvraDpllParams, QELMKelvraDpllData, 4> {
    QELM_MODEL(QELMKelvraDpllModel)
};
