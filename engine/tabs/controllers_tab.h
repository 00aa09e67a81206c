#pragma once

#include "engine/tabs/block_tab.h"

// The tabs of modules with two PCIe controllers, A0 and A1. The table has a row for each, and one formula for both: it
// writes the power of the whole module into the first row, and the power by rail into hidden columns.
class QELEControllersTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;

  protected:
    static QELETitle const m_LinkSpeed;
    static QELETitle const m_LinkWidth;
    static QELETitle const m_VccauxPower;

    static std::vector<Column> makeColumns(QELETitle const& name, ChoicesByRow const& modes, Choices const& speeds,
                                           QELETitle const& corePower, QELEFormula_t formula);
    // Any cell of a controller's row.
    static QELEUID controller(QELEUID const& uid, unsigned number) {
        return QELEUID(uid.table()->getCellAt(number + 1, 0));
    }
    // In mW. The core power is what each controller draws from the module's main rail.
    static void writePowers(QELEUID const& uid, QELETitle const& corePower, float a0, float a1, float vccaux);
};
