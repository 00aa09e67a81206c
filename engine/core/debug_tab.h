#pragma once

#include "engine/core/tab.h"

// A tab for developers: looks up what the selected device offers of one resource.
class QELEDebugTab : public QELETab {
  public:
    static QELETitle const m_APIDemoTable;
    static QELETitle const m_APIDemoTypeColumn;
    static QELETitle const m_APIDemoAvailCountColumn;

    using QELETab::QELETab;
    std::string className() const override { return "QELEDebugTab"; }
    std::string getTabDescription() override { return "Use this tab to do debugging experiments during developments."; }
    void init() override;
    int getTabSeverity();  // 0 none, 2 warning, 3 error

    static void updateAPIDemoTable(QELEUID const& uid);
};
