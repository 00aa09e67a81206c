/*
 * Keeps the rows of one table and converts them for the front end. Row 0 describes the columns,
 * and getOrCreateRow copies its default cells into new data rows, so columns come before rows.
 * Reading whole columns and searching them go through visitColumn, which evaluates each cell
 * before it is looked at. Engine rows and the front end's rows are numbered differently:
 * m_guiRows, rebuilt by populateIndexMapping, translates between them, and while it is empty the
 * two differ by one.
 */
#include "engine/core/table.h"

#include <algorithm>
#include <iostream>
#include <optional>
#include <regex>

#include "engine/core/tab.h"
#include "platform/protocol.pb.h"

namespace {

// Stands for "no row" in both directions of the index translation.
constexpr int NO_ROW = std::numeric_limits<int>::max();

}  // namespace

QELETable::QELETable(QELETab* tab, QELEIndex_t index, QELETitle const* title)
    : mp_tab(tab), m_index(index), mp_title(title), m_grid{.row = static_cast<int>(index)} {}

QelGridComponentData_ViewType QELETable::getViewType() const { return QelGridComponentData_ViewType_TABLE; }

// Throws std::out_of_range while the table has no rows. The cast relies on row 0 being made by
// createRow with index 0, which gives a header row.
QELEHeaderRow* QELETable::getHeaderRow() const { return static_cast<QELEHeaderRow*>(m_rows.at(0).get()); }

QELEHeaderRow* QELETable::getOrCreateHeaderRow() {
    if (m_rows.empty()) m_rows.push_back(QELERow::createRow(this, 0));
    return getHeaderRow();
}

// Fills gaps as well: with rows 0 to 2 present, index 5 creates rows 3, 4 and 5. They copy the
// default cells as these are now; columns added later do not reach existing rows.
QELERow* QELETable::getOrCreateRow(unsigned index) {
    QELEHeaderRow const* header = getOrCreateHeaderRow();
    if (QELERow* row = getRow(index)) return row;
    while (getRowCount() <= index) {
        std::unique_ptr<QELERow> row = QELERow::createRow(this, getRowCount());
        for (unsigned column = 0; column < header->getColumnCount(); ++column) {
            row->addCell(header->getDefaultCell(column));
        }
        m_rows.push_back(std::move(row));
    }
    // A filled mapping would leave the new rows out; an empty one needs no update.
    if (!m_guiRows.empty()) populateIndexMapping();
    return getRow(index);
}

QELECell* QELETable::getCellAt(unsigned row, unsigned column) const {
    QELERow* found = getRow(row);
    return found ? found->getCell(column) : nullptr;
}

void QELETable::setIsEnabled(bool enabled) {
    bool changed = false;
    for (auto const& row : m_rows) changed |= row->enableCells(enabled);
    if (changed) populateIndexMapping();
}

// Of the two header cells of a column, the shown one takes the title and the drop-down mark, the
// default one takes what data rows will copy. For a type that does not exist nothing is set and
// QELENoIndex comes back.
template <typename T>
QELEIndex_t QELETable::addColumn(QELETitle const* title, bool editable, QELEEnums::CellType type, T defaultValue,
                                 QELEFormula_t formula, bool isDropDown) {
    constexpr auto state = QELEEnums::CellState::HEADER_DISABLED;
    QELEHeaderRow* header = getOrCreateHeaderRow();
    const QELEIndex_t column = header->addCell(type);
    if (column == QELENoIndex) return column;
    header->assignHeaderToIndex(title, column);

    auto* headerCell = static_cast<QELEHeaderCell*>(header->getDisplayCell(column));
    headerCell->setValAndState(title->getDisplayTag(true), state);
    headerCell->m_isDropdownColumn = isDropDown;

    QELECell* defaultCell = header->getDefaultCell(column);
    defaultCell->m_isEditable = editable;
    defaultCell->m_formula = formula;
    defaultCell->setValAndState(defaultValue, state);
    return column;
}

// The template is defined in this file, so callers elsewhere can link only with the value types
// listed here.
template QELEIndex_t QELETable::addColumn(QELETitle const*, bool, QELEEnums::CellType, int, QELEFormula_t, bool);
template QELEIndex_t QELETable::addColumn(QELETitle const*, bool, QELEEnums::CellType, float, QELEFormula_t, bool);
template QELEIndex_t QELETable::addColumn(QELETitle const*, bool, QELEEnums::CellType, std::string, QELEFormula_t,
                                          bool);
template QELEIndex_t QELETable::addColumn(QELETitle const*, bool, QELEEnums::CellType, char const*, QELEFormula_t,
                                          bool);

QELEIndex_t QELETable::getTitleToIndex(QELETitle const* title) const { return getHeaderRow()->getTitleToIndex(title); }

QELEEnums::CellType QELETable::getColumnType(unsigned column) {
    return getOrCreateHeaderRow()->getDefaultCell(column)->getCellType();
}

// Calls visit(row, cell) for every data row until it returns false. The cells are up to date.
template <typename Visit>
void QELETable::visitColumn(QELEIndex_t column, Visit visit) {
    // Registered before the walk, so the read counts even if there are no data rows or the visitor
    // stops early.
    QELECalculationMgr::getGlobal().registerColumnRead(*this, column);
    for (unsigned row = 1; row < getRowCount(); ++row) {
        QELECell* cell = m_rows[row]->getChild(column);
        if (!cell) continue;
        cell->evaluateFormula();
        if (!visit(row, *cell)) return;
    }
}

// Appends to what the vector holds. The entry is made before the cell is read, so a cell that
// gives no value still takes a place and later entries do not move up.
template <typename T>
void QELETable::readColumn(QELEIndex_t column, std::vector<T>& values) {
    if (column >= getHeaderRow()->getColumnCount()) {
        std::cout << "Error: in function:" << __PRETTY_FUNCTION__ << std::endl;
        return;
    }
    visitColumn(column, [&values](unsigned, QELECell const& cell) {
        cell.peek(values.emplace_back());
        return true;
    });
}

template void QELETable::readColumn(QELEIndex_t, std::vector<int>&);
template void QELETable::readColumn(QELEIndex_t, std::vector<float>&);
template void QELETable::readColumn(QELEIndex_t, std::vector<std::string>&);

// Three texts need four rows, header included. If the counts differ, isSame starts as false and
// the && keeps texts[row - 1] from being read past its end; visitColumn still registers the read.
bool QELETable::columnEquals(QELEIndex_t column, std::vector<std::string> const& texts) {
    std::string buffer;
    bool isSame = texts.size() + 1 == getRowCount();
    visitColumn(column, [&](unsigned row, QELECell const& cell) {
        return isSame = isSame && cell.peekText(buffer) == texts[row - 1];
    });
    return isSame;
}

// Entry 0 goes to row `first`, and missing rows are created: two entries with `first` 3 fill rows
// 3 and 4. Names without a column are skipped, as are cells that mayWrite refuses; a null mayWrite
// accepts all.
void QELETable::writeRows(QELEEnums::TitleType names, std::vector<std::map<std::string, std::string>> const& rows,
                          unsigned first, bool (*mayWrite)(QELECell const&)) {
    std::unordered_map<std::string, unsigned> columns;
    getHeaderRow()->populateTagToIndex(names, columns);
    for (auto const& row : rows) {
        QELERow* const target = getOrCreateRow(first++);
        for (auto const& [name, text] : row) {
            const auto column = columns.find(name);
            QELECell* const cell = column == columns.end() ? nullptr : target->getCell(column->second);
            if (cell && (!mayWrite || mayWrite(*cell))) cell->setValAndMarkEngineClean(text);
        }
    }
}

// Only the key cells are evaluated here; the value cells are handed out as they stand. A regex
// must match the whole text: VCC does not find VCCINT, but VCC.* does. A malformed one throws
// std::regex_error.
bool QELETable::lookup(std::string const& pattern, QELETitle const* key, QELETitle const* value,
                       std::vector<QELECell*>& cells, bool useRegex, bool firstOnly) {
    cells.clear();
    const std::optional<std::regex> regex = useRegex ? std::optional<std::regex>(pattern) : std::nullopt;
    const QELEIndex_t keyColumn = getTitleToIndex(key);
    const QELEIndex_t valueColumn = getTitleToIndex(value);
    const unsigned columns = getHeaderRow()->getColumnCount();
    if (keyColumn >= columns || valueColumn >= columns) {
        std::cout << "Error: lookup function could not find given headers.fromIndex , " << keyColumn << " , toIndex , "
                  << valueColumn << " , getTableTitle()->getDisplayTag() , " << mp_title->getDisplayTag(false) << " , "
                  << std::endl;
        return false;
    }
    std::string buffer;
    visitColumn(keyColumn, [&](unsigned row, QELECell const& cell) {
        std::string const& text = cell.peekText(buffer);
        if (regex ? std::regex_match(text, *regex) : text == pattern) cells.push_back(getCellAt(row, valueColumn));
        // Returning false ends the walk, so the key cells after the first match are not evaluated.
        return !firstOnly || cells.empty();
    });
    return !cells.empty();
}

QELECell* QELETable::lookup(std::string const& pattern, QELETitle const* key, QELETitle const* value, bool useRegex) {
    std::vector<QELECell*> cells;
    return lookup(pattern, key, value, cells, useRegex, true) ? cells.front() : nullptr;
}

// The header counts as a row: with rows 0 to 4 and m_maxRows 2, the header and row 1 remain. A
// table without rows must not ask getHeaderRow, which would throw.
std::pair<unsigned, unsigned> QELETable::getPrintableArea() const {
    const unsigned rows = std::min(getRowCount(), m_maxRows);
    return {rows, rows == 0 ? 0 : std::min(getHeaderRow()->getColumnCount(), m_maxColumns)};
}

// With row 2 of rows 1 to 4 disabled the list is 1, 3, 4, so front-end row 1 is engine row 3. It
// is ascending, as the binary search in engineToGuiIndex requires.
void QELETable::populateIndexMapping() {
    m_guiRows.clear();
    for (unsigned row = 1; row < getPrintableArea().first; ++row) {
        if (m_rows[row]->isEnabled()) m_guiRows.push_back(row);
    }
}

// Front-end rows count from 0, engine data rows from 1. Without a mapping the result is not
// compared with the row count, so the row may not exist.
bool QELETable::guiToEngineIndex(int guiRow, QELEIndex_t& engineRow) const {
    engineRow = NO_ROW;
    if (guiRow < 0 || guiRow == NO_ROW) return false;
    const auto index = static_cast<QELEIndex_t>(guiRow);
    if (m_guiRows.empty()) {
        engineRow = index + 1;
    } else if (index < m_guiRows.size()) {
        engineRow = m_guiRows[index];
    } else {
        return false;
    }
    return true;
}

// Fails for a missing or disabled row and, once there is a mapping, for rows from m_maxRows on,
// which it leaves out.
bool QELETable::engineToGuiIndex(QELEIndex_t engineRow, int& guiRow) const {
    guiRow = NO_ROW;
    QELERow const* row = getRow(engineRow);
    if (!row || !row->isEnabled()) return false;
    if (m_guiRows.empty()) {
        guiRow = static_cast<int>(engineRow) - 1;
        return true;
    }
    const auto position = std::lower_bound(m_guiRows.begin(), m_guiRows.end(), engineRow);
    if (position == m_guiRows.end() || *position != engineRow) return false;
    guiRow = static_cast<int>(position - m_guiRows.begin());
    return true;
}

bool QELETable::populate(QelGridComponentData* message) {
    if (!message) return false;
    QelGridComponentConstraintsData& constraints = *message->mutable_constraints();
    constraints.set_gridcolumn(m_grid.column);
    constraints.set_gridrow(m_grid.row);
    constraints.set_columnspan(m_grid.width);
    constraints.set_rowspan(m_grid.height);
    constraints.set_horizontalweight(m_grid.weight);
    constraints.set_verticalweight(0);
    constraints.set_layoutcode1(m_grid.layout);
    constraints.set_layoutcode2(9);
    message->set_viewtype(getViewType());
    return populate(message->mutable_tables());
}

bool QELETable::populate(GenericTreeTablesData* message) {
    if (!message) return false;
    const auto [rows, columns] = getPrintableArea();
    // Nothing to print is no failure, so the caller's result stays true.
    if (rows == 0 || columns == 0) return true;

    GenericTreeTablesTabData& tab = *message->add_tabs();
    tab.set_tabindex(mp_tab->getIndex());
    GenericTreeTableData& table = *tab.add_tables();
    table.set_title(mp_title ? mp_title->getDisplayTag(false) : std::string());
    table.set_size1(300);
    table.set_size2(200);
    table.set_tableindex(m_index);
    table.set_on1(true);
    table.set_on2(true);
    table.set_off1(false);
    table.set_off2(false);
    table.set_off3(false);
    table.set_off4(false);
    table.set_off5(false);

    GenericTreeTableModelData& model = *table.mutable_model();
    bool result = getHeaderRow()->populate(model.mutable_header());
    for (unsigned row = 1; row < rows; ++row) {
        int guiRow = 0;
        // Rows that are not shown are skipped, and the index sent is the front end's, which
        // guiToEngineIndex turns back.
        if (!engineToGuiIndex(row, guiRow)) continue;
        GenericTreeTableRowData* rowMessage = model.add_rows();
        rowMessage->set_rowindex(guiRow);
        result &= m_rows[row]->populate(rowMessage);
    }
    return result;
}

QELEDeviceSelectionTable::QELEDeviceSelectionTable(QELETab* tab, QELEIndex_t index, QELETitle const* title)
    : QELETable(tab, index, title) {
    // Zero limits keep the printable area empty even if rows exist, so populate sends the
    // placement and view type but no cells.
    m_maxRows = m_maxColumns = 0;
}

QelGridComponentData_ViewType QELEDeviceSelectionTable::getViewType() const {
    return QelGridComponentData_ViewType_DEVICE_SELECTION;
}

QELESpacerTable::QELESpacerTable(QELETab* tab, QELEIndex_t index, QELETitle const* title)
    : QELETable(tab, index, title) {
    // Empty for the same reason: a spacer only takes up its place in the grid.
    m_maxRows = m_maxColumns = 0;
}

QelGridComponentData_ViewType QELESpacerTable::getViewType() const { return QelGridComponentData_ViewType_SPACER; }
