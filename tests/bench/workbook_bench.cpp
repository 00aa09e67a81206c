// A workbook of real size: 20 tabs of 500 rows with 17 inputs and 2 powers each. A row looks up its clock among 100 by
// name, and the voltages of its rails; powers are summed by rail, tab and book.

#include <benchmark/benchmark.h>

#include <array>
#include <fstream>

#include "engine/tabs/block_tab.h"
#include "engine/tabs/power_design_tab.h"
#include "tests/support/test_book.h"

namespace {

using TabType = QELEEnums::TabType;
using Supplies = QELEKelvraPowerDesignTab;

constexpr unsigned ROWS = 500;
constexpr unsigned CLOCKS = 100;
constexpr unsigned NUMBERS = 15;
// init() gives each of these 20 tabs the same layout, and updateTotal() adds up the same list.
constexpr std::array BLOCKS{TabType::VXL,  TabType::NOC_DDRMC, TabType::LOGIC, TabType::BRAM,  TabType::JRAM,
                            TabType::DSP,  TabType::IO,        TabType::TQA,   TabType::TQB,   TabType::TQC,
                            TabType::QXM,  TabType::PCIE,      TabType::QXM5,  TabType::PCIE5, TabType::LXMAC,
                            TabType::ILKN, TabType::KXMAC,     TabType::FEC,   TabType::QSC,   TabType::VCU};

// The titles live at namespace scope because updateSum takes them as template arguments and
// lookups pass their addresses.
QELETitle const clocks{"CLOCKS"};
QELETitle const clockTag{"CLOCK_TAG"};
QELETitle const clockFrequency{"FREQUENCY"};
QELETitle const blockConfig{"CONFIGURATION"};
QELETitle const name{"NAME"};
QELETitle const clock{"CLOCK"};
std::array<QELETitle, NUMBERS> const numbers{{{"N0"},
                                              {"N1"},
                                              {"N2"},
                                              {"N3"},
                                              {"N4"},
                                              {"N5"},
                                              {"N6"},
                                              {"N7"},
                                              {"N8"},
                                              {"N9"},
                                              {"N10"},
                                              {"N11"},
                                              {"N12"},
                                              {"N13"},
                                              {"N14"}}};
QELETitle const vccintPower{"VCCINT_POWER"};
QELETitle const vccramPower{"VCCRAM_POWER"};
QELETitle const totals{"TOTALS"};
QELETitle const total{"TOTAL"};

// One class plays every tab of the workbook: init() picks the layout by the tab's type, and
// whatever is not the clock, supply or summary tab becomes a block tab.
class BenchTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;

    void init() override {
        if (getType() == TabType::CLOCK) return addClocks();
        if (getType() == TabType::POWER_DESIGN) return addSupplies();
        if (getType() == TabType::SUMMARY) {
            addTable(totals, {}, 1, {{total, Computed, 0.0f, updateTotal}});
            return;
        }
        addPowerTable(
            {{"VCCINT", updateSum<blockConfig, vccintPower>}, {"VCCRAM", updateSum<blockConfig, vccramPower>}});
        // The order fixes the column numbers used elsewhere: 0 is the name, 1 the clock, 2 to 16
        // the numbers, 17 and 18 the powers.
        std::vector<Column> columns{{name, Editable, ""}, {clock, Editable, "clock_42"}};
        for (QELETitle const& number : numbers) columns.push_back({number, Editable, 0.5f});
        columns.push_back({vccintPower, Computed, 0.0f, updateRow});
        columns.push_back({vccramPower, Computed, 0.0f, updateRow});
        QELETable* table = addTable(blockConfig, {.row = 1, .width = 2}, ROWS, columns);
        // Replaces the default clock so that the rows spread evenly over all clocks: row 100 takes
        // clock_0 and row 142 clock_42, which makes five rows for each clock.
        for (unsigned row = 1; row <= ROWS; ++row) {
            table->getCellAt(row, 1)->setValAndMarkEngineClean("clock_" + std::to_string(row % CLOCKS));
        }
    }

  private:
    void addClocks() {
        Labels tags;
        // Must yield the same names as the rows of the block tabs refer to, clock_0 to clock_99.
        for (unsigned i = 0; i < CLOCKS; ++i) tags.push_back("clock_" + std::to_string(i));
        addTable(clocks, {}, CLOCKS, {{clockTag, Editable, "", tags}, {clockFrequency, Editable, 300.0f}});
    }
    void addSupplies() {
        // The table borrows the titles of the real power design tab, and its internal names are
        // those that updateRow() passes to railVoltage().
        addTable(Supplies::m_powerSupplyTable, {}, 2,
                 {{Supplies::m_supplyColumn, Computed, "", Labels{"Vccint", "Vccram"}},
                  {Supplies::m_internalSupplyColumn, Computed, "", Labels{"VCCINT", "VCCRAM"}},
                  {Supplies::m_voltageColumn, Editable, 0.88f}});
    }

    // Serves both power columns, as one run writes both cells of the row. With the initial inputs
    // the activity is 15 * 0.5 = 7.5, so each rail gets 7.5 * 300 * 0.88 * 0.88 = 1742.4 mW.
    static void updateRow(QELEUID const& uid) {
        std::string tag;
        read(uid, clock, tag);
        // A tag that is not among the clocks counts as 0, which makes both powers 0.
        const float frequency =
            valueOr<float>(uid.book()->lookup(TabType::CLOCK, &clocks, tag, &clockTag, &clockFrequency), 0);
        const float vccint = railVoltage(uid, "VCCINT");
        const float vccram = railVoltage(uid, "VCCRAM");
        float activity = 0;
        for (QELETitle const& number : numbers) {
            // Starts at 0 for each number, so that a read that leaves it untouched does not add
            // the previous number again.
            float value = 0;
            read(uid, number, value);
            activity += value;
        }
        writeMilliwatts(uid, vccintPower, activity * frequency * vccint * vccint);
        writeMilliwatts(uid, vccramPower, activity * frequency * vccram * vccram);
    }
    // Uses each block tab without checking that it exists, so all of them must be created before
    // the first calculation, as book() does. A tab that reports no power is left out of the sum.
    static void updateTotal(QELEUID const& uid) {
        float sum = 0;
        for (TabType block : BLOCKS) {
            float watts = 0;
            if (uid.book()->getTab(block)->getTabActivePower(watts)) sum += watts;
        }
        uid.cell()->setValAndMarkEngineClean(sum);
    }
};

// The kernel counts in pages here, and the resident set is the second field; the first is read
// only to get past it. The factor assumes pages of 4 KiB.
std::size_t residentBytes() {
    std::size_t total = 0;
    std::size_t resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * 4096;
}

QELEBook& book() {
    // Built on the first call and shared by all benchmarks from then on, so edits made by one are
    // still there for the next. The full calculation comes after all tabs exist, since the total
    // reads every block.
    static QELEBook& built = []() -> QELEBook& {
        QELEBook& book = newTestBook<BenchTab>();
        for (TabType type : {TabType::SUMMARY, TabType::CLOCK, TabType::POWER_DESIGN}) book.getOrCreateTab(type);
        for (TabType type : BLOCKS) book.getOrCreateTab(type);
        QELECalculationMgr::getGlobal().fullCalculate();
        showInFrontEnd();
        return book;
    }();
    return built;
}

// An edit, its calculation, and the front end told.
void calculateAfter(QELECell* cell, float value) {
    edit(cell, value);
    QELECalculationMgr::getGlobal().incrCalculate();
    showInFrontEnd();
}

void EditOneRow(benchmark::State& state) {
    QELETable* table = book().getTab(TabType::BRAM)->getTable(&blockConfig);
    float value = 0;
    unsigned row = 0;
    // Goes through rows 1 to 500 and starts again. Column 5 is N3, and the growing value makes
    // each edit differ from the one before.
    for (auto _ : state) calculateAfter(table->getCellAt(1 + row++ % ROWS, 5), value += 0.001f);
}

void ChangeSupplyVoltage(benchmark::State& state) {
    QELETable* supplies = book().getTab(TabType::POWER_DESIGN)->getTable(&Supplies::m_powerSupplyTable);
    // Row 1 is VCCINT, on which every row of every block depends, so one edit touches 20 * 500 =
    // 10,000 rows.
    QELECell* voltage = supplies->getRow(1)->getCell(&Supplies::m_voltageColumn);
    bool high = false;
    // Starts with 0.9 because the table holds 0.88 at first; alternating makes every iteration a
    // real change.
    for (auto _ : state) calculateAfter(voltage, (high = !high) ? 0.9f : 0.88f);
}

void FullCalculation(benchmark::State& state) {
    // Builds the workbook before the loop, so that its construction is not timed.
    book();
    for (auto _ : state) {
        QELECalculationMgr::getGlobal().fullCalculate();
        showInFrontEnd();
    }
    state.counters["MiB"] = static_cast<double>(residentBytes()) / (1 << 20);
}

BENCHMARK(EditOneRow)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeSupplyVoltage)->Unit(benchmark::kMillisecond);
BENCHMARK(FullCalculation)->Unit(benchmark::kMillisecond);

}  // namespace
