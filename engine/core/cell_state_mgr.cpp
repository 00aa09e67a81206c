/*
 * Sorts cells by state into lists of bundles and moves them between states, singly or by whole
 * lists. A change to one cell looks up its next state in a transition table, while setState takes
 * a cell out of one bundle and appends it to another. The calls without a cell run such tables
 * over the lists and hand over bundles instead of cells. All of this relies on a cell's bundle
 * pointer and position matching the place where the bundle holds it.
 */
#include "engine/core/cell_state_mgr.h"

#include <algorithm>
#include <iostream>

#include "engine/core/cell.h"
#include "engine/core/row.h"

namespace {

using CellState = QELEEnums::CellState;
using enum QELEEnums::CellState;

// A state without a row in a table stays as it is. Within one table no target is also a source, so
// running the rows one after another over whole lists never moves a cell twice.
struct Transition {
    CellState m_from;
    CellState m_to;
};

constexpr Transition ENGINE_CLEAN[] = {
    {DIRTY_DISABLED, CLEAN_DISABLED}, {DIRTY_DIRTY, CLEAN_DIRTY}, {DIRTY_CLEAN, CLEAN_CLEAN}};

// CLEAN_DISABLED keeps its DISABLED half, so the cell still counts in isGuiRedrawNeeded. Header
// and disabled cells have no row because the engine does not compute them.
constexpr Transition BOTH_DIRTY[] = {{CLEAN_DISABLED, DIRTY_DISABLED},
                                     {CLEAN_DIRTY, DIRTY_DIRTY},
                                     {DIRTY_CLEAN, DIRTY_DIRTY},
                                     {CLEAN_CLEAN, DIRTY_DIRTY}};

constexpr Transition GUI_CLEAN[] = {{HEADER_DISABLED, HEADER_CLEAN},
                                    {CLEAN_DISABLED, CLEAN_CLEAN},
                                    {CLEAN_DIRTY, CLEAN_CLEAN},
                                    {DISABLED_DIRTY, DISABLED_DISABLED}};

// A cell that the front end does not show goes straight to DISABLED_DISABLED. One that it shows,
// such as CLEAN_CLEAN, becomes DISABLED_DIRTY, which calls for a redraw; GUI_CLEAN then takes it
// to DISABLED_DISABLED.
constexpr Transition DISABLE[] = {{HEADER_DISABLED, DISABLED_DISABLED}, {HEADER_CLEAN, DISABLED_DIRTY},
                                  {DIRTY_DISABLED, DISABLED_DISABLED},  {CLEAN_DISABLED, DISABLED_DISABLED},
                                  {DIRTY_DIRTY, DISABLED_DIRTY},        {CLEAN_DIRTY, DISABLED_DIRTY},
                                  {DIRTY_CLEAN, DISABLED_DIRTY},        {CLEAN_CLEAN, DISABLED_DIRTY}};

// The engine half comes back as DIRTY because the value was not computed while the cell was
// disabled. The front end half depends on whether the old cell is still on display.
constexpr Transition ENABLE[] = {{DISABLED_DIRTY, DIRTY_DIRTY}, {DISABLED_DISABLED, DIRTY_DISABLED}};
constexpr Transition ENABLE_HEADER[] = {{DISABLED_DIRTY, HEADER_CLEAN}, {DISABLED_DISABLED, HEADER_DISABLED}};

template <std::size_t N>
void apply(Transition const (&transitions)[N], QELECell* cell) {
    const CellState state = cell->getState();
    for (Transition const& transition : transitions) {
        if (transition.m_from == state) return cell->setState(transition.m_to);
    }
}

constexpr CellState stateAt(std::size_t number) { return static_cast<CellState>(number); }

}  // namespace

QELECellStateMgr& QELECellStateMgr::getGlobal() {
    static QELECellStateMgr manager;
    return manager;
}

QELECellStateMgr::~QELECellStateMgr() {
    // The bundles die with the manager, so the pointers to them are reset first. This writes
    // through each stored cell pointer: a cell must leave its bundle through clearState before it
    // is destroyed.
    for (Bundles const& state : m_bundles) {
        for (auto const& bundle : state) {
            for (QELECell* cell : bundle->m_cells) cell->mp_state = nullptr;
        }
    }
}

void QELECellStateMgr::setState(QELECell* cell, CellState state) {
    if (!cell || (cell->mp_state && cell->mp_state->m_state == state)) return;
    // Looked up before clearState: at() throws for NumItems, and the cell then still has its old
    // place.
    Bundles& target = bundles(state);
    clearState(cell);
    if (target.empty()) target.push_back(std::make_unique<QELECellBundle>(QELECellBundle{state, {}}));
    QELECellBundle& bundle = *target.front();
    cell->mp_state = &bundle;
    cell->m_statePosition = static_cast<std::uint32_t>(bundle.m_cells.size());
    bundle.m_cells.push_back(cell);
}

// Takes constant time by putting the last cell into the gap: clearing A from A, B, C leaves C, B,
// with C at position 0. If the cell is itself the last one, the two assignments change nothing.
// Cells in a bundle therefore have no fixed order.
void QELECellStateMgr::clearState(QELECell* cell) {
    if (!cell || !cell->mp_state) return;
    std::vector<QELECell*>& cells = cell->mp_state->m_cells;
    QELECell* last = cells.back();
    cells[cell->m_statePosition] = last;
    last->m_statePosition = cell->m_statePosition;
    cells.pop_back();
    cell->mp_state = nullptr;
}

void QELECellStateMgr::markEngineClean(QELECell* cell) { apply(ENGINE_CLEAN, cell); }
void QELECellStateMgr::markBothDirty(QELECell* cell) { apply(BOTH_DIRTY, cell); }

void QELECellStateMgr::markGuiClean(QELECell* cell) {
    const CellState state = cell->getState();
    // This only warns. The state then stays as it is, since GUI_CLEAN has no row for it.
    if (state == DIRTY_DISABLED || state == DIRTY_DIRTY) {
        std::cout << "Warning: markGuiClean called for a cell where engine is dirty!" << std::endl;
    }
    apply(GUI_CLEAN, cell);
}

// Repeating a call changes nothing: the two enabling tables start only from disabled states, and
// DISABLE only from the others. A cell without a row is treated as an ordinary one.
void QELECellStateMgr::setIsEnabled(QELECell* cell, bool enabled) {
    if (!enabled) {
        apply(DISABLE, cell);
    } else if (cell->getRow() && cell->getRow()->getIndex() == 0) {
        apply(ENABLE_HEADER, cell);
    } else {
        apply(ENABLE, cell);
    }
}

bool QELECellStateMgr::isEnabled(QELECell const* cell) const {
    const CellState state = cell->getState();
    return state != DISABLED_DIRTY && state != DISABLED_DISABLED;
}

bool QELECellStateMgr::isGuiClean(QELECell const* cell) const {
    const CellState state = cell->getState();
    return state == HEADER_CLEAN || state == CLEAN_CLEAN || state == DISABLED_DISABLED;
}

void QELECellStateMgr::markBothDirty() {
    for (Transition const& transition : BOTH_DIRTY) migrateGivenStateTo(transition.m_from, transition.m_to);
}

void QELECellStateMgr::markGuiClean() {
    if (const Count engine = isEngineClean(); !engine.first) {
        std::cout << "Warning: Trying to mark GUI Clean while engine has " << engine.second << " dirty cells!"
                  << std::endl;
    }
    for (Transition const& transition : GUI_CLEAN) migrateGivenStateTo(transition.m_from, transition.m_to);
}

unsigned QELECellStateMgr::sum(std::initializer_list<CellState> states) const {
    unsigned count = 0;
    for (CellState state : states) count += getStateUsage(state);
    return count;
}

QELECellStateMgr::Count QELECellStateMgr::isGuiRedrawNeeded() const {
    // Counts enabled cells that the front end does not show yet, and DISABLED_DIRTY cells that it
    // still shows. CLEAN_DIRTY is left out because getCellsForGuiRefresh lists those cells one by
    // one.
    const unsigned count = sum({HEADER_DISABLED, DIRTY_DISABLED, CLEAN_DISABLED, DISABLED_DIRTY});
    return {count != 0, count};
}

QELECellStateMgr::Count QELECellStateMgr::isEngineClean() const {
    const unsigned count = sum({DIRTY_DISABLED, DIRTY_DIRTY, DIRTY_CLEAN});
    return {count == 0, count};
}

QELECellStateMgr::Count QELECellStateMgr::isGuiClean() const {
    const unsigned count =
        sum({HEADER_DISABLED, DIRTY_DISABLED, CLEAN_DISABLED, DISABLED_DIRTY, DIRTY_DIRTY, CLEAN_DIRTY});
    return {count == 0, count};
}

std::vector<QELEUID> QELECellStateMgr::getAddresses(std::initializer_list<CellState> states) const {
    std::vector<QELECell*> cells;
    for (CellState state : states) getStateNodes(state, cells);
    std::vector<QELEUID> addresses(cells.begin(), cells.end());
    // Removals and migrations shuffle the cells, so the address order has to be restored here.
    std::sort(addresses.begin(), addresses.end(), QELEUID::Compare);
    return addresses;
}

std::vector<QELEUID> QELECellStateMgr::getCellsForGuiRefresh() const { return getAddresses({CLEAN_DIRTY}); }

std::vector<QELEUID> QELECellStateMgr::getCellsForRecalculate() const {
    return getAddresses({DIRTY_DISABLED, DIRTY_DIRTY, DIRTY_CLEAN});
}

void QELECellStateMgr::getAllCells(std::vector<QELECell*>& cells) const {
    for (CellState state = HEADER_DISABLED; state != CellState::NumItems; ++state) getStateNodes(state, cells);
}

unsigned QELECellStateMgr::getStateUsage(CellState state) const {
    std::size_t count = 0;
    for (auto const& bundle : bundles(state)) count += bundle->m_cells.size();
    return static_cast<unsigned>(count);
}

void QELECellStateMgr::getStateNodes(CellState state, std::vector<QELECell*>& cells) const {
    for (auto const& bundle : bundles(state)) {
        cells.insert(cells.end(), bundle->m_cells.begin(), bundle->m_cells.end());
    }
}

void QELECellStateMgr::printStateUsage(unsigned line) const {
    std::cout << "State usage";
    if (line != 0) std::cout << " at line " << line;
    std::cout << ":" << std::endl;
    unsigned total = 0;
    for (std::size_t number = 0; number < m_bundles.size(); ++number) {
        const unsigned count = getStateUsage(stateAt(number));
        total += count;
        if (count == 0) continue;
        std::cout << "\t" << stateAt(number) << " -> " << count << " (in " << m_bundles[number].size() << " fragments)"
                  << std::endl;
    }
    std::cout << "\tTotal -> " << total << std::endl << std::endl;
}

// Hands over bundle pointers, so the cost depends on the number of bundles rather than cells,
// unless purgeStateUsage merges them. The bundles keep their addresses, and the pointers in the
// cells stay valid.
bool QELECellStateMgr::migrateGivenStateTo(CellState from, CellState to) {
    if (from == to || bundles(from).empty()) return true;
    Bundles& target = bundles(to);
    target.insert(target.begin(), std::make_move_iterator(bundles(from).begin()),
                  std::make_move_iterator(bundles(from).end()));
    // The moved pointers are null by now, and getStateUsage would dereference them if they stayed
    // in the list.
    bundles(from).clear();
    return purgeStateUsage(to);
}

bool QELECellStateMgr::migrateAllStatesTo(CellState to) {
    bool result = true;
    for (CellState from = HEADER_DISABLED; from != CellState::NumItems; ++from) result &= migrateGivenStateTo(from, to);
    return result;
}

bool QELECellStateMgr::swapStates(CellState a, CellState b) {
    if (a == b) return true;
    std::swap(bundles(a), bundles(b));
    // Kept in a variable so that both lists are relabelled even when the first call returns false.
    const bool first = purgeStateUsage(a);
    return purgeStateUsage(b) && first;
}

// Relabels the bundles of a state. Bundles of few cells are merged, which costs little.
bool QELECellStateMgr::purgeStateUsage(CellState state) {
    Bundles& list = bundles(state);
    std::erase_if(list, [](auto const& bundle) { return bundle->m_cells.empty(); });
    for (auto& bundle : list) bundle->m_state = state;
    // A list with more than three cells per bundle on average is left alone: 4 bundles with 13
    // cells stay, with 12 they become one. A single bundle of up to three cells also gives false,
    // with nothing to merge.
    if (list.empty() || getStateUsage(state) > 3 * list.size()) return true;

    while (list.size() > 1) {
        const std::unique_ptr<QELECellBundle> last = std::move(list.back());
        list.pop_back();
        std::vector<QELECell*>& merged = list.front()->m_cells;
        for (QELECell* cell : last->m_cells) {
            cell->mp_state = list.front().get();
            cell->m_statePosition = static_cast<std::uint32_t>(merged.size());
            merged.push_back(cell);
        }
    }
    return false;
}
