/*
 * Checks how cells move between states, one at a time and all at once through the global state
 * manager. One test applies each row of a transition table to a real cell. The other follows the
 * number of cells per state while whole groups are moved, swapped, merged and shrunk. The exact
 * counts need a manager without other cells in these states, so both tests begin with a new book
 * and own their cells.
 */
#include "engine/core/cell_state_mgr.h"

#include <gtest/gtest.h>

#include "tests/support/test_book.h"

namespace {

using enum QELEEnums::CellState;
using State = QELEEnums::CellState;

QELECellStateMgr& states() { return QELECellStateMgr::getGlobal(); }

// In a name such as CLEAN_DIRTY the first part is the engine's side and the second the front
// end's: markEngineClean turns DIRTY_CLEAN into CLEAN_CLEAN. Disabling and enabling an ordinary
// cell leaves its engine side dirty, so CLEAN_CLEAN comes back as DIRTY_DIRTY.
struct {
    State state;
    // The last two results differ only for disabled cells: in a header row these return to a
    // HEADER state.
    State engineClean, bothDirty, guiClean, disabled, enabled, enabledInHeader;
} const TRANSITIONS[] = {
    // clang-format off
    {HEADER_DISABLED,   HEADER_DISABLED,   HEADER_DISABLED,   HEADER_CLEAN,      DISABLED_DISABLED, HEADER_DISABLED, HEADER_DISABLED},
    {HEADER_CLEAN,      HEADER_CLEAN,      HEADER_CLEAN,      HEADER_CLEAN,      DISABLED_DIRTY,    HEADER_CLEAN,    HEADER_CLEAN},
    {DIRTY_DISABLED,    CLEAN_DISABLED,    DIRTY_DISABLED,    DIRTY_DISABLED,    DISABLED_DISABLED, DIRTY_DISABLED,  DIRTY_DISABLED},
    {CLEAN_DISABLED,    CLEAN_DISABLED,    DIRTY_DISABLED,    CLEAN_CLEAN,       DISABLED_DISABLED, CLEAN_DISABLED,  CLEAN_DISABLED},
    {DIRTY_DIRTY,       CLEAN_DIRTY,       DIRTY_DIRTY,       DIRTY_DIRTY,       DISABLED_DIRTY,    DIRTY_DIRTY,     DIRTY_DIRTY},
    {CLEAN_DIRTY,       CLEAN_DIRTY,       DIRTY_DIRTY,       CLEAN_CLEAN,       DISABLED_DIRTY,    CLEAN_DIRTY,     CLEAN_DIRTY},
    {DIRTY_CLEAN,       CLEAN_CLEAN,       DIRTY_DIRTY,       DIRTY_CLEAN,       DISABLED_DIRTY,    DIRTY_CLEAN,     DIRTY_CLEAN},
    {CLEAN_CLEAN,       CLEAN_CLEAN,       DIRTY_DIRTY,       CLEAN_CLEAN,       DISABLED_DIRTY,    CLEAN_CLEAN,     CLEAN_CLEAN},
    {DISABLED_DIRTY,    DISABLED_DIRTY,    DISABLED_DIRTY,    DISABLED_DISABLED, DISABLED_DIRTY,    DIRTY_DIRTY,     HEADER_CLEAN},
    {DISABLED_DISABLED, DISABLED_DISABLED, DISABLED_DISABLED, DISABLED_DISABLED, DISABLED_DISABLED, DIRTY_DISABLED,  HEADER_DISABLED},
    // clang-format on
};

TEST(CellStates, TransitionsOfOneCellAndOfAll) {
    newTestBook();
    // Rows point to the table and cells to their rows, so this order of declaration matters: the
    // cells are destroyed first and the table last.
    QELETable table(nullptr, 0, nullptr);
    QELERow row(&table, 3);
    QELEHeaderRow header(&table, 0);
    const auto cell = QELECell::CreateCell(QELEEnums::CellType::INT, &row, 0);
    const auto headerCell = QELECell::CreateCell(QELEEnums::CellType::INT, &header, 0);
    // Operations that ignore their argument go through the manager and reach the cell as one of
    // all cells.
    const auto after = [](QELECell& cell, State start, auto operation) {
        cell.setState(start);
        operation(cell);
        return cell.getState();
    };
    // Without a state the header cell stays out of the manager's operations; otherwise the warning
    // about 1 dirty cell could count two.
    headerCell->clearState();
    testing::internal::CaptureStdout();
    for (auto const& test : TRANSITIONS) {
        SCOPED_TRACE(static_cast<int>(test.state));
        EXPECT_EQ(after(*cell, test.state, [](QELECell& c) { c.markEngineClean(); }), test.engineClean);
        EXPECT_EQ(after(*cell, test.state, [](QELECell& c) { c.markBothDirty(); }), test.bothDirty);
        EXPECT_EQ(after(*cell, test.state, [](QELECell&) { states().markBothDirty(); }), test.bothDirty);
        EXPECT_EQ(after(*cell, test.state, [](QELECell& c) { c.markGuiClean(); }), test.guiClean);
        EXPECT_EQ(after(*cell, test.state, [](QELECell&) { states().markGuiClean(); }), test.guiClean);
        EXPECT_EQ(after(*cell, test.state, [](QELECell& c) { c.setIsEnabled(false); }), test.disabled);
        EXPECT_EQ(after(*cell, test.state, [](QELECell& c) { c.setIsEnabled(true); }), test.enabled);
        EXPECT_EQ(after(*headerCell, test.state, [](QELECell& c) { c.setIsEnabled(true); }), test.enabledInHeader);
        // The check above gave the header cell a state again.
        headerCell->clearState();
    }
    const std::string output = testing::internal::GetCapturedStdout();
    EXPECT_NE(output.find("Warning: markGuiClean called for a cell where engine is dirty!"), std::string::npos);
    EXPECT_NE(output.find("Warning: Trying to mark GUI Clean while engine has 1 dirty cells!"), std::string::npos);

    // a cell without a state stays without one
    headerCell->markBothDirty();
    // NumItems means that the cell has no state. Such a cell does not count as clean either.
    EXPECT_EQ(headerCell->getState(), State::NumItems);
    EXPECT_FALSE(headerCell->isEngineClean());
}

TEST(CellStates, MovingAStateMovesAllOfItsCells) {
    newTestBook();
    std::vector<std::unique_ptr<QELECell>> cells;
    // The vector owns the cells, so erasing an element destroys a cell and takes it out of its
    // group.
    const auto add = [&cells](int count, State state) {
        for (int i = 0; i < count; ++i) {
            cells.push_back(QELECell::CreateCell(QELEEnums::CellType::INT, nullptr, 0));
            cells.back()->setState(state);
        }
    };
    add(4, CLEAN_CLEAN);
    add(5, CLEAN_DIRTY);
    EXPECT_TRUE(states().migrateGivenStateTo(CLEAN_CLEAN, CLEAN_DIRTY));  // large groups stay apart
    EXPECT_EQ(states().getStateUsage(CLEAN_CLEAN), 0u);
    EXPECT_EQ(states().getStateUsage(CLEAN_DIRTY), 9u);
    EXPECT_EQ(cells.front()->getState(), CLEAN_DIRTY);

    add(2, DIRTY_CLEAN);
    // The 9 cells become DIRTY_CLEAN and the 2 new ones at the end CLEAN_DIRTY.
    states().swapStates(DIRTY_CLEAN, CLEAN_DIRTY);
    EXPECT_EQ(states().getStateUsage(DIRTY_CLEAN), 9u);
    EXPECT_EQ(cells.back()->getState(), CLEAN_DIRTY);

    // Of the 11 cells the first 7 belong to the group of 9, which leaves 2 in each of the two
    // states.
    for (int i = 0; i < 7; ++i) cells.erase(cells.begin());  // in the middle of their groups
    EXPECT_FALSE(states().migrateAllStatesTo(CLEAN_CLEAN));  // small ones are merged
    testing::internal::CaptureStdout();
    states().printStateUsage(12);
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "State usage at line 12:\n\tCLEAN_CLEAN -> 4 (in 1 fragments)\n\tTotal -> 4\n\n");
    EXPECT_EQ(states().isGuiClean(), QELECellStateMgr::Count(true, 0));
    cells.clear();
    EXPECT_EQ(states().getStateUsage(CLEAN_CLEAN), 0u);
}

}  // namespace
