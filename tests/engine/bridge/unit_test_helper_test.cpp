/*
 * Drives the demonstration engine through its static functions and checks the replies a front end
 * would get. One message serves as request and reply: a test fills it, hands it over and reads the
 * answer from it. The tables live on between calls, so an edit absorbed by one call shows in the
 * packet filled by the next. Sums, dependent lists, project operations and button clicks are each
 * checked this way.
 */
#include "engine/bridge/unit_test_helper.h"

#include <gmock/gmock.h>

#include "tests/support/requests.h"

using testing::ElementsAre;

namespace {

// One edited cell of the demonstration, and the packet that answers it.
QelHandshakeData calculate(unsigned tab, unsigned table, unsigned cell, int value) {
    QelHandshakeData data;
    QelCellPacket& edit = addEdit(data, tab, table);
    edit.set_cellid(cell);
    edit.mutable_intpacket()->set_value(value);
    QELEUnitTestHelper::absorbGuiToEngineData(&data);
    // Empties the request before the same message is filled as the reply; otherwise the edit could
    // be taken for part of the answer.
    data.Clear();
    QELEUnitTestHelper::populateOutgoingProtobuf(&data);
    return data;
}

// Collects the titles of one level only; children have to be passed in separately.
std::vector<std::string> titles(google::protobuf::RepeatedPtrField<QelBookBundleNodeData> const& nodes) {
    std::vector<std::string> result;
    for (auto const& node : nodes) result.push_back(node.title());
    return result;
}

class DemonstrationEngine : public testing::Test {
  protected:
    // Runs before each test, since the helper keeps its tables outside the fixture.
    void SetUp() override { QELEUnitTestHelper::initTempTestTables(); }
};

TEST_F(DemonstrationEngine, AddsUpEditedPower) {
    const auto reply = calculate(1, 1, 0, 15);
    auto const& tabs = reply.bookpacket().tabs();
    // Positions in the reply differ from the tab ids in the request: the edit of tab 1 shows in
    // tabs[0]. The last tab adds up the other two, 65 + 40 = 105.
    EXPECT_EQ(tabs[0].labelsuffix(), "65mW");
    EXPECT_EQ(tabs[0].tables(1).cells(0).intpacket().value(), 25);
    EXPECT_EQ(tabs[1].labelsuffix(), "40mW");
    EXPECT_EQ(tabs[2].labelsuffix(), "105mW");
    EXPECT_EQ(tabs[2].severity(), 3);  // odd and a multiple of 3
    EXPECT_EQ(reply.status().summarytext(), "Total power = 105");
    EXPECT_FALSE(reply.status().has_projectopen());

    // Two below the largest 32-bit int. The edited cell has to return it unchanged.
    constexpr int largest = 2147483645;  // sums stay within the int range
    EXPECT_EQ(calculate(2, 1, 0, largest).bookpacket().tabs(1).tables(1).cells(0).intpacket().value(), largest);
    EXPECT_EQ(calculate(2, 1, 1000, 1).bookpacket().tabs_size(), 3);  // no such cell
}

TEST_F(DemonstrationEngine, DropDownListsFollowEachOther) {
    // The order matters: 20 sets the lists, and the refused 25 must then leave the same state, so
    // one set of expectations serves both. The second list follows the value chosen in the first,
    // 22, and offers 221 and 222.
    for (int value : {20, 25}) {  // 25 is not offered and changes nothing
        const auto reply = calculate(0, 3, 0, value);
        auto const& cells = reply.bookpacket().tabs(2).tables(1).cells();
        EXPECT_THAT(cells[0].intpacket().dropdown(), ElementsAre(21, 22));
        EXPECT_EQ(cells[0].intpacket().value(), 22);
        EXPECT_THAT(cells[1].intpacket().dropdown(), ElementsAre(221, 222));
        EXPECT_EQ(cells[1].intpacket().value(), 221);
        EXPECT_EQ(cells[2].intpacket().value(), 2000);
        // Checked before the last cell is read, as index 22 needs 23 cells. From index 3 on the
        // values run from 15 to 34.
        ASSERT_EQ(cells.size(), 23);
        EXPECT_EQ(cells[3].cellid(), 14u);
        EXPECT_EQ(cells[3].intpacket().value(), 15);
        EXPECT_EQ(cells[22].intpacket().value(), 34);
    }
}

TEST_F(DemonstrationEngine, AnswersProjectOperationsWithItsBook) {
    QelHandshakeData data;
    QELEUnitTestHelper::handleSaveAsProject(&data);
    EXPECT_EQ(data.messagedialog().title(), "Save As Project");
    EXPECT_TRUE(data.status().projectopen());
    EXPECT_THAT(titles(data.bookbundle().nodes()), ElementsAre("Dashboard", "Estimation", "Correlation"));
    auto const& estimation = data.bookbundle().nodes(1);
    EXPECT_THAT(titles(estimation.children()), ElementsAre("JRAM", "BRAM"));
    // The grid's table sits several levels down, and each step takes the first entry except the
    // grid, which is the second.
    auto const& model = estimation.grids(1).tables().tabs(0).tables(0).model();
    EXPECT_EQ(model.header().columns(3).title(), "Int DD3");
    ASSERT_EQ(model.rows_size(), 6);
    auto const& last = model.rows(5).cells(3);
    EXPECT_EQ(last.cellid(), 33u);
    EXPECT_EQ(last.value().intvalue(), 37);
    // Index 9 is the tenth entry, so the list must hold at least ten.
    EXPECT_EQ(last.value().intlist(9), 42);
}

TEST_F(DemonstrationEngine, ButtonsLeadThroughTheWizard) {
    // Each click starts with a fresh message, so nothing from an earlier reply can pass for an
    // answer.
    const auto click = [](int identifier) {
        QelHandshakeData data;
        data.mutable_operation()->mutable_button()->set_identifier(identifier);
        QELEUnitTestHelper::handleButtonClick(&data);
        return data;
    };
    // The node is copied, not referenced, because the reply it comes from is a temporary that ends
    // with this statement.
    const auto wizard = click(0).bookbundle().nodes(0);
    EXPECT_EQ(wizard.kind(), 2);
    EXPECT_EQ(wizard.grids_size(), 5);
    ASSERT_EQ(wizard.buttons_size(), 4);
    // Uses the identifier sent with the second button, as a front end would, instead of a fixed
    // number.
    EXPECT_EQ(click(wizard.buttons(1).identifier()).bookbundle().nodes(0).title(), "NOC Edit Wizard");
    EXPECT_EQ(click(1).messagedialog().title(), "NOC power Error");
    EXPECT_FALSE(click(1).has_bookbundle());
    // Zero bytes mean that even the button operation of the request is gone from the reply.
    EXPECT_EQ(click(4).ByteSizeLong(), 0u);
    // This identifier still brings a book, but its first node offers no buttons.
    EXPECT_EQ(click(77).bookbundle().nodes(0).buttons_size(), 0);
}

}  // namespace
