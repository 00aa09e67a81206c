/*
 * Declares the tab for ILKN blocks; the shared FEC base turns a row's mode into power.
 */
#pragma once

#include "engine/tabs/fec_mode_tab.h"

// Interlaken.
class QELEKelvraIlknTab : public QELEFecModeTab {
  public:
    using QELEFecModeTab::QELEFecModeTab;
    std::string className() const override { return "QELEKelvraIlknTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
