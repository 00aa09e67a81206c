/*
 * Exercises the bridge between the calculation engine and the front end in both directions: edits
 * arrive as packets and are absorbed, and changes leave as packets or as a whole book. A small
 * book with one table stands behind the tests. Each exchange calculates first and then fills a
 * reply, and filling it marks the changes as sent, so a second reply straight after has none.
 * Engine rows count from 1 below the heading, while the front end counts only shown rows from 0.
 * With row 2 hidden, its row 1 is therefore engine row 3.
 */
#include "engine/bridge/pb_helper.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "tests/support/test_book.h"

using enum QELEEnums::TabType;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

const QELETitle blocks("BLOCKS", "Blocks"), count("COUNT", "Count"), load("LOAD", "Load"), name("NAME", "Name"),
    twice("TWICE", "Twice");

// Computes the last column from the count in the same row. A blank count gives a blank result
// instead of 0. Both branches mark the cell clean for the engine, so it counts as calculated
// either way.
void updateTwice(QELEUID const& uid) {
    int value = 0;
    const bool known = uid.row()->getCell(&count)->getVal(value, true);
    if (known)
        uid.cell()->setValAndMarkEngineClean(2 * value);
    else
        uid.cell()->setBlankAndMarkEngineClean();
}

// Turns protobuf text into a message. Text that does not parse is reported together with its
// content, but the test goes on with whatever was read.
template <typename Message>
Message parse(std::string const& text) {
    Message message;
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
    return message;
}

// A book that the front end has seen. Its one table is the first of tab 3, which is the first block's, and has three
// rows, the second of them hidden.
class Bridge : public testing::Test {
  protected:
    // The tabs are made before the table is put on one of them, and the closing reply uses up the
    // first changes. Without it, the first packet of a test would also carry the setup.
    void SetUp() override {
        for (QELEEnums::TabType type : {ESTIMATION, PS, PLL, POWER_DESIGN}) testTab(book, type);
        table = testTab(book, PS).addTable(blocks, {}, 3,
                                           {{count, TestTab::Editable, 1, TestTab::Choices{"1", "2"}},
                                            {load, TestTab::Editable, 0.5f},
                                            {name, TestTab::Editable, "a", TestTab::Choices{"a", "b"}},
                                            {twice, TestTab::Computed, 0, updateTwice}});
        table->getRow(2)->setIsEnabled(false);
        reply();
    }
    // The open project belongs to a global manager, so it is closed here to keep one test's book
    // from reaching the next.
    void TearDown() override { QELEBookMgr::getGlobal().closeProject(); }

    // Calculates, fills a message and passes it through its serialised bytes, so the tests see
    // what a receiver would. The call has a lasting effect: it uses up the pending changes.
    QelHandshakeData reply() {
        EXPECT_TRUE(QELECalculationMgr::getGlobal().incrCalculate());
        QelHandshakeData data;
        EXPECT_TRUE(bridge.populate(&data));
        QelHandshakeData parsed;
        EXPECT_TRUE(parsed.ParseFromString(data.SerializeAsString()));
        return parsed;
    }
    // The values of a row as text.
    std::string row(unsigned index) const {
        // A blank cell adds empty text but keeps its separator, so a row with blank count and
        // twice reads " 0.5 a ".
        std::string result;
        for (unsigned column = 0; column < 4; ++column)
            result += valueOf<std::string>(table->getCellAt(index, column)) + (column < 3 ? " " : "");
        return result;
    }
    std::string id(unsigned row, unsigned column) const {
        return std::to_string(QELEUID(table->getCellAt(row, column)).getNumber());
    }

    QELEBook& book = newTestBook();
    QELEPBHelper& bridge = QELEPBHelper::getGlobal();
    QELETable* table = nullptr;
};

TEST_F(Bridge, AbsorbsEdits) {
    // Position comes before the cell id: row 0, column 2 with the id of another cell still changes
    // the name in row 1. If the column does not exist, as with 9, the id decides. A row beyond
    // those shown, such as 2, is refused even with a valid id. Values are fitted to the cell: 2.9
    // becomes 2 in the count column, while text, nan or inf that does not fit leaves a blank. The
    // name takes 7 although its list does not offer it.
    struct {
        std::string cells;
        bool accepted;
        char const* row1;
        // Row 3 is the second shown row. This default holds for the cases that must leave it
        // alone.
        char const* row3 = "1 0.5 a 2";
    } const cases[] = {
        {"cells { rowindex: 0 column: 0 intPacket { value: 7 } }", true, "7 0.5 a 14"},
        {"cells { rowindex: 1 column: 0 intPacket { value: 7 } }", true, "1 0.5 a 2", "7 0.5 a 14"},  // rows shown
        {"cells { rowindex: 0 column: 0 intPacket { } }", true, " 0.5 a "},
        {"cells { rowindex: 0 column: 0 floatPacket { value: 2.9 } }", true, "2 0.5 a 4"},
        {"cells { rowindex: 0 column: 1 stringPacket { value: 'x' } }", true, "1  a 2"},
        {"cells { rowindex: 0 column: 1 floatPacket { value: nan } }", true, "1  a 2"},
        {"cells { rowindex: 0 column: 2 floatPacket { value: inf } }", true, "1 0.5  2"},
        {"cells { rowindex: 0 column: 2 cellId: " + id(3, 0) + " intPacket { value: 7 } }", true, "1 0.5 7 2"},
        {"cells { cellId: " + id(3, 0) + " intPacket { value: 7 } }", true, "1 0.5 a 2", "7 0.5 a 14"},
        {"cells { rowindex: 0 column: 9 cellId: " + id(3, 0) + " intPacket { value: 7 } }", true, "1 0.5 a 2",
         "7 0.5 a 14"},
        // refused
        {"cells { rowindex: 0 column: 0 }", false, "1 0.5 a 2"},
        {"cells { rowindex: 2 column: 0 cellId: " + id(1, 0) + " intPacket { value: 7 } }", false, "1 0.5 a 2"},
        {"cells { rowindex: -1 column: 0 intPacket { value: 7 } }", false, "1 0.5 a 2"},
        {"cells { rowindex: -2147483648 column: 0 intPacket { value: 7 } }", false, "1 0.5 a 2"},
        {"cells { cellId: " + id(0, 0) + " stringPacket { value: 'heading' } }", false, "1 0.5 a 2"},
        {"cells { cellId: " + id(2, 0) + " intPacket { value: 7 } }", false, "1 0.5 a 2"},  // hidden
        {"cells { cellId: 18446744073709551615 intPacket { value: 7 } }", false, "1 0.5 a 2"},
        {"cells { intPacket { value: 7 } }", false, "1 0.5 a 2"},
        // what stands before the refused one is kept
        {"cells { rowindex: 0 column: 0 intPacket { value: 7 } } cells { rowindex: 5 column: 0 intPacket { } }"
         "cells { rowindex: 1 column: 0 intPacket { value: 7 } }",
         false, "7 0.5 a 14"},
    };
    for (auto const& c : cases) {
        SCOPED_TRACE(c.cells);
        // Puts the shown rows back to their first values, as the cases share one book. Row 2 is
        // left out because no case may change it.
        for (unsigned i : {1, 3}) {
            edit(table->getCellAt(i, 0), 1);
            edit(table->getCellAt(i, 1), 0.5f);
            edit(table->getCellAt(i, 2), std::string("a"));
        }
        // Calculates and sends the reset before the request, so that the edit meets a book at
        // rest.
        reply();
        const auto request =
            parse<QelHandshakeData>("bookPacket { tabs { tabId: 3 tables { tableId: 0 " + c.cells + "}}}");
        EXPECT_EQ(bridge.absorb(&request), c.accepted);
        // Absorbing only stores the edit. The calculation in this call brings the last column up
        // to date, for example from 2 to 14 after the count becomes 7.
        reply();
        EXPECT_EQ(row(1), c.row1);
        EXPECT_EQ(row(3), c.row3);
        EXPECT_EQ(row(2), "1 0.5 a 0");  // never computed
    }
}

TEST_F(Bridge, NamesThePlaceOfARefusedEdit) {
    // Capturing has to start before the refused edits, as their place is printed and not returned.
    testing::internal::CaptureStdout();
    EXPECT_FALSE(bridge.absorb(parse<QelBookPacketData>("tabs { tabId: 4 }")));
    EXPECT_FALSE(bridge.absorb(parse<QelBookPacketData>("tabs { tabId: 3 tables { tableId: 4 } }")));
    const std::string output = testing::internal::GetCapturedStdout();
    EXPECT_THAT(output, HasSubstr("Error: TabNotFound (@Line:"));
    // The text includes the signature of absorb, so changing its parameter or return type also
    // changes what is expected here. The names and numbers that follow show how far the search
    // came: the tab alone, or tab and table.
    EXPECT_THAT(output, HasSubstr(" - bool QELEPBHelper::absorb(const QelBookPacketData&))\ntabIndex , 4 , \n"));
    EXPECT_THAT(output, HasSubstr("\ntabIndex , 3 , tableIndex , 4 , \n"));
}

TEST_F(Bridge, SendsOnlyWhatChanged) {
    // With no changes the reply still holds a book packet, only one without tabs.
    const QelHandshakeData nothing = reply();
    EXPECT_TRUE(nothing.has_bookpacket());
    EXPECT_EQ(nothing.bookpacket().tabs_size(), 0);

    table->getCellAt(1, 0)->setBlankAndState(QELECell::CellState::DIRTY_DIRTY);
    table->getCellAt(3, 0)->setValAndState(4, QELECell::CellState::DIRTY_DIRTY);
    table->getCellAt(3, 2)->setValAndState(std::string("b"), QELECell::CellState::DIRTY_DIRTY);
    const QelHandshakeData changes = reply();
    EXPECT_FALSE(changes.has_bookbundle());
    ASSERT_EQ(changes.bookpacket().tabs_size(), 1);
    ASSERT_EQ(changes.bookpacket().tabs(0).tables_size(), 1);
    // Builds the expected packet from text and prints it again, so both sides are written by the
    // same printer. It takes both row numbers because the id belongs to the engine row and
    // rowindex to the shown one.
    const auto cell = [&](unsigned row, int guiRow, unsigned column, std::string const& rest) {
        return parse<QelCellPacket>("rowindex: " + std::to_string(guiRow) + " column: " + std::to_string(column) +
                                    " cellId: " + id(row, column) + " reserved: 0 " + rest)
            .DebugString();
    };
    std::vector<std::string> cells;
    for (auto const& packet : changes.bookpacket().tabs(0).tables(0).cells()) cells.push_back(packet.DebugString());
    const std::string editable = "editable: true background: 16777215 ",
                      computed = "editable: false background: 15724527 ";
    // Cells come row by row, then by column. The blanked count in row 1 leaves its double without
    // a value, and 4 in row 3 gives 8. The untouched load cells are absent. Lists are sent along
    // even when the value is blank.
    EXPECT_THAT(cells, ElementsAre(cell(1, 0, 0, editable + "intPacket { dropDown: [1, 2] }"),
                                   cell(1, 0, 3, computed + "intPacket { }"),
                                   cell(3, 1, 0, editable + "intPacket { value: 4 dropDown: [1, 2] }"),
                                   cell(3, 1, 2, editable + "stringPacket { value: 'b' dropDown: ['a', 'b'] }"),
                                   cell(3, 1, 3, computed + "intPacket { value: 8 }")));
    EXPECT_EQ(reply().bookpacket().tabs_size(), 0);
}

TEST_F(Bridge, HidesWhatLiesOutsideTheShownArea) {
    // With three columns shown, the computed column at index 3 lies outside. It is not sent, yet
    // it must end up clean for the front end instead of staying pending.
    table->m_maxColumns = 3;
    table->getCellAt(1, 0)->setValAndState(4, QELECell::CellState::DIRTY_CLEAN);
    const QelHandshakeData changes = reply();
    EXPECT_EQ(changes.bookpacket().tabs(0).tables(0).cells_size(), 1);
    EXPECT_TRUE(table->getCellAt(1, 3)->isGuiClean());
}

TEST_F(Bridge, SendsTheWholeBookWhenRowsAppear) {
    // A new row makes the reply carry the whole book, as single cells would have no place in the
    // table the front end knows.
    table->getOrCreateRow(4);
    const QelBookBundleData bundle = reply().bookbundle();
    // Four tabs give two nodes at the top, because PS and PLL are placed below ESTIMATION.
    ASSERT_EQ(bundle.nodes_size(), 2);
    EXPECT_EQ(bundle.nodes(0).typename_(), "ESTIMATION");
    ASSERT_EQ(bundle.nodes(0).children_size(), 2);
    EXPECT_EQ(bundle.nodes(0).children(0).typename_(), "PS");
    auto const& model = bundle.nodes(0).children(0).grids(0).tables().tabs(0).tables(0).model();
    // Rows 1, 3 and 4 are counted; the hidden row 2 and the heading are not.
    EXPECT_EQ(model.rows_size(), 3);
    EXPECT_EQ(model.rows(0).cells(2).value().textvalue(), "a");
    EXPECT_THAT(model.rows(0).cells(2).value().textlist(), ElementsAre("a", "b"));
    EXPECT_EQ(bundle.nodes(1).typename_(), "POWER_DESIGN");

    // a tab without its group goes to the top
    book.getTab(ESTIMATION)->setIsEnabled(false);
    table->getOrCreateRow(5);
    EXPECT_EQ(reply().bookbundle().nodes(0).typename_(), "PS");
    // No row is added this time: hiding the tab is enough to send the whole book again.
    book.getTab(PS)->setIsEnabled(false);
    EXPECT_EQ(reply().bookbundle().nodes(0).typename_(), "PLL");
}

TEST(Protocol, LeavesItsPlainFileNameToApplications) {
    // This pool holds the descriptors registered by generated code linked into the process, and a
    // lookup of an unknown name gives null.
    const auto* files = google::protobuf::DescriptorPool::generated_pool();
    EXPECT_EQ(files->FindFileByName("protocol.proto"), nullptr);  // two of one name end the process at its start
}

}  // namespace
