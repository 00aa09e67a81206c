#pragma once

#include <map>

#include "engine/core/book.h"

// A tab whose tables a test builds with the means of every tab.
class TestTab : public QELETab {
  public:
    using QELETab::addPowerTable;
    using QELETab::addTable;
    using QELETab::Choices;
    using QELETab::Column;
    using QELETab::Computed;
    using QELETab::DropDown;
    using QELETab::Editable;
    using QELETab::Labels;
    using QELETab::QELETab;
};

// A new current book without tabs. Its tabs are of one class, whatever their type.
template <typename Tab = TestTab>
QELEBook& newTestBook() {
    struct Factory : QELETabFactory {
        using QELETabFactory::QELETabFactory;
        std::unique_ptr<QELETab> createTab(QELEEnums::TabType type) override { return make<Tab>(type); }
    };
    QELEBookMgr::getGlobal().closeProject();
    QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    book.setTabFactory(std::make_unique<Factory>(&book));
    return book;
}

inline TestTab& testTab(QELEBook& book, QELEEnums::TabType type) {
    return static_cast<TestTab&>(*book.getOrCreateTab(type));
}

// What the front end does: an edit, and the reply that shows the results.
template <typename T>
void edit(QELECell* cell, T const& value) {
    cell->setValAndState(value, QELEEnums::CellState::DIRTY_CLEAN);
}

inline void showInFrontEnd() { QELECellStateMgr::getGlobal().markGuiClean(); }

template <typename T>
T valueOf(QELECell* cell) {
    T value;
    cell->peek(value);
    return value;
}

// Each cell by its number: where it stands, and its value.
inline std::map<std::uint64_t, std::string> describeCells() {
    std::vector<QELECell*> cells;
    QELECellStateMgr::getGlobal().getAllCells(cells);
    std::map<std::uint64_t, std::string> texts;
    for (QELECell* cell : cells) texts[QELEUID(cell).getNumber()] = QELEUID(cell).describe();
    return texts;
}
