/*
 * Declares the tables, slots and model of a clock manager sheet. The slots struct names the values
 * of each type, QELM_STORE builds the parameter store on it, and the model hands store and tables
 * to the shared clock manager base, which receives the number of outputs as its last argument.
 */
#pragma once

#include "models/clocking/clock_manager.h"
#include "models/clocking/zcm_cells.h"

class QELMKelvraZcmData final : public QELMTables {
    QELM_TABLES(QELMKelvraZcmData)
    QELM_TABLE(float, CommonData, "COMMON_DATA")
};

struct QELMKelvraZcmSlots {
    // The divides run from CLKOUT0 to CLKOUT6, as do CLOCKOUT and VCCRAM_CLKOUT below, in step
    // with the 7 given to the base.
    QELM_SLOTS(Int,
               (CLKOUT0_DIVIDE, CLKOUT1_DIVIDE, CLKOUT2_DIVIDE, CLKOUT3_DIVIDE, CLKOUT4_DIVIDE, CLKOUT5_DIVIDE,
                CLKOUT6_DIVIDE, D_COUNTER, M_COUNTER),
               (), ())
    QELM_SLOTS(Float, (INPUT_FREQUENCY, VCCAUX, VCCRAM), (VCCAUX_PWR, VCCRAM_PWR),
               (CLOCKFBOUT, CLOCKOUT0, CLOCKOUT1, CLOCKOUT2, CLOCKOUT3, CLOCKOUT4, CLOCKOUT5, CLOCKOUT6, FVCO,
                PFD_CLOCK, VCCAUX_BASE_CURRENT, VCCAUX_INT_CURRENT, VCCAUX_VCO_CURRENT, VCCRAM_BASE_CURRENT,
                VCCRAM_CLKOUT0_CURRENT, VCCRAM_CLKOUT1_CURRENT, VCCRAM_CLKOUT2_CURRENT, VCCRAM_CLKOUT3_CURRENT,
                VCCRAM_CLKOUT4_CURRENT, VCCRAM_CLKOUT5_CURRENT, VCCRAM_CLKOUT6_CURRENT, VCCRAM_CLOCKFBOUT_CURRENT,
                VCCRAM_INT_CURRENT, VCCRAM_PFD_CLOCK_CURRENT, VCCRAM_VCO_CURRENT))
    QELM_SLOTS(String, (SPREAD_SPECTRUM), (), ())  // "ON" or "OFF"
};

QELM_STORE(QELMKelvraZcmParams, QELMKelvraZcmSlots)

// The clock manager with spread spectrum and seven outputs, each in use until its divide is 1. Powers are in mW.
class QELMKelvraZcmModel final : public QELMClockManagerSheet<QELMKelvraZcmParams, QELMKelvraZcmData, 7> {
    QELM_MODEL(QELMKelvraZcmModel)
};
