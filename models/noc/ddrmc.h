#pragma once

#include "models/framework/model.h"
#include "models/noc/ddrmc_cells.h"

class QELMKelvraDdrmcData final : public QELMTables {
    QELM_TABLES(QELMKelvraDdrmcData)
    QELM_TABLE(float, DdrmcData, "DDRMC_DATA")          // configuration; DATARATE: Mb/s, DYNAMIC_POWER: uW
    QELM_TABLE(float, SimConditions, "SIM_CONDITIONS")  // SIM_VOLTAGE
    QELM_TABLE(float, NsuClock, "NSU_CLOCK")            // CLK_FREQ: GHz
};

struct QELMKelvraDdrmcSlots {
    QELM_SLOTS(Int, (DATA_WIDTH, NUM_CHANNELS), (), (TOTAL_DATA_WIDTH))
    QELM_SLOTS(Float, (DATA_RATE, NOC_NSU_CLK, READ_BAND_WIDTH, VCC_SOC, WRITE_BAND_WIDTH), (VCCSOC_POWER),
               (READ_ONLY_DATARATE, READ_RATE, VOLTAGE_SCALING, WRITE_RATE))
    // ECC_USAGE: "YES" or "NO"; the others: listed in DDRMC_DATA, "HIGHEST_DATA_RATE" and "DDR4"
    QELM_SLOTS(String, (COMMAND_BUS_OPTION, DDR_STANDARD, ECC_USAGE), (),
               (CONFIG_STR, DATA_WIDTH_STR, DDRMC_CONFIG_STR, ECC_USAGE_STR))
};

QELM_STORE(QELMKelvraDdrmcParams, QELMKelvraDdrmcSlots)

// A DDR memory controller. A configuration that was never characterised draws nothing. It counts as idle unless both
// DATA_RATE and a bandwidth are set. Powers are in mW, bandwidths in MB/s.
class QELMKelvraDdrmcModel final : public QELMSheet<QELMKelvraDdrmcParams, QELMKelvraDdrmcData> {
    QELM_MODEL(QELMKelvraDdrmcModel)

  public:
    // Returns VCCSOC_POWER.
    float calculate(QELMKelvraDdrmcParams& store) const;
};
