#pragma once

#include "models/clocking/jxi_clk_cells.h"
#include "models/framework/model.h"

class QELMKelvraJxiClkData final : public QELMTables {
    QELM_TABLES(QELMKelvraJxiClkData)
    QELM_TABLE(float, Current, "CURRENT")          // circuit; SLOPE: for each MHz, CONST
    QELM_TABLE(float, Capacitance, "CAPACITANCE")  // CNODE, CTRLMUX: the loads of a clock outside the logic
    QELM_TABLE(float, Factor, "FACTOR")            // SIM_VOLTAGE: the VCCINT at which the currents hold
};

struct QELMKelvraJxiClkSlots {
    QELM_SLOTS(Int, (NON_LXE_SITE_FANOUT, NUM_BYPASS_QUADS_PDELAY_ON, NUM_LATCHED_QUADS_PDELAY_ON), (), ())
    QELM_SLOTS(Float, (CLOCK_FREQ, VCCINT), (CLOCK_POWER, CNODE_CTRLMUX_CLOCK_POWER, JXI_CLOCK_POWER),
               (CURRENT_MODE_INDEPENDENT, CURRENT_PDELAY_ON_BYPASS_ONLY, CURRENT_PDELAY_ON_LATCH_USED))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraJxiClkParams, QELMKelvraJxiClkSlots)

// What a clock draws at the inputs of the sites that it reaches: CLOCK_POWER, the sum of the other outputs. Powers are
// in mW.
class QELMKelvraJxiClkModel final : public QELMSheet<QELMKelvraJxiClkParams, QELMKelvraJxiClkData> {
    QELM_MODEL(QELMKelvraJxiClkModel)
};
