#pragma once

#include <array>
#include <deque>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/enums.h"
#include "engine/core/uid.h"

// Cells that share one state. A cell points to its bundle: relabelling the bundle changes the state of all of them.
struct QELECellBundle {
    QELEEnums::CellState m_state;
    std::vector<QELECell*> m_cells;  // a cell knows its position
};

// Keeps the state of every cell, outside the cells, so that a whole book changes its state at once.
class QELECellStateMgr {
  public:
    using CellState = QELEEnums::CellState;
    using Count = std::pair<bool, unsigned>;  // an answer, and the number of cells behind it

    static QELECellStateMgr& getGlobal();
    QELECellStateMgr() = default;
    ~QELECellStateMgr();  // cells that outlive it have no state

    void setState(QELECell* cell, CellState state);
    void clearState(QELECell* cell);

    // What one cell goes through.
    void markEngineClean(QELECell* cell);
    void markBothDirty(QELECell* cell);
    void markGuiClean(QELECell* cell);
    void setIsEnabled(QELECell* cell, bool enabled);
    bool isEnabled(QELECell const* cell) const;
    bool isGuiClean(QELECell const* cell) const;

    // The same for all cells at once.
    void markBothDirty();
    void markGuiClean();
    Count isGuiRedrawNeeded() const;  // the front end must receive the whole book
    void requestGuiRedraw() { migrateGivenStateTo(CellState::HEADER_CLEAN, CellState::HEADER_DISABLED); }
    Count isEngineClean() const;
    Count isGuiClean() const;

    // In address order.
    std::vector<QELEUID> getCellsForGuiRefresh() const;
    std::vector<QELEUID> getCellsForRecalculate() const;
    void getAllCells(std::vector<QELECell*>& cells) const;  // adds to the list, state by state

    unsigned getStateUsage(CellState state) const;
    void getStateNodes(CellState state, std::vector<QELECell*>& cells) const;  // adds to the list
    void printStateUsage(unsigned line) const;

    // Move all cells of one state. False when the moved bundles were so small that they were merged.
    bool migrateGivenStateTo(CellState from, CellState to);
    bool migrateAllStatesTo(CellState to);
    bool swapStates(CellState a, CellState b);

  private:
    using Bundles = std::deque<std::unique_ptr<QELECellBundle>>;

    Bundles& bundles(CellState state) { return m_bundles.at(static_cast<std::size_t>(state)); }
    Bundles const& bundles(CellState state) const { return m_bundles.at(static_cast<std::size_t>(state)); }
    bool purgeStateUsage(CellState state);
    unsigned sum(std::initializer_list<CellState> states) const;
    std::vector<QELEUID> getAddresses(std::initializer_list<CellState> states) const;

    std::array<Bundles, static_cast<std::size_t>(CellState::NumItems)> m_bundles;
};
