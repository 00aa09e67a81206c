#pragma once

#include <limits>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/row.h"

class GenericTreeTablesData;
class QelGridComponentData;
enum QelGridComponentData_ViewType : int;

// One grid of a tab: row 0 is the header row, data rows follow. All columns are added before the first data row.
class QELETable {
  public:
    static constexpr unsigned NO_LIMIT = std::numeric_limits<unsigned>::max();

    // The place in the tab's grid. Spare width goes to the tables by their weight.
    struct Grid {
        int column = 0;
        int row = 0;
        int width = 1;
        int height = 1;
        double weight = 0;
        int layout = 1;
    };

    QELETable(QELETab* tab, QELEIndex_t index, QELETitle const* title);
    virtual ~QELETable() = default;
    QELETable(QELETable const&) = delete;
    QELETable& operator=(QELETable const&) = delete;

    virtual std::string className() const { return "QELETable"; }
    virtual QelGridComponentData_ViewType getViewType() const;
    QELETitle const* getTableTitle() const { return mp_title; }
    QELETab* getTab() const { return mp_tab; }
    QELEIndex_t getIndex() const { return m_index; }
    void place(Grid const& grid) { m_grid = grid; }

    // Rows. Index 0 is the header row; getRowCount counts it. What does not exist is null.
    unsigned getRowCount() const { return static_cast<unsigned>(m_rows.size()); }
    QELERow* getRow(unsigned index) const { return index < m_rows.size() ? m_rows[index].get() : nullptr; }
    QELECell* getCellAt(unsigned row, unsigned column) const;
    QELERow* getOrCreateRow(unsigned index);  // creates all rows up to the index
    QELEHeaderRow* getHeaderRow() const;      // throws std::out_of_range for a table without rows
    QELEHeaderRow* getOrCreateHeaderRow();
    void setIsEnabled(bool enabled);

    // Columns.
    template <typename T>
    QELEIndex_t addColumn(QELETitle const* title, bool editable, QELEEnums::CellType type, T defaultValue,
                          QELEFormula_t formula, bool isDropDown);
    QELEIndex_t getTitleToIndex(QELETitle const* title) const;
    QELEEnums::CellType getColumnType(unsigned column);
    // Adds the value of every data row to the list. The calling formula depends on the whole column.
    template <typename T>
    void readColumn(QELEIndex_t column, std::vector<T>& values);
    // Whether its data rows hold just these texts: the quick way to find out that nothing has changed.
    bool columnEquals(QELEIndex_t column, std::vector<std::string> const& texts);

    // Gives texts to the cells of data rows, by the names of their columns. Rows that the table lacks are created.
    void writeRows(QELEEnums::TitleType names, std::vector<std::map<std::string, std::string>> const& rows,
                   unsigned first = 1, bool (*mayWrite)(QELECell const&) = nullptr);

    // The cells of the value column in the rows whose key matches: an exact text, or a regular expression for the
    // whole key. The calling formula depends on the whole key column, and on the cells that it then reads.
    bool lookup(std::string const& pattern, QELETitle const* key, QELETitle const* value, std::vector<QELECell*>& cells,
                bool useRegex = false, bool firstOnly = false);
    QELECell* lookup(std::string const& pattern, QELETitle const* key, QELETitle const* value, bool useRegex = false);

    // What the front end shows. It numbers the rows that it shows from 0.
    std::pair<unsigned, unsigned> getPrintableArea() const;  // rows with the header row, and columns
    void populateIndexMapping();
    bool guiToEngineIndex(int guiRow, QELEIndex_t& engineRow) const;
    bool engineToGuiIndex(QELEIndex_t engineRow, int& guiRow) const;
    bool populate(QelGridComponentData* message);
    bool populate(GenericTreeTablesData* message);

    // The most rows, with the header row, and columns that the front end shows. What lies outside is still computed.
    unsigned m_maxRows = NO_LIMIT;
    unsigned m_maxColumns = NO_LIMIT;

  private:
    template <typename Visit>
    void visitColumn(QELEIndex_t column, Visit visit);

    QELETab* mp_tab;
    QELEIndex_t m_index;
    QELETitle const* mp_title;
    Grid m_grid;
    std::vector<std::unique_ptr<QELERow>> m_rows;
    std::vector<QELEIndex_t> m_guiRows;  // the engine's row for each row shown; empty while no row was disabled
};

// Grids that the front end draws itself: their cells are never sent.
class QELEDeviceSelectionTable : public QELETable {
  public:
    QELEDeviceSelectionTable(QELETab* tab, QELEIndex_t index, QELETitle const* title);
    std::string className() const override { return "QELEDeviceSelectionTable"; }
    QelGridComponentData_ViewType getViewType() const override;
};

class QELESpacerTable : public QELETable {
  public:
    QELESpacerTable(QELETab* tab, QELEIndex_t index, QELETitle const* title);
    std::string className() const override { return "QELESpacerTable"; }
    QelGridComponentData_ViewType getViewType() const override;
};
