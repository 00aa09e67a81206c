#pragma once

#include "engine/tabs/block_tab.h"

// The QXM, PCIe and LXMAC blocks on one page. No workbook creates this tab, as each block has one of its own: the class
// is there for its interface.
class QELEKelvraHardBlocksTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraHardBlocksTab"; }
    std::string getPBTitle() const override { return "Hard_Blocks"; }
    std::string getTabDescription() override { return "Use this tab to analyze HardBlocks Power."; }
    void init() override;

  private:
    void addBlockPower(QELETitle const& title, int row, Labels const& rails, Formulas const& formulas);
    static void updateRailPower(QELEUID const& uid);
};
