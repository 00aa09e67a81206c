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

    // Adds an edit to the next request: a row of the tab's main table, which is the third one.
    template <typename T>
    void enter(TabType tab, unsigned row, std::string const& column, T const& value) {
        constexpr unsigned index = 2;
        QELETable const& table = *QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(tab)->getTable(index);
        std::unordered_map<std::string, unsigned> columns;
        table.getHeaderRow()->populateTagToIndex(QELEEnums::TitleType::SW, columns);
        int guiRow = 0;
        table.engineToGuiIndex(row, guiRow);

        QelTabPacket& tabPacket = *m_request.mutable_bookpacket()->add_tabs();
        tabPacket.set_tabid(static_cast<unsigned>(tab));
        QelTablePacket& tablePacket = *tabPacket.add_tables();
        tablePacket.set_tableid(index);
        QelCellPacket& cell = *tablePacket.add_cells();
        cell.set_rowindex(guiRow);
        cell.set_column(columns.at(column));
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

void answer(benchmark::State& state, Operation::Type type) {
    state.counters["reply"] = static_cast<double>(frontEnd().send(type));
}

void EditACount(benchmark::State& state) {
    unsigned edits = 0;
    for (auto _ : state) {
        frontEnd().enter(TabType::BRAM, 1 + edits % ROWS, "BRAM_COUNT", static_cast<int>(edits % 7));
        answer(state, Operation::INCREMENTAL_CALCULATE);
        ++edits;
    }
}

// Every row that names a clock gets a new list of clocks.
void RetuneAClock(benchmark::State& state) {
    float frequency = 100;
    for (auto _ : state) {
        frontEnd().enter(TabType::CLOCK, ROWS, "CLOCK_FREQUENCY", frequency += 1);
        answer(state, Operation::INCREMENTAL_CALCULATE);
    }
}

void ChangeASupplyVoltage(benchmark::State& state) {
    frontEnd();
    QELETab const& tab = *QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTab(TabType::POWER_DESIGN);
    using Tab = QELEKelvraPowerDesignTab;
    const unsigned row =
        tab.lookup(&Tab::m_powerSupplyTable, "VCCINT", &Tab::m_internalSupplyColumn, &Tab::m_voltageColumn)
            ->getRow()
            ->getIndex();
    bool isHigh = false;
    for (auto _ : state) {
        isHigh = !isHigh;
        frontEnd().enter(TabType::POWER_DESIGN, row, "VOLTAGE", isHigh ? 0.71f : 0.7f);
        answer(state, Operation::INCREMENTAL_CALCULATE);
    }
}

void FullCalculation(benchmark::State& state) {
    for (auto _ : state) answer(state, Operation::FULL_CALCULATE);
}

BENCHMARK(EditACount)->Unit(benchmark::kMillisecond);
BENCHMARK(RetuneAClock)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeASupplyVoltage)->Unit(benchmark::kMillisecond);
BENCHMARK(FullCalculation)->Unit(benchmark::kMillisecond);

}  // namespace
