#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <string>

#include "engine/core/enums.h"

class QELEBook;
class QELECell;
class QELERow;
class QELETab;
class QELETable;

using QELEIndex_t = unsigned;
inline constexpr QELEIndex_t QELENoIndex = std::numeric_limits<QELEIndex_t>::max();

// The address of a book, tab, table, row or cell, with everything above it. A formula receives the address of the
// cell that it computes. The addressed objects must outlive the address.
class QELEUID {
  public:
    using AtomType = QELEEnums::AtomType;
    static constexpr std::size_t LEVELS = static_cast<std::size_t>(AtomType::NumItems);

    explicit QELEUID(QELECell* cell);
    explicit QELEUID(QELERow* row);
    explicit QELEUID(QELETable* table);
    explicit QELEUID(QELETab* tab);
    explicit QELEUID(QELEBook* book);
    // Finds what a composite number stands for. Levels that do not exist stay null.
    QELEUID(std::uint64_t number, AtomType level);

    QELEBook* book() const { return static_cast<QELEBook*>(pointer(AtomType::BOOK)); }
    QELETab* tab() const { return static_cast<QELETab*>(pointer(AtomType::TAB)); }
    QELETable* table() const { return static_cast<QELETable*>(pointer(AtomType::TABLE)); }
    QELERow* row() const { return static_cast<QELERow*>(pointer(AtomType::ROW)); }
    QELECell* cell() const { return static_cast<QELECell*>(pointer(AtomType::CELL)); }

    // The TabType of a tab, 0 for a header row, the column of a cell; QELENoIndex where nothing is addressed.
    QELEIndex_t getIndex(AtomType level) const { return m_ids[static_cast<std::size_t>(level)]; }

    // The number by which the front end knows the object; all ones for an object without one. One group of decimal
    // digits a level, the cell's in front: it changes when the number of rows or tables gains a digit.
    std::uint64_t getNumber(AtomType level) const;
    std::uint64_t getNumber() const { return getNumber(m_atomType); }

    std::string describe() const;
    std::string reflect() const;

    // Orders by book, tab, table, row and column.
    static bool Compare(QELEUID const& a, QELEUID const& b);
    // The smallest power of ten above the count, at least 10; 1 for 0.
    static std::uint64_t upper_bound_10x(std::uint64_t count);

  private:
    explicit QELEUID(AtomType level);
    void* pointer(AtomType level) const { return m_ptrs[static_cast<std::size_t>(level)]; }
    void record(AtomType level, void* object, QELEIndex_t index);
    void recordLineage(QELECell* cell);
    void recordLineage(QELERow* row);
    void recordLineage(QELETable* table);
    void recordLineage(QELETab* tab);
    void recordLineage(QELEBook* book);
    std::uint64_t siblingCount(std::size_t level) const;
    void* child(std::size_t level) const;

    AtomType m_atomType;
    std::array<QELEIndex_t, LEVELS> m_ids;  // of each level within its owner
    std::array<void*, LEVELS> m_ptrs;
};
