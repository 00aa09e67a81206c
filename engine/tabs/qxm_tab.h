#pragma once

#include "engine/tabs/controllers_tab.h"

class QELEKelvraQxmTab : public QELEControllersTab {
  public:
    // The table that the user fills, and the power from VCCAUX in it.
    static QELETitle const m_Configuration;
    using QELEControllersTab::m_VccauxPower;
    static std::vector<Column> getColumns();

    using QELEControllersTab::QELEControllersTab;
    std::string className() const override { return "QELEKelvraQxmTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
