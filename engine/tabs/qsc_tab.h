/*
 * Declares the tab of the QSC blocks, whose formula updatePower computes one row's power.
 */
#pragma once

#include "engine/tabs/block_tab.h"

class QELEKelvraQscTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraQscTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
