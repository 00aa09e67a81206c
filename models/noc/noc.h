#pragma once

#include "models/framework/model.h"
#include "models/noc/noc_cells.h"

class QELMKelvraNocData final : public QELMTables {
    QELM_TABLES(QELMKelvraNocData)
    QELM_TABLE(std::string, DeviceIntNames, "DEVICE_INT_NAMES")  // device: its internal name, the key below
    QELM_TABLE(int, ClockBufferMax, "CLOCK_BUFFER_MAX")          // internal device
    QELM_TABLE(int, ClockBufferDdr, "CLOCK_BUFFER_DDR")          // internal device: within reach of memory traffic
    QELM_TABLE(float, CommonData, "COMMON_DATA")                 // coefficient: mW, the dynamic ones for a Gb/s or GHz
    QELM_TABLE(int, DeviceData, "DEVICE_DATA")                   // internal device, data path; AVG_SW, AVG_CLK_BUFFERS
};

struct QELMKelvraNocSlots {
    QELM_SLOTS(Int,
               (NUM_VXL_PATHS, NUM_CLOCK_BUFFERS, NUM_QXM_PATHS, NUM_PL_PATHS, NUM_PS2VXL_PATHS, NUM_SWITCHES,
                TRANSACTION_READ_SIZE, TRANSACTION_WRITE_SIZE),
               (USED_CLK_BUFFERS), (DDR_ONLY_CLOCK_BUFFERS, DEFAULT_CLOCK_BUFFERS, TOTAL_CLOCK_BUFFERS))
    QELM_SLOTS(Float, (BANDWITH_READ, BANDWITH_WRITE, NOC_CLK, VCC_SOC),
               (NOC_CLK_PWR, PWR_SCALE_FACTOR, TOTAL_PATH_PWR, VCC_SOC_PWR), (NMU_PWR, NPS_PWR, NSU_PWR, RAW_BW))
    QELM_SLOTS(String, (DATA_PATH, DEVICE), (), (INT_DEVICE_NAME))  // listed in DEVICE_DATA and DEVICE_INT_NAMES
};

QELM_STORE(QELMKelvraNocParams, QELMKelvraNocSlots)

// The network on chip: one data path through it, from a master (NMU) over switches (NPS) to a slave (NSU), and the
// clock of the whole network. Powers are in mW, bandwidths in MB/s.
// A whole network draws TOTAL_PATH_PWR for each path and, once, NOC_CLK_PWR. For the latter, set NUM_CLOCK_BUFFERS to
// the sum of the paths' AVG_CLK_BUFFERS, or the clock draws nothing, and tell how many paths begin at the logic
// (NUM_PL_PATHS), the array (NUM_VXL_PATHS) and QXM (NUM_QXM_PATHS), or lead from the processors to the array
// (NUM_PS2VXL_PATHS).
class QELMKelvraNocModel final : public QELMSheet<QELMKelvraNocParams, QELMKelvraNocData> {
    QELM_MODEL(QELMKelvraNocModel)
};
