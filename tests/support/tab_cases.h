#pragma once

#include <gtest/gtest.h>

#include <boost/algorithm/string/trim.hpp>
#include <iomanip>
#include <map>
#include <sstream>

#include "engine/tabs/clock_tab.h"
#include "engine/tabs/kelvra_tab_factory.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/summary_tab.h"
#include "models/framework/helper_utils.h"
#include "tests/support/test_book.h"

// A cell by the tags of its tab, table and column, such as "BRAM.UTILIZATION[BLKR18]" and "USED". The row is a
// number or the text of one of its cells, without the blanks that indent it.
inline QELECell* findCell(std::string const& address, std::string const& column) {
    std::istringstream words(address);
    std::string tabTag, tableTag, key;
    std::getline(std::getline(std::getline(words, tabTag, '.'), tableTag, '['), key, ']');
    QELEEnums::TabType type{};
    QELEEnums::string_to_enum(tabTag, type);
    QELETab* tab = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getOrCreateTab(type);
    for (unsigned t = 0; t < tab->getTableCount(); ++t) {  // several tables may have the tag
        QELETable const& table = *tab->getTable(t);
        if (table.getTableTitle()->getTag(QELEEnums::TitleType::SW) != tableTag) continue;
        std::unordered_map<std::string, unsigned> columns;
        table.getHeaderRow()->populateTagToIndex(QELEEnums::TitleType::SW, columns);
        if (!columns.contains(column)) continue;
        const bool isNumber = key.find_first_not_of("0123456789") == key.npos;
        if (isNumber) return table.getCellAt(std::stoul(key), columns.at(column));
        for (unsigned r = 1; r < table.getRowCount(); ++r) {
            for (unsigned c = 0; c < columns.size(); ++c) {
                const auto text = valueOf<std::string>(table.getCellAt(r, c));
                if (boost::trim_copy(text) == key) return table.getCellAt(r, columns.at(column));
            }
        }
    }
    throw std::out_of_range(column + " of " + address);
}

// A workbook with the block tabs, on a device of the test's own.
class BlockBook {
  public:
    using TabType = QELEEnums::TabType;
    using Supplies = std::map<std::string, float>;
    using Resources = std::map<std::string, int>;

    BlockBook(Supplies const& supplies, Resources const& resources) {
        struct Factory : QELEKelvraTabFactory {
            using QELEKelvraTabFactory::QELEKelvraTabFactory;
            std::unique_ptr<QELETab> createTab(TabType type) override {
                const bool isOfTest = type == TabType::SUMMARY || type == TabType::POWER_DESIGN;
                auto tab = isOfTest ? make<TestTab>(type) : QELEKelvraTabFactory::createTab(type);
                if (tab) tab->adaptToDevice();
                return tab;
            }
        };
        using Design = QELEKelvraPowerDesignTab;
        using Summary = QELEKelvraSummaryTab;
        QELEBookMgr::getGlobal().closeProject();
        QELEBook& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
        book.setTabFactory(std::make_unique<Factory>(&book));
        fill(testTab(book, TabType::POWER_DESIGN)
                 .addTable(Design::m_powerSupplyTable, {}, 0,
                           {{Design::m_internalSupplyColumn, TestTab::Computed, ""},
                            {Design::m_voltageColumn, TestTab::Editable, 0.0f},
                            {Design::m_supplyColumn, TestTab::Computed, ""}}),
             supplies);
        fill(testTab(book, TabType::SUMMARY)
                 .addTable(Summary::m_resourceTable, {}, 0,
                           {{Summary::m_resourceTypeColumn, TestTab::Computed, ""},
                            {Summary::m_resourceAvailCountColumn, TestTab::Editable, 0}}),
             resources);
    }
    ~BlockBook() { QELEBookMgr::getGlobal().closeProject(); }

  private:
    template <typename Value>
    static void fill(QELETable* table, std::map<std::string, Value> const& values) {
        for (auto const& [key, value] : values) {
            QELERow* row = table->getOrCreateRow(table->getRowCount());
            row->getCell(0u)->setValAndMarkEngineClean(key);
            row->getCell(1u)->setValAndMarkEngineClean(value);
        }
    }
};

// Edits the current workbook as the front end does, one cell at a time, and checks what follows. A line is the address
// of a row, edits, an arrow, and what the row then shows: a value, a range, or the list of a drop-down.
//
//     BRAM.BRAM_CONFIGURATION[1] BRAM_COUNT=10 MODE=BLKR36 -> VCCINT_POWER=0.1..0.2 PORT_A_CLOCK?='100 MHz (clk),'
//     BRAM.UTILIZATION[BLKR36]                             -> USED=10 UTILIZATION=''
//     POWER_DESIGN.POWER_DESIGN[VCCINT] VOLTAGE=0.9        ->
//
// A full calculation must change nothing. It comes after each edit or only at the end: each way hides what the other
// shows.
inline void checkLines(std::string const& cases, bool compareAlways) {
    QELECalculationMgr& calculation = QELECalculationMgr::getGlobal();
    std::istringstream lines(cases);
    for (std::string line; std::getline(lines >> std::ws, line);) {
        SCOPED_TRACE(line);
        std::istringstream words(line);
        std::string address, column, value;
        std::getline(words, address, ']');
        bool isEdit = true;
        while ((words >> std::ws).peek() != EOF) {
            if (words.peek() == '-') {
                words >> value;
                isEdit = false;
                continue;
            }
            std::getline(words, column, '=') >> std::quoted(value, '\'');
            const bool isList = column.ends_with('?');
            if (isList) column.pop_back();
            QELECell* cell = findCell(address, column);
            if (isEdit) {
                edit(cell, value);
                QELEKelvraClockTab::followClocks(*QELEBookMgr::getGlobal().getOrCreateCurrentBook());
                EXPECT_TRUE(calculation.incrCalculate());
                showInFrontEnd();
                EXPECT_TRUE(!compareAlways || calculation.verifyIncrVsFull());
            } else if (isList) {
                std::vector<std::string> choices;
                cell->getDDVals(choices);
                std::string list;
                for (std::string const& choice : choices) list += (list.empty() ? "" : ",") + choice;
                EXPECT_EQ(list, value) << column;
            } else if (const auto dots = value.find(".."); dots != value.npos) {
                EXPECT_GE(valueOf<float>(cell), QELMHelperUtils::s2f(value.substr(0, dots))) << column;
                EXPECT_LE(valueOf<float>(cell), QELMHelperUtils::s2f(value.substr(dots + 2))) << column;
            } else if (cell->getCellType() == QELEEnums::CellType::FLOAT && !value.empty()) {
                EXPECT_NEAR(valueOf<float>(cell), QELMHelperUtils::s2f(value), 1e-6) << column;
            } else {
                EXPECT_EQ(valueOf<std::string>(cell), value) << column;
            }
        }
    }
    EXPECT_TRUE(calculation.verifyIncrVsFull());
}

// A result of a model as a tab shows it.
inline std::string watts(float milliwatts) { return std::to_string(milliwatts / 1000); }

// The same on a workbook with the given supplies and resources, in both ways.
inline void checkTabs(BlockBook::Supplies const& supplies, BlockBook::Resources const& resources,
                      std::string const& cases) {
    for (bool compareAlways : {true, false}) {
        const BlockBook book(supplies, resources);
        checkLines(cases, compareAlways);
    }
}
