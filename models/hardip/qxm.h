#pragma once

#include "models/framework/model.h"
#include "models/hardip/qxm_cells.h"

class QELMKelvraQxmData final : public QELMTables {
    QELM_TABLES(QELMKelvraQxmData)
    QELM_TABLE(float, Power, "POWER")                      // part, DYNAMIC: mW for each MHz; PLL, rail: mW
    QELM_TABLE(int, ConfigPowerData, "CONFIG_POWER_DATA")  // configuration, "GEN3_x8_A1"; clock: MHz
    QELM_TABLE(float, Factors, "FACTORS")                  // VCCINT_SIM: the voltage at which the powers hold
};

struct QELMKelvraQxmSlots {
    // PCI_CHANNELS: leave it unset, even when one of the controllers has the mode "NONE"
    QELM_SLOTS(Int, (LINK_WIDTH_A0, LINK_WIDTH_A1, PCI_CHANNELS), (),
               (CMN_L2_CPI_FREQ, PCIE_A0_ACTIVE, PCIE_A0_FREQ, PCIE_A1_ACTIVE, PCIE_A1_FREQ, PCIE_DMA_ACTIVE_A0,
                PCIE_DMA_FREQ, TOP_FREQ))
    // VCCAUX: without effect
    QELM_SLOTS(Float, (VCCAUX, VCCINT), (VCCAUX_POWER, VCCINT_POWER_A0, VCCINT_POWER_A1),
               (CMN_L2_CPI_ACTIVE_A0, CMN_L2_CPI_ACTIVE_A1, CMN_L2_CPI_DYNAMIC_POWER, PCIE_A0_DYNAMIC_POWER,
                PCIE_A1_DYNAMIC_POWER, PCIE_DMA_DYNAMIC_POWER, TOP_ACTIVE_A0, TOP_ACTIVE_A1, TOP_DYNAMIC_POWER))
    // modes: "QXM_CCIX", "QXM_PS", "QXM_STREAM", "QXM_STREAM_W_DMA" or "NONE"
    // link speeds: listed in CONFIG_POWER_DATA
    QELM_SLOTS(String, (QXM_MODE_A0, QXM_MODE_A1, LINK_SPEED_A0, LINK_SPEED_A1), (),
               (CONFIG_TAG, CONFIG_TAG_A1, INVALID_CONFIG, INVALID_CONFIG_A1))
};

QELM_STORE(QELMKelvraQxmParams, QELMKelvraQxmSlots)

// The integrated PCIe and CCIX module: two controllers, A0 and A1, which share an interconnect (TOP) and a common
// wrapper (CMN), and a DMA engine of A0. Powers are in mW.
class QELMKelvraQxmModel final : public QELMSheet<QELMKelvraQxmParams, QELMKelvraQxmData> {
    QELM_MODEL(QELMKelvraQxmModel)
};
