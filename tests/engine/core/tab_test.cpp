/*
 * Checks tabs and books: the power table a tab can build, the messages filled for the front end,
 * the creation of tabs on request and the resource table of the debug tab. The power tests first
 * fill a table of supplies in one tab, because a power table in another tab takes its rail names
 * and voltages from there. Results are mostly compared as text after an incremental calculation.
 * The tests begin with a new or closed book, so that tabs of an earlier test are not found.
 */
#include "engine/core/tab.h"

#include <gtest/gtest.h>

#include "engine/core/debug_tab.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/summary_tab.h"
#include "platform/protocol.pb.h"
#include "tests/support/test_book.h"

namespace {

using TabType = QELEEnums::TabType;
using Supplies = QELEKelvraPowerDesignTab;
using Summary = QELEKelvraSummaryTab;
using testing::internal::CaptureStdout;
using testing::internal::GetCapturedStdout;

bool calculate() { return QELECalculationMgr::getGlobal().incrCalculate(); }

class PowerTable : public testing::Test {
  protected:
    PowerTable() : book(newTestBook()) {
        // A rail is found by its internal name and shown with the other label, from which the
        // spaces around Vccint are expected to be gone.
        supplies =
            testTab(book, TabType::POWER_DESIGN)
                .addTable(
                    Supplies::m_powerSupplyTable, {}, 2,
                    {{Supplies::m_internalSupplyColumn, TestTab::Computed, "", TestTab::Labels{"VCCINT", "VCCRAM"}},
                     {Supplies::m_supplyColumn, TestTab::Computed, "", TestTab::Labels{" Vccint ", "Vccram"}},
                     {Supplies::m_voltageColumn, TestTab::Editable, 0.88f}});
    }
    // Fixed results instead of real power formulas, so that the tests can state the sums. A blank
    // one has to count as 0.
    static void onePointFive(QELEUID const& uid) { uid.cell()->setValAndMarkEngineClean(1.5f); }
    static void blank(QELEUID const& uid) { uid.cell()->setBlankAndMarkEngineClean(); }

    std::vector<std::string> rowOf(QELETable* table, unsigned row) {
        std::vector<std::string> texts;
        for (unsigned column = 0; column < 5; ++column)
            texts.push_back(valueOf<std::string>(table->getCellAt(row, column)));
        return texts;
    }
    QELEBook& book;
    QELETable* supplies;
};

TEST_F(PowerTable, ShowsRailsAndTheirTotal) {
    TestTab& tab = testTab(book, TabType::BRAM);
    // The rails cover one power given, both given, and a name that the supplies do not contain.
    QELETable* table =
        tab.addPowerTable({{"VCCINT", onePointFive}, {"VCCRAM", onePointFive, onePointFive}, {"VCC_UNKNOWN", blank}});
    // The five rows are the header, three rails and the total.
    EXPECT_EQ(table->getPrintableArea(), std::pair(5u, 5u));
    EXPECT_TRUE(calculate());
    using Row = std::vector<std::string>;
    EXPECT_EQ(rowOf(table, 1), (Row{"Vccint", "0.88", "1.5", "0", "1.5"}));
    EXPECT_EQ(rowOf(table, 2), (Row{"Vccram", "0.88", "1.5", "1.5", "3"}));
    EXPECT_EQ(rowOf(table, 3), (Row{"", "", "", "0", "0"}));
    // Each column is added up, with blanks as 0: 1.5 + 1.5 = 3, 0 + 1.5 = 1.5, and 4.5 in all.
    EXPECT_EQ(rowOf(table, 4), (Row{"Total", "", "3", "1.5", "4.5"}));
    EXPECT_EQ(tab.getPBSuffix(), "( 4.5 W )");

    showInFrontEnd();
    // The edit is made in another tab and has to reach the voltage shown in the power table.
    edit(supplies->getRow(1)->getCell(&Supplies::m_voltageColumn), 0.9f);
    EXPECT_TRUE(calculate());
    EXPECT_EQ(rowOf(table, 1)[1], "0.9");
    EXPECT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull());

    tab.setIsEnabled(false);
    EXPECT_EQ(tab.getPBSuffix(), "");
}

TEST_F(PowerTable, HidesTheTotalOfASingleRail) {
    QELETable* table = testTab(book, TabType::BRAM).addPowerTable({{"VCCINT", onePointFive}});
    // The total row exists, as the row count of 3 shows, but only the header and the rail are
    // printed. Of the five columns, three remain.
    EXPECT_EQ(table->getPrintableArea(), std::pair(2u, 3u));
    EXPECT_EQ(table->getRowCount(), 3u);
}

TEST(Tab, DescribesItselfToTheFrontEnd) {
    QELEBook& book = newTestBook();
    struct {
        TabType type;
        char const* title;
        char const* description;
    } const cases[] = {
        {TabType::HARD_BLOCKS, "Hard Blocks", ""},  // the heading of a group
        {TabType::VCU, "Vcu", "Vcu tab is yet to be implemented. Stay tuned!"},
    };
    for (auto const& test : cases) {
        QelBookBundleNodeData node;
        EXPECT_TRUE(book.getOrCreateTab(test.type)->populate(&node));
        EXPECT_EQ(node.title(), test.title);
        EXPECT_EQ(node.description(), test.description);
        EXPECT_EQ(node.tabindex(), static_cast<unsigned>(test.type));
        EXPECT_EQ(node.kind(), 1);
    }

    // Static because createTable is given an address, and the book lives on after the test body.
    static QELETitle const shown{"SHOWN"}, hidden{"HIDDEN"}, selection{"SELECTION"}, column{"COLUMN"};
    TestTab& tab = testTab(book, TabType::BRAM);
    tab.addTable(shown, {}, 1, {{column, TestTab::Editable, 0}});
    // With m_maxRows at 0 the table stays in the tab but is left out of the message, so three
    // tables give two grids.
    tab.addTable(hidden, {}, 1, {{column, TestTab::Editable, 0}})->m_maxRows = 0;
    QELETable* drawn = tab.createTable(&selection, QelGridComponentData::DEVICE_SELECTION);
    EXPECT_EQ(drawn->className(), "QELEDeviceSelectionTable");
    CaptureStdout();
    // A title identifies a table within its tab: asking again returns the first table, even though
    // another kind is requested.
    EXPECT_EQ(tab.createTable(&selection, QelGridComponentData::TABLE), drawn);
    EXPECT_EQ(GetCapturedStdout(),
              "Warning: Trying to create table Selection again. Please use unique names for tables "
              "inside a tab.\n");
    QelBookBundleNodeData node;
    EXPECT_TRUE(tab.populate(&node));
    EXPECT_EQ(node.grids_size(), 2);
    EXPECT_FALSE(tab.populate(nullptr));

    struct Wizard : QELETab {
        using QELETab::QELETab;
        // This number arrives in the message as the kind, where the tabs above give 1.
        int getPBCode() override { return 2; }
    } wizard(&book, TabType::VCU);
    EXPECT_TRUE(wizard.populate(&node));
    EXPECT_EQ(node.kind(), 2);
}

TEST(Book, CreatesTabsOnRequest) {
    QELEBookMgr& books = QELEBookMgr::getGlobal();
    books.closeProject();
    QELEBook* book = books.getOrCreateCurrentBook();
    EXPECT_EQ(book, books.getOrCreateCurrentBook());
    EXPECT_EQ(book->getTab(TabType::DEBUG), nullptr);
    // A lookup in a tab that does not exist gives null and must not create the tab as a side
    // effect.
    EXPECT_EQ(book->lookup(TabType::SUMMARY, &Summary::m_resourceTable, "FF", &Summary::m_resourceTypeColumn,
                           &Summary::m_resourceAvailCountColumn),
              nullptr);
    EXPECT_EQ(book->getTab(TabType::SUMMARY), nullptr);

    QELETab* tab = book->getOrCreateTab(TabType::DEBUG);
    EXPECT_EQ(tab->className(), "QELEDebugTab");
    EXPECT_EQ(tab->getTable(0u)->getRowCount(), 2u);
    EXPECT_EQ(book->getOrCreateTab(TabType::DEBUG), tab);
    EXPECT_EQ(book->getTab(tab->getIndex()), tab);
    const unsigned types = book->getTabCount();
    testing::internal::CaptureStderr();
    // Cut to 16 bits, the last number would be the valid index of the debug tab, so it has to be
    // refused at full width. A message is expected only for types + 1.
    for (unsigned number : {types, types + 1, 65536u + tab->getIndex()}) EXPECT_EQ(book->getTab(number), nullptr);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Out of bounds ushort_to_enum conversion for ushort " + std::to_string(types + 1) + "\n");
    EXPECT_EQ(book->getOrCreateTab(TabType::NumItems), nullptr);

    // The pointers book and tab must not be used after this.
    books.closeProject();
    EXPECT_EQ(books.getBook(0), nullptr);
    EXPECT_EQ(books.getOrCreateCurrentBook()->getTab(TabType::DEBUG), nullptr);
}

TEST(DebugTab, FollowsTheResourcesOfTheDevice) {
    QELEBook& book = newTestBook();
    QELETable* resources =
        testTab(book, TabType::SUMMARY)
            .addTable(Summary::m_resourceTable, {}, 2,
                      {{Summary::m_resourceTypeColumn, TestTab::Computed, "", TestTab::Labels{"BRAM", "FF"}},
                       {Summary::m_resourceAvailCountColumn, TestTab::Editable, 0}});
    QELEDebugTab tab(&book, TabType::DEBUG);
    EXPECT_EQ(tab.getTabSeverity(), 2);
    // Creates the table, so it has to come before getTable. The severity is already defined
    // without it.
    tab.init();
    QELERow* row = tab.getTable(&QELEDebugTab::m_APIDemoTable)->getRow(1);
    // The counts go to the FF row of the resources, which row 1 of the debug table follows. 1000
    // still gives a severity of 2 and 1001 gives 0, while a count of 0 gives 3.
    for (auto [count, severity] : {std::pair(0, 3), {1000, 2}, {1001, 0}}) {
        edit(resources->getCellAt(2, 1), count);
        // Called directly, without a calculation. It gets the uid of the first cell but fills the
        // second one of that row.
        QELEDebugTab::updateAPIDemoTable(QELEUID(row->getCell(0u)));
        EXPECT_EQ(valueOf<int>(row->getCell(1)), count);
        EXPECT_EQ(tab.getTabSeverity(), severity);
    }
    std::vector<std::string> types;
    row->getCell(0u)->getDDVals(types);
    EXPECT_EQ(types, (std::vector<std::string>{"BRAM", "FF"}));
}

}  // namespace
