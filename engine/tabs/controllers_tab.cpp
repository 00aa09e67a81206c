/*
 * Supplies the columns and the power output shared by tabs with two PCIe controllers. A derived
 * tab passes one formula to makeColumns for its computed columns, and that formula hands its
 * results to writePowers, which fills both rows at once.
 */
#include "engine/tabs/controllers_tab.h"

using namespace qelm;

namespace {

QELETitle const controllerName{"PCIE_CONTROLLER", "PCIe"};

}  // namespace

QELETitle const QELEControllersTab::m_LinkSpeed{"LINK_SPEED", "Speed", "speed"};
QELETitle const QELEControllersTab::m_LinkWidth{"LINK_WIDTH", "Width", "width"};
QELETitle const QELEControllersTab::m_VccauxPower{"VCCAUX_POWER"};

std::vector<QELETab::Column> QELEControllersTab::makeColumns(QELETitle const& name, ChoicesByRow const& modes,
                                                             Choices const& speeds, QELETitle const& corePower,
                                                             QELEFormula_t formula) {
    // The width choices go by row: A0 offers up to 16 lanes, A1 up to 8.
    return {{name, Editable, ""},
            {controllerName, Computed, "", Labels{"A0", "A1"}},
            {m_Mode, Editable, "", modes},
            {m_LinkSpeed, Editable, "", speeds},
            {m_LinkWidth, Editable, "", ChoicesByRow{{"2", "4", "8", "16"}, {"2", "4", "8"}}},
            {m_MaxThroughput, Computed, blankValue<float>, formula},
            {m_Power, Computed, 0.0f, formula},
            {corePower, Hidden, 0.0f, formula},
            {m_VccauxPower, Hidden, 0.0f, formula}};
}

void QELEControllersTab::writePowers(QELEUID const& uid, QELETitle const& corePower, float a0, float a1, float vccaux) {
    const QELEUID first = controller(uid, 0);
    const QELEUID second = controller(uid, 1);
    // The module's total stands in the first row and 0 in the second, so a sum over the column
    // counts it once. With a0 = 300, a1 = 200 and vccaux = 50, the rows get 550 and 0 mW, while
    // the core column keeps 300 and 200.
    writeMilliwatts(first, m_Power, a0 + a1 + vccaux);
    writeMilliwatts(first, corePower, a0);
    writeMilliwatts(first, m_VccauxPower, vccaux);
    writeMilliwatts(second, m_Power, 0);
    writeMilliwatts(second, corePower, a1);
    writeMilliwatts(second, m_VccauxPower, 0);
}
