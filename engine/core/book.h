#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/tab_factory.h"

// The workbook of one project: at most one tab of each type.
class QELEBook {
  public:
    explicit QELEBook(QELEIndex_t index);
    ~QELEBook();

    std::string className() const { return "QELEBook"; }
    QELEIndex_t getIndex() const { return m_index; }

    QELETab* getOrCreateTab(QELEEnums::TabType type);
    QELETab* getTab(QELEEnums::TabType type) const;  // null until the tab was created
    QELETab* getTab(unsigned number) const;
    unsigned getTabCount() const { return static_cast<unsigned>(m_tabs.size()); }  // one place for each type
    std::vector<QELETable*> getTables() const;                                     // of all tabs, in address order
    void setTabFactory(std::unique_ptr<QELETabFactory> factory) { mp_tabFactory = std::move(factory); }

    // Finds a cell of another tab. Null when the tab, the table or the row is missing.
    QELECell* lookup(QELEEnums::TabType tab, QELETitle const* table, std::string const& pattern, QELETitle const* key,
                     QELETitle const* value, bool useRegex = false) const;

  private:
    QELEIndex_t m_index;
    std::unique_ptr<QELETabFactory> mp_tabFactory;
    std::vector<std::unique_ptr<QELETab>> m_tabs;
};

// Owns the books. There is one at a time.
class QELEBookMgr {
  public:
    static QELEBookMgr& getGlobal();
    ~QELEBookMgr();

    std::string className() const { return "QELEBookMgr"; }
    QELEBook* getOrCreateCurrentBook();
    QELEBook* getBook(unsigned index) const;
    unsigned getBookCount() const { return static_cast<unsigned>(m_books.size()); }
    void closeProject();

  private:
    QELEBookMgr();

    std::vector<std::unique_ptr<QELEBook>> m_books;
};
