/*
 * Fills a small table in which a type is picked and the count available for it is looked up in the
 * resource table of the summary tab. init passes updateAPIDemoTable for both columns, and
 * getTabSeverity rates the count found in row 1.
 */
#include "engine/core/debug_tab.h"

#include <iostream>

#include "engine/core/book.h"
#include "engine/tabs/summary_tab.h"

using namespace qelm;

// QELEHeaderRow finds a column by the address of its title, so these objects serve as column keys
// as well as texts.
QELETitle const QELEDebugTab::m_APIDemoTable("API_DEMO", "API Demo");
QELETitle const QELEDebugTab::m_APIDemoTypeColumn("TYPE", "Type");
QELETitle const QELEDebugTab::m_APIDemoAvailCountColumn("AVAILABLE_COUNT", "Available Count");

void QELEDebugTab::init() {
    addTable(m_APIDemoTable, {}, 1,
             {{m_APIDemoTypeColumn, Editable, "FF", DropDown, updateAPIDemoTable},
              {m_APIDemoAvailCountColumn, Computed, blankValue<int>, updateAPIDemoTable}});
}

void QELEDebugTab::updateAPIDemoTable(QELEUID const& uid) {
    using Summary = QELEKelvraSummaryTab;
    QELETab const* summary = uid.book() ? uid.book()->getTab(QELEEnums::TabType::SUMMARY) : nullptr;
    QELETable* resources = summary ? summary->getTable(&Summary::m_resourceTable) : nullptr;
    if (!resources) {
        std::cout << "Error: error occured in updating API Demo Table." << std::endl;
        return;
    }
    QELECell* type = uid.row()->getCell(&m_APIDemoTypeColumn);
    std::vector<std::string> types;
    resources->readColumn(resources->getTitleToIndex(&Summary::m_resourceTypeColumn), types);
    std::erase(types, "");  // rows that an earlier device needed
    type->setDDValsAndMarkEngineClean(types);

    QELECell* available = resources->lookup(get<std::string>(uid, m_APIDemoTypeColumn), &Summary::m_resourceTypeColumn,
                                            &Summary::m_resourceAvailCountColumn);
    if (available) write(uid, m_APIDemoAvailCountColumn, valueOr<int>(available, blankValue<int>));
    uid.cell()->markEngineClean();  // an unknown type keeps the former count
}

// A count of 0 gives 3, 1 to 1000 give 2, and 1001 or more gives 0. The initial -1, which remains
// when the table is absent, also gives 2.
int QELEDebugTab::getTabSeverity() {
    int count = -1;
    if (QELETable* table = getTable(&m_APIDemoTable)) {
        table->getRow(1)->getCell(&m_APIDemoAvailCountColumn)->getVal(count, true);
    }
    if (count == 0) return 3;
    return count < 1001 ? 2 : 0;
}
