#include "engine/core/row.h"

#include <iostream>

#include "engine/core/table.h"
#include "platform/protocol.pb.h"

namespace {

constexpr int WHITE = 0xFFFFFF;

}  // namespace

QELERow::QELERow(QELETable* table, QELEIndex_t index) : mp_table(table), m_index(index) {}

std::unique_ptr<QELERow> QELERow::createRow(QELETable* table, QELEIndex_t index) {
    if (index == 0) return std::make_unique<QELEHeaderRow>(table, index);
    return std::make_unique<QELERow>(table, index);
}

QELECell* QELERow::getCell(QELETitle const* title) { return getCell(mp_table->getTitleToIndex(title)); }

QELECell* QELERow::getChild(unsigned position) const {
    return position < m_cells.size() ? m_cells[position].get() : nullptr;
}

QELECell* QELERow::appendCell(QELEEnums::CellType type) {
    m_cells.push_back(QELECell::CreateCell(type, this, getChildCount()));
    return m_cells.back().get();
}

QELEIndex_t QELERow::addCell(QELEEnums::CellType type) { return appendCell(type)->getIndex(); }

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
    m_index = index;
}

bool QELERow::enableCells(bool enabled) {
    if (enabled == m_isEnabled) return false;
    m_isEnabled = enabled;
    for (auto const& cell : m_cells) cell->setIsEnabled(enabled);
    return true;
}

void QELERow::setIsEnabled(bool enabled) {
    if (enableCells(enabled)) mp_table->populateIndexMapping();
}

bool QELERow::populate(GenericTreeTableRowData* message) {
    if (!message) return false;
    message->set_off1(false);
    message->set_off2(false);
    message->set_reserved(0);
    message->set_background(WHITE);
    bool result = true;
    for (unsigned column = 0; column < mp_table->getPrintableArea().second; ++column) {
        QELECell* cell = getCell(column);
        if (!cell) return false;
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

QELECell* QELEHeaderRow::getDefaultCell(unsigned column) const {
    return column < getColumnCount() ? getChild(2 * column) : nullptr;
}

QELECell* QELEHeaderRow::getDisplayCell(unsigned column) const {
    return column < getColumnCount() ? getChild(2 * column + 1) : nullptr;
}

QELEIndex_t QELEHeaderRow::addCell(QELEEnums::CellType type) {
    const unsigned column = getColumnCount();
    appendCell(type);
    appendCell(QELEEnums::CellType::HEADER);
    return column;
}

void QELEHeaderRow::assignHeaderToIndex(QELETitle const* title, QELEIndex_t column) {
    if (!title) return;
    const auto [entry, isNew] = m_titleToIndex.try_emplace(title, column);
    if (isNew) return;
    std::cout << "Error: A column name must be unique for a table.Column " << entry->second << " and " << column
              << " have same header: " << title->getDisplayTag(false) << std::endl;
    entry->second = column;
}

QELEIndex_t QELEHeaderRow::getTitleToIndex(QELETitle const* title) const {
    const auto entry = m_titleToIndex.find(title);
    if (entry != m_titleToIndex.end()) return entry->second;
    std::cout << "Error: Given header does not exist." << std::endl;
    return QELENoIndex;
}

QELETitle const* QELEHeaderRow::getIndexToTitle(unsigned column) const {
    for (auto const& [title, index] : m_titleToIndex) {
        if (index == column) return title;
    }
    return nullptr;
}

void QELEHeaderRow::populateTagToIndex(QELEEnums::TitleType type,
                                       std::unordered_map<std::string, unsigned>& columns) const {
    columns.clear();
    for (auto const& [title, column] : m_titleToIndex) columns[title->getTag(type)] = column;
}

void QELEHeaderRow::populateIndexToTag(QELEEnums::TitleType type,
                                       std::unordered_map<unsigned, std::string>& tags) const {
    tags.clear();
    for (auto const& [title, column] : m_titleToIndex) tags[column] = title->getTag(type);
}

bool QELEHeaderRow::populate(GenericTreeTableHeaderData* message) {
    if (!message) return false;
    message->set_disabled(!isEnabled());
    message->set_size(500);
    message->set_on(true);
    bool result = true;
    for (unsigned column = 0; column < mp_table->getPrintableArea().second; ++column) {
        auto* cell = dynamic_cast<QELEHeaderCell*>(getDisplayCell(column));
        if (!cell) return false;
        result &= cell->populate(message->add_columns());
    }
    return result;
}
