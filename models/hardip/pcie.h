#pragma once

#include "models/hardip/pcie_cells.h"
#include "models/hardip/scaled_current.h"

namespace qelm {

// Whether any generation has such links, "GEN3" and "x8".
inline bool isPcieLink(std::string_view speed, std::string_view width) {
    return isOneOf(speed, {"GEN1", "GEN2", "GEN3", "GEN4", "GEN5", "ESM20G", "ESM25G"}) &&
           isOneOf(width, {"x1", "x2", "x4", "x8", "x16"});
}

}  // namespace qelm

// The PCIe blocks of the fourth and of the fifth generation. They differ in their coefficients only. Powers are in mW.

class QELMKelvraPciebData final : public QELMScaledCurrentTables {
    QELM_TABLES(QELMKelvraPciebData)
};
class QELMKelvraPcieb5Data final : public QELMScaledCurrentTables {
    QELM_TABLES(QELMKelvraPcieb5Data)
};

struct QELMPcieSlots {
    QELM_SLOTS(Int, (), (), ())
    QELM_SLOTS(Float, (VCCINT), (POWER), (CURRENT))
    QELM_SLOTS(String, (LINK_SPEED, LINK_WIDTH), (), (DATA_TAG))  // listed in DYNAMIC_CURRENTS, "GEN3" and "x8"
};

QELM_STORE(QELMKelvraPciebParams, QELMPcieSlots)
QELM_STORE(QELMKelvraPcieb5Params, QELMPcieSlots)

template <typename P, typename Data>
class QELMPcieSheet : public QELMSheet<P, Data> {
  protected:
    QELMPcieSheet();
};

class QELMKelvraPciebModel final : public QELMPcieSheet<QELMKelvraPciebParams, QELMKelvraPciebData> {
    QELM_MODEL(QELMKelvraPciebModel)
};
class QELMKelvraPcieb5Model final : public QELMPcieSheet<QELMKelvraPcieb5Params, QELMKelvraPcieb5Data> {
    QELM_MODEL(QELMKelvraPcieb5Model)
};
