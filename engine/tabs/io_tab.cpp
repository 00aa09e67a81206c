/*
 * Estimates the power of I/O pins for two kinds of banks, KP and DN. The row's bank and standard
 * lead to a Standard read from the coefficient data, which decides what the drop-downs offer and
 * which buffers and voltages the model is given. writePower runs the bank's model once for each
 * pin direction in use and adds the result up pin by pin. The rail rows, the summary and the
 * off-chip figures are then sums over the columns that it writes. Kpio and Dnio hold what differs,
 * so that the same templates serve both.
 */
#include "engine/tabs/io_tab.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/core/book.h"
#include "engine/tabs/clock_tab.h"
#include "engine/tabs/noc_tab.h"
#include "models/io/dnio.h"
#include "models/io/kpio.h"

using namespace qelm;

namespace {

QELETitle const settings{"IO_SETTINGS", "I/O Settings"};
QELETitle const memoryInterface{"MEMORY_INTERFACE"};
QELETitle const bankType{"IO_TYPE", "Bank I/O Type", "ioType"};
QELETitle const ioStandard{"IO_STANDARD", "I/O Standard", "ioStandard"};
QELETitle const inputs{"INPUTS", "Input Pins", "inputs"};
QELETitle const outputs{"OUTPUTS", "Output Pins", "outputs"};
QELETitle const bidis{"BIDI", "Bidir Pins", "bidis"};
QELETitle const inputBuffer{"IBUF", "IBUF", "ibuf"};
QELETitle const inputTermination{"INPUT_TERM", "Input Term", "inTerm"};
QELETitle const outputImpedance{"OUTPUT_IMPEDANCE", "Output Impedance", "outTerm"};
QELETitle const preEmphasis{"PRE_EMPHASIS", "Pre-Emphasis", "preEmphasis"};
QELETitle const clockTag{"CLOCK", "Clock (MHz"};  // sic
QELETitle const dataRate{"DATA_RATE", "Data Rate", "dataRate"};
QELETitle const outputEnable{"OUTPUT_ENABLE", "Output Enable", "outputEnableRate"};
QELETitle const terminationDisable{"TERM_DISABLE", "Term Disable", "ztitermDisable"};
QELETitle const inputDisable{"IBUF_DISABLE", "IBUF Disable", "ibufDisable"};
QELETitle const outputLoad{"OUTPUT_LOAD", "Output Load(pF)", "outputLoad"};
QELETitle const signalRate{"SIGNAL_RATE", "Signal Rate (Mtr/s)"};
QELETitle const vccioPower{"VCCIO_POWER", "Vcc_io (W)"};
QELETitle const vccauxPower{"VCCAUX_POWER", "Vccaux (W)"};
QELETitle const vccintPower{"VCCINT_POWER", "Vccint (W)"};
QELETitle const vccoPower{"VCCO_POWER", "Vcco (W)"};
QELETitle const externalTermination{"EXTERNAL_TERMINATION", "External Termination", "extTerm"};
QELETitle const offchipPower{"OFFCHIP_VCCO"};
QELETitle const interconnectPower{"INTERCONNECT_POWER"};
QELETitle const summary{"SUMMARY"};
QELETitle const summaryType{"SUMMARY_TYPE"};

// In the logic behind the pins: the watts of a pin, and the milliwatts of a million transitions a second.
constexpr float FANOUT_POWER = 0.0002727713f;

// The supplies of the output drivers.
struct VccoRail {
    std::string name;
    float volts;
};
// The volts are compared with the standards' voltages as exact floats, through the map of
// sumByVcco. A new rail therefore needs the very value that the coefficient data gives; power at a
// voltage not listed here reaches no rail.
const std::vector<VccoRail> vccoRails{{"VCCO33", 3.3f},   {"VCCO25", 2.5f}, {"VCCO18", 1.8f}, {"VCCO15", 1.5f},
                                      {"VCCO135", 1.35f}, {"VCCO12", 1.2f}, {"VCCO11", 1.1f}, {"VCCO10", 1.0f}};

// What differs between the two kinds of banks. The model's results are the powers drawn from the supply of the bank's
// logic, from VCCAUX and VCCO, and off the chip.
struct Kpio {
    using P = QELMKelvraKpioParams;
    using Data = QELMKelvraKpioData;
    using Model = QELMKelvraKpioModel;
    static constexpr bool IS_KPIO = true;
    static constexpr char const* DEFAULT_STANDARD = "LVCMOS 1.5V 12mA";
    // One slot takes the driver voltage of any KP standard, whatever its name says.
    static constexpr P::FloatEnum VCCO = P::VCCO15;
    static constexpr P::FloatEnum LOGIC_SUPPLY = P::VCC_IO;
    static constexpr char const* LOGIC_RAIL = "VCCINTIO";
    // The order is a contract: writePower unpacks the results by position as logic, VCCAUX, VCCO
    // and off-chip. Dnio must keep the same order and number, since Watts takes its size from this
    // list.
    static constexpr P::FloatEnum POWERS[]{P::VCCIO_POWER, P::VCCAUX_POWER, P::VCCO_POWER, P::OFFCHIP_POWER};
    // In ohms, for a termination or an impedance that the row leaves blank.
    static constexpr float BLANK_RESISTANCE = 40;
};
struct Dnio {
    using P = QELMKelvraDnioParams;
    using Data = QELMKelvraDnioData;
    using Model = QELMKelvraDnioModel;
    static constexpr bool IS_KPIO = false;
    static constexpr char const* DEFAULT_STANDARD = "LVCMOS 1.8V 4mA";
    static constexpr P::FloatEnum VCCO = P::VCCO;
    static constexpr P::FloatEnum LOGIC_SUPPLY = P::VCCINT;
    static constexpr char const* LOGIC_RAIL = "VCCINT";
    static constexpr P::FloatEnum POWERS[]{P::VCCINT_POWER, P::VCCAUX_POWER, P::VCCO_POWER, P::OFFCHIP_POWER};
    static constexpr float BLANK_RESISTANCE = unsetValue<float>;  // the model's default
};

// Any text other than "KP", a blank included, is treated as a DN bank throughout.
bool isKpio(std::string_view bank) { return bank == "KP"; }

// What the models know of a standard that the user can choose.
struct Standard {
    std::string name;
    std::string input;  // the names of its buffers; empty where it has none
    std::string output;
    float inputVcco = unsetValue<float>;
    float outputVcco = unsetValue<float>;
    bool hasTermination = false;  // on the chip

    // The input buffer's voltage goes first and the output buffer's steps in where there is none.
    // The result is unset if neither has one.
    float vcco() const { return isUnset(inputVcco) ? outputVcco : inputVcco; }
};
using Standards = std::map<std::string, Standard, std::less<>>;

// Throws while the coefficient file cannot be read, and then tries again.
template <typename Bank>
Standards const& getStandards() {
    // Being a template, the function keeps one such map for each kind of bank, filled on first use
    // and unchanged afterwards. References into it therefore stay valid.
    static const Standards standards = [] {
        auto const& data = Bank::Data::getGlobal();
        Standards list;
        for (std::string const& row : data.getCfgKeys({"IO_LIST"})) {
            const auto read = [&](char const* field) {
                const std::string text = data.getIoList(row, field);
                return isUnset(text) ? "" : text;
            };
            const std::string name = read("EXT_NAME");
            // The external name is what the user picks from and the key of the map, so a row
            // without one could never be found.
            if (name.empty()) continue;
            const std::string input = read("IBUF_INT_NAME");
            const std::string output = read("OBUF_INT_NAME");
            const float termination = data.getIbuf(input, "ODT");
            // A name that appears twice keeps the data of the later row. Termination counts as
            // present only if its ODT value is both set and above zero.
            list[name] = {name,
                          input,
                          output,
                          data.getIbuf(input, "VCCO"),
                          data.getObuf(output, "VCCO"),
                          termination > 0 && !isUnset(termination)};
        }
        return list;
    }();
    return standards;
}

// A standard that the bank does not have, such as one of the other kind of banks, counts as the bank's default.
template <typename Bank>
Standard const& getStandard(std::string_view name) {
    // Static because a reference to it is returned. Its buffers have empty names and its voltages
    // are unset.
    static const Standard none;  // for a coefficient file without the default
    Standards const& standards = getStandards<Bank>();
    auto standard = standards.find(name);
    if (standard == standards.end()) standard = standards.find(Bank::DEFAULT_STANDARD);
    return standard == standards.end() ? none : standard->second;
}
Standard const& getStandard(std::string_view bank, std::string_view name) {
    return isKpio(bank) ? getStandard<Kpio>(name) : getStandard<Dnio>(name);
}

// A group of pins, and what its standard offers.
struct Pins {
    bool isKpio;
    bool hasInputs;
    bool hasOutputs;
    Standard const& standard;
};
using Texts = std::vector<std::string>;

bool contains(std::string const& text, std::initializer_list<char const*> parts) {
    return std::any_of(parts.begin(), parts.end(), [&](char const* part) { return text.find(part) != text.npos; });
}

// A single blank entry stands for "nothing to choose", here and in the functions below. KP banks
// go by the termination flag of the standard, DN banks by the name of its input buffer.
Texts inputTerminations(Pins const& pins) {
    if (!pins.hasInputs) return {""};
    if (pins.isKpio) return pins.standard.hasTermination ? Texts{"RTT_40", "RTT_48", "RTT_60"} : Texts{""};
    return {contains(pins.standard.input, {"HSTL", "SSTL"}) ? "RTT_48" : ""};
}

Texts outputImpedances(Pins const& pins) {
    // The termination flag comes from the input buffer's data, yet it also decides whether an
    // output impedance is offered.
    const bool isOffered = pins.isKpio && pins.hasOutputs && pins.standard.hasTermination;
    if (!isOffered || contains(pins.standard.input, {"POD10"})) return {""};
    return {"RDRV_40", "RDRV_48", "RDRV_60"};
}

Texts preEmphases(Pins const& pins) {
    const bool isOffered = pins.isKpio && pins.hasOutputs && contains(pins.standard.input, {"LVDS", "POD12"});
    return isOffered ? Texts{"Yes", "No"} : Texts{""};
}

Texts externalTerminations(Pins const& pins) {
    if (!pins.isKpio) return {contains(pins.standard.name, {"HSTL", "SSTL"}) ? "50" : "None"};
    // Has to precede the termination test: an LVDS input gets 100 ohms even if its standard has
    // termination on the chip.
    if (contains(pins.standard.input, {"LVDS"})) return {"100"};
    return pins.standard.hasTermination ? Texts{"40", "48", "60"} : Texts{"None"};
}

using Watts = std::array<float, std::size(Kpio::POWERS)>;

// One pin after the other, as single precision adds them, until that changes nothing any more.
void addPins(Watts& sums, Watts const& pin, int count) {
    // Nothing happens for a count of zero or less. The comparison also cuts huge counts short: at
    // 1 W a pin, the float sum sticks at 16777216, and the loop ends there. The values must not be
    // NaN, which never equals itself and would defeat this exit; writePower replaces such results
    // by 0.
    for (Watts before{}; count > 0; --count) {
        before = sums;
        for (std::size_t i = 0; i < sums.size(); ++i) sums[i] += pin[i];
        if (sums == before) return;
    }
}

}  // namespace

void QELEKelvraIoTab::init() {
    std::vector<PowerTableRow> rails{{"VCCINTIO", updateSum<settings, vccioPower>},
                                     {"VCCAUX", updateSum<settings, vccauxPower>}};
    // The VCCO rows share one formula, and a single run of it writes all of them.
    for (VccoRail const& rail : vccoRails) rails.push_back({rail.name, updateVccoRails});
    rails.push_back({"VCCINT", updateSum<settings, vccintPower>});
    addPowerTable(rails);
    // Labels and formulas pair up by position. The logic row has no formula and keeps its initial
    // 0, while the on-chip and buffer rows run the same one.
    addTable(
        summary, {.column = 1, .row = 0}, 5,
        {{summaryType, Computed, "", Labels{"Power(On-chip)", "   Logic", "   Buffer", "   Other", "Power(Off-chip)"}},
         // the buffers draw all of it
         {m_ActivePowerColumn, Computed, 0.0f,
          Formulas{updateOnchipPower, QELECell::NoFormula, updateOnchipPower, updateSum<settings, interconnectPower>,
                   updateSum<settings, offchipPower>}}});
    addDeviceUseTable({"Hard MC", "Soft MC", "I/O Count", "    Ultimo Performance", "    High Density"},
                      Formulas{updateHardControllers, updateSoftControllers, updatePins, updatePinsOfBank<"KP", "KPIO">,
                               updatePinsOfBank<"DN", "DNIO">})
        ->place({.column = 2, .row = 0});
    // Five power columns share updatePower, and a run for any of them writes all five cells of the
    // row. The signal rate has a formula but is editable too, so updateInterconnectPower reads
    // whatever the cell holds.
    addTable(settings, {.row = 1, .width = 3}, 10,
             {{m_Name, Editable, ""},
              {memoryInterface, Computed, "No", updateMemoryInterface},
              {bankType, Editable, "KP", Choices{"KP", "DN"}},
              {ioStandard, Editable, Kpio::DEFAULT_STANDARD, DropDown, updateStandards},
              {inputs, Editable, blankValue<int>},
              {outputs, Editable, blankValue<int>},
              {bidis, Editable, blankValue<int>},
              {inputBuffer, Editable, "High Perf", Choices{"High Perf", "Low Power"}},
              {inputTermination, Editable, "", DropDown, updateChoices<inputTerminations>},
              {outputImpedance, Editable, "", DropDown, updateChoices<outputImpedances>},
              {preEmphasis, Editable, "", DropDown, updateChoices<preEmphases>},
              {clockTag, Editable, "", DropDown, QELEKelvraClockTab::updateClocks},
              {m_ToggleRate, Editable, 0.125f},
              {dataRate, Editable, "SDR", Choices{"SDR", "DDR", "Clock", "Async"}},
              {outputEnable, Editable, blankValue<float>},
              {terminationDisable, Editable, blankValue<float>},
              {inputDisable, Editable, blankValue<float>},
              {outputLoad, Editable, blankValue<float>},
              {signalRate, Editable, blankValue<float>, updateSignalRate},
              {vccioPower, Computed, 0.0f, updatePower},
              {vccauxPower, Computed, 0.0f, updatePower},
              {vccintPower, Computed, 0.0f, updatePower},
              {vccoPower, Computed, 0.0f, updatePower},
              {externalTermination, Editable, "None", DropDown, updateChoices<externalTerminations>},
              {offchipPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""},
              {interconnectPower, Computed, 0.0f, updateInterconnectPower}});
}

// Each row loads the rail of its standard's voltage. Returns the watts of a column by that voltage.
std::map<float, float> QELEKelvraIoTab::sumByVcco(QELETab const& tab, QELETitle const& column) {
    std::vector<std::string> banks;
    std::vector<std::string> standards;
    std::vector<float> powers;
    tab.readColumn(&settings, &bankType, banks);
    tab.readColumn(&settings, &ioStandard, standards);
    tab.readColumn(&settings, &column, powers);
    std::map<float, float> watts;
    for (std::size_t row = 0; row < powers.size(); ++row) {
        // Empty rows are passed over before their standard is looked up. Two rows of 0.2 W and 0.3
        // W whose standards use 1.5 V become one entry of 0.5 W under 1.5.
        if (powers[row] != 0) watts[getStandard(banks[row], standards[row]).vcco()] += powers[row];
    }
    return watts;
}

void QELEKelvraIoTab::updateVccoRails(QELEUID const& uid) {
    std::map<float, float> watts = sumByVcco(*uid.tab(), vccoPower);
    for (VccoRail const& rail : vccoRails) {
        // The formula may run for any VCCO row, so each target is found by its rail name rather
        // than taken from the cell that triggered it.
        QELECell* power = uid.table()->lookup(rail.name, &m_InternalRailColumn, &m_ActivePowerColumn);
        // Indexing yields 0 for a voltage that no row uses, which also clears a figure left from
        // before.
        writeWatts(QELEUID(power), m_ActivePowerColumn, watts[rail.volts]);
    }
}

// Gives 0 for a workbook without an I/O tab and for a supply that is not one of the VCCO rails.
float QELEKelvraIoTab::getOffchipPower(QELEBook const& book, std::string const& supply) {
    QELETab const* tab = book.getTab(QELEEnums::TabType::IO);
    const auto rail = std::find_if(vccoRails.begin(), vccoRails.end(),
                                   [&supply](VccoRail const& candidate) { return candidate.name == supply; });
    return tab && rail != vccoRails.end() ? sumByVcco(*tab, offchipPower)[rail->volts] : 0;
}

void QELEKelvraIoTab::updateOnchipPower(QELEUID const& uid) {
    float watts = 0;
    uid.tab()->getTabActivePower(watts);
    // Writes into the very cell that asked, as two rows of the summary use this formula.
    writeWatts(uid.cell(), watts);
}

void QELEKelvraIoTab::updateHardControllers(QELEUID const& uid) {
    writeTotalUse(uid, QELEKelvraNocDdrmcTab::getControllerCount(*uid.book()), available(uid, "HMC"));
}

void QELEKelvraIoTab::updateSoftControllers(QELEUID const& uid) { writeTotalUse(uid, 0, 0); }

void QELEKelvraIoTab::updatePins(QELEUID const& uid) {
    // The total adds both kinds of banks on both sides, used and available. The two rows below it
    // show them apart.
    writeTotalUse(uid, countPins(uid, "KP") + countPins(uid, "DN"), available(uid, "KPIO") + available(uid, "DNIO"));
}

// The bank's name in the table and the resource's name in the device data differ, as "KP" and
// "KPIO" do, so the formula takes both.
template <QELEBlockTab::Text bank, QELEBlockTab::Text resource>
void QELEKelvraIoTab::updatePinsOfBank(QELEUID const& uid) {
    writeDeviceUse(uid, countPins(uid, bank.m_text), available(uid, resource.m_text));
}

// Shows zeros where the device has none.
void QELEKelvraIoTab::writeTotalUse(QELEUID const& uid, std::int64_t used, int offered) {
    // Must come first: for a device that offers none, the zeros below replace what it wrote.
    writeDeviceUse(uid, used, offered);
    if (offered > 0) return;
    write(uid, m_AvailColumn, 0);
    write(uid, m_UtilizationColumn, 0.0f);
}

// Counts a bidirectional pin once, and skips blank cells, whose marker value would spoil the sum.
// The sum is 64 bits wide because many int counts together can exceed an int.
std::int64_t QELEKelvraIoTab::countPins(QELEUID const& uid, std::string const& bank) {
    std::vector<std::string> banks;
    uid.tab()->readColumn(&settings, &bankType, banks);
    std::int64_t pins = 0;
    for (QELETitle const* column : {&inputs, &outputs, &bidis}) {
        std::vector<int> counts;
        uid.tab()->readColumn(&settings, column, counts);
        for (std::size_t row = 0; row < counts.size(); ++row) {
            if (banks[row] == bank && !isBlank(counts[row])) pins += counts[row];
        }
    }
    return pins;
}

void QELEKelvraIoTab::updateMemoryInterface(QELEUID const& uid) { uid.cell()->setBlankAndMarkEngineClean(); }

// Offers the standards of the row's bank, sorted by name as the map keeps them.
void QELEKelvraIoTab::updateStandards(QELEUID const& uid) {
    const auto bank = get<std::string>(uid, bankType);
    Texts names;
    for (auto const& [name, standard] : isKpio(bank) ? getStandards<Kpio>() : getStandards<Dnio>()) {
        names.push_back(name);
    }
    uid.cell()->setDDValsAndMarkEngineClean(names);
}

// One formula for the four columns whose choices depend on the pins; the parameter is the function
// that lists them. A bidirectional count stands for inputs and outputs alike, so a row with only 4
// bidirectional pins is offered the choices of both.
template <auto getChoices>
void QELEKelvraIoTab::updateChoices(QELEUID const& uid) {
    // Asks only whether the cell is filled, so an entered 0 counts as well.
    const auto isEntered = [&uid](QELETitle const& column) { return !isBlank(get<int>(uid, column)); };
    const auto bank = get<std::string>(uid, bankType);
    const bool hasBidis = isEntered(bidis);
    uid.cell()->setDDValsAndMarkEngineClean(
        getChoices({isKpio(bank), isEntered(inputs) || hasBidis, isEntered(outputs) || hasBidis,
                    getStandard(bank, get<std::string>(uid, ioStandard))}));
}

// In millions of transitions a second. A clock has two in each period.
void QELEKelvraIoTab::updateSignalRate(QELEUID const& uid) {
    const auto kind = get<std::string>(uid, dataRate);
    // Of the four choices only SDR and DDR contain a capital R; "Clock" and "Async" do not.
    const bool isData = contains(kind, {"R"});  // SDR or DDR
    const float edges = isData && !contains(kind, {"DDR"}) ? 1 : 2;
    // At 200 MHz and a toggle rate of 0.125, SDR gives 25, DDR gives 50, and a clock, which
    // ignores the toggle rate, gives 400.
    const float rate =
        edges * QELEKelvraClockTab::getFrequency(uid, clockTag) * (isData ? get<float>(uid, m_ToggleRate, 0) : 1);
    // Keeps a frequency that is not a finite number from spreading into the interconnect power.
    write(uid, signalRate, std::isfinite(rate) ? rate : 0);
}

void QELEKelvraIoTab::updatePower(QELEUID const& uid) {
    isKpio(get<std::string>(uid, bankType)) ? writePower<Kpio>(uid) : writePower<Dnio>(uid);
}

// Reads the row's settings once into a common pin, then runs the model for inputs, outputs and
// bidirectional pins in turn.
template <typename Bank>
void QELEKelvraIoTab::writePower(QELEUID const& uid) {
    using P = typename Bank::P;
    Standard const& standard = getStandard<Bank>(get<std::string>(uid, ioStandard));
    P pin;
    pin[P::INPUT_IO_STANDARD] = standard.input;
    pin[P::OUTPUT_IO_STANDARD] = standard.output;
    readSettings<Bank>(uid, pin);

    Watts watts{};
    std::int64_t pins = 0;
    const auto add = [&](QELETitle const& column, std::string const& direction, float vcco) {
        const int count = get<int>(uid, column, 0);
        pins += count;
        if (count < 1) return;
        // Each direction works on a copy, so that the enable and the voltage set for one do not
        // carry over to the next.
        P store = pin;
        store[P::IO_DIRECTION] = direction;
        // An output is on unless the user says how long it is off. The low-power mode has an inverse enable.
        const bool isUsuallyOn = direction == "OUTPUT" && !pin[P::OUTPUT_IO_STANDARD].ends_with("DPHY_LP");
        if (isUsuallyOn && isUnset(store[P::OUTPUT_ENABLE])) store[P::OUTPUT_ENABLE] = 1;
        store[Bank::VCCO] = vcco;
        Watts ofPin;
        std::transform(std::begin(Bank::POWERS), std::end(Bank::POWERS), ofPin.begin(), [&store](auto slot) {
            // The model is asked for one result at a time, in mW, and the sums are kept in W. A
            // result that is not finite counts as 0 so that it cannot spoil the row's total.
            const float milliwatts = Bank::Model::getGlobal().value(slot, store);
            return std::isfinite(milliwatts) ? milliwatts / 1000 : 0;
        });
        addPins(watts, ofPin, count);
    };
    add(inputs, "INPUT", standard.vcco());
    // Outputs take the output buffer's own voltage, while the other two directions prefer that of
    // the input buffer.
    add(outputs, "OUTPUT", standard.outputVcco);
    add(bidis, "BIDI", standard.vcco());

    const auto [logic, vccaux, vcco, offchip] = watts;
    // Applies to each pin whatever its direction: 100 pins draw about 0.0273 W from VCCINT.
    const float fanout = FANOUT_POWER * static_cast<float>(pins);
    // The logic of a KP bank has its own supply, VCCINTIO. In a DN bank it runs from VCCINT, so
    // its power joins the fanout there and this column is 0.
    writeWatts(uid, vccioPower, Bank::IS_KPIO ? logic : 0);
    writeWatts(uid, vccauxPower, vccaux);
    writeWatts(uid, vccintPower, Bank::IS_KPIO ? fanout : fanout + logic);
    writeWatts(uid, vccoPower, vcco);
    writeWatts(uid, offchipPower, offchip);
}

// Fills what is the same for all directions of the row. The direction, the driver voltage and the
// default of the output enable are left to writePower.
template <typename Bank>
void QELEKelvraIoTab::readSettings(QELEUID const& uid, typename Bank::P& pin) {
    using P = typename Bank::P;
    std::string text;
    // Takes the number behind the underscore, so "RTT_48" gives 48 ohms. A blank cell gives the
    // bank's own default, and a text without an underscore leaves the slot as it was.
    const auto readResistance = [&](QELETitle const& column, float& slot) {
        if (!read(uid, column, text)) {
            slot = Bank::BLANK_RESISTANCE;
        } else if (const auto prefix = text.find('_'); prefix != text.npos) {
            const float ohms = QELMHelperUtils::s2f(text.substr(prefix + 1));
            slot = isUnset(ohms) ? 0 : ohms;  // "RTT_NONE": the pin is not terminated
        }
    };
    readResistance(inputTermination, pin[P::INPUT_TERMINATION]);
    readResistance(outputImpedance, pin[P::OUTPUT_IMPEDANCE]);
    read(uid, externalTermination, pin[P::OFFCHIP_TERMINATION], Bank::BLANK_RESISTANCE);  // "None" is no number

    pin[P::CLOCK_FREQ] = QELEKelvraClockTab::getFrequency(uid, clockTag);
    read(uid, m_ToggleRate, pin[P::TOGGLE_RATE]);
    read(uid, dataRate, pin[P::DATA_RATE]);
    read(uid, inputDisable, pin[P::IBUF_DISABLE]);
    read(uid, outputLoad, pin[P::OUTPUT_LOAD]);
    // No default here, because the right one depends on the direction, which is not known yet.
    read(uid, outputEnable, pin[P::OUTPUT_ENABLE]);
    // Compiled for KP banks only, so the DN parameters need not have these slots.
    if constexpr (Bank::IS_KPIO) {
        read(uid, terminationDisable, pin[P::TERM_DISABLE]);
        readInUpperCase(uid, preEmphasis, pin[P::PRE_EMPHASIS]);
    }
    pin[Bank::LOGIC_SUPPLY] = railVoltage(uid, Bank::LOGIC_RAIL);
    pin[P::VCCAUX] = railVoltage(uid, "VCCAUX");
}

// Power of the signals between the pins and the logic, in proportion to the signal rate and to the
// square of the VCCINT voltage.
void QELEKelvraIoTab::updateInterconnectPower(QELEUID const& uid) {
    const float volts = railVoltage(uid, "VCCINT", 0);
    // Equals the voltage squared over 0.85. At 0.85 V it is 0.85, so a single line at 50 million
    // transitions a second comes to about 0.0116 mW.
    const float scaling = static_cast<float>(volts / 0.85) * volts;
    Standard const& standard = getStandard(get<std::string>(uid, bankType), get<std::string>(uid, ioStandard));
    // A differential standard drives two lines and counts double. It is recognised by "DIFF" in
    // its name, in any case.
    const float lines = contains(QELMHelperUtils::toUpper(standard.name), {"DIFF"}) ? 2 : 1;
    writeMilliwatts(uid, interconnectPower, FANOUT_POWER * (lines * get<float>(uid, signalRate, 0)) * scaling);
}
