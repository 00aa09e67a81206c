/*
 * Exercises the block tab base class through two small subclasses, one with an ordinary power
 * model and one with the pieces that are needed less often. The fixture builds a book with a
 * single VCCINT supply, initialises the sample tab and keeps its first row, so that a test edits
 * cells and reads back what the formulas make of them. Values run from the input cells through
 * updatePower into the power column, which updateSum then adds up for the rail. The protected
 * helpers are made public so that tests can also call them directly on a cell.
 */
#include "engine/tabs/block_tab.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/summary_tab.h"
#include "tests/support/test_book.h"

using namespace qelm;

namespace {

using TabType = QELEEnums::TabType;
using Supplies = QELEKelvraPowerDesignTab;
using Summary = QELEKelvraSummaryTab;

// Tables and cells are looked up by the address of these titles, and updateSum takes them as
// template arguments. They must therefore be objects of static storage, not locals or copies.
QELETitle const config{"CONFIG"};
QELETitle const mode{"MODE"};
QELETitle const count{"COUNT"};
QELETitle const rate{"RATE"};
QELETitle const power{"POWER"};

// A block whose model gives count * rate milliwatts per volt.
class SampleTab : public QELEBlockTab {
  public:
    using QELEBlockTab::available;
    using QELEBlockTab::QELEBlockTab;
    using QELEBlockTab::read;
    using QELEBlockTab::writeMilliwatts;

    void init() override {
        addPowerTable({{"VCCINT", updateSum<config, power>}});
        addTable(config, {.row = 1, .width = 2}, 3,
                 {{mode, Editable, "", Choices{"Slow", "Normal"}},
                  {count, Editable, blankValue<int>},
                  {rate, Editable, blankValue<float>},
                  {power, Computed, 0.0f, updatePower}});
    }

  private:
    // A blank count is taken as 1 through the fourth argument of read, while a blank rate leaves
    // perCount at 0 and so gives no power. With 2 V, a blank count and a rate of 100, the row gets
    // 200 mW.
    static void updatePower(QELEUID const& uid) {
        int number = 0;
        float perCount = 0;
        read(uid, count, number, 1);
        read(uid, rate, perCount);
        writeMilliwatts(uid, power, static_cast<float>(number) * perCount * railVoltage(uid, "VCCINT"));
    }
};

class BlockTab : public testing::Test {
  protected:
    // book is declared before tab, so it is bound by the time tab takes its address. The supply
    // row must hold VCCINT, because updatePower asks for the voltage of that rail by name.
    BlockTab() : book(newTestBook()), tab(&book, TabType::QSC) {
        supplies = testTab(book, TabType::POWER_DESIGN)
                       .addTable(Supplies::m_powerSupplyTable, {}, 1,
                                 {{Supplies::m_internalSupplyColumn, TestTab::Computed, "", TestTab::Labels{"VCCINT"}},
                                  {Supplies::m_supplyColumn, TestTab::Computed, "Vccint"},
                                  {Supplies::m_voltageColumn, TestTab::Editable, 2.0f}});
        tab.init();
        row = tab.getTable(&config)->getRow(1);
    }
    QELEBook& book;
    SampleTab tab;
    QELETable* supplies;
    QELERow* row;
};

TEST_F(BlockTab, SumsItsRowsByRail) {
    float watts = 0;
    const auto activePower = [&] {
        EXPECT_TRUE(tab.getTabActivePower(watts));
        return watts;
    };
    EXPECT_EQ(activePower(), 0);
    edit(row->getCell(&rate), 100.0f);
    tab.getTable(&config)->getRow(2)->getCell(&rate)->setValAndState(50.0f, QELEEnums::CellState::DIRTY_CLEAN);
    QELECellStateMgr::getGlobal().markBothDirty();
    // At 2 V, row 1 gives 1 * 100 * 2 = 200 mW and row 2 gives 1 * 50 * 2 = 100 mW. The blank
    // third row adds nothing.
    EXPECT_FLOAT_EQ(activePower(), 0.3f);
    edit(row->getCell(&count), 3);
    edit(supplies->getRow(1)->getCell(&Supplies::m_voltageColumn), 1.0f);
    QELECellStateMgr::getGlobal().markBothDirty();
    // Now row 1 gives 3 * 100 * 1 = 300 mW and row 2 gives 50 mW, so a change of the supply
    // voltage reaches both rows.
    EXPECT_FLOAT_EQ(activePower(), 0.35f);
}

TEST_F(BlockTab, BlankInputsLeaveTheModelItsDefaults) {
    const QELEUID uid(row->getCell(&power));
    // Starts at a value that no cell holds, which shows that a failed read leaves its target
    // alone.
    float number = 7;
    EXPECT_FALSE(SampleTab::read(uid, rate, number));
    EXPECT_EQ(number, 7);
    edit(row->getCell(&mode), std::string("Slow"));
    EXPECT_FALSE(SampleTab::read(uid, mode, number));  // a text that is no number
    EXPECT_EQ(number, 7);
    std::string text;
    EXPECT_TRUE(SampleTab::read(uid, mode, text));
    EXPECT_EQ(text, "Slow");
    edit(row->getCell(&mode), std::string());
    // A blank text also counts as not read, but here the target does change: "Slow" is replaced by
    // the empty string.
    EXPECT_FALSE(SampleTab::read(uid, mode, text));
    EXPECT_EQ(text, "");
}

// Milliwatts become watts, and anything that is unset or not finite is stored as 0, so that one
// bad row cannot spoil a sum.
TEST_F(BlockTab, ResultsAreNumbers) {
    const QELEUID uid(row->getCell(&power));
    const std::pair<float, float> cases[] = {{1500.0f, 1.5f},
                                             {unsetValue<float>, 0.0f},
                                             {std::numeric_limits<float>::infinity(), 0.0f},
                                             {std::numeric_limits<float>::quiet_NaN(), 0.0f}};
    for (auto [milliwatts, watts] : cases) {
        SampleTab::writeMilliwatts(uid, power, milliwatts);
        EXPECT_EQ(valueOf<float>(uid.cell()), watts);
    }
}

TEST_F(BlockTab, CountsWhatTheDeviceOffers) {
    const QELEUID uid(row->getCell(&power));
    // Without a summary tab in the book the count is 0, not a failure. The same holds below for a
    // resource that the summary does not list.
    EXPECT_EQ(SampleTab::available(uid, "QSC"), 0);
    testTab(book, TabType::SUMMARY)
        .addTable(Summary::m_resourceTable, {}, 2,
                  {{Summary::m_resourceTypeColumn, TestTab::Computed, "", TestTab::Labels{"QSC"}},
                   {Summary::m_resourceAvailCountColumn, TestTab::Computed, 4}});
    EXPECT_EQ(SampleTab::available(uid, "QSC"), 4);
    EXPECT_EQ(SampleTab::available(uid, "FEC"), 0);
}

// The pieces that only some blocks need.
class SpecialTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;

    void init() override {
        addPowerTable(
            {{"VCCINT", updateSum<config, power>}, {"VCCBLOCK", updateSum<config, power>, QELECell::NoFormula, 0.8f}});
        addDeviceUseTable({"Cores", "Banks"}, updateUse);
        addTable(config, {.row = 1, .width = 2}, 2,
                 {{mode, Editable, "", ChoicesByRow{{"A", "B"}, {"B"}}},
                  {count, Editable, blankValue<int>, updateCount},
                  {rate, Editable, 1.0f, ClosedRows{2}},
                  {power, Hidden, 0.5f}});
    }

  private:
    // Both rows report the same sum of counts. Only row 1 has a number available, so only there
    // can a ratio be formed.
    static void updateUse(QELEUID const& uid) {
        writeDeviceUse(uid, sum<int>(uid, config, count), uid.row()->getIndex() == 1 ? 8 : unsetValue<int>);
    }
    // The formula belongs to the very column that it fills, so it depends on its own cell. It
    // supplies 2 only while the cell is blank.
    static void updateCount(QELEUID const& uid) { fillWhenBlank(uid, count, 2); }
};

TEST_F(BlockTab, SpecialPieces) {
    SpecialTab special(&book, TabType::QXM5);
    special.init();
    QELETable* table = special.getTable(&config);
    QELECell* number = table->getRow(1)->getCell(&count);
    const auto computed = [](QELECell* cell) {
        std::string text;
        cell->getVal(text, true);
        return text;
    };
    // Joins the four columns of a row, each closed by a semicolon, so that a blank cell shows as
    // two semicolons in a row.
    const auto use = [&](unsigned row) {
        std::string texts;
        for (unsigned column = 0; column < 4; ++column) {
            texts += computed(special.getTable(1)->getCellAt(row, column)) + ";";
        }
        return texts;
    };
    testing::internal::CaptureStdout();
    // Two blank counts are filled with 2 each, which makes 4 used of 8 and a ratio of 0.5. Row 2
    // keeps its available and ratio columns blank.
    EXPECT_EQ(use(1), "Cores;8;4;0.5;");
    EXPECT_EQ(use(2), "Banks;;4;;");
    EXPECT_EQ(computed(number), "2");
    // A number that was typed must win over the fill value.
    edit(number, 5);
    EXPECT_EQ(computed(number), "5");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");  // no cycle

    std::vector<std::string> choices;
    EXPECT_TRUE(table->getRow(2)->getCell(&mode)->getDDVals(choices));
    EXPECT_EQ(choices, std::vector<std::string>{"B"});
    EXPECT_TRUE(table->getRow(1)->getCell(&rate)->m_isEditable);
    EXPECT_FALSE(table->getRow(2)->getCell(&rate)->m_isEditable);
    EXPECT_EQ(table->getPrintableArea().second, 3u);

    QELERow* rail = special.getTable(&QELETab::m_PowerTable)->getRow(2);
    EXPECT_EQ(computed(rail->getCell(&QELETab::m_RailColumn)), "VCCBLOCK");
    EXPECT_EQ(computed(rail->getCell(&QELETab::m_VoltageColumn)), "0.8");
    // The hidden power column holds 0.5 in both rows, which add up to 1.
    EXPECT_EQ(computed(rail->getCell(&QELETab::m_ActivePowerColumn)), "1");

    EXPECT_EQ(special.getTabDescription(), "Use this tab to analyze Qxm5 Power.");
}

}  // namespace
