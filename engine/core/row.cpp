/*
 * Holds the cells of a table row and, in row 0, the column definitions that other rows depend on.
 * A row finds a cell by title through its table, and resetDefaults copies the header row's default
 * cells over its own. The header row stores its cells in pairs, so cell numbers differ from column
 * numbers there, and it keeps a list that links titles to columns. Both kinds of row write their
 * printable columns into a message.
 */
#include "engine/core/row.h"

#include <algorithm>
#include <iostream>

#include "engine/core/table.h"
#include "platform/protocol.pb.h"

QELERow::QELERow(QELETable* table, QELEIndex_t index) : mp_table(table), m_index(index) {}

std::unique_ptr<QELERow> QELERow::createRow(QELETable* table, QELEIndex_t index) {
    if (index == 0) return std::make_unique<QELEHeaderRow>(table, index);
    return std::make_unique<QELERow>(table, index);
}

QELECell* QELERow::getCell(QELETitle const* title) { return getCell(mp_table->getTitleToIndex(title)); }

// The number of cells so far becomes the index of the new one, so index and position agree. If no
// cell can be created, the row stays unchanged and the result is null.
QELECell* QELERow::appendCell(QELEEnums::CellType type) {
    std::unique_ptr<QELECell> cell = QELECell::CreateCell(type, this, getChildCount());
    return cell ? m_cells.emplace_back(std::move(cell)).get() : nullptr;
}

QELEIndex_t QELERow::addCell(QELEEnums::CellType type) {
    QELECell const* cell = appendCell(type);
    return cell ? cell->getIndex() : QELENoIndex;
}

QELEIndex_t QELERow::addCell(QELECell const* source) {
    QELECell* cell = appendCell(source->getCellType());
    source->copyAssignElements(cell);
    return cell->getIndex();
}

void QELERow::resetDefaults() {
    QELEHeaderRow const* header = mp_table->getHeaderRow();
    for (unsigned column = 0; column < header->getColumnCount(); ++column) {
        header->getDefaultCell(column)->copyAssignElements(getCell(column));
    }
}

void QELERow::setIndex(QELEIndex_t index) {
    if (index == 0) std::cout << "Warning: row index 0 is reserved for the header row." << std::endl;
    // The index is stored even after the warning.
    m_index = index;
}

// Returns true only on a change. The table's index mapping is left to the caller, so that several
// rows can be switched before one rebuild; setIsEnabled rebuilds it at once.
bool QELERow::enableCells(bool enabled) {
    if (enabled == m_isEnabled) return false;
    m_isEnabled = enabled;
    for (auto const& cell : m_cells) cell->setIsEnabled(enabled);
    return true;
}

void QELERow::setIsEnabled(bool enabled) {
    if (enableCells(enabled)) mp_table->populateIndexMapping();
}

void QELERow::setIsShown(bool shown) {
    if (shown == m_isEnabled) return;
    setIsEnabled(shown);
    for (auto const& cell : m_cells) cell->setState(QELEEnums::CellState::DIRTY_DISABLED);
}

bool QELERow::populate(GenericTreeTableRowData* message) {
    if (!message) return false;
    message->set_off1(false);
    message->set_off2(false);
    message->set_reserved(0);
    message->set_background(QELECell::WHITE);
    bool result = true;
    for (unsigned column = 0; column < mp_table->getPrintableArea().second; ++column) {
        QELECell* cell = getCell(column);
        if (!cell) return false;
        // A cell that fails makes the result false but the loop goes on, while a missing cell ends
        // it with the message partly filled.
        result &= cell->populate(message->add_cells());
    }
    return result;
}

QELEHeaderRow::QELEHeaderRow(QELETable* table, QELEIndex_t index) : QELERow(table, index) {
    if (index != 0) std::cout << "Warning: row index 0 has to be used for the header row." << std::endl;
}

void QELEHeaderRow::setIndex(QELEIndex_t index) {
    if (index != 0) std::cout << "Warning: row index 0 has to be used for the header row." << std::endl;
    m_index = index;
}

// Even positions hold the default cells and odd ones the display cells: column 3 has them at 6 and
// 7. A column out of range gives null.
QELECell* QELEHeaderRow::getDefaultCell(unsigned column) const {
    return column < getColumnCount() ? getChild(2 * column) : nullptr;
}

QELECell* QELEHeaderRow::getDisplayCell(unsigned column) const {
    return column < getColumnCount() ? getChild(2 * column + 1) : nullptr;
}

// Returns a column number, not a cell index. If the first cell cannot be created, the second is
// not added either, which keeps the pairs intact.
QELEIndex_t QELEHeaderRow::addCell(QELEEnums::CellType type) {
    const unsigned column = getColumnCount();
    if (!appendCell(type)) return QELENoIndex;
    appendCell(QELEEnums::CellType::HEADER);
    return column;
}

// A title that is assigned twice keeps only the later column. One column may have several titles,
// since only the title is checked.
void QELEHeaderRow::assignHeaderToIndex(QELETitle const* title, QELEIndex_t column) {
    if (!title) return;
    const auto former = std::ranges::find(m_titles, title, &ColumnTitle::mp_title);
    if (former != m_titles.end()) {
        std::cout << "Error: A column name must be unique for a table.Column " << former->m_column << " and " << column
                  << " have same header: " << title->getDisplayTag(false) << std::endl;
        m_titles.erase(former);
    }
    m_titles.push_back({title, column});
}

QELEIndex_t QELEHeaderRow::getTitleToIndex(QELETitle const* title) const {
    const auto found = std::ranges::find(m_titles, title, &ColumnTitle::mp_title);
    if (found != m_titles.end()) return found->m_column;
    std::cout << "Error: Given header does not exist." << std::endl;
    return QELENoIndex;
}

QELETitle const* QELEHeaderRow::getIndexToTitle(unsigned column) const {
    // When a column has several titles, the first in the list wins. populateIndexToTag agrees with
    // this, because try_emplace keeps the entry that is already there.
    const auto found = std::ranges::find(m_titles, column, &ColumnTitle::m_column);
    return found == m_titles.end() ? nullptr : found->mp_title;
}

void QELEHeaderRow::populateTagToIndex(QELEEnums::TitleType type,
                                       std::unordered_map<std::string, unsigned>& columns) const {
    columns.clear();
    // Titles that share a tag overwrite each other, so the last one in the list decides the
    // column.
    for (auto const& [title, column] : m_titles) columns[title->getTag(type)] = column;
}

void QELEHeaderRow::populateIndexToTag(QELEEnums::TitleType type,
                                       std::unordered_map<unsigned, std::string>& tags) const {
    tags.clear();
    for (auto const& [title, column] : m_titles) tags.try_emplace(column, title->getTag(type));
}

bool QELEHeaderRow::populate(GenericTreeTableHeaderData* message) {
    if (!message) return false;
    message->set_disabled(!isEnabled());
    message->set_size(500);
    message->set_on(true);
    bool result = true;
    for (unsigned column = 0; column < mp_table->getPrintableArea().second; ++column) {
        // Only display cells are sent. One that is not a QELEHeaderCell ends the loop just as a
        // missing one does.
        auto* cell = dynamic_cast<QELEHeaderCell*>(getDisplayCell(column));
        if (!cell) return false;
        result &= cell->populate(message->add_columns());
    }
    return result;
}
