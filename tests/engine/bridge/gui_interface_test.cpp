#include "engine/bridge/gui_interface.h"

#include <gtest/gtest.h>

#include "engine/device/part_selection.h"
#include "tests/support/test_book.h"

using enum QELEEnums::TabType;

namespace {

const QELETitle resources("RESOURCES", "Resources"), available("AVAILABLE", "Available");

void updateAvailable(QELEUID const& uid) {
    uid.cell()->setValAndMarkEngineClean(QELEPartSelection::getGlobal()->getAvailResources(uid.tab()->getTypeAsStr()));
}

QelHandshakeData run(QELEGuiInterface& peer, QelOperationData::Type type) {
    QelHandshakeData data;
    data.mutable_operation()->set_type(type);
    std::string bytes = data.SerializeAsString();
    bytes.resize(peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char*>(bytes.data()),
                                              static_cast<int>(bytes.size()), false, false));
    peer.getQelHandshakeDataByteArray(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    EXPECT_TRUE(data.ParseFromString(bytes));
    return data;
}

void fetchDropDowns(QELEGuiInterface& peer) {
    for (int i = 0; i < 9; ++i) {
        QELEGuiInterface::StringVector values;
        peer.getDeviceSelectionDropDownValues(i, values);
    }
}

// The tabs follow the selected device before anything is calculated, so that the reply shows the new device.
TEST(GuiInterface, RepliesShowTheSelectedDevice) {
    QELEBook& book = newTestBook();
    std::map<QELEEnums::TabType, QELECell*> counts;
    for (QELEEnums::TabType type : {BRAM, QSC})
        counts[type] = testTab(book, type)
                           .addTable(resources, {}, 1, {{available, TestTab::Computed, -1, updateAvailable}})
                           ->getCellAt(1, 0);
    QELEGuiInterface peer;
    fetchDropDowns(peer);
    constexpr int device = 1;

    peer.setDeviceSelectionDropDownCurrentValue(device, "klaa1200");
    fetchDropDowns(peer);
    QelHandshakeData reply = run(peer, QelOperationData::DEVICE_CHANGE);
    EXPECT_EQ(reply.status().devicetext().rfind("Device: klaa1200-pkgb1400-", 0), 0u) << reply.status().devicetext();
    EXPECT_EQ(valueOf<int>(counts[BRAM]), 600);
    EXPECT_FALSE(book.getTab(QSC)->isEnabled());

    // a device that does not come in the present package, which the next look at the lists corrects
    peer.setDeviceSelectionDropDownCurrentValue(device, "klab3600");
    peer.setDeviceSelectionDropDownCurrentValue(0, "Lumora Brevo Series");
    run(peer, QelOperationData::DEVICE_CHANGE);
    fetchDropDowns(peer);
    EXPECT_EQ(peer.getSelectedDeviceName().rfind("klab3600-pkga3100-", 0), 0u);
    reply = run(peer, QelOperationData::INCREMENTAL_CALCULATE);
    EXPECT_EQ(reply.status().devicetext().rfind("Device: klab3600-pkga3100-", 0), 0u) << reply.status().devicetext();
    EXPECT_EQ(valueOf<int>(counts[BRAM]), 2400);
    EXPECT_EQ(valueOf<int>(counts[QSC]), 4);
    EXPECT_TRUE(reply.has_bookbundle());
    for (auto const& [type, cell] : counts) EXPECT_EQ(cell->getState(), QELECell::CellState::CLEAN_CLEAN);
}

TEST(GuiInterface, BringsTheWholeBookToWhoeverHasNone) {
    QELEGuiInterface peer;
    run(peer, QelOperationData::CLOSE_PROJECT);
    EXPECT_TRUE(run(peer, QelOperationData::DEVICE_CHANGE).has_bookbundle()) << "the device is the former project's";
    QELECellStateMgr::getGlobal().markBothDirty();  // as a calculation that failed leaves them
    QELEGuiInterface newPeer;
    EXPECT_TRUE(run(newPeer, QelOperationData::INCREMENTAL_CALCULATE).has_bookbundle());
}

}  // namespace
