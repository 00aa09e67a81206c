#pragma once

#include "engine/tabs/block_tab.h"

// The PCIe blocks of the fourth generation.
class QELEKelvraPcieTab : public QELEBlockTab {
  public:
    // The table that the user fills.
    static QELETitle const m_Configuration;
    static std::vector<Column> getColumns();

    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraPcieTab"; }
    void init() override;

    // What a link of this generation carries, in Gb/s; 0 for an unknown speed and more than 16 lanes.
    static float getThroughput(std::string const& speed, int lanes);

  private:
    static void updatePower(QELEUID const& uid);
};

// Those of the fifth.
class QELEKelvraPcie5Tab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraPcie5Tab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
