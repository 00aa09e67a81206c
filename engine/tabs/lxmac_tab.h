/*
 * Declares a tab for one kind of block, whose configuration table and columns are public so that
 * other classes can reach them.
 */
#pragma once

#include "engine/tabs/block_tab.h"

class QELEKelvraLxmacTab : public QELEBlockTab {
  public:
    // The table that the user fills.
    static QELETitle const m_Configuration;
    static std::vector<Column> getColumns();

    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraLxmacTab"; }
    void init() override;

  private:
    static void updatePower(QELEUID const& uid);
};
