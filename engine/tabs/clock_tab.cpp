/*
 * Computes the clock table and tells the other tabs about its clocks. updateTag joins the
 * frequency and name of a row into a tag; getClocks keeps all tags in a cache, as a list of
 * choices for updateClocks and as a map to the frequency cells for getFrequency. For power,
 * updatePower runs the clock model first, hands its outputs on to the models of the network, the
 * logic and the manager that the source names, and adds up their results by supply. followClocks
 * is no formula: it passes the edited rows to the follower.
 */
#include "engine/tabs/clock_tab.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/book.h"
#include "models/clocking/clk_dist.h"
#include "models/clocking/clock.h"
#include "models/clocking/dpll.h"
#include "models/clocking/kpll.h"
#include "models/clocking/lxe_clk.h"
#include "models/clocking/zcm.h"

using namespace qelm;

namespace {

using Clock = QELMKelvraClockParams;
using Network = QELMKelvraClkDistParams;
using Logic = QELMKelvraLxeClkParams;

QELETitle const fanoutPerSite{"FANOUT_PER_SITE", "Fanout/Site", "FoPerSite"};
// project files know the column by the whole of this tag
QELETitle const bufferEnable{"CLOCK_BUFFER_ENABLEClock BUffer Enable", "Clock BUffer Enable", "enableRate"};
QELETitle const sliceEnable{"SLICE_CLOCK_ENABLE", "Slice Clock Enable", "sliceEnableRate"};
QELETitle const managerFrequency{"CLKMGR_FREQUENCY", "ClkMgr Frequency (MHz)", "clockFreq"};
QELETitle const divideCounter{"DIV_COUNTER", "Divide Counter", "divCounter"};
QELETitle const multiplyCounter{"MULT_COUNTER", "Multiply Counter", "multCounter"};
// Entry n belongs to output n of a manager. addManagerPower runs through them up to the
// outputCount of the model, which must not exceed the number of entries.
QELETitle const divides[]{
    {"CLK0DIV", "Clock 0 Divide", "clock0Div"}, {"CLK1DIV", "Clock 1 Divide", "clock1Div"},
    {"CLK2DIV", "Clock 2 Divide", "clock2Div"}, {"CLK3DIV", "Clock 3 Divide", "clock3Div"},
    {"CLK4DIV", "Clock 4 Divide", "clock4Div"}, {"CLK5DIV", "Clock 5 Divide", "clock5Div"},
    {"CLK6DIV", "Clock 6 Divide", "clock6Div"},
};

// The supplies of clocks. The models of the managers call their slots by these names.
struct Rail {
    // Serves as the key in Milliwatts, which stores only a view of it, and with "_PWR" added as
    // the name of a model output. The tag of the column is no substitute: for VCCINTIO it is
    // VCCIO_PWR.
    char const* name;
    QELETitle power;
} const rails[]{
    {"VCCINT", {"VCCINT_PWR", "VCCINT (W)"}},
    {"VCCRAM", {"VCCRAM_PWR", "VCC_RAM (W)"}},
    {"VCCINTIO", {"VCCIO_PWR", "VCC_IO (W)"}},
    {"VCCAUX", {"VCCAUX_PWR", "VCCAUX (W)"}},
};

// Hands on what the clock model found out: the models behind it take its outputs under the same names.
template <typename Store>
void handOn(Clock const& clock, Store& store) {
    // Pairs the slot of each output of the clock model with the slot of the same name in the
    // store. A name that the store lacks yields its Last value and is dropped.
    const auto pairsOf = [](auto getNames, auto from, auto to, auto none) {
        std::vector<std::string> names;
        getNames(names);
        std::vector<std::pair<decltype(from("")), decltype(none)>> pairs;
        for (std::string const& name : names) {
            if (to(name) != none) pairs.emplace_back(from(name), to(name));
        }
        return pairs;
    };
    // Being static in a template, the lists are built once for each type of store; later calls
    // only copy values.
    static const auto ints =
        pairsOf(Clock::getIntModelOutputNames, Clock::string_to_int_enum, Store::string_to_int_enum, Store::LastInt);
    static const auto floats = pairsOf(Clock::getFloatModelOutputNames, Clock::string_to_float_enum,
                                       Store::string_to_float_enum, Store::LastFloat);
    static const auto texts = pairsOf(Clock::getStringModelOutputNames, Clock::string_to_string_enum,
                                      Store::string_to_string_enum, Store::LastString);
    // Copies what the clock holds at this moment, so its model has to have been calculated before.
    for (auto [from, to] : ints) store[to] = clock[from];
    for (auto [from, to] : floats) store[to] = clock[from];
    for (auto [from, to] : texts) store[to] = clock[from];
}

}  // namespace

QELETitle const QELEKelvraClockTab::m_ClockConfigTable{"CLOCK_CONFIGURATION"};
QELETitle const QELEKelvraClockTab::m_ClockFreq{"CLOCK_FREQUENCY", "Frequency (MHz)", "freq"};
QELETitle const QELEKelvraClockTab::m_ClockTag{"CLOCK_TAG"};
QELETitle const QELEKelvraClockTab::m_Source{"SOURCE", "Source", "src"};
QELETitle const QELEKelvraClockTab::m_Fanout{"FANOUT"};
QELETitle const QELEKelvraClockTab::m_ClkMgrName{"CLKMGR_NAME", "ClkMgr Name", "clkmgrname"};
QELETitle const QELEKelvraClockTab::m_ClkMgrType{"CLKMGR_TYPE", "ClkMgr Type", "clkmgrtype"};

void QELEKelvraClockTab::init() {
    std::vector<PowerTableRow> powerRows;
    // updateRailPower finds its supply by the number of the row, so these rows have to keep the
    // order of rails.
    for (Rail const& rail : rails) powerRows.push_back({rail.name, updateRailPower});
    addPowerTable(powerRows);
    // These kinds are also the prefixes of the sources, by which updateUse counts and updatePower
    // chooses a model.
    addUtilizationTable({"ZCM", "DPLL", "KPLL"}, m_UtilColumn, updateUse);
    std::vector<Column> columns{{m_Name, Editable, ""},
                                {m_Source, Editable, ""},
                                {m_ClockFreq, Editable, blankValue<float>},
                                {m_Fanout, Editable, blankValue<int>},
                                {fanoutPerSite, Editable, 6.5f},
                                {bufferEnable, Editable, 1.0f},
                                {sliceEnable, Editable, 0.5f}};
    for (Rail const& rail : rails) columns.push_back({rail.power, Computed, 0.0f, updatePower});
    columns.push_back({m_ClockTag, Computed, "", updateTag});
    columns.push_back({m_ClkMgrName, Editable, ""});
    columns.push_back({m_ClkMgrType, Editable, ""});
    columns.push_back({managerFrequency, Editable, 0.0f});
    columns.push_back({divideCounter, Editable, 0});
    columns.push_back({multiplyCounter, Editable, 0});
    for (QELETitle const& divide : divides) columns.push_back({divide, Editable, 0});
    addTable(m_ClockConfigTable, {.row = 1, .width = 3, .weight = 1}, 500, columns);
}

void QELEKelvraClockTab::updateClocks(QELEUID const& uid) {
    uid.cell()->setDDValsAndMarkEngineClean(getClocks(*uid.book()).choices);
}

float QELEKelvraClockTab::getFrequency(QELEUID const& uid, QELETitle const& column, float unknownClock) {
    std::string tag;
    // With nothing chosen the result is 0, whatever the caller passes as unknownClock.
    if (!read(uid, column, tag)) return 0;
    auto const& frequencies = getClocks(*uid.book()).frequencies;
    const auto clock = frequencies.find(tag);
    // unknownClock stands in for a tag that no row has, and for a clock whose frequency cell gives
    // no value. For "100 MHz (clk)" the number comes from the cell in that clock's row, not from
    // the text.
    return clock == frequencies.end() ? unknownClock : valueOr<float>(clock->second, unknownClock);
}

std::string QELEKelvraClockTab::nameIn(std::string const& tag) {
    // Without a bracket, find returns npos, for which substr would throw; the size of the text
    // gives an empty name instead.
    return tag.substr(std::min(tag.find('('), tag.size()));
}

// Keeps the space before the bracket: "100 MHz (clk)" gives "100 MHz ". A text without a bracket
// comes back whole.
std::string QELEKelvraClockTab::frequencyIn(std::string const& clock) { return clock.substr(0, clock.find('(')); }

std::string QELEKelvraClockTab::toTag(std::string const& clock) {
    // Tests for the two gaps that describe can leave, as in " MHz (clk)" and "100 MHz ()".
    return frequencyIn(clock) == " MHz " || nameIn(clock) == "()" ? "" : clock;
}

void QELEKelvraClockTab::followClocks(QELEBook const& book) {
    auto* tab = dynamic_cast<QELEKelvraClockTab*>(book.getTab(QELEEnums::TabType::CLOCK));
    if (!tab) return;
    QELETable const& table = *tab->getTable(&m_ClockConfigTable);
    std::vector<QELEClockFollower::Row> clocks;
    for (unsigned index = 1; index < table.getRowCount(); ++index) {
        QELERow& row = *table.getRow(index);
        // describe reads the frequency and name as edited, while the tag cell is handed over
        // unchanged. The follower needs both, the new state and the former one.
        clocks.push_back({describe(row), row.getCell(&m_ClockTag)});
    }
    tab->m_follower.follow(book, clocks);
}

QELEKelvraClockTab::Clocks const& QELEKelvraClockTab::getClocks(QELEBook const& book) {
    // Without a clock tab there is one blank choice and no frequency.
    static Clocks const none;
    auto* tab = dynamic_cast<QELEKelvraClockTab*>(book.getTab(QELEEnums::TabType::CLOCK));
    if (!tab) return none;
    QELETable& table = *tab->getTable(&m_ClockConfigTable);
    const QELEIndex_t column = table.getTitleToIndex(&m_ClockTag);
    QELECalculationMgr& manager = QELECalculationMgr::getGlobal();
    const unsigned calculation = manager.getNumber();
    Clocks& clocks = tab->m_clocks;
    // Within one calculation the tags are compared with the column just once, and further calls go
    // by the number. With the number 0 they are compared at each call.
    if (calculation != 0 && calculation == clocks.calculation) {
        // This branch does not look at the column itself, so the read is registered explicitly.
        manager.registerColumnRead(table, column);
    } else if (!table.columnEquals(column, clocks.tags)) {
        // Starts afresh, since emplace below would leave entries of tags that no longer exist.
        clocks = Clocks();
        table.readColumn(column, clocks.tags);
        // A new list is made instead of changing the former one, which others may still share.
        const auto choices = std::make_shared<QELETextList>();
        QELMHelperUtils::UNIQUE(clocks.tags, *choices, false);
        choices->emplace_back();  // for no clock
        clocks.choices = choices;
        for (unsigned row = 1; row < table.getRowCount(); ++row) {
            // Clocks start at row 1 and tags at index 0. Of several clocks with one tag, emplace
            // keeps the first, so that one gives the frequency.
            clocks.frequencies.emplace(clocks.tags[row - 1], table.getRow(row)->getCell(&m_ClockFreq));
        }
    }
    // Also set when the tags were found unchanged, otherwise the next call would compare them
    // again.
    clocks.calculation = calculation;
    return clocks;
}

void QELEKelvraClockTab::updateUse(QELEUID const& uid) {
    std::string kind;
    read(uid, m_TypeColumn, kind);
    std::vector<std::string> sources;
    uid.tab()->readColumn(&m_ClockConfigTable, &m_Source, sources);
    const std::unordered_set<std::string> managers(sources.begin(), sources.end());  // one drives several clocks
    // With the sources ZCM_1, ZCM_1 and DPLL_2, one ZCM is in use. The underscore keeps a kind
    // from matching a longer word that starts with it.
    const auto used = std::count_if(managers.begin(), managers.end(),
                                    [&](std::string const& source) { return source.starts_with(kind + "_"); });
    writeUse(uid, m_UtilColumn, static_cast<int>(used), available(uid, kind));
}

void QELEKelvraClockTab::updateTag(QELEUID const& uid) {
    uid.cell()->setValAndMarkEngineClean(toTag(describe(*uid.row())));
}

std::string QELEKelvraClockTab::describe(QELERow& clock) {
    std::string frequency;
    std::string name;
    clock.getCell(&m_ClockFreq)->getVal(frequency, false);
    clock.getCell(&m_Name)->getVal(name, false);
    // toTag, nameIn and the follower's test for a blank row, " MHz ()", depend on this exact form,
    // spaces included, so they have to change together with it.
    return frequency + " MHz (" + name + ")";
}

void QELEKelvraClockTab::updatePower(QELEUID const& uid) {
    Clock clock;
    read(uid, m_Fanout, clock[Clock::FANOUT], 0);
    read(uid, fanoutPerSite, clock[Clock::FANOUT_PER_SITE], 0);
    // Fills in the outputs that handOn copies, so it has to come before the functions that add
    // power.
    QELMKelvraClockModel::getGlobal().calculate(clock);

    Milliwatts power;
    addNetworkPower(uid, clock, power);
    // A clock with another source, or none, has the power of its network and logic only.
    const auto source = get<std::string>(uid, m_Source);
    if (source.starts_with("ZCM_")) {
        addManagerPower(uid, clock, QELMKelvraZcmModel::getGlobal(), power);
    } else if (source.starts_with("DPLL_")) {
        addManagerPower(uid, clock, QELMKelvraDpllModel::getGlobal(), power);
    } else if (source.starts_with("KPLL_")) {
        addManagerPower(uid, clock, QELMKelvraKpllModel::getGlobal(), power);
    }
    // The index operator yields 0 for a supply to which nothing was added, so each of the row's
    // power cells gets a value. These columns share this formula.
    for (Rail const& rail : rails) writeMilliwatts(uid, rail.power, power[rail.name]);
}

void QELEKelvraClockTab::updateRailPower(QELEUID const& uid) {
    // Row 1 of the power table shows rails[0], the VCCINT supply.
    writeWatts(uid.cell(), sum<float>(uid, m_ClockConfigTable, rails[uid.row()->getIndex() - 1].power));
}

void QELEKelvraClockTab::addNetworkPower(QELEUID const& uid, Clock const& clock, Milliwatts& power) {
    const auto frequency = get<float>(uid, m_ClockFreq, 0);
    // Skips the logic as well. A manager still counts, as updatePower adds it separately.
    if (frequency <= 0) return;

    Network network;
    handOn(clock, network);
    network[Network::VCCINT] = railVoltage(uid, "VCCINT", 0);
    network[Network::VCCRAM] = railVoltage(uid, "VCCRAM", 0);
    network[Network::CLOCK_FREQ] = frequency;
    auto const& model = QELMKelvraClkDistModel::getGlobal();
    const auto enableRate = get<float>(uid, bufferEnable, 0);
    // The buffer's enable rate scales the results: at 0.5, half the power of network and buffer
    // counts. The slice enable rate further down is an input of the logic model instead.
    power["VCCINT"] += model.value(Network::CLK_NETWORK_VCCINT_PWR, network) * enableRate;
    power["VCCRAM"] +=
        (model.value(Network::CLK_NETWORK_VCCRAM_PWR, network) + model.value(Network::CLK_BUF_VCCRAM_PWR, network)) *
        enableRate;

    Logic logic;
    handOn(clock, logic);
    logic[Logic::VCCINT] = network[Network::VCCINT];
    logic[Logic::CLOCK_FREQ] = frequency;
    read(uid, sliceEnable, logic[Logic::PROB_SLICE_CE], 0);
    power["VCCINT"] += QELMKelvraLxeClkModel::getGlobal().value(Logic::LXE_CLOCK_POWER, logic);
}

bool QELEKelvraClockTab::countsManager(QELEUID const& uid) {
    std::vector<QELECell*> frequencies;  // the manager's, in the rows of all its clocks
    // The row that asks has this source itself, so its own cell is among those found, and front()
    // below relies on that.
    uid.table()->lookup(get<std::string>(uid, m_Source), &m_Source, &managerFrequency, frequencies);
    const auto entered = std::find_if(frequencies.begin(), frequencies.end(),
                                      [](QELECell* frequency) { return valueOr<float>(frequency, 0) > 0; });
    // If rows 2 and 5 name the same manager and only row 5 has a frequency, it counts in row 5; if
    // neither has one, in row 2.
    return (entered == frequencies.end() ? frequencies.front() : *entered)->getRow() == uid.row();
}

template <typename Model>
void QELEKelvraClockTab::addManagerPower(QELEUID const& uid, Clock const& clock, Model const& model,
                                         Milliwatts& power) {
    // The manager's other rows add nothing, otherwise its power would be multiplied by the number
    // of its clocks.
    if (!countsManager(uid)) return;
    using P = typename Model::P;
    P manager;
    handOn(clock, manager);
    // Frequency, counters and divides are taken from this row alone; what other rows of the
    // manager hold in these columns is not used.
    read(uid, managerFrequency, manager[P::INPUT_FREQUENCY], 0);
    read(uid, divideCounter, manager[P::D_COUNTER], 0);
    read(uid, multiplyCounter, manager[P::M_COUNTER], 0);
    for (unsigned n = 0; n < Model::outputCount; ++n) read(uid, divides[n], manager[nth(P::CLKOUT0_DIVIDE, n)], 0);
    for (Rail const& rail : rails) {
        const auto voltage = P::string_to_float_enum(rail.name);
        // The model decides which supplies a manager has: LastFloat means that it does not know
        // the name.
        if (voltage != P::LastFloat) manager[voltage] = railVoltage(uid, rail.name, 0);
    }
    // A loop of its own, because an output may depend on several voltages and these all have to be
    // set first.
    for (Rail const& rail : rails) {
        const auto output = P::string_to_float_enum(rail.name + std::string("_PWR"));
        if (output != P::LastFloat) power[rail.name] += model.value(output, manager);
    }
}
