/*
 * Declares the tab for block RAM. init builds the tables, and the private functions are static
 * because they serve as cell formulas, which learn their place from the QELEUID alone.
 */
#pragma once

#include "engine/tabs/block_tab.h"

class QELEKelvraBramTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraBramTab"; }
    std::string getPBTitle() const override { return "BRAM"; }
    std::string getTabDescription() override { return "Use this tab to analyze Block RAM Power."; }
    void init() override;

  private:
    static void updateUse(QELEUID const& uid);
    template <QELETitle const& otherWidth>
    static void updateWidths(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
};
