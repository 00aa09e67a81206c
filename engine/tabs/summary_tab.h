#pragma once

#include "engine/core/tab.h"

// The results of the whole estimate, and what the selected device offers.
class QELEKelvraSummaryTab : public QELETab {
  public:
    static QELETitle const m_resourceTable;  // one row for each kind of resource
    static QELETitle const m_resourceTypeColumn;
    static QELETitle const m_resourceAvailCountColumn;

    using QELETab::QELETab;
};
