#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/cell.h"
#include "engine/core/title.h"

class GenericTreeTableHeaderData;
class GenericTreeTableRowData;

// A data row: one cell for each column.
class QELERow {
  public:
    QELERow(QELETable* table, QELEIndex_t index);
    virtual ~QELERow() = default;
    QELERow(QELERow const&) = delete;
    QELERow& operator=(QELERow const&) = delete;

    static std::unique_ptr<QELERow> createRow(QELETable* table, QELEIndex_t index);  // a header row for index 0

    virtual std::string className() const { return "QELERow"; }
    virtual QELECell* getCell(unsigned column) { return getChild(column); }
    virtual unsigned getColumnCount() const { return getChildCount(); }
    QELECell* getCell(QELETitle const* title);  // null, after an error line, for a title that is no column
    QELECell* getHeaderToCell(QELETitle const* title) { return getCell(title); }

    // Cells by their position in the row. All accessors give null past the end.
    QELECell* getChild(unsigned position) const {
        return position < m_cells.size() ? m_cells[position].get() : nullptr;
    }
    unsigned getChildCount() const { return static_cast<unsigned>(m_cells.size()); }

    // Returns the column; QELENoIndex for a type that does not exist.
    virtual QELEIndex_t addCell(QELEEnums::CellType type);
    QELEIndex_t addCell(QELECell const* source);  // a copy
    void resetDefaults();                         // back to what the columns start with

    QELETable* getTable() const { return mp_table; }
    QELEIndex_t getIndex() const { return m_index; }
    virtual void setIndex(QELEIndex_t index);

    // A disabled row is hidden and never computed. A formula may disable rows, but not enable them: cells computed
    // before it would keep what they made of the old values.
    void setIsEnabled(bool enabled);
    bool isEnabled() const { return m_isEnabled; }
    // Disables a row that is computed all the same. Not for formulas.
    void setIsShown(bool shown);

    bool populate(GenericTreeTableRowData* message);

  protected:
    QELECell* appendCell(QELEEnums::CellType type);  // null for a type that does not exist

    QELETable* mp_table;
    QELEIndex_t m_index;

  private:
    friend class QELETable;
    bool enableCells(bool enabled);  // false when nothing changes

    bool m_isEnabled = true;
    std::vector<std::unique_ptr<QELECell>> m_cells;
};

// Row 0 of every table. It describes the columns with two cells each: the default cell, of which each new data row
// gets a copy, and the header cell shown above the column.
class QELEHeaderRow : public QELERow {
  public:
    QELEHeaderRow(QELETable* table, QELEIndex_t index);

    std::string className() const override { return "QELEHeaderRow"; }
    QELECell* getCell(unsigned column) override { return getDisplayCell(column); }
    using QELERow::getCell;
    unsigned getColumnCount() const override { return getChildCount() / 2; }
    QELECell* getDefaultCell(unsigned column) const;
    QELECell* getDisplayCell(unsigned column) const;
    using QELERow::addCell;
    QELEIndex_t addCell(QELEEnums::CellType type) override;
    void setIndex(QELEIndex_t index) override;

    // A column may have several titles. All lead to it, the first one names it.
    void assignHeaderToIndex(QELETitle const* title, QELEIndex_t column);
    QELEIndex_t getTitleToIndex(QELETitle const* title) const;  // QELENoIndex, after an error line, when unknown
    QELETitle const* getIndexToTitle(unsigned column) const;
    void populateTagToIndex(QELEEnums::TitleType type, std::unordered_map<std::string, unsigned>& columns) const;
    void populateIndexToTag(QELEEnums::TitleType type, std::unordered_map<unsigned, std::string>& tags) const;

    using QELERow::populate;
    bool populate(GenericTreeTableHeaderData* message);

  private:
    struct ColumnTitle {
        QELETitle const* mp_title;
        QELEIndex_t m_column;
    };
    std::vector<ColumnTitle> m_titles;  // in the order in which they were assigned
};
