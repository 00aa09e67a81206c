#pragma once

#include "models/framework/model.h"
#include "models/hardip/qxm5_cells.h"

class QELMKelvraQxm5Data final : public QELMTables {
    QELM_TABLES(QELMKelvraQxm5Data)
    QELM_TABLE(float, Qxm5Data, "QXM5_DATA")            // parts: W for each MHz; PLL: mW at two frequencies
    QELM_TABLE(float, SimConditions, "SIM_CONDITIONS")  // PSIM_VOLTAGE: the voltage at which the parts' powers hold
};

struct QELMKelvraQxm5Slots {
    QELM_SLOTS(Int, (),
               (CMN_CLK_FREQ, DMA0_FREQUENCY, DMA1_FREQUENCY, INT_WRAP_CLK_BOT_FREQ, INT_WRAP_CLK_TOP_FREQ,
                L2_CLK_FREQUENCY, PCI_OPERATIONAL_FREQUENCY_PCIE0, PCI_OPERATIONAL_FREQUENCY_PCIE1),
               ())
    // VCCAUX_QXM: without effect
    QELM_SLOTS(Float, (VCCAUX_QXM, VCC_QXM5),
               (A0_CHANNEL_PWR, A1_CHANNEL_PWR, QXM5_CMN_PWR, QXM5_DMA0_PWR, QXM5_DMA1_PWR, QXM5_INT_WRAP_BOT_PWR,
                QXM5_INT_WRAP_TOP_PWR, QXM5_L2_PWR, QXM5_PCIE0_PWR, QXM5_PCIE1_PWR, QXM5_TOP_POWER, DYNAMIC_PWR_VCCAUX,
                DYNAMIC_PWR_VCC_QXM5),
               ())
    // modes: "QXM5_CCIX", "QXM5_DMA", "QXM5_PCISTREAM" or "NONE", which needs an empty link speed
    // link speeds: "GEN2" to "GEN5", "ESM20G" or "ESM25G"; link widths: "x2", "x4", "x8" or "x16"
    QELM_SLOTS(String, (A0_LINK_SPEED, A0_LINK_WIDTH, A0_MODES, A1_LINK_SPEED, A1_LINK_WIDTH, A1_MODES),
               (A0_QXM5_MODES, A1_QXM5_MODES), ())
};

QELM_STORE(QELMKelvraQxm5Params, QELMKelvraQxm5Slots)

// The PCIe and CCIX module of the second generation: two controllers, A0 and A1, each with a DMA engine, and the parts
// that they share. The clock of each part follows from the mode and the link of both controllers. The powers of parts
// are in W, those of the rails (DYNAMIC_PWR_...) in mW.
class QELMKelvraQxm5Model final : public QELMSheet<QELMKelvraQxm5Params, QELMKelvraQxm5Data> {
    QELM_MODEL(QELMKelvraQxm5Model)
};
