#pragma once

#include "models/clocking/clock_cells.h"
#include "models/framework/model.h"

class QELMKelvraClockData final : public QELMTables {
    QELM_TABLES(QELMKelvraClockData)
    QELM_TABLE(float, VarData, "VAR_DATA")  // VAR1, VAR2: the curve of the network's utilisation
};

struct QELMKelvraClockSlots {
    QELM_SLOTS(Int,
               (AVAIL_BRAMS, AVAIL_DSPS, AVAIL_FFS, AVAIL_JRAMS, BRAMS_USING_CLK, DSPS_USING_CLK, FANOUT, FFS_USING_CLK,
                LUTRAMS_USING_CLK, NUM_BRAMS, NUM_DSPS, NUM_FFS, NUM_FSR, NUM_JRAMS, SRLS_USING_CLK, JRAMS_USING_CLK),
               (CLKOUT0_DIVIDE, CLKOUT1_DIVIDE, CLKOUT2_DIVIDE, CLKOUT3_DIVIDE, CLKOUT4_DIVIDE, CLKOUT5_DIVIDE,
                CLKOUT6_DIVIDE, D_COUNTER, HD_COUNT, HD_HSR_COUNT, HD_LOC_COUNT, HR_COUNT, LEAF_1_COUNT, LEAF_2_COUNT,
                LEAF_4_COUNT, LEAF_8_COUNT, M_COUNTER, NUM_CLOCKED_SLICES, NUM_FF_SLICES, NUM_IMUX_SLICES,
                NUM_LUTRAM_SLICES, NUM_SRL_SLICES, VD_COUNT, VD_L1_COUNT, VD_L2_COUNT, VD_MDLX_COUNT, VR_COUNT,
                VR_MDLX_COUNT, KVPHY_DIVIDE),
               ())
    QELM_SLOTS(Float, (FANOUT_PER_SITE),
               (AVG_CE_FF_GROUPS_PER_SLICE, AVG_CE_IMUX_GROUPS_PER_SLICE, GATING_PROB, PROB_CTRL_IMUX_USED,
                PROB_DUAL_EDGE_CLOCKING, PROB_PDELAY_USED, PROB_SLICE_CE),
               (HDIST_UTIL, LEAF_UTIL, MAX_HDIST, MAX_LEAFS, SITES, SITE_UTIL, SLICES, TOTAL_SITES))
    QELM_SLOTS(String, (), (BUF_TYPE, SPREAD_SPECTRUM), ())
};

QELM_STORE(QELMKelvraClockParams, QELMKelvraClockSlots)

// From the fan-out of a clock to the network segments and the slices that it occupies. The models in clk_dist.h and
// lxe_clk.h tell what these draw: give them all outputs that are inputs there.
// The workbook sets FANOUT and FANOUT_PER_SITE alone. The latter starts there at 6.5; unset it counts as 1, which gives
// several times the power. With FFS_USING_CLK set, the power is wrong: too high beside FANOUT, too low alone.
class QELMKelvraClockModel final : public QELMSheet<QELMKelvraClockParams, QELMKelvraClockData> {
    QELM_MODEL(QELMKelvraClockModel)
};
