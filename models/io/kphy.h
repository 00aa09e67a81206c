#pragma once

#include "models/framework/model.h"
#include "models/io/kphy_cells.h"

class QELMKelvraKphyData final : public QELMTables {
    QELM_TABLES(QELMKelvraKphyData)
    QELM_TABLE(float, BitsliceData, "BITSLICE_DATA")  // currents for each MHz, and the SIM_VOLTAGE at which they hold
};

struct QELMKelvraKphySlots {
    QELM_SLOTS(Int, (NUM_RXTX_IOS, NUM_RX_IOS, NUM_TX_IOS, RX_DATA_WIDTH, TX_DATA_WIDTH), (NUM_IOS_IN_NIBBLE),
               (DATA_WIDTH_VALUE))
    QELM_SLOTS(Float, (CLOCK_FREQ, VCC_IO),
               (POWER_SCALING, RP_TOTAL_POWER, RP_TOTAL_POWER_COE, RXTX_POWER, RX_POWER, TX_POWER, ZAM_TOTAL_POWER),
               (BITSLICE_CONTROL_CURRENT_PER_IO, RXTX_BITSLICE_CURRENT, RXTX_CURRENT_PER_IO, RXTX_POWER_PER_IO,
                RX_BITSLICE_CONTROL_CURRENT, RX_BITSLICE_CURRENT, RX_CURRENT_PER_IO, RX_DP_DELTA_PER_BS_CURRENT,
                RX_POWER_PER_IO, TX_BITSLICE_CONTROL_CURRENT, TX_BITSLICE_CURRENT, TX_BITSLICE_TRI_CURRENT,
                TX_CURRENT_PER_IO, TX_DP_DELTA_PER_BS_CURRENT, TX_POWER_PER_IO, TX_TRI_CURRENT_PER_IO))
    QELM_SLOTS(String, (), (), ())
};

QELM_STORE(QELMKelvraKphyParams, QELMKelvraKphySlots)

// The physical layer of a nibble: six bit slices, each for an I/O that receives, transmits or does both.
// Powers are in mW. RP_TOTAL_POWER is the whole, RP_TOTAL_POWER_COE the same again. For more than six I/Os only
// ZAM_TOTAL_POWER holds, an estimate in whole nibbles.
class QELMKelvraKphyModel final : public QELMSheet<QELMKelvraKphyParams, QELMKelvraKphyData> {
    QELM_MODEL(QELMKelvraKphyModel)
};
