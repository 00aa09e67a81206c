// Each input is a session: any requests, and edits of any value in cells that exist, or not.
#include <fuzzer/FuzzedDataProvider.h>

#include <iostream>

#include "engine/bridge/gui_interface.h"
#include "engine/core/book.h"
#include "engine/device/part_selection.h"

namespace {

template <typename Packet, typename T>
void setValue(Packet* packet, T const& value, bool blank) {
    if (!blank) packet->set_value(value);
}

void addEdit(FuzzedDataProvider& input, QelBookPacketData* edits) {
    QELEBook const& book = *QELEBookMgr::getGlobal().getOrCreateCurrentBook();
    auto* tabPacket = edits->add_tabs();
    tabPacket->set_tabid(input.ConsumeIntegralInRange(0u, book.getTabCount()));
    QELETab const* const tab = book.getTab(tabPacket->tabid());
    auto* tablePacket = tabPacket->add_tables();
    tablePacket->set_tableid(input.ConsumeIntegralInRange(0u, tab ? tab->getTableCount() : 0));
    QELETable const* const table = tab ? tab->getTable(tablePacket->tableid()) : nullptr;

    auto* cell = tablePacket->add_cells();
    if (input.ConsumeBool()) {
        cell->set_rowindex(input.ConsumeIntegralInRange(-1, table ? static_cast<int>(table->getRowCount()) : 0));
        cell->set_column(input.ConsumeIntegralInRange(0u, table ? table->getHeaderRow()->getColumnCount() : 0));
    } else {
        cell->set_cellid(input.ConsumeIntegral<std::uint64_t>());
    }
    bool const blank = input.ConsumeBool();
    switch (input.ConsumeIntegralInRange(0, 3)) {
        case 0:
            return setValue(cell->mutable_intpacket(), input.ConsumeIntegral<int>(), blank);
        case 1:
            return setValue(cell->mutable_floatpacket(), input.ConsumeFloatingPoint<float>(), blank);
        case 2:
            return setValue(cell->mutable_stringpacket(), input.ConsumeRandomLengthString(), blank);
    }
}

std::string anyRequest(FuzzedDataProvider& input) {
    if (input.ConsumeIntegralInRange(0, 15) == 0) return input.ConsumeRandomLengthString();
    QelHandshakeData request;
    bool const isEdit = input.ConsumeIntegralInRange(0, 3) > 0;  // most are, and they take the least time
    request.mutable_operation()->set_type(isEdit ? QelOperationData::INCREMENTAL_CALCULATE
                                                 : input.ConsumeIntegralInRange(0, 12));
    while (input.ConsumeBool()) addEdit(input, request.mutable_bookpacket());
    if (input.ConsumeBool()) {
        auto* argument = request.mutable_operation()->add_arguments();
        argument->set_type(input.ConsumeIntegralInRange(0, 6));
        argument->set_value(input.PickValueInArray({"a.qel", "b.qel", "a.xml", ""}));
    }
    request.mutable_operation()->mutable_button()->set_identifier(input.ConsumeIntegralInRange(-1, 12));
    return request.SerializeAsString();
}

// Any selection, of which each list offers what is valid.
void selectDevice(FuzzedDataProvider& input, QELEGuiInterface& peer) {
    for (int i = 0; i < 9; ++i) {
        QELEGuiInterface::StringVector values;
        peer.getDeviceSelectionDropDownValues(i, values);
        if (values.empty() || input.ConsumeBool()) continue;
        peer.setDeviceSelectionDropDownCurrentValue(
            i, values[input.ConsumeIntegralInRange<std::size_t>(0, values.size() - 1)]);
    }
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    std::cout.setstate(std::ios::failbit);
    std::cerr.setstate(std::ios::failbit);
    google::protobuf::SetLogHandler(nullptr);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(std::uint8_t const* data, std::size_t size) {
    FuzzedDataProvider input(data, size);
    QELEGuiInterface peer;
    QELEPartSelection::getGlobal()->redrawTabs();
    while (input.remaining_bytes() > 0) {
        if (input.ConsumeIntegralInRange(0, 7) == 0) selectDevice(input, peer);
        std::string const request = anyRequest(input);
        try {
            peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char const*>(request.data()),
                                         static_cast<int>(request.size()), input.ConsumeBool(), false);
        } catch (std::exception const&) {  // becomes a Java exception
        }
    }
    QELEBookMgr::getGlobal().closeProject();  // every session starts with a new workbook
    return 0;
}
