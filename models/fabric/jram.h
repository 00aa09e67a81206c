#pragma once

#include "models/fabric/jram_cells.h"
#include "models/framework/model.h"

class QELMKelvraJramData final : public QELMTables {
    QELM_TABLES(QELMKelvraJramData)
    QELM_TABLE(float, DynamicCurrents, "DYNAMIC_CURRENTS")  // component; VCCINT_CLK, VCCINT_DATA, VCCRAM
    QELM_TABLE(float, ScaleFactors, "SCALE_FACTORS")        // factor, or SIM_VOLTAGE, rail
};

struct QELMKelvraJramSlots {
#define PORTS(NAME) NAME##_A, NAME##_B
    QELM_SLOTS(Int,
               (AUTO_SLEEP_LATENCY, AVG_INACTIVE_CYCLES, CASCADE_GROUP_SIZE, PORTS(DATA_WIDTH), LATENCY,
                PORTS(MATRIX_SIZE), NUM_JRAMS, PORTS(PORT_WIDTH)),
               (), ())
    QELM_SLOTS(Float,
               (CLOCK_FREQ, PORTS(ENABLE_RATE), INPUT_TOGGLE_RATE, OUTPUT_TOGGLE_RATE, PORTS(REG_CAS_USED), SLEEP_RATE,
                VCCINT, VCCRAM, PORTS(WRITE_ENABLE)),
               (VCCINT_ACTIVE_POWER, VCCINT_PWR_N_JRAMS, VCCRAM_ACTIVE_POWER, VCCRAM_PWR_N_JRAMS),
               (ACTIVE_RATE, PCASPIPE_IN_VCCINT, PCASPIPE_RDOUT_VCCINT, PCAS_IN_VCCINT, PCAS_RDOUT_VCCINT,
                PORT_WIDTH_SCALE, PORTS(PRD1_CLK_VCCINT), PRW1_DATA_VCCINT, PSLP_VBRAM, PSLP_VCCINT, PSTBYPG_VCCINT,
                PSTBY_RW_VCCINT, PSTBY_VCCINT, PORTS(PWR1_CLK_VCCINT), PORTS(READ_RATE), REG_CAS_SCALE_FACTOR,
                SLEEP_RATE_FINAL, STBY_RATE, TRI_FINAL, TRO_FINAL, TR_ADDR, TR_STDBY, PORTS(WRITE_RATE)))
    // MODE: "JRAM288" or "JRAM288_with_ECC"; the others: "YES" or "NO"
    QELM_SLOTS(String, (AUTO_SLEEP_ENABLED, PORTS(ECC_RD_ENABLE), PORTS(ECC_WR_ENABLE), IS_CASCADED_SOFAR, MODE), (),
               ())
#undef PORTS
};

QELM_STORE(QELMKelvraJramParams, QELMKelvraJramSlots)

// A row of equal large RAMs: two ports, ECC, chained in cascade groups, asleep when idle. Powers are in mW,
// the ACTIVE_POWERs those of one RAM.
class QELMKelvraJramModel final : public QELMSheet<QELMKelvraJramParams, QELMKelvraJramData> {
    QELM_MODEL(QELMKelvraJramModel)
};
