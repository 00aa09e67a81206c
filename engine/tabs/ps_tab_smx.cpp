// The part of the processing system's tab about the platform management controller (SMX) and its pins.

#include <algorithm>

#include "engine/core/book.h"
#include "engine/tabs/ps_tab.h"
#include "models/ps/pss.h"
#include "models/ps/smx.h"

using namespace qelm;

namespace {

using P = QELMKelvraSmxParams;

QELETitle const mio{"MIO_DISTRIBUTION"};
// These three columns are hidden. updateMioPower writes all of them in one call for a row.
QELETitle const mioVccauxsmx{"MIO_VCCAUX_SMX"};  // mW, as are the next two
QELETitle const mioVccsmx{"MIO_VCC_SMX"};
QELETitle const mioVcco{"MIO_VCCPMIO"};
QELETitle const settings{"SMX_HEADER", "Platform Management Controller (SMX)"};
QELETitle const settingName{"SMX_POWER_MODE_SETTING", "Power Mode"};
QELETitle const setting{"SMX_POWER_MODE_VALUE", "Setting", "setting"};
QELETitle const smxPower{"SMX_POWER"};
QELETitle const key{"KEY"};
QELETitle const value{"VALUE"};

// What the multiplexed I/O (MIO) gives to a peripheral: the columns of the table, and their names in the coefficients.
struct MioColumn {
    QELETitle title;
    char const* name;
};
// Each title is paired with the name that adaptToDevice asks the coefficients for, and the two can
// differ: the column FREQ reads FREQUENCY, and INPUTS reads INPUT.
MioColumn const mioColumns[]{{{"IOB"}, "IOB"},      {{"LOAD"}, "LOAD"},      {{"FREQ"}, "FREQUENCY"},
                             {{"INPUTS"}, "INPUT"}, {{"OUTPUTS"}, "OUTPUT"}, {{"BIDIS"}, "BIDI"},
                             {{"BIAS"}, "BIAS"},    {{"POR"}, "POR"}};

// The peripherals of the SMX: their row in that table, and their slots.
struct Peripheral {
    std::string row;
    // From here on the fields tell where a value goes in a store. The first five are inputs that
    // readPins fills, the last three are results that the model works out.
    P::IntEnum inputs;
    P::IntEnum outputs;
    P::IntEnum bidis;
    P::FloatEnum frequency;
    P::FloatEnum load;
    P::FloatEnum vccauxsmx;
    P::FloatEnum vccsmx;
    P::FloatEnum vcco;
};
// The fields are set by position, so the order here has to follow that of Peripheral. PINS and
// POWERS are separate prefixes because the slots are not named alike: the pins of GEM0 start with
// SMX_GEM0, its powers with GEM0_BANK1.
#define PERIPHERAL(ROW, PINS, POWERS, VCCO)                                                        \
    {                                                                                              \
        ROW, P::PINS##_INPUTS, P::PINS##_OUTPUTS, P::PINS##_BIDIS, P::PINS##_FREQ, P::PINS##_LOAD, \
            P::POWERS##_VCCAUXSMX_POWER, P::POWERS##_VCCINTSMX_POWER, P::POWERS##_##VCCO##_POWER   \
    }
// The last argument names the supply of the pins: VCCPMIO0 for bank 0, VCCPMIO1 for the two GEM
// entries, VCCFIO for the dedicated I/O. An entry added here also needs its VCCINTSMX slot in the
// VCCSMX_IO row of powers, which lists them one by one.
const Peripheral peripherals[]{
    PERIPHERAL("SMX_USB0_BANK0", SMX_USB0, SMX_USB0_BANK0, VCCPMIO0),
    PERIPHERAL("SMX_QSPI_BANK0", SMX_QSPI, SMX_QSPI_BANK0, VCCPMIO0),
    PERIPHERAL("SMX_OSPI_BANK0", SMX_OSPI, SMX_OSPI_BANK0, VCCPMIO0),
    PERIPHERAL("SMX_I2C_BANK0_1", SMX_I2C, SMX_I2C_BANK0, VCCPMIO0),
    PERIPHERAL("SMX_SD_BANK0", SMX_SD, SMX_SD_BANK0, VCCPMIO0),
    PERIPHERAL("SMX_GEM0", SMX_GEM0, GEM0_BANK1, VCCPMIO1),
    PERIPHERAL("SMX_GEM1", SMX_GEM1, GEM1_BANK1, VCCPMIO1),
    PERIPHERAL("SMX_DEDICATED_IO", SMX_DED_IO, DED_IO, VCCFIO),
};
#undef PERIPHERAL

// Takes the pins and the frequency straight from the coefficients, not from the cells of the MIO
// table. Only slots of the given peripheral are set, so updateSmxPower can put all of them into
// one store.
void readPins(Peripheral const& peripheral, P& store) {
    auto const& distribution = QELMKelvraPssData::getGlobal().MioBankDistribution;
    store[peripheral.inputs] = distribution(peripheral.row, "INPUT");
    store[peripheral.outputs] = distribution(peripheral.row, "OUTPUT");
    store[peripheral.bidis] = distribution(peripheral.row, "BIDI");
    store[peripheral.frequency] = static_cast<float>(distribution(peripheral.row, "FREQUENCY"));
    store[peripheral.load] = 0.1f;
}

constexpr float PLL_FREQUENCY = 2400;

// The rows of the power table that follow those of the PLLs.
struct Power {
    // Both the label of the row and the name by which getSmxPart finds it, so a new text here has
    // to reach the callers too.
    std::string key;
    std::vector<P::FloatEnum> parts;
};
// addSmxTables takes the labels and updateSmxPower the numbers from this list, both after the four
// PLL rows, so the first entry is row 5 in each. An entry added or moved here keeps its label and
// its number together.
const std::vector<Power> powers{
    {"VCCSMX_CORE", {P::SMX_INTERCONNECT_VCCINTSMX_POWER}},
    {"VCCSMX_IOU", {P::SMX_IOU_VCCINTSMX_POWER}},
    {"VCCSMX_IO",
     {P::SMX_USB0_BANK0_VCCINTSMX_POWER, P::SMX_QSPI_BANK0_VCCINTSMX_POWER, P::SMX_OSPI_BANK0_VCCINTSMX_POWER,
      P::SMX_I2C_BANK0_VCCINTSMX_POWER, P::SMX_SD_BANK0_VCCINTSMX_POWER, P::GEM0_BANK1_VCCINTSMX_POWER,
      P::GEM1_BANK1_VCCINTSMX_POWER, P::DED_IO_VCCINTSMX_POWER}},
    {"SMX_PLL_POWER", {P::SMX_PLL_VCCINTSMX_POWER, P::SMX_PLL_VCCAUXSMX_POWER}},
    {"NOC_PLL_POWER", {P::NOC_PLL_VCCINTSMX_POWER, P::NOC_PLL_VCCAUXSMX_POWER}},
    {"VCCSMX_POWER", {P::VCCINT_SMX_POWER}},
    {"VCCAUXSMX_POWER", {P::VCCAUX_SMX_POWER}},
    {"VCCOPMIO0_POWER", {P::VCCPMIO0_POWER}},
    {"VCCOPMIO1_POWER", {P::VCCPMIO1_POWER}},
    {"VCCO_FIO_POWER", {P::VCC_FIO_POWER}},
    {"AMS_SMX_POWER", {P::SMX_AMS_SYSMON_DYNAMIC_POWER}},
    {"SMX_POWER", {P::TOTAL_DYNAMIC_POWER}},
    // what the analog circuits draw from each supply
    {"AMS_VCCSMX_POWER", {P::SMX_AMSSMXPOWER}},
    {"AMS_VCCAUXSMX_POWER", {P::SMX_AUXSMXSYSMON_POWER}},
    {"AMS_VCCAUX_POWER", {P::SMX_AMSAUXPOWER}},
    {"AMS_VCCSOC_POWER", {P::SMX_AMSVCCSOCPOWER}},
    {"AMS_VCCINT_POWER", {P::SMX_AMSINTPOWER}},
};

}  // namespace

void QELEKelvraPsTab::addMioTable() {
    std::vector<Column> columns{{m_TypeColumn, Computed, ""}};
    for (MioColumn const& column : mioColumns) columns.push_back({column.title, Computed, 0});
    for (QELETitle const* column : {&mioVccauxsmx, &mioVccsmx, &mioVcco}) {
        columns.push_back({*column, Hidden, 0.0f, updateMioPower});
    }
    addTable(mio, {.row = 4, .width = 3}, 0, columns);
}

void QELEKelvraPsTab::adaptToDevice() {
    auto const& data = QELMKelvraPssData::getGlobal();
    unsigned index = 0;
    for (std::string const& peripheral : data.getCfgKeys({"MIO_BANK_DISTRIBUTION"})) {
        // Rows count from 1. A later call for another device reuses the rows that are there.
        QELERow* row = getTable(&mio)->getOrCreateRow(++index);
        row->getCell(&m_TypeColumn)->setValAndMarkEngineClean(peripheral);
        for (MioColumn const& column : mioColumns) {
            const int count = data.getMioBankDistribution(peripheral, column.name);
            // A count that the coefficients leave unset shows as an empty cell, not as a number.
            row->getCell(&column.title)->setValAndMarkEngineClean(isUnset(count) ? blankValue<int> : count);
        }
    }
}

// Of the settings, the frequency and the load change the power.
void QELEKelvraPsTab::addSmxTables() {
    // The three blanks at the start of some names belong to the text that getSetting searches for,
    // so both places have to change together. The closed rows 3, 6 and 9 are headings, which is
    // why their lists of choices are empty.
    QELETable* table =
        addTable(settings, {.row = 2, .height = 2}, 12,
                 {{settingName, Computed, "",
                   Labels{"PS Power Mode", "PL Power Mode", "Core Sub-system", "   Freq", "   Load", "Flash Interfaces",
                          "   QSPI/OSPI", "   SD/eMMC", "MIO Interfaces", "   I2C", "   JTAG", "System Monitor"}},
                  {setting, Editable, "",
                   ChoicesByRow{{"User Mode", "Linux Boot Idle", "R5s_Idle_FPD_Off"},
                                {"User Mode", "Clock Gated", "Power Off"},
                                {},
                                {"0.0", "50.0", "100.0", "150.0", "200.0", "250.0", "300.0", "350.0", "400.0"},
                                {"0.0", "0.25", "0.50", "0.75", "1.0"},
                                {},
                                {"None", "QSPI", "OSPI"},
                                {"None", "Sd/eMMC"},
                                {},
                                {"None", "I2C"},
                                {"None", "JTAG"}},
                   ClosedRows{3, 6, 9}}});
    // Row 12 comes after the eleven lists of choices given above; it holds a fixed text and is
    // closed to the user.
    QELECell* systemMonitor = table->getRow(12)->getCell(&setting);
    systemMonitor->setValAndMarkEngineClean("ENABLED");
    systemMonitor->m_isEditable = false;

    // These four stand for the numbers that updateSmxPower writes first, in this order: clock and
    // usage of the NOC PLL, then of the SMX PLL.
    Labels keys{"NOC_PLL_CLOCK", "NOC_PLL_USAGE", "SMX_PLL_CLOCK", "SMX_PLL_USAGE"};
    for (Power const& power : powers) keys.push_back(power.key);
    table = addTable(smxPower, {.row = 6}, static_cast<unsigned>(keys.size()),
                     {{key, Computed, "", keys}, {value, Computed, blankValue<float>, updateSmxPower}});
    table->m_maxRows = 0;
    closeRows(table);
}

// The text in blank stands in for a setting without a value. With "None", an interface that was
// not chosen counts as unused; updateSmxPower passes "0" instead, since it needs a number.
std::string QELEKelvraPsTab::getSetting(QELEUID const& uid, char const* name, char const* blank) {
    return valueOr<std::string>(uid.tab()->lookup(&settings, name, &settingName, &setting), blank);
}

bool QELEKelvraPsTab::isSDUsed(QELEUID const& uid) { return getSetting(uid, "   SD/eMMC") != "None"; }
// QSPI and OSPI are choices of one setting, so at most one of them is in use.
bool QELEKelvraPsTab::isOSPIUsed(QELEUID const& uid) { return getSetting(uid, "   QSPI/OSPI") == "OSPI"; }
bool QELEKelvraPsTab::isQSPIUsed(QELEUID const& uid) { return getSetting(uid, "   QSPI/OSPI") == "QSPI"; }
bool QELEKelvraPsTab::isI2CUsed(QELEUID const& uid) { return getSetting(uid, "   I2C") == "I2C"; }

float QELEKelvraPsTab::getSmxPower(QELEBook const& book) { return getSmxPart(book, "SMX_POWER"); }

float QELEKelvraPsTab::getSmxPart(QELEBook const& book, std::string const& name) {
    return valueOr<float>(book.lookup(QELEEnums::TabType::PS, &smxPower, name, &key, &value), 0);
}

template <typename Store>
void QELEKelvraPsTab::readBanks(QELEUID const& uid, Store& store) {
    store[Store::SMX_BANK0_IOSTD] = getIoStandard(railVoltage(uid, "VCCOPMIO0", 0)).name;
    store[Store::SMX_BANK1_IOSTD] = getIoStandard(railVoltage(uid, "VCCOPMIO1", 0)).name;
}

// Fills one store, then writes all rows of the table from it, whichever row the formula was called
// for.
void QELEKelvraPsTab::updateSmxPower(QELEUID const& uid) {
    // a text that is no number leaves the slot unset
    const auto settingOf = [&uid](char const* name) { return QELMHelperUtils::s2f(getSetting(uid, name, "0")); };
    P store;
    store[P::VCCINTSMX] = railVoltage(uid, "VCCSMX", 0);
    store[P::SMX_PLL_CLOCK] = store[P::NOC_PLL_CLOCK] = PLL_FREQUENCY;
    store[P::IOU_CLOCK_FREQ] = store[P::INTERCONNECT_CLOCK_FREQ] = settingOf("   Freq");
    store[P::IOU_LOAD] = store[P::INTERCONNECT_LOAD] = settingOf("   Load");
    readBanks(uid, store);
    for (Peripheral const& peripheral : peripherals) readPins(peripheral, store);

    // Goes up before each write, so the first number lands in row 1 and the rest have to follow
    // the order of the labels.
    unsigned row = 0;
    const auto writeNext = [&](float number) { writeWatts(uid.table()->getRow(++row)->getCell(&value), number); };
    for (float number : {PLL_FREQUENCY, 1.0f, PLL_FREQUENCY, 1.0f}) writeNext(number);
    for (Power const& power : powers) {
        float milliwatts = 0;
        for (P::FloatEnum part : power.parts) milliwatts += QELMKelvraSmxModel::getGlobal().value(part, store);
        // The model gives mW and the table holds watts: parts of 30 and 20 mW become 0.05.
        writeNext(milliwatts / 1000);
    }
}

// A row whose peripheral is not in the list above gets 0 in all three power columns.
void QELEKelvraPsTab::updateMioPower(QELEUID const& uid) {
    const auto type = get<std::string>(uid, m_TypeColumn);
    const auto peripheral = std::find_if(std::begin(peripherals), std::end(peripherals),
                                         [&type](Peripheral const& candidate) { return candidate.row == type; });
    const bool isOfSmx = peripheral != std::end(peripherals);
    P store;
    if (isOfSmx) {
        readBanks(uid, store);
        readPins(*peripheral, store);
    }
    // The pointer to member picks which result slot of the peripheral is asked for. It is followed
    // only if one was found, as the search otherwise ends past the last entry, which must not be
    // read. The value stays in mW, without the division by 1000 in updateSmxPower.
    const auto writePower = [&](QELETitle const& column, P::FloatEnum Peripheral::*power) {
        writeWatts(uid, column, isOfSmx ? QELMKelvraSmxModel::getGlobal().value(peripheral->*power, store) : 0);
    };
    writePower(mioVccauxsmx, &Peripheral::vccauxsmx);
    writePower(mioVccsmx, &Peripheral::vccsmx);
    writePower(mioVcco, &Peripheral::vcco);
}
