/*
 * Records the place of an object in the workbook as a pointer and an index for each level, and
 * converts it to a single decimal number and back. The constructors from objects climb to the book
 * through the recordLineage overloads; the constructor from a number goes down from the book
 * through child. Both directions must size their digit groups alike, so they share siblingCount
 * and upper_bound_10x. These use the counts of the moment: a number can be read back only while
 * its groups keep their sizes.
 */
#include "engine/core/uid.h"

#include <iostream>

#include "engine/core/book.h"
#include "models/framework/helper_utils.h"
#include "models/framework/reflection.h"

namespace {

constexpr std::uint64_t NO_NUMBER = std::numeric_limits<std::uint64_t>::max();
// The largest power of ten that fits in 64 bits; ten times as much would overflow.
constexpr std::uint64_t LARGEST_POWER = 10'000'000'000'000'000'000u;

std::string nameOf(QELEUID::AtomType level) {
    std::string name;
    QELEEnums::enum_to_string(level, name);
    return name.empty() ? "NumItems" : name;
}

}  // namespace

QELEUID::QELEUID(AtomType level) : m_atomType(level) {
    m_ids.fill(QELENoIndex);
    m_ptrs.fill(nullptr);
}

QELEUID::QELEUID(QELECell* cell) : QELEUID(AtomType::CELL) { recordLineage(cell); }
QELEUID::QELEUID(QELERow* row) : QELEUID(AtomType::ROW) { recordLineage(row); }
QELEUID::QELEUID(QELETable* table) : QELEUID(AtomType::TABLE) { recordLineage(table); }
QELEUID::QELEUID(QELETab* tab) : QELEUID(AtomType::TAB) { recordLineage(tab); }
QELEUID::QELEUID(QELEBook* book) : QELEUID(AtomType::BOOK) { recordLineage(book); }

// The pointer must have the very type to which the accessor of its level casts it back, as a void
// pointer keeps no type. The parameter types of the recordLineage overloads see to that.
void QELEUID::record(AtomType level, void* object, QELEIndex_t index) {
    m_ptrs[static_cast<std::size_t>(level)] = object;
    m_ids[static_cast<std::size_t>(level)] = index;
}

// An object without an owner has no place in the workbook and is not recorded.
void QELEUID::recordLineage(QELECell* cell) {
    if (!cell || !cell->getRow()) return;
    record(AtomType::CELL, cell, cell->getIndex());
    recordLineage(cell->getRow());
}

void QELEUID::recordLineage(QELERow* row) {
    if (!row || !row->getTable()) return;
    record(AtomType::ROW, row, row->getIndex());
    recordLineage(row->getTable());
}

void QELEUID::recordLineage(QELETable* table) {
    if (!table || !table->getTab()) return;
    record(AtomType::TABLE, table, table->getIndex());
    recordLineage(table->getTab());
}

void QELEUID::recordLineage(QELETab* tab) {
    if (!tab || !tab->getBook()) return;
    record(AtomType::TAB, tab, tab->getIndex());
    recordLineage(tab->getBook());
}

void QELEUID::recordLineage(QELEBook* book) {
    if (book) record(AtomType::BOOK, book, book->getIndex());
}

// Asks the object one level up for its count, so that level must have a pointer; books are counted
// by their manager.
std::uint64_t QELEUID::siblingCount(std::size_t level) const {
    switch (static_cast<AtomType>(level)) {
        case AtomType::BOOK:
            return QELEBookMgr::getGlobal().getBookCount();
        case AtomType::TAB:
            return book()->getTabCount();
        case AtomType::TABLE:
            return tab()->getTableCount();
        case AtomType::ROW:
            return table()->getRowCount();
        default:
            return row()->getChildCount();
    }
}

void* QELEUID::child(std::size_t level) const {
    const QELEIndex_t index = m_ids[level];
    switch (static_cast<AtomType>(level)) {
        case AtomType::BOOK:
            return QELEBookMgr::getGlobal().getBook(index);
        case AtomType::TAB:
            return book()->getTab(index);
        case AtomType::TABLE:
            return tab()->getTable(index);
        case AtomType::ROW:
            return table()->getRow(index);
        default:
            return row()->getChild(index);
    }
}

// Builds the number from the lowest digits up. With 1 book, 12 tabs and 4 tables the groups are
// 10, 100 and 10, so row 7 of table 1 in tab 3 is 3 * 10 + 1 * 1000 + 7 * 10000 = 71030. The last
// digit, the place of the book, stays 0.
std::uint64_t QELEUID::getNumber(AtomType level) const {
    std::uint64_t number = 0;
    std::uint64_t multiplier = 1;
    for (std::size_t l = 0; l < LEVELS; ++l) {
        if (!m_ptrs[l] && m_ids[l] == QELENoIndex) break;
        // the book is not part of the numbers below it
        number = m_ids[l] * multiplier + (l > static_cast<std::size_t>(AtomType::TAB) ? number : 0);
        if (l == static_cast<std::size_t>(level)) return number;
        const std::uint64_t group = upper_bound_10x(siblingCount(l));
        // Divides because the product itself could overflow. Without a pointer the next level
        // could not be counted.
        if (!m_ptrs[l] || group > LARGEST_POWER / multiplier) break;
        multiplier *= group;
    }
    return NO_NUMBER;
}

// Takes the groups off from the right: 71030, the example of getNumber, gives book 0, tab 3, table
// 1 and row 7.
QELEUID::QELEUID(std::uint64_t number, AtomType level) : QELEUID(level) {
    for (std::size_t l = 0; l < LEVELS && l <= static_cast<std::size_t>(level); ++l) {
        const std::uint64_t group = upper_bound_10x(siblingCount(l));
        m_ids[l] = static_cast<QELEIndex_t>(number % group);
        m_ptrs[l] = child(l);
        // The next level would be looked up through this pointer. The index stays, so that
        // getNumber still has a number for this level.
        if (!m_ptrs[l]) return;
        number /= group;
    }
}

std::uint64_t QELEUID::upper_bound_10x(std::uint64_t count) {
    // Not 0, since the constructor divides by the result.
    if (count == 0) return 1;
    std::uint64_t power = 10;
    while (power <= count && power < LARGEST_POWER) power *= 10;
    return power;
}

bool QELEUID::Compare(QELEUID const& a, QELEUID const& b) {
    if (a.m_atomType != b.m_atomType) {
        std::cout << "Error: compare UID called for two different type of UIDs.\n";
    }
    // Compares level by level from the book down, even after the error. A level that is not
    // addressed holds the largest index, so a row sorts after its own cells.
    return a.m_ids < b.m_ids;
}

std::string QELEUID::describe() const {
    std::string text;
    if (tab()) text = tab()->getPBTitle() + " Tab";
    if (!table()) return text;

    QELETitle const* title = table()->getTableTitle();
    text += " -> " + (title ? title->getDisplayTag(false) : std::string()) + " Table";
    if (cell()) {
        QELETitle const* column = table()->getOrCreateHeaderRow()->getIndexToTitle(getIndex(AtomType::CELL));
        if (column) text += " -> " + column->getDisplayTag(false) + " Column";
    }
    if (row()) {
        const int width = QELMHelperUtils::LEN(std::to_string(table()->getRowCount()));
        const QELEIndex_t index = getIndex(AtomType::ROW);
        int guiRow = 0;
        text += " -> Row ( Engine: " + QELMHelperUtils::i2s(static_cast<int>(index), width, ' ') + " , Gui: " +
                (table()->engineToGuiIndex(index, guiRow) ? QELMHelperUtils::i2s(guiRow, width, ' ') : "Hidden") + " )";
    }
    if (cell()) {
        std::string value;
        cell()->peek(value);
        text += " -> Current Value: " + value;
    }
    return text;
}

std::string QELEUID::reflect() const {
    std::string text = "Index mapping\n";
    for (std::size_t level = 0; level < LEVELS; ++level) {
        text += "\t" + std::to_string(level) + " = " + nameOf(static_cast<AtomType>(level)) + "\n";
    }
    QELMReflection fields;
    fields.field("m_atomType", nameOf(m_atomType));
    const auto container = [&fields](std::string const& name, auto element) {
        fields.container(name, LEVELS);
        const QELMReflection::Indent indent(fields);
        for (std::size_t level = 0; level < LEVELS; ++level) {
            fields.field(name + "[" + std::to_string(level) + "]", element(level));
        }
    };
    container("m_ptrs", [this](std::size_t level) { return reinterpret_cast<std::uintptr_t>(m_ptrs[level]); });
    container("m_ids", [this](std::size_t level) { return m_ids[level]; });
    // Not a stored field: getNumber computes these here, with all ones for a level without a
    // number.
    container("m_uIds", [this](std::size_t level) { return getNumber(static_cast<AtomType>(level)); });
    return text + fields.text();
}
