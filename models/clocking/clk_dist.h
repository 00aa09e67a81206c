#pragma once

#include "models/clocking/clk_dist_cells.h"
#include "models/framework/model.h"

class QELMKelvraClkDistData final : public QELMTables {
    QELM_TABLES(QELMKelvraClkDistData)
    QELM_TABLE(float, Current, "CURRENT")         // kind of segment or buffer; GATED, UNGATED: mA at 1000 MHz
    QELM_TABLE(float, SimVoltage, "SIM_VOLTAGE")  // rail: the voltage at which its currents hold
};

struct QELMKelvraClkDistSlots {
    QELM_SLOTS(Int,
               (HD_COUNT, HD_HSR_COUNT, HD_LOC_COUNT, HR_COUNT, LEAF_1_COUNT, LEAF_2_COUNT, LEAF_4_COUNT, LEAF_8_COUNT,
                VD_COUNT, VD_L1_COUNT, VD_L2_COUNT, VD_MDLX_COUNT, VR_COUNT, VR_MDLX_COUNT),
               (), ())
    QELM_SLOTS(Float, (CLOCK_FREQ, GATING_PROB, VCCINT, VCCRAM),
               (BUFFER_CUR, CLK_BUF_VCCRAM_PWR, CLK_NETWORK_VCCINT_PWR, CLK_NETWORK_VCCRAM_PWR, HD_CUR, HD_HSR_CUR,
                HD_LOC_CUR, HR_CUR, LEAF_1_CUR, LEAF_2_CUR, LEAF_4_CUR, LEAF_8_CUR, VD_CUR, VD_L1_CUR, VD_L2_CUR,
                VD_MDLX_CUR, VR_CUR, VR_MDLX_CUR),
               ())
    QELM_SLOTS(String, (BUF_TYPE), (), ())  // listed in CURRENT
};

QELM_STORE(QELMKelvraClkDistParams, QELMKelvraClkDistSlots)

// The power of the network that carries one clock across the device, and of the buffer that drives it.
// Powers are in mW, currents in mA.
class QELMKelvraClkDistModel final : public QELMSheet<QELMKelvraClkDistParams, QELMKelvraClkDistData> {
    QELM_MODEL(QELMKelvraClkDistModel)
};
