/*
 * Declares the KXMAC tab, which adds its table and one power formula to the FEC mode base.
 */
#pragma once

#include "engine/tabs/fec_mode_tab.h"

class QELEKelvraKxmacTab : public QELEFecModeTab {
  public:
    using QELEFecModeTab::QELEFecModeTab;
    std::string className() const override { return "QELEKelvraKxmacTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
