#pragma once

#include "engine/core/tab.h"

// The supplies of the design: every tab that computes power takes its voltages from here.
class QELEKelvraPowerDesignTab : public QELETab {
  public:
    static QELETitle const m_powerSupplyTable;
    static QELETitle const m_supplyColumn;          // the name shown to the user
    static QELETitle const m_internalSupplyColumn;  // the key, such as "VCCINT"
    static QELETitle const m_voltageColumn;

    using QELETab::QELETab;
};
