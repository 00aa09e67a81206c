/*
 * Writes int, float and text values into typed cells and checks what comes back when they are read
 * as each of the three. A blank has a value of its own as int and as float, is empty as text, and
 * stays blank across conversions. The other tests use one table row to check drop-down lists, the
 * messages filled for the front end and copying between cells.
 */
#include "engine/core/cell.h"

#include <gtest/gtest.h>

#include <limits>

#include "platform/protocol.pb.h"
#include "tests/support/test_book.h"

using namespace qelm;

namespace {

using CellType = QELEEnums::CellType;
using testing::internal::CaptureStdout;
using testing::internal::GetCapturedStdout;

// A blank cell reads as these two values, and writing one to a cell of another type must leave
// that cell blank. They are the second largest int and the largest finite float.
constexpr int BLANK_INT = 2147483646;
constexpr float BLANK_FLOAT = 3.4028235e38f;
// The smallest int, expected where a float has no int value: 3e9 is above 2147483647, and NaN is
// no number.
constexpr int OUT_OF_RANGE = -2147483648;

QELETitle const table{"TABLE"};
QELETitle const intColumn{"INT"};
QELETitle const floatColumn{"FLOAT"};
QELETitle const textColumn{"TEXT"};

struct Content {
    int asInt;
    float asFloat;
    std::string asText;
    // Tells blank from not convertible: the text "none" reads as the blank int and float, yet
    // counts as given.
    bool isGiven;
    bool operator==(Content const&) const = default;
};

// The numbers start without values, so getVal has to write its result for a blank cell too.
Content contentOf(QELECell& cell) {
    Content content;
    content.isGiven = cell.getVal(content.asInt, false);
    cell.getVal(content.asFloat, false);
    cell.getVal(content.asText, false);
    return content;
}

// Lets the test framework print both contents when a comparison fails. It must be in the namespace
// of Content to be found.
std::ostream& operator<<(std::ostream& out, Content const& content) {
    return out << content.asInt << " " << content.asFloat << " '" << content.asText << "' " << content.isGiven;
}

TEST(Cell, ConvertsBetweenAllTypes) {
    const float nan = std::numeric_limits<float>::quiet_NaN();
    const Content blank{BLANK_INT, BLANK_FLOAT, "", false};
    // The type of the cell decides what survives. An INT cell cuts 2.9 to 2 and -2.9 to -2, and
    // its float and text show the cut value; a FLOAT cell keeps 0.5 and gives 0 only to an int
    // read.
    struct {
        CellType type;
        std::variant<int, float, std::string> written;
        Content read;
    } const cases[] = {
        {CellType::INT, 42, {42, 42.0f, "42", true}},
        {CellType::INT, 2.9f, {2, 2.0f, "2", true}},
        {CellType::INT, -2.9f, {-2, -2.0f, "-2", true}},
        {CellType::INT, 3e9f, {OUT_OF_RANGE, -2147483648.0f, "-2147483648", true}},
        {CellType::INT, nan, {OUT_OF_RANGE, -2147483648.0f, "-2147483648", true}},
        {CellType::INT, "12", {12, 12.0f, "12", true}},
        {CellType::INT, "none", blank},
        {CellType::INT, BLANK_FLOAT, blank},
        {CellType::FLOAT, 7, {7, 7.0f, "7", true}},
        {CellType::FLOAT, "0.5", {0, 0.5f, "0.5", true}},
        {CellType::FLOAT, "none", blank},
        {CellType::FLOAT, "inf", blank},
        {CellType::FLOAT, BLANK_INT, blank},
        {CellType::STRING, 7, {7, 7.0f, "7", true}},
        {CellType::STRING, BLANK_INT, blank},
        {CellType::STRING, BLANK_FLOAT, blank},
        {CellType::STRING, "none", {BLANK_INT, BLANK_FLOAT, "none", true}},
    };
    for (auto const& test : cases) {
        const auto cell = QELECell::CreateCell(test.type, nullptr, 0);
        EXPECT_EQ(contentOf(*cell), blank);
        // The generic visitor picks the overload for the type the variant holds.
        std::visit([&](auto const& value) { cell->setValAndMarkEngineClean(value); }, test.written);
        EXPECT_EQ(contentOf(*cell), test.read) << cell->className();
        cell->setBlankAndState(QELEEnums::CellState::DIRTY_CLEAN);
        EXPECT_EQ(contentOf(*cell), blank);
    }
}

// One row with a column of each type, each with a drop-down list of its own type.
class CellOfTable : public testing::Test {
  protected:
    // The FLOAT column is computed but has no formula and starts blank. The text column is given
    // no list.
    CellOfTable() {
        TestTab& tab = testTab(newTestBook(), QELEEnums::TabType::BRAM);
        row = tab.addTable(table, {}, 1,
                           {{intColumn, TestTab::Editable, 5, TestTab::DropDown},
                            {floatColumn, TestTab::Computed, blankValue<float>, TestTab::Choices{"0.5", "1.5"}},
                            {textColumn, TestTab::Editable, ""}})
                  ->getRow(1);
    }
    GenericTreeTableCellData message(unsigned column) {
        GenericTreeTableCellData message;
        EXPECT_TRUE(row->getCell(column)->populate(&message));
        return message;
    }
    QELERow* row;
};

TEST_F(CellOfTable, DropDownListsConvertToo) {
    std::vector<std::string> texts;
    // Written as 0u because getCell also takes a pointer to a title, and a plain 0 could mean
    // either.
    row->getCell(0u)->setDDValsAndMarkEngineClean(std::vector<std::string>{"9", "x", "18"});
    EXPECT_TRUE(row->getCell(0u)->getDDVals(texts));
    // "x" is no int and becomes blank, but it keeps its place between the others.
    EXPECT_EQ(texts, (std::vector<std::string>{"9", "", "18"}));
    row->getCell(0u)->setDDValsAndMarkEngineClean(std::vector<int>{});
    EXPECT_FALSE(row->getCell(0u)->getDDVals(texts));

    CaptureStdout();
    row->getCell(2)->setDDValsAndMarkEngineClean(std::vector<int>{7});
    EXPECT_EQ(GetCapturedStdout(),
              "Error: Trying to set a drop-down value for a non drop-down column: Bram Tab -> Table Table -> Text "
              "Column -> Row ( Engine: 1 , Gui: 0 ) -> Current Value: \n");
    EXPECT_TRUE(row->getCell(2)->getDDVals(texts));
}

TEST_F(CellOfTable, DescribesItselfToTheFrontEnd) {
    const GenericTreeTableCellData number = message(0);
    EXPECT_EQ(number.value().intvalue(), 5);
    EXPECT_TRUE(number.editable());
    EXPECT_FALSE(number.noteditable());
    EXPECT_EQ(number.background(), 0xFFFFFF);
    EXPECT_EQ(number.format(), 0);
    EXPECT_EQ(number.cellid(), QELEUID(row->getCell(0u)).getNumber());
    // Filling the message is what marks the cell clean for the front end.
    EXPECT_TRUE(row->getCell(0u)->isGuiClean());

    CaptureStdout();
    const GenericTreeTableCellData blank = message(1);
    EXPECT_NE(GetCapturedStdout().find("Blank dropdown value"), std::string::npos);
    // The value is present even for a blank cell, because it carries the list; only the float
    // itself is left out.
    EXPECT_TRUE(blank.has_value());
    EXPECT_FALSE(blank.value().has_floatvalue());
    EXPECT_EQ(blank.value().floatlist(1), 1.5f);
    EXPECT_EQ(blank.background(), 0xEFEFEF);
    EXPECT_EQ(blank.format(), 3);

    const int classes[] = {820, 830, 700};
    for (unsigned column = 0; column < 3; ++column) {
        GenericTreeTableColumnData header;
        EXPECT_TRUE(row->getCell(column)->getHeaderDisplayCell()->populate(&header));
        EXPECT_EQ(header.columnclass(), classes[column]);
        EXPECT_EQ(header.index(), column);
    }
    EXPECT_FALSE(row->getCell(0u)->populate(nullptr));
}

TEST_F(CellOfTable, CopiesOnlyToItsOwnType) {
    QELECell* source = row->getCell(0u);
    // Built separately, as the table has just one INT column to copy from.
    const auto target = QELECell::CreateCell(CellType::INT, row, 0);
    source->copyAssignElements(target.get());
    EXPECT_EQ(valueOf<int>(target.get()), 5);
    EXPECT_EQ(target->getState(), QELEEnums::CellState::DIRTY_DISABLED);

    CaptureStdout();
    // The target is a FLOAT cell, so the copy prints an error and leaves it blank.
    source->copyAssignElements(row->getCell(1));
    EXPECT_EQ(GetCapturedStdout(), "Error:: Incorrect tyep of cell passed to aopyAssign API\n");
    EXPECT_EQ(valueOf<std::string>(row->getCell(1)), "");
}

}  // namespace
