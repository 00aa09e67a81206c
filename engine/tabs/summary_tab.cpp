/*
 * Fills the summary tab: device selection, environment, on-chip power, resources and display
 * units. Power flows through a chain of formulas: updateOnchipPower gets the watts of a row from
 * the book, updatePowerInfo adds them up as static and dynamic, showTotalPower puts their total
 * into the summary as text, and updateOnchipShare reads it back to work out a row's share. On-chip
 * rows are matched by position with QELEOnChipRow::getRows, unit rows by the value of their Unit.
 * init builds the tables and ends with adaptToDevice, which needs them and switches rows on again.
 */
#include "engine/tabs/summary_tab.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iostream>
#include <map>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/tabs/on_chip_power.h"
#include "platform/protocol.pb.h"

using namespace qelm;

namespace {

using Unit = QELEEnums::Unit;

constexpr int LAYOUT = 2;  // of all tables of the tab
constexpr float MAX_JUNCTION_TEMPERATURE = 100;

// Both the label of a summary row and the key by which updateOnchipShare looks it up.
const std::string TOTAL_POWER = "Total On-Chip Power (W)";

// A value is multiplied first and then offset: 100 °C times 1.8 plus 32 is 212 °F. The defaults
// leave it unchanged, so the unit in which values are held needs no numbers.
struct DisplayUnit {
    std::string m_text;
    float m_multiplier = 1;
    float m_offset = 0;
};

struct Quantity {
    std::string m_name;
    // Has to be the text of one of the choices, if there are any, or updateUnit finds no match.
    std::string m_unit;  // before the user chooses
    std::vector<DisplayUnit> m_choices;
};

// Percentages are held as fractions, so % has a multiplier of 100: 0.25 shows as 25.
const std::map<Unit, Quantity> quantities{
    {Unit::POWER_SHOW, {"Power", "W", {{"mW", 1000}, {"W"}}}},
    {Unit::CURRENT_SHOW, {"Current", "A", {{"mA", 1000}, {"A"}}}},
    {Unit::VOLTAGE_SHOW, {"Voltage", "V", {{"mV", 1000}, {"V"}}}},
    {Unit::PERCENTAGE_SHOW, {"Percentage", "%", {{"%", 100}, {""}}}},
    {Unit::FREQUENCY_SHOW, {"Frequency", "MHz", {{"kHz", 1000}, {"MHz"}, {"GHz", 0.001f}}}},
    {Unit::TEMPERATURE_SHOW, {"Temperature", "°C", {{"°F", 1.8f, 32}, {"°C"}}}},
    {Unit::FIXED_Mbps_SHOW, {"", "Mbps", {}}},
    {Unit::FIXED_Gbps_SHOW, {"", "Gbps", {}}},
};

// Kinds that are not in the map get an empty quantity. It is static because the caller receives a
// reference.
Quantity const& quantityOf(Unit unit) {
    static const Quantity none;
    const auto found = quantities.find(unit);
    return found == quantities.end() ? none : found->second;
}

// to_chars writes no terminator, so the text is cut at the returned end. The buffer suits the
// three decimals used here: the largest float takes 39 digits, a point, 3 decimals and perhaps a
// sign, 44 characters at most.
std::string toText(float value, int decimals) {
    char text[64];
    const auto end = std::to_chars(std::begin(text), std::end(text), value, std::chars_format::fixed, decimals).ptr;
    return {text, end};
}

QELEPartSelection::Resources getResources() {
    QELEPartSelection::Resources resources;
    QELEPartSelection::getGlobal()->getResources(resources);
    return resources;
}

}  // namespace

QELETitle const QELEKelvraSummaryTab::m_deviceSelectionTable("DEVICE_SELECTION", "Device Selection");
QELETitle const QELEKelvraSummaryTab::m_SpacerTable("");
QELETitle const QELEKelvraSummaryTab::m_envTableHeader("ENV_HEADER", "Environment");
QELETitle const QELEKelvraSummaryTab::m_envTypeColumn("ENV_TYPE", " ");
QELETitle const QELEKelvraSummaryTab::m_envValColumn("ENV_VAL", "FPGA");
// Names a row both in the environment, where the user enters the value, and in the summary, where
// showTemperature repeats it.
std::string const QELEKelvraSummaryTab::m_junctionTempStr = "Junction Temperature (C)";
QELETitle const QELEKelvraSummaryTab::m_summaryTableHeader("SUMMARY_HEADER", "Summary");
QELETitle const QELEKelvraSummaryTab::m_summaryOptionColumn("OPTION", "Option");
QELETitle const QELEKelvraSummaryTab::m_summarySelectionColumn("SELECTION", "Selection");
QELETitle const QELEKelvraSummaryTab::m_onchipTableHeader("ONCHIP_HEADER", "On-Chip Power");
QELETitle const QELEKelvraSummaryTab::m_onchipResourceColumn("RESOURCE", "Resource");
QELETitle const QELEKelvraSummaryTab::m_onchipPowerColumn("POWER_W", "Power (W)");
QELETitle const QELEKelvraSummaryTab::m_onchipPowerPercentageColumn("POWER_PERCENTAGE", "Power (%)");
QELETitle const QELEKelvraSummaryTab::m_StoreInfoTable("POWER_INFO");
QELETitle const QELEKelvraSummaryTab::m_KeyCol("KEY");
QELETitle const QELEKelvraSummaryTab::m_ValueCol("VALUE");
QELETitle const QELEKelvraSummaryTab::m_resourceTable("RESOURCES", "Resources");
QELETitle const QELEKelvraSummaryTab::m_resourceTypeColumn("TYPE", "Type");
QELETitle const QELEKelvraSummaryTab::m_resourceAvailCountColumn("AVAILABLE_COUNT", "Available Count");
QELETitle const QELEKelvraSummaryTab::m_UnitsTable("UNITS");
QELETitle const QELEKelvraSummaryTab::m_UnitsQuantity("QUANTITY");
QELETitle const QELEKelvraSummaryTab::m_UnitsSuffix("UNIT");
QELETitle const QELEKelvraSummaryTab::m_UnitsEnum("ENUM");
QELETitle const QELEKelvraSummaryTab::m_UnitsMultiplier("MULTIPLIER");
QELETitle const QELEKelvraSummaryTab::m_UnitsOffset("OFFSET");

void QELEKelvraSummaryTab::init() {
    createTable(&m_deviceSelectionTable, QelGridComponentData_ViewType_DEVICE_SELECTION)
        ->place({.width = 2, .layout = LAYOUT});
    initUnitsTable();
    // Both rows start at 100, but only the first has a formula and takes input; the second is
    // closed below and stays the limit.
    QELETable* environment =
        addTable(m_envTableHeader, {.row = 2, .layout = LAYOUT}, 2,
                 {{m_envTypeColumn, Computed, "", Labels{m_junctionTempStr, "Max. Junction Temperature (C)"}},
                  {m_envValColumn, Editable, MAX_JUNCTION_TEMPERATURE, Formulas{updateTemperature}}});
    environment->getRow(2)->getCell(&m_envValColumn)->m_isEditable = false;
    initOnchipPowerTable();
    addTable(m_summaryTableHeader, {.row = 1, .layout = LAYOUT}, 4,
             {{m_summaryOptionColumn, Computed, "",
               Labels{TOTAL_POWER, m_junctionTempStr, "Thermal Margin", "Characterization"}},
              {m_summarySelectionColumn, Computed, "", Labels{"", "", "0.00", "Advance (+/- 25% accuracy)"},
               Formulas{showTotalPower, showTemperature}}});
    QELETable* resources = addTable(m_resourceTable, {.row = 6, .layout = LAYOUT}, 0,
                                    {{m_resourceTypeColumn, Computed, "", updateResources},
                                     {m_resourceAvailCountColumn, Computed, blankValue<int>, updateResources}});
    resources->m_maxRows = resources->m_maxColumns = 0;
    // STATIC and DYNAMIC come from the two forms of updatePowerInfo; the third row is their total,
    // which showTotalPower looks up by its key.
    addTable(
        m_StoreInfoTable, {.row = 4, .layout = LAYOUT}, 3,
        {{m_KeyCol, Computed, "", Labels{"STATIC", "DYNAMIC", "TOTAL"}},
         {m_ValueCol, Computed, 0.0f, Formulas{updatePowerInfo<true>, updatePowerInfo<false>, updateColumnTotal}}});
    createTable(&m_SpacerTable, QelGridComponentData_ViewType_SPACER)
        ->place({.column = 10, .height = 10, .weight = 1, .layout = LAYOUT});
    // Comes last because it fetches tables that have to exist by then.
    adaptToDevice();
}

// Formulas switch off what the device does not have. Only a row that is on can be computed and switched off again.
void QELEKelvraSummaryTab::adaptToDevice() {
    getTable(&m_onchipTableHeader)->setIsEnabled(true);
    QELETable* resources = getTable(&m_resourceTable);
    // This only adds rows: those left from a device with more resources stay, and updateResources
    // blanks them.
    resources->getOrCreateRow(static_cast<unsigned>(getResources().size()));
    resources->setIsEnabled(true);
}

// The cell is input and output at once. A finite entry is written back as it is; a blank, infinite
// or NaN one becomes 100.
void QELEKelvraSummaryTab::updateTemperature(QELEUID const& uid) {
    float temperature = 0;
    const bool isEntered = uid.cell()->getVal(temperature, false) && std::isfinite(temperature);
    uid.cell()->setValAndMarkEngineClean(isEntered ? temperature : MAX_JUNCTION_TEMPERATURE);
}

// Row i of the table is entry i - 1 of getRows, an order that updateOnchipPower and
// updatePowerInfo rely on.
void QELEKelvraSummaryTab::initOnchipPowerTable() {
    Labels labels;
    for (QELEOnChipRow const& row : QELEOnChipRow::getRows()) labels.push_back(row.m_label);
    QELETable* table = addTable(m_onchipTableHeader, {.column = 1, .row = 1, .height = 4, .layout = LAYOUT},
                                static_cast<unsigned>(labels.size()),
                                {{m_onchipResourceColumn, Computed, "", labels},
                                 {m_onchipPowerColumn, Computed, blankValue<float>, updateOnchipPower},
                                 {m_onchipPowerPercentageColumn, Computed, blankValue<float>, updateOnchipShare}});
    unsigned index = 0;
    for (QELEOnChipRow const& row : QELEOnChipRow::getRows()) {
        ++index;
        if (row.m_kind == QELEOnChipRow::Heading) makeHeading(table->getRow(index));
    }
    closeRows(table);
}

void QELEKelvraSummaryTab::updateOnchipPower(QELEUID const& uid) {
    QELEOnChipRow const& row = QELEOnChipRow::getRows()[uid.row()->getIndex() - 1];
    const std::optional<float> watts = row.m_watts(*uid.book());
    // No value means that the device lacks the part: the row gets 0 W and is switched off. A part
    // that is there but draws 0 W stays on.
    writeWatts(uid, m_onchipPowerColumn, watts.value_or(0));
    if (!watts) uid.row()->setIsEnabled(false);
}

void QELEKelvraSummaryTab::updateOnchipShare(QELEUID const& uid) {
    const float total = valueOr<float>(
        uid.tab()->lookup(&m_summaryTableHeader, TOTAL_POWER, &m_summaryOptionColumn, &m_summarySelectionColumn), 0);
    const float watts = get<float>(uid, m_onchipPowerColumn, 0);
    // The result is a fraction: 5 W of 20 W is 0.25. Without a total there is nothing to divide
    // by, and the watts go in as they are.
    uid.cell()->setValAndMarkEngineClean(total > 0 ? watts / total : watts);
}

template <bool isStatic>
void QELEKelvraSummaryTab::updatePowerInfo(QELEUID const& uid) {
    QELETable* onChip = uid.tab()->getTable(&m_onchipTableHeader);
    float watts = 0;
    unsigned index = 0;
    for (QELEOnChipRow const& row : QELEOnChipRow::getRows()) {
        QELECell* power = onChip->getRow(++index)->getCell(&m_onchipPowerColumn);
        // Each row falls to exactly one of the two forms, so nothing is counted twice in the
        // total; any kind but Static counts as dynamic.
        if ((row.m_kind == QELEOnChipRow::Static) == isStatic) watts += valueOr<float>(power, 0);
    }
    uid.cell()->setValAndMarkEngineClean(watts);
}

void QELEKelvraSummaryTab::showTotalPower(QELEUID const& uid) {
    QELECell* watts = uid.tab()->lookup(&m_StoreInfoTable, "TOTAL", &m_KeyCol, &m_ValueCol);
    uid.cell()->setValAndMarkEngineClean(toText(valueOr<float>(watts, 0), 3));
}

void QELEKelvraSummaryTab::showTemperature(QELEUID const& uid) {
    QELECell* temperature = uid.tab()->lookup(&m_envTableHeader, m_junctionTempStr, &m_envTypeColumn, &m_envValColumn);
    uid.cell()->setValAndMarkEngineClean(toText(valueOr<float>(temperature, 0), 3));
}

void QELEKelvraSummaryTab::updateResources(QELEUID const& uid) {
    // Kept in a local so that the iterator stays valid through the loop. One call fills both
    // columns of all rows.
    const QELEPartSelection::Resources resources = getResources();
    auto resource = resources.begin();
    for (unsigned index = 1; index < uid.table()->getRowCount(); ++index) {
        QELERow* row = uid.table()->getRow(index);
        QELECell* type = row->getCell(&m_resourceTypeColumn);
        QELECell* count = row->getCell(&m_resourceAvailCountColumn);
        if (resource == resources.end()) {  // an earlier device had more
            type->setBlankAndMarkEngineClean();
            count->setBlankAndMarkEngineClean();
            row->setIsEnabled(false);
            continue;
        }
        type->setValAndMarkEngineClean(resource->first);
        count->setValAndMarkEngineClean(resource->second);
        // A resource that is listed with a count of 0 is treated like one that the device lacks.
        if (resource->second == 0) row->setIsEnabled(false);
        ++resource;
    }
}

// A row for each kind of value: the user chooses the unit of those that are shown.
void QELEKelvraSummaryTab::initUnitsTable() {
    Labels kinds;
    Labels names;
    Labels units;
    // The labels go in from row 1, while the loop below and updateUnit take the value of a Unit as
    // its row number. So NO_UNIT has to be 1, and the other values have to follow without gaps.
    for (Unit unit = Unit::NO_UNIT; unit != Unit::NumItems; ++unit) {
        QELEEnums::enum_to_string(unit, kinds.emplace_back());
        names.push_back(quantityOf(unit).m_name);
        units.push_back(quantityOf(unit).m_unit);
    }
    QELETable* table = addTable(m_UnitsTable, {.row = 3, .layout = LAYOUT}, static_cast<unsigned>(kinds.size()),
                                {{m_UnitsQuantity, Computed, "", names},
                                 {m_UnitsSuffix, Editable, "", DropDown, units},
                                 {m_UnitsEnum, Computed, "", kinds},
                                 {m_UnitsMultiplier, Computed, 1.0f, updateUnit},
                                 {m_UnitsOffset, Computed, 0.0f, updateUnit}});
    table->m_maxColumns = table->getTitleToIndex(&m_UnitsEnum);
    for (Unit unit = Unit::NO_UNIT; unit != Unit::NumItems; ++unit) {
        QELERow* row = table->getRow(static_cast<unsigned>(unit));
        std::vector<std::string> choices;
        for (DisplayUnit const& choice : quantityOf(unit).m_choices) choices.push_back(choice.m_text);
        row->getCell(&m_UnitsSuffix)->setDDValsAndMarkEngineClean(choices);
        row->setIsShown(!choices.empty());
    }
}

void QELEKelvraSummaryTab::updateUnit(QELEUID const& uid) {
    const unsigned index = uid.row()->getIndex();
    std::vector<DisplayUnit> const& choices = quantityOf(static_cast<Unit>(index)).m_choices;
    // Stays at multiplier 1 and offset 0 for a text that matches no choice and for a fixed unit,
    // so such values are left unchanged.
    DisplayUnit unit;
    if (!choices.empty()) {
        const auto text = get<std::string>(uid, m_UnitsSuffix);
        const auto chosen = std::find_if(choices.begin(), choices.end(),
                                         [&text](DisplayUnit const& choice) { return choice.m_text == text; });
        if (chosen != choices.end()) {
            unit = *chosen;
        } else {
            std::cout << "Error: Selected unit is not present in multiplier map : " << uid.describe() << std::endl;
        }
    } else if (get<std::string>(uid, m_UnitsEnum).ends_with("_HIDE")) {
        // Relies on the enum placing a _HIDE kind right after the one it belongs to. The numbers
        // of that row are taken over, so choosing mW, with its 1000, applies to the hidden kind
        // too.
        QELERow* shown = uid.table()->getRow(index - 1);  // the same kind of value
        unit.m_multiplier = valueOr<float>(shown->getCell(&m_UnitsMultiplier), unit.m_multiplier);
        unit.m_offset = valueOr<float>(shown->getCell(&m_UnitsOffset), unit.m_offset);
    }
    write(uid, m_UnitsMultiplier, unit.m_multiplier);
    write(uid, m_UnitsOffset, unit.m_offset);
}
