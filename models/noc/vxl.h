#pragma once

#include "models/framework/model.h"
#include "models/noc/vxl_cells.h"

class QELMKelvraVxlData final : public QELMTables {
    QELM_TABLES(QELMKelvraVxlData)
    QELM_TABLE(float, VxlData, "VXL_DATA")              // part of the array; DYNAMIC: W, mostly for a MHz
    QELM_TABLE(float, SimConditions, "SIM_CONDITIONS")  // PSIM_VOLTAGE
    QELM_TABLE(int, ShimData, "SHIM_DATA")              // internal device; SHIM_B
    QELM_TABLE(int, VxlStreams, "VXL_STREAMS")          // internal device; PL_STREAMS, NOC_STREAMS
};

struct QELMKelvraVxlSlots {
    QELM_SLOTS(Int, (VXL_CORES, VXL_TILES, NOC_AXIMMS_INTERFACE_STREAMS, NUM_MEMORY_BANKS, PL_INTERFACE_STREAMS), (),
               (B_COLUMN_FACTOR, NOC_STREAMS, PL_STREAMS))
    QELM_SLOTS(Float, (CLK_FREQ, CORE_LOAD, INTERCONNECT_LOAD, MEMORY_READ_WRITE_RATE, VCCINT),
               (VXL_CORE_MEM_POWER, VXL_CORE_POWER, VXL_MEM_POWER, VXL_NOC_SHIM_POWER, VXL_PL_SHIM_POWER,
                VXL_SHIM_POWER, VXL_VCCAUX_POWER, VXL_VCCINT_POWER, TOTAL_POWER, VOLTAGE_SCALING),
               (VXL_IDLE_POWER, VXL_INTERCONNECT_STREAM_POWER, VXL_MEMORY_POWER, VXL_PLL_VCCAUX_POWER,
                VXL_PLL_VCCINT_POWER, VXL_SHIM_POWER_TOP, VXL_TILE_16_BIT, VXL_TILE_8_BIT, VXL_TILE_CPLX_BIT,
                VXL_TILE_FFT, VXL_TILE_FLOAT, VXL_TILE_POWER))
    // INTERNAL_DEVICE_NAME: listed in SHIM_DATA; KERNEL_TYPE: "Int16", "Int8", "Complex", "Floating" or "FFT"
    QELM_SLOTS(String, (INTERNAL_DEVICE_NAME, KERNEL_TYPE), (), ())
};

QELM_STORE(QELMKelvraVxlParams, QELMKelvraVxlSlots)

// The array of vector processors: the cores that run one kernel, their memory and streams, and the shim row that links
// the array to the programmable logic and the network on chip. Powers are in W.
// Cores and memory are idle until CORE_LOAD and MEMORY_READ_WRITE_RATE are set. With several kernels, add up their
// VXL_CORE_POWER, VXL_MEMORY_POWER and VXL_INTERCONNECT_STREAM_POWER: the rest is that of the array, and counts once.
class QELMKelvraVxlModel final : public QELMSheet<QELMKelvraVxlParams, QELMKelvraVxlData> {
    QELM_MODEL(QELMKelvraVxlModel)
};
