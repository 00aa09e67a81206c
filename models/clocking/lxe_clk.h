#pragma once

#include "models/clocking/lxe_clk_cells.h"
#include "models/framework/model.h"

class QELMKelvraLxeClkData final : public QELMTables {
    QELM_TABLES(QELMKelvraLxeClkData)
    QELM_TABLE(float, ClkCap, "CLK_CAP")  // the switched capacitances of a slice
};

struct QELMKelvraLxeClkSlots {
    QELM_SLOTS(Int, (NUM_CLOCKED_SLICES, NUM_FF_SLICES, NUM_IMUX_SLICES, NUM_LUTRAM_SLICES, NUM_SRL_SLICES), (), ())
    QELM_SLOTS(Float,
               (AVG_CE_FF_GROUPS_PER_SLICE, AVG_CE_IMUX_GROUPS_PER_SLICE, CLOCK_FREQ, PROB_CTRL_IMUX_USED,
                PROB_DUAL_EDGE_CLOCKING, PROB_PDELAY_USED, PROB_SLICE_CE, VCCINT),
               (LXE_CLOCK_POWER, FF_CLK_POWER, IMUX_CLK_POWER, LUTRAM_CLK_POWER, MODULATION_POWER, SRL_CLK_POWER),
               (FF_CLK_CAP_FREQ, IMUX_CLK_CAP_FREQ, LUTRAM_CLK_CAP_FREQ, MODULATION_CAP_FREQ, SRL_CLK_CAP_FREQ))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraLxeClkParams, QELMKelvraLxeClkSlots)

// The power that one clock draws inside the logic elements that it reaches: LXE_CLOCK_POWER in mW, its parts in uW.
class QELMKelvraLxeClkModel final : public QELMSheet<QELMKelvraLxeClkParams, QELMKelvraLxeClkData> {
    QELM_MODEL(QELMKelvraLxeClkModel)
};
