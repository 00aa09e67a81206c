#include "engine/core/book.h"

#include "engine/tabs/kelvra_tab_factory.h"

QELEBook::QELEBook(QELEIndex_t index)
    : m_index(index),
      mp_tabFactory(std::make_unique<QELEKelvraTabFactory>(this)),
      m_tabs(static_cast<std::size_t>(QELEEnums::TabType::NumItems)) {}

QELEBook::~QELEBook() = default;

QELETab* QELEBook::getOrCreateTab(QELEEnums::TabType type) {
    const auto number = static_cast<std::size_t>(type);
    if (number >= m_tabs.size()) return nullptr;
    if (!m_tabs[number]) m_tabs[number] = mp_tabFactory->createTab(type);
    return m_tabs[number].get();
}

QELETab* QELEBook::getTab(QELEEnums::TabType type) const {
    const auto number = static_cast<std::size_t>(type);
    return number < m_tabs.size() ? m_tabs[number].get() : nullptr;
}

QELETab* QELEBook::getTab(unsigned number) const {
    if (number > std::numeric_limits<unsigned short>::max()) return nullptr;
    QELEEnums::TabType type;
    QELEEnums::ushort_to_enum(static_cast<unsigned short>(number), type);
    return getTab(type);
}

std::vector<QELETable*> QELEBook::getTables() const {
    std::vector<QELETable*> tables;
    for (auto const& tab : m_tabs) {
        for (unsigned index = 0; tab && index < tab->getTableCount(); ++index) tables.push_back(tab->getTable(index));
    }
    return tables;
}

QELECell* QELEBook::lookup(QELEEnums::TabType tab, QELETitle const* table, std::string const& pattern,
                           QELETitle const* key, QELETitle const* value, bool useRegex) const {
    QELETab const* found = getTab(tab);
    return found ? found->lookup(table, pattern, key, value, useRegex) : nullptr;
}

QELEBookMgr& QELEBookMgr::getGlobal() {
    static QELEBookMgr manager;
    return manager;
}

// The managers that cells report to must outlive the books.
QELEBookMgr::QELEBookMgr() {
    QELECellStateMgr::getGlobal();
    QELECalculationMgr::getGlobal();
}

QELEBookMgr::~QELEBookMgr() { closeProject(); }

QELEBook* QELEBookMgr::getOrCreateCurrentBook() {
    if (m_books.empty()) m_books.push_back(std::make_unique<QELEBook>(0));
    return m_books.back().get();
}

QELEBook* QELEBookMgr::getBook(unsigned index) const { return index < m_books.size() ? m_books[index].get() : nullptr; }

void QELEBookMgr::closeProject() {
    m_books.clear();
    QELECalculationMgr::getGlobal().resetGraph();  // it knows the cells by address
}
