/*
 * Declares the JRAM tab. Its formulas are static and take the identifier of the cell being
 * computed, so they can be handed to the tables as plain functions and need no tab object.
 */
#pragma once

#include "engine/tabs/block_tab.h"

class QELEKelvraJramTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraJramTab"; }
    std::string getPBTitle() const override { return "JRAM"; }
    std::string getTabDescription() override { return "Use this tab to analyze Jolt RAM Power."; }
    void init() override;

  private:
    static void updateUse(QELEUID const& uid);
    static void updateLatency(QELEUID const& uid);
    static void updateInactiveCycles(QELEUID const& uid);
    static void updateSleepRate(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
};
