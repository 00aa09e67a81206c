// One request of the front end, answered by the whole engine, on a full workbook: 500 clocks and 500 rows of block
// RAMs.

#include <benchmark/benchmark.h>

#include <iostream>
#include <stdexcept>

#include "engine/bridge/gui_interface.h"
#include "engine/core/book.h"
#include "engine/tabs/power_design_tab.h"

namespace {

using TabType = QELEEnums::TabType;
using Operation = QelOperationData;

constexpr unsigned ROWS = 500;

QELETable& table(TabType tab, unsigned index) {
    return *QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(tab)->getTable(index);
}

unsigned columnOf(QELETable const& table, std::string const& tag) {
    std::unordered_map<std::string, unsigned> columns;
    table.getHeaderRow()->populateTagToIndex(QELEEnums::TitleType::SW, columns);
    return columns.at(tag);
}

class FrontEnd {
  public:
    // A workbook with all rows filled, of a device that has every tab.
    FrontEnd() {
        std::cout.setstate(std::ios::failbit);
        send(Operation::DEVICE_CHANGE);
        for (unsigned row = 1; row <= ROWS; ++row) {
            const std::string name = "clk" + std::to_string(row);
            enter(TabType::CLOCK, row, "NAME", name);
            enter(TabType::CLOCK, row, "CLOCK_FREQUENCY", 100.0f);
            enter(TabType::CLOCK, row, "FANOUT", 5000);
            enter(TabType::BRAM, row, "BRAM_COUNT", 2);
            enter(TabType::BRAM, row, "PORT_A_CLOCK", "100 MHz (" + name + ")");
            enter(TabType::BRAM, row, "PORT_B_CLOCK", "100 MHz (" + name + ")");
        }
        send(Operation::FULL_CALCULATE);
        std::cout.clear();
    }

    // Adds an edit of a row of the configuration table to the next request.
    template <typename T>
    void enter(TabType tab, unsigned row, std::string const& column, T const& value) {
        enter(tab, 2, row, columnOf(table(tab, 2), column), value);
    }
    template <typename T>
    void enter(TabType tab, unsigned table, unsigned row, unsigned column, T const& value) {
        QelTabPacket& tabPacket = *m_request.mutable_bookpacket()->add_tabs();
        tabPacket.set_tabid(static_cast<unsigned>(tab));
        QelTablePacket& tablePacket = *tabPacket.add_tables();
        tablePacket.set_tableid(table);
        QelCellPacket& cell = *tablePacket.add_cells();
        cell.set_rowindex(static_cast<int>(row) - 1);
        cell.set_column(column);
        if constexpr (std::is_same_v<T, int>) {
            cell.mutable_intpacket()->set_value(value);
        } else if constexpr (std::is_same_v<T, float>) {
            cell.mutable_floatpacket()->set_value(value);
        } else {
            cell.mutable_stringpacket()->set_value(value);
        }
    }
    // Returns the size of the reply.
    std::size_t send(Operation::Type type) {
        m_request.mutable_operation()->set_type(type);
        std::string bytes = m_request.SerializeAsString();
        m_request.Clear();
        bytes.resize(m_peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char*>(bytes.data()),
                                                    static_cast<int>(bytes.size()), false, false));
        m_peer.getQelHandshakeDataByteArray(reinterpret_cast<unsigned char*>(bytes.data()),
                                            static_cast<int>(bytes.size()));
        return bytes.size();
    }

  private:
    QELEGuiInterface m_peer;
    QelHandshakeData m_request;
};

FrontEnd& frontEnd() {
    static FrontEnd frontEnd;
    return frontEnd;
}

void EditACount(benchmark::State& state) {
    int edits = 0;
    for (auto _ : state) {
        frontEnd().enter(TabType::BRAM, 1 + edits % ROWS, "BRAM_COUNT", edits % 7);
        state.counters["reply"] = static_cast<double>(frontEnd().send(Operation::INCREMENTAL_CALCULATE));
        ++edits;
    }
}

void RetuneAClock(benchmark::State& state) {
    float frequency = 100;
    for (auto _ : state) {
        frontEnd().enter(TabType::CLOCK, 250, "CLOCK_FREQUENCY", frequency += 1);
        state.counters["reply"] = static_cast<double>(frontEnd().send(Operation::INCREMENTAL_CALCULATE));
    }
}

void FullCalculation(benchmark::State& state) {
    for (auto _ : state) {
        state.counters["reply"] = static_cast<double>(frontEnd().send(Operation::FULL_CALCULATE));
    }
}

BENCHMARK(EditACount)->Unit(benchmark::kMillisecond);
BENCHMARK(RetuneAClock)->Unit(benchmark::kMillisecond);
BENCHMARK(FullCalculation)->Unit(benchmark::kMillisecond);

}  // namespace
