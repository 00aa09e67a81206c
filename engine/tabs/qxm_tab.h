#pragma once

#include "engine/tabs/controllers_tab.h"

class QELEKelvraQxmTab : public QELEControllersTab {
  public:
    // The table that the user fills, and the powers by rail in it.
    static QELETitle const m_Configuration;
    static QELETitle const m_VccintPower;
    using QELEControllersTab::m_VccauxPower;
    static std::vector<Column> getColumns();

    using QELEControllersTab::QELEControllersTab;
    std::string className() const override { return "QELEKelvraQxmTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
