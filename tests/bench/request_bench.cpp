// One request of the front end, answered by the whole engine, on a large design: all tabs of the sample device with
// every row filled, and 500 clocks.

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <cstdlib>
#include <iostream>

#include "engine/device/part_selection.h"
#include "engine/import/xml_import.h"
#include "engine/tabs/power_design_tab.h"
#include "tests/support/requests.h"
#include "tests/support/test_book.h"

namespace {

using TabType = QELEEnums::TabType;
using Operation = QelOperationData;

QELEBook& book() { return *QELEBookMgr::getGlobal().getOrCreateCurrentBook(); }

class FrontEnd {
  public:
    FrontEnd() {
        std::cout.setstate(std::ios::failbit);
        QELEXmlImport().importZamFile(std::string(std::getenv("HUX_DATADIR")) + "/imports/radio_unit.xml", false);
        QELEPartSelection::getGlobal()->fetchAllLists();
        for (QELETable* table : book().getTables()) repeatRows(*table);
        QELETable const& clocks =
            *book().getTab(TabType::CLOCK)->getTable(QELEEnums::TitleType::SW, "CLOCK_CONFIGURATION");
        for (unsigned row = 6; row < clocks.getRowCount(); ++row) {
            clocks.getCellAt(row, 0)->setValAndMarkEngineClean("clock " + std::to_string(row));
        }
        send(Operation::FULL_CALCULATE);
        std::cout.clear();
    }

    // Adds an edit to the next request: a row of the tab's main table, which is the third one.
    template <typename T>
    void enter(TabType tab, unsigned row, std::string const& column, T const& value) {
        constexpr unsigned index = 2;
        QELETable const& table = *book().getTab(tab)->getTable(index);
        std::unordered_map<std::string, unsigned> columns;
        table.getHeaderRow()->populateTagToIndex(QELEEnums::TitleType::SW, columns);
        int guiRow = 0;
        table.engineToGuiIndex(row, guiRow);

        QelCellPacket& cell = addEdit(m_request, static_cast<unsigned>(tab), index);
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
        std::string request = m_request.SerializeAsString();
        m_request.Clear();
        return run(m_peer, std::move(request)).size();
    }

  private:
    // Fills a table that takes any number of rows with what the design has in its first ones.
    static void repeatRows(QELETable& table) {
        if (table.getRowCount() <= 50) return;
        unsigned filled = 1;
        while (!valueOf<std::string>(table.getCellAt(filled, 0)).empty()) ++filled;
        for (unsigned row = filled; filled > 1 && row < table.getRowCount(); ++row) {
            for (unsigned column = 0; QELECell* cell = table.getCellAt(row, column); ++column) {
                const auto text = valueOf<std::string>(table.getCellAt(1 + (row - 1) % (filled - 1), column));
                if (cell->m_isEditable) cell->setValAndMarkEngineClean(text);
            }
        }
    }

    QELEGuiInterface m_peer;
    QelHandshakeData m_request;
};

FrontEnd& frontEnd() {
    static FrontEnd frontEnd;
    return frontEnd;
}

void answer(benchmark::State& state, Operation::Type type) {
    state.counters["reply"] = static_cast<double>(frontEnd().send(type));
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    state.counters["MiB"] = static_cast<double>(usage.ru_maxrss) / 1024;
}

void EditACount(benchmark::State& state) {
    frontEnd();  // fills the workbook
    unsigned edits = 0;
    for (auto _ : state) {
        frontEnd().enter(TabType::BRAM, 1 + edits % 500, "BRAM_COUNT", static_cast<int>(edits % 7));
        answer(state, Operation::INCREMENTAL_CALCULATE);
        ++edits;
    }
}

// Every row that names a clock gets a new list of clocks, and a third of them runs on this one.
void RetuneAClock(benchmark::State& state) {
    frontEnd();
    float frequency = 400;
    for (auto _ : state) {
        frontEnd().enter(TabType::CLOCK, 1, "CLOCK_FREQUENCY", frequency += 1);
        answer(state, Operation::INCREMENTAL_CALCULATE);
    }
}

void ChangeASupplyVoltage(benchmark::State& state) {
    frontEnd();
    QELETab const& tab = *book().getTab(TabType::POWER_DESIGN);
    using Tab = QELEKelvraPowerDesignTab;
    const unsigned row =
        tab.lookup(&Tab::m_powerSupplyTable, "VCCINT", &Tab::m_internalSupplyColumn, &Tab::m_voltageColumn)
            ->getRow()
            ->getIndex();
    bool isHigh = false;
    for (auto _ : state) {
        isHigh = !isHigh;
        frontEnd().enter(TabType::POWER_DESIGN, row, "VOLTAGE", isHigh ? 0.81f : 0.8f);
        answer(state, Operation::INCREMENTAL_CALCULATE);
    }
}

void FullCalculation(benchmark::State& state) {
    frontEnd();
    for (auto _ : state) answer(state, Operation::FULL_CALCULATE);
}

BENCHMARK(EditACount)->Unit(benchmark::kMillisecond);
BENCHMARK(RetuneAClock)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeASupplyVoltage)->Unit(benchmark::kMillisecond);
BENCHMARK(FullCalculation)->Unit(benchmark::kMillisecond);

}  // namespace
