/*
 * Checks the identifier that gives a cell's place by tab, table, row and column. It can be packed
 * into one decimal number and unpacked again, printed as a readable path, or used as a sorting
 * key. A helper fills the PS tab with five tables of seven columns, so the expected indexes follow
 * from the positions in the two title arrays.
 */
#include "engine/core/uid.h"

#include <gtest/gtest.h>

#include <set>

#include "tests/support/test_book.h"

namespace {

using AtomType = QELEEnums::AtomType;
using TabType = QELEEnums::TabType;

QELETitle const tables[] = {{"T0"}, {"T1"}, {"MODES", "Modes"}, {"T3"}, {"T4"}};
QELETitle const columns[] = {{"C0"}, {"C1"}, {"C2"}, {"C3"}, {"POWER_W"}, {"C5"}, {"C6"}};

QELETable& addTables(QELEBook& book, unsigned rows) {
    TestTab& tab = testTab(book, TabType::PS);
    for (QELETitle const& title : tables) {
        std::vector<TestTab::Column> list;
        for (QELETitle const& column : columns) list.push_back({column, TestTab::Computed, 1.5f});
        tab.addTable(title, {}, rows, list);
    }
    return *tab.getTable(2u);
}

TEST(Uid, NumbersLeadBackToTheCell) {
    QELECell* cell = addTables(newTestBook(), 11).getCellAt(3, 4);
    const QELEUID uid(cell);
    // Read from the right, 4032030 is 0 for the topmost level, 03 for the tab, 2 for the table, 03
    // for the row and 4 for the column. Field widths follow the size of a level: five tables need
    // one digit, eleven rows two. The lower digits alone are the number of a higher level, such as
    // 2030 for the table.
    const QELEUID decoded(4032030, AtomType::CELL);
    const std::uint64_t numbers[] = {0, 30, 2030, 32030, 4032030};
    for (unsigned i = 0; i < 5; ++i) {
        const auto level = static_cast<AtomType>(i);
        EXPECT_EQ(uid.getNumber(level), numbers[i]);
        EXPECT_EQ(decoded.getIndex(level), uid.getIndex(level));
    }
    EXPECT_EQ(decoded.cell(), cell);
    EXPECT_EQ(decoded.getNumber(), 4032030u);

    // a number that names nothing: the tab type has no tab
    const QELEUID nothing(40, AtomType::CELL);
    EXPECT_EQ(nothing.tab(), nullptr);
    EXPECT_EQ(nothing.getIndex(AtomType::TAB), 4u);
    EXPECT_EQ(nothing.getNumber(AtomType::TAB), 40u);
    EXPECT_EQ(nothing.getNumber(), ~std::uint64_t{0});
    EXPECT_EQ(QELEUID(static_cast<QELECell*>(nullptr)).describe(), "");
}

TEST(Uid, NumbersOfLongTablesLeadBackToo) {
    TestTab& tab = testTab(newTestBook(), TabType::BRAM);
    QELETable* table = tab.addTable(tables[0], {}, 413600, {{columns[0], TestTab::Editable, 0}});
    for (unsigned row : {1u, 99999u, 413600u}) {
        QELECell* cell = table->getCellAt(row, 0);
        EXPECT_EQ(QELEUID(QELEUID(cell).getNumber(), AtomType::CELL).cell(), cell);
    }
    // The result is the next power of ten above the count, so 9 gives 10 but 10 gives 100. Above
    // the largest 64-bit count no power fits, and the result stays at the 19th power of ten.
    const std::pair<std::uint64_t, std::uint64_t> bounds[] = {{0, 1},
                                                              {1, 10},
                                                              {9, 10},
                                                              {10, 100},
                                                              {999999999, 1000000000},
                                                              {5000000000, 10000000000},
                                                              {~std::uint64_t{0}, 10000000000000000000u}};
    for (auto [count, power] : bounds) EXPECT_EQ(QELEUID::upper_bound_10x(count), power);
}

TEST(Uid, DescribesWhereACellStands) {
    QELETable& table = addTables(newTestBook(), 11);
    const std::string start = "Ps Tab -> Modes Table -> Power W Column -> Row ( Engine:  6 , Gui: ";
    EXPECT_EQ(QELEUID(table.getCellAt(6, 4)).describe(), start + " 5 ) -> Current Value: 1.5");
    EXPECT_EQ(QELEUID(&table).describe(), "Ps Tab -> Modes Table");
    table.getRow(6)->setIsEnabled(false);
    EXPECT_EQ(QELEUID(table.getCellAt(6, 4)).describe(), start + "Hidden ) -> Current Value: 1.5");
    EXPECT_NE(QELEUID(&table).reflect().find("m_ids ( Container with 5 elements )\n\tm_ids[0] = 0\n\tm_ids[1] = 3\n"),
              std::string::npos);
}

TEST(Uid, OrdersByAddress) {
    QELEBook& book = newTestBook();
    QELETable& later = addTables(book, 3);
    QELETable* earlier =
        testTab(book, TabType::SUMMARY).addTable(tables[0], {}, 3, {{columns[0], TestTab::Editable, 0}});
    // The comparator is a function pointer and has to be passed in; a default one would be null.
    std::set<QELEUID, decltype(&QELEUID::Compare)> set(QELEUID::Compare);
    // Tab counts before row and row before column: the SUMMARY cell sorts first although its table
    // was added last, and (1, 6) comes before (2, 0). The cell (2, 1) is inserted twice and kept
    // once.
    for (QELECell* cell : {later.getCellAt(2, 1), later.getCellAt(2, 0), later.getCellAt(1, 6),
                           earlier->getCellAt(3, 0), later.getCellAt(2, 1)}) {
        set.emplace(cell);
    }
    std::vector<QELECell*> cells;
    for (QELEUID const& uid : set) cells.push_back(uid.cell());
    EXPECT_EQ(cells, (std::vector<QELECell*>{earlier->getCellAt(3, 0), later.getCellAt(1, 6), later.getCellAt(2, 0),
                                             later.getCellAt(2, 1)}));
}

}  // namespace
