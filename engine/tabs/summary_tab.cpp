#include "engine/tabs/summary_tab.h"

QELETitle const QELEKelvraSummaryTab::m_resourceTable("RESOURCES", "Resources");
QELETitle const QELEKelvraSummaryTab::m_resourceTypeColumn("TYPE", "Type");
QELETitle const QELEKelvraSummaryTab::m_resourceAvailCountColumn("AVAILABLE_COUNT", "Available Count");
