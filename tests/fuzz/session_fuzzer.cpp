// Each input is a session: any requests, most of them with edits of any value in any cell.
#include <fuzzer/FuzzedDataProvider.h>

#include <iostream>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "tests/support/requests.h"

namespace {

// The range includes both ends. A size of 0 would make size - 1 wrap round to the largest number,
// so each caller checks for an empty list first.
std::size_t anyIndex(FuzzedDataProvider& input, std::size_t size) {
    return input.ConsumeIntegralInRange<std::size_t>(0, size - 1);
}

// Drops tables on disabled tabs from a local vector, which leaves the workbook as it is.
std::vector<QELETable*> getShownTables() {
    std::vector<QELETable*> tables = QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTables();
    std::erase_if(tables, [](QELETable const* table) { return !table->getTab()->isEnabled(); });
    return tables;
}

// The first rows suffice: they are all alike.
void addAnyEdit(FuzzedDataProvider& input, QelHandshakeData& request) {
    std::vector<QELETable*> const tables = getShownTables();
    if (tables.empty()) return;
    QELETable const& table = *tables[anyIndex(input, tables.size())];
    const int row = input.ConsumeIntegralInRange(-1, 3);
    const unsigned column = input.ConsumeIntegralInRange(0u, 25u);
    QelCellPacket& packet = addEdit(request, table.getTab()->getIndex(), table.getIndex());
    // Fifteen edits in sixteen name the cell by row and column, the rest by an arbitrary 64-bit
    // id. The choices below still come from the row and column drawn above, even when the packet
    // holds an id.
    if (input.ConsumeIntegralInRange(0, 15) > 0) {
        packet.set_rowindex(row);
        packet.set_column(column);
    } else {
        packet.set_cellid(input.ConsumeIntegral<std::uint64_t>());
    }

    QELEIndex_t engineRow = 0;
    // engineRow is only meaningful once the conversion has succeeded, so a row that it turns down
    // yields no cell and the edit gets an arbitrary value.
    QELECell const* const cell = table.guiToEngineIndex(row, engineRow) ? table.getCellAt(engineRow, column) : nullptr;
    std::vector<std::string> choices;
    if (cell && cell->getDDVals(choices) && !choices.empty() && input.ConsumeBool()) {
        packet.mutable_stringpacket()->set_value(choices[anyIndex(input, choices.size())]);
        return;
    }
    // The number 4 has no case, so that packet goes out without a value of any kind.
    switch (input.ConsumeIntegralInRange(0, 4)) {
        case 0:
            return packet.mutable_intpacket()->set_value(input.ConsumeIntegral<int>());
        case 1:
            return packet.mutable_floatpacket()->set_value(input.ConsumeFloatingPoint<float>());
        case 2:
            return packet.mutable_stringpacket()->set_value(input.ConsumeRandomLengthString());
        case 3:
            packet.mutable_intpacket();  // blank
    }
}

// One request in sixteen is raw bytes, to exercise the parsing. The others are well-formed
// messages. Once the input is used up ConsumeBool gives false, which ends the loop over the edits.
std::string anyRequest(FuzzedDataProvider& input) {
    if (input.ConsumeIntegralInRange(0, 15) == 0) return input.ConsumeRandomLengthString();
    QelHandshakeData request;
    const bool isEdit = input.ConsumeIntegralInRange(0, 3) > 0;  // most are, and they take the least time
    request.mutable_operation()->set_type(isEdit ? QelOperationData::INCREMENTAL_CALCULATE
                                                 : input.ConsumeIntegralInRange(0, 12));
    while (input.ConsumeBool()) addAnyEdit(input, request);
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
    // Each list is fetched after the choices before it have been applied. The test for an empty
    // list must precede anyIndex.
    for (int i = 0; i < 9; ++i) {
        QELEGuiInterface::StringVector values;
        peer.getDeviceSelectionDropDownValues(i, values);
        if (values.empty() || input.ConsumeBool()) continue;
        peer.setDeviceSelectionDropDownCurrentValue(i, values[anyIndex(input, values.size())]);
    }
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    std::cout.setstate(std::ios::failbit);
    std::cerr.setstate(std::ios::failbit);
    // A null handler silences protobuf, which would otherwise log on requests that it cannot
    // parse.
    google::protobuf::SetLogHandler(nullptr);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(std::uint8_t const* data, std::size_t size) {
    FuzzedDataProvider input(data, size);
    QELEGuiInterface peer;
    QELEPartSelection::getGlobal()->redrawTabs();
    // Drawing the number from 0 to 7 uses up a byte, so every round shortens the input and the
    // loop ends. A request that throws does not end the session: the next one meets the workbook
    // as it was left.
    while (input.remaining_bytes() > 0) {
        if (input.ConsumeIntegralInRange(0, 7) == 0) selectDevice(input, peer);
        const std::string request = anyRequest(input);
        try {
            peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char const*>(request.data()),
                                         static_cast<int>(request.size()), input.ConsumeBool(), false);
        } catch (std::exception const&) {  // becomes a Java exception
        }
    }
    QELEBookMgr::getGlobal().closeProject();  // every session starts with a new workbook
    return 0;
}
