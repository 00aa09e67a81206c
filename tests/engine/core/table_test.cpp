/*
 * Exercises a table of titled columns and numbered rows on a fixture with five data rows and two
 * columns, built anew for each test. Engine row 0 is the header, so data starts at engine row 1,
 * while the front end numbers the enabled data rows from 0. The helpers reduce lookups and this
 * mapping to lists of engine rows, which the tests compare after they disable, add or edit
 * something.
 */
#include "engine/core/table.h"

#include <gtest/gtest.h>

#include <regex>

#include "platform/protocol.pb.h"
#include "tests/support/test_book.h"

namespace {

using testing::internal::CaptureStdout;
using testing::internal::GetCapturedStdout;

QELETitle const modes{"MODES", "Modes"};
QELETitle const key{"KEY"};
QELETitle const value{"VALUE"};
QELETitle const unknown{"UNKNOWN"};

class Table : public testing::Test {
  protected:
    Table() {
        // Rows 1 to 4 take the four labels in order. XBLKR18 and BLKR18SDP hold BLKR18 with
        // something before or after it, which tells a match of the whole key from a partial one.
        table =
            testTab(newTestBook(), QELEEnums::TabType::BRAM)
                .addTable(modes, {.column = 1, .row = 2, .width = 3, .weight = 0.5}, 5,
                          {{key, TestTab::Editable, "", TestTab::Labels{"BLKR18", "BLKR36", "XBLKR18", "BLKR18SDP"}},
                           {value, TestTab::Computed, 7}});
    }
    // The engine's row behind each row of the front end.
    std::vector<unsigned> shownRows() {
        std::vector<unsigned> rows;
        unsigned engineRow = 0;
        // The mapping has to run first, because it fills engineRow for getRow. The loop ends at
        // the first front-end row that leads to no engine row, and each step maps back, so the two
        // directions check each other.
        for (int guiRow = 0; table->guiToEngineIndex(guiRow, engineRow) && table->getRow(engineRow); ++guiRow) {
            int back = 0;
            EXPECT_TRUE(table->engineToGuiIndex(engineRow, back));
            EXPECT_EQ(back, guiRow);
            rows.push_back(engineRow);
        }
        return rows;
    }
    std::vector<unsigned> rowsFound(std::string const& pattern, bool useRegex) {
        std::vector<QELECell*> cells;
        std::vector<unsigned> rows;
        const bool found = table->lookup(pattern, &key, &value, cells, useRegex);
        EXPECT_EQ(found, !cells.empty());
        for (QELECell* cell : cells) rows.push_back(cell->getRow()->getIndex());
        return rows;
    }
    using Rows = std::vector<unsigned>;
    QELETable* table;
};

TEST_F(Table, FindsRowsByTheWholeKey) {
    EXPECT_EQ(rowsFound("BLKR18", false), (Rows{1}));
    // As a regular expression the pattern must cover the whole key: it finds BLKR18 and BLKR18SDP
    // but not XBLKR18 in row 3. Without the flag the same text is compared literally and finds
    // nothing.
    EXPECT_EQ(rowsFound("BLKR18.*", true), (Rows{1, 4}));
    EXPECT_EQ(rowsFound("BLKR18.*", false), (Rows{}));
    EXPECT_EQ(table->lookup("BLKR.*", &key, &value, true), table->getCellAt(1, 1));
    EXPECT_EQ(table->lookup("none", &key, &value), nullptr);
    EXPECT_THROW(table->lookup("(", &key, &value, true), std::regex_error);
}

TEST_F(Table, ReportsColumnsThatItDoesNotHave) {
    CaptureStdout();
    EXPECT_EQ(table->lookup("BLKR18", &key, &unknown), nullptr);
    EXPECT_EQ(
        GetCapturedStdout(),
        "Error: Given header does not exist.\nError: lookup function could not find given headers.fromIndex , 0 , "
        "toIndex , 4294967295 , getTableTitle()->getDisplayTag() , Modes , \n");
    CaptureStdout();
    std::vector<int> values;
    table->readColumn(2, values);
    EXPECT_EQ(GetCapturedStdout().find("Error: in function:void QELETable::readColumn(QELEIndex_t, std::vector<T>"),
              0u);
    EXPECT_TRUE(values.empty());

    CaptureStdout();
    // The duplicate is reported but still added: the title now leads to the new column 2, and
    // column 1 is left without a title.
    table->addColumn(&value, true, QELEEnums::CellType::FLOAT, 0.5f, QELECell::NoFormula, false);
    EXPECT_EQ(GetCapturedStdout(),
              "Error: A column name must be unique for a table.Column 1 and 2 have same header: Value\n");
    EXPECT_EQ(table->getTitleToIndex(&value), 2u);
    EXPECT_EQ(table->getHeaderRow()->getIndexToTitle(1), nullptr);
}

TEST_F(Table, ASecondTitleLeadsToTheSameColumn) {
    // The header row hands back the very address it was given, so a title must outlive its use
    // there; static keeps this one alive after the test body ends.
    static QELETitle const alias{"ALIAS"};
    QELEHeaderRow& header = *table->getHeaderRow();
    header.assignHeaderToIndex(&alias, 1);
    EXPECT_EQ(header.getTitleToIndex(&value), 1u);
    EXPECT_EQ(header.getTitleToIndex(&alias), 1u);
    EXPECT_EQ(header.getIndexToTitle(1), &value);

    // a file is written with the first one and may be read with either
    std::unordered_map<unsigned, std::string> tags;
    header.populateIndexToTag(QELEEnums::TitleType::QEL, tags);
    EXPECT_EQ(tags, (std::unordered_map<unsigned, std::string>{{0, "Key"}, {1, "Value"}}));
    std::unordered_map<std::string, unsigned> columns;
    header.populateTagToIndex(QELEEnums::TitleType::QEL, columns);
    EXPECT_EQ(columns, (std::unordered_map<std::string, unsigned>{{"Key", 0}, {"Value", 1}, {"Alias", 1}}));
}

TEST_F(Table, AddsNothingForATypeThatDoesNotExist) {
    constexpr auto noType = QELEEnums::CellType::NumItems;
    // Row 0 is the header and row 1 holds data. Both must refuse the type, or their column counts
    // would drift apart.
    for (unsigned row : {0, 1}) {
        EXPECT_EQ(table->getRow(row)->addCell(noType), QELENoIndex);
        EXPECT_EQ(table->getRow(row)->getColumnCount(), 2u);
    }
    EXPECT_EQ(table->addColumn(&unknown, true, noType, 0, QELECell::NoFormula, false), QELENoIndex);
    EXPECT_EQ(table->getTitleToIndex(&unknown), QELENoIndex);
}

TEST_F(Table, NumbersTheRowsThatTheFrontEndShows) {
    EXPECT_EQ(shownRows(), (Rows{1, 2, 3, 4, 5}));
    table->getRow(2)->setIsEnabled(false);
    EXPECT_EQ(shownRows(), (Rows{1, 3, 4, 5}));
    table->getOrCreateRow(6);
    EXPECT_EQ(shownRows(), (Rows{1, 3, 4, 5, 6}));
    // Switching the whole table off and on also enables row 2 again, which had been disabled by
    // itself.
    table->setIsEnabled(false);
    table->setIsEnabled(true);
    EXPECT_EQ(shownRows(), (Rows{1, 2, 3, 4, 5, 6}));

    // an edit must not reach the header row, whatever the front end sends
    QELEIndex_t row = 0;
    // A plain shift by one would turn -1 into 0, the header row, and would overflow at the largest
    // int. The output must become 2147483647 even on failure, so a caller that ignores the result
    // does not hold the header's index.
    for (int guiRow : {-1, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
        EXPECT_FALSE(table->guiToEngineIndex(guiRow, row));
        EXPECT_EQ(row, 2147483647u);
    }
}

TEST_F(Table, DescribesWhatItShows) {
    // The limit of 4 covers engine rows 0 to 3, the header and hidden rows included. With row 2
    // disabled, rows 1 and 3 remain, and row 3 is sent with front-end index 1.
    table->m_maxRows = 4;
    table->m_maxColumns = 1;
    table->getRow(2)->setIsEnabled(false);
    QelGridComponentData grid;
    EXPECT_TRUE(table->populate(&grid));
    EXPECT_EQ(grid.constraints().gridcolumn(), 1);
    EXPECT_EQ(grid.constraints().gridrow(), 2);
    EXPECT_EQ(grid.constraints().columnspan(), 3);
    EXPECT_EQ(grid.constraints().horizontalweight(), 0.5);
    EXPECT_EQ(grid.constraints().layoutcode2(), 9);

    GenericTreeTableData const& data = grid.tables().tabs(0).tables(0);
    EXPECT_EQ(data.title(), "Modes");
    EXPECT_EQ(data.model().header().columns_size(), 1);
    EXPECT_EQ(data.model().header().columns(0).title(), "<html>Key</html>");
    ASSERT_EQ(data.model().rows_size(), 2);
    EXPECT_EQ(data.model().rows(1).rowindex(), 1);
    ASSERT_EQ(data.model().rows(1).cells_size(), 1);
    EXPECT_EQ(data.model().rows(1).cells(0).value().textvalue(), "XBLKR18");

    // grids that the front end draws itself have no cells to show
    QELESpacerTable spacer(table->getTab(), 1, &modes);
    spacer.addColumn(&key, true, QELEEnums::CellType::INT, 0, QELECell::NoFormula, false);
    EXPECT_TRUE(spacer.populate(&grid));
    EXPECT_EQ(grid.viewtype(), QelGridComponentData::SPACER);
    EXPECT_FALSE(table->populate(static_cast<QelGridComponentData*>(nullptr)));
}

TEST_F(Table, NewRowsCopyTheColumnsDefaults) {
    // Rows 0 to 5 exist already; asking for row 9 creates the ones in between too, hence the count
    // of 10.
    QELERow* row = table->getOrCreateRow(9);
    EXPECT_EQ(table->getRowCount(), 10u);
    EXPECT_EQ(valueOf<int>(row->getCell(&value)), 7);
    EXPECT_FALSE(row->getCell(&value)->m_isEditable);
    edit(row->getCell(&value), 8);
    row->resetDefaults();
    EXPECT_EQ(valueOf<int>(row->getCell(&value)), 7);
    EXPECT_EQ(row->getCell(2u), nullptr);

    QELETable other(table->getTab(), 1, &modes);
    other.addColumn(&key, true, QELEEnums::CellType::STRING, "FF", QELECell::NoFormula, false);
    EXPECT_EQ(valueOf<std::string>(other.getOrCreateRow(1)->getCell(&key)), "FF");
    EXPECT_THROW(QELETable(nullptr, 0, nullptr).getHeaderRow(), std::out_of_range);
}

}  // namespace
