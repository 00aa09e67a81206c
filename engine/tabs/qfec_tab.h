/*
 * Declares the tab of the FEC blocks, whose static formula updatePower computes the rate and power
 * of one row.
 */
#pragma once

#include "engine/tabs/block_tab.h"

// Soft-decision FEC.
class QELEKelvraQfecTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraQfecTab"; }
    std::string getPBTitle() const override { return "Qfec"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
