/*
 * Lays out three blocks as rows of a grid, each with its input table, its power by rail and its
 * share of the device, and adds a total table below them. The columns and formulas of the input
 * tables come from the blocks' own tab classes. Power flows from the input tables into the three
 * power tables by sums, and from there into the total by a lookup of the rail.
 */
#include "engine/tabs/hard_blocks_tab.h"

#include "engine/tabs/lxmac_tab.h"
#include "engine/tabs/pcie_tab.h"
#include "engine/tabs/qxm_tab.h"

using namespace qelm;

namespace {

using Qxm = QELEKelvraQxmTab;
using Pcie = QELEKelvraPcieTab;
using Lxmac = QELEKelvraLxmacTab;

QELETitle const qxmPower{"QXM_POWER"};
QELETitle const pciePower{"PCIE_POWER"};
QELETitle const lxmacPower{"LXMAC_POWER"};
// Three objects with the same text, one for each block's count.
QELETitle const qxmUse{"UTILIZATION"};
QELETitle const pcieUse{"UTILIZATION"};
QELETitle const lxmacUse{"UTILIZATION"};

}  // namespace

// Each block has a row of the grid: what the user fills, the power by rail, and the use of the device.
void QELEKelvraHardBlocksTab::init() {
    // Both rows share one formula, which learns its rail from the hidden column of its own row.
    QELETable* total = addPowerTable({{"VCCINT", updateRailPower}, {"VCCAUX", updateRailPower}});
    total->place({.row = 3});
    total->m_maxRows = total->m_maxColumns = 0;

    // Rails and formulas pair up by position: the first formula fills the VCCINT row, the second
    // the VCCAUX row. The other two blocks have a single rail, which carries their whole power.
    addBlockPower(
        qxmPower, 0, {"VCCINT", "VCCAUX"},
        {updateSum<Qxm::m_Configuration, m_VccintPower>, updateSum<Qxm::m_Configuration, Qxm::m_VccauxPower>});
    addBlockPower(pciePower, 1, {"VCCINT"}, {updateSum<Pcie::m_Configuration, m_Power>});
    addBlockPower(lxmacPower, 2, {"VCCINT"}, {updateSum<Lxmac::m_Configuration, m_Power>});

    addBlockCount("QXM Blocks", updateBlockCount<Qxm::m_Configuration, "QXM">, qxmUse)
        ->place({.column = 2, .row = 0, .weight = 1});
    addBlockCount("PCIe Blocks", updateBlockCount<Pcie::m_Configuration, "PCIEB">, pcieUse)
        ->place({.column = 2, .row = 1, .weight = 1});
    addBlockCount("LXMAC Blocks", updateBlockCount<Lxmac::m_Configuration, "LXMAC">, lxmacUse)
        ->place({.column = 2, .row = 2, .weight = 1});

    closeRows(addTable(Qxm::m_Configuration, {.row = 0}, 2, Qxm::getColumns()));
    addTable(Pcie::m_Configuration, {.row = 1}, 8, Pcie::getColumns());
    addTable(Lxmac::m_Configuration, {.row = 2}, 9, Lxmac::getColumns());
}

void QELEKelvraHardBlocksTab::addBlockPower(QELETitle const& title, int row, Labels const& rails,
                                            Formulas const& formulas) {
    addTable(title, {.column = 1, .row = row}, static_cast<unsigned>(rails.size()),
             {{m_RailColumn, Computed, "", updateRailAndVoltage},
              {m_VoltageColumn, Computed, blankValue<float>, updateRailAndVoltage},
              {m_ActivePowerColumn, Computed, 0.0f, formulas},
              {m_InternalRailColumn, Hidden, "", rails}});
}

void QELEKelvraHardBlocksTab::updateRailPower(QELEUID const& uid) {
    const auto rail = get<std::string>(uid, m_InternalRailColumn);
    float watts = 0;
    for (QELETitle const* table : {&qxmPower, &pciePower, &lxmacPower}) {
        // A table without the rail adds 0. Only the QXM table lists VCCAUX, so the VCCAUX total is
        // the QXM figure alone.
        watts += valueOr<float>(uid.tab()->lookup(table, rail, &m_InternalRailColumn, &m_ActivePowerColumn), 0);
    }
    writeWatts(uid, m_ActivePowerColumn, watts);
}
