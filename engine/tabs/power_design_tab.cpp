/*
 * Shows the selected device, its supply voltages and the current on each supply, and runs the
 * static power model. The list of supply groups fixes the rows of the supply table, and formulas
 * find their supply by the index of the row. collectInputs gathers voltages, counts and texts from
 * this tab and the junction temperature from the summary, and getStaticPower runs the model when
 * they have changed. Static currents come from its results, dynamic ones from the power tables of
 * the other tabs, and the total adds the two.
 */
#include "engine/tabs/power_design_tab.h"

#include <cmath>
#include <iostream>
#include <optional>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/tabs/io_tab.h"
#include "engine/tabs/power_intf.h"
#include "engine/tabs/summary_tab.h"

using namespace qelm;

namespace {

using P = QELMKelvraStaticParams;
using Selection = QELEPartSelection;
using Summary = QELEKelvraSummaryTab;
using TabType = QELEEnums::TabType;

// A heading of the supply table with the supplies under it. A group that names no resources is
// shown for every device.
struct SupplyGroup {
    std::string m_heading;
    std::vector<std::string> m_supplies;
    std::vector<std::string> m_resources{};  // a device with none of them does not have the supplies
};

// The order here is the order of the rows, on which the labels, the formulas and adaptToDevice all
// rely. The names of the supplies are also keys: for the static data, for the slots of the model
// and for the rails in the power tables of other tabs. A name changed here alone no longer finds
// its values there.
const std::vector<SupplyGroup> supplyGroups{
    {"Platform Management Controller (SMX)",
     {"VCCSMX", "VCCOFIO", "VCCOPMIO0", "VCCOPMIO1", "VCCAUXSMX", "VCCAUXSMON", "VCCFUSE"}},
    {"Low Power Domain (LPD)", {"VCCPSLP", "VCCOPMIO2"}},
    {"Full Power Domain (FPD)", {"VCCPSFP"}},
    {"System Auxillary", {"VCCAUX"}},
    {"System Core", {"VCCSOC", "VCCINTIO"}},
    {"Programmable Logic Core", {"VCCINT", "VCCRAM"}},
    {"Programmable Logic IO", {"VCCO15", "VCCO135", "VCCO12", "VCCO11", "VCCO10", "VCCO33", "VCCO25", "VCCO18"}},
    {"Programmable Logic TQA", {"MTQAAVCC", "MTQAAVTT", "MTQAVCCAUX"}, {"TQA", "TQB"}},
    {"Programmable Logic TQC", {"VCCINTGT", "MTQCAVCC", "MTQCAVTT", "MTQCVCCAUX"}, {"TQC"}},
    {"Battery", {"VCCBATT"}},
};

// The supply in each row of the table, empty for a heading.
const std::vector<std::string> supplies = [] {
    // This runs while the program starts and reads supplyGroups, so it has to stay below that
    // list: objects of one source file are initialized in the order of their definitions.
    std::vector<std::string> rows;
    for (SupplyGroup const& group : supplyGroups) {
        // Adds the empty text of the heading. The first group takes row 1 for its heading and rows
        // 2 to 8 for its seven supplies.
        rows.emplace_back();
        rows.insert(rows.end(), group.m_supplies.begin(), group.m_supplies.end());
    }
    return rows;
}();

// Rows count from 1 and the vector from 0. The reference stays valid, as the vector is constant
// and lives as long as the program.
std::string const& supplyOf(QELEUID const& uid) { return supplies[uid.row()->getIndex() - 1]; }

std::string getSupplyName(std::string const& supply) {
    const std::string name = QELMKelvraStaticData::getGlobal().SupplyList.getOrWarn(supply, "ALIASES");
    // Without an alias in the data the supply keeps its own name. An alias that is there but empty
    // is shown as Unknown.
    return isUnset(name) ? supply : name.empty() ? "Unknown" : name;
}

// What the static power model takes as used, whatever the design uses.
int getUsedCount(P::IntEnum input) {
    switch (input) {
        case P::USED_BRAMS_ACTIVE:
            return 500;
        case P::USED_TQA_POWER_QUADS:
            return 5;
        case P::USED_PS_LPD_OCM:
            return 4;
        case P::USED_PS_LPD_R5:
        case P::USED_PS_LPD_TCM:
        case P::USED_PS_FPD_A72:
            return 2;
        case P::USED_PS_FPD_L2CACHE:
            return 1;
        // An input without a case above counts as unused, also one that is added to the model
        // later.
        default:
            return 0;
    }
}

// The selected device in the words of the static power data.
std::string getDeviceText(QELEBook const& book, P::StringEnum input) {
    const auto selected = [&book](std::string const& dropDown) {
        return QELEKelvraPowerDesignTab::getSetting(book, dropDown);
    };
    const auto upper = [&](std::string const& dropDown) { return QELMHelperUtils::toUpper(selected(dropDown)); };
    switch (input) {
        case P::DEVICE_NAME:
            return upper(Selection::m_devStr);
        case P::GT_PACKAGE:
            return upper(Selection::m_devStr) + "_" + upper(Selection::m_pkgStr);
        case P::OVER_DRIVE:
            // The range LHP reaches the model in two slots: as overdrive here, and as the grade LP
            // under VOLTAGE_GRADE.
            return upper(Selection::m_voltageRangeStr) == "LHP" ? "OD_YES" : "OD_NO";
        case P::POWER_SCREEN:
            // An L anywhere in the name of the screen, small or capital, makes it LOW_POWER. An
            // empty name is STANDARD.
            return upper(Selection::m_staticScreenStr).find('L') == std::string::npos ? "STANDARD" : "LOW_POWER";
        case P::PROCESS:
            // This text is compared in the case that it has. Whatever does not contain Typ counts
            // as MAX, an empty text too.
            return selected(Selection::m_processStr).find("Typ") == std::string::npos ? "MAX" : "TYP";
        case P::SPEED_GRADE:
            return selected(Selection::m_spdGradeStr);
        case P::TEMP_GRADE: {
            const std::string grade = upper(Selection::m_tempGradeStr);
            return grade == "E" ? "EXTENDED" : grade == "I" ? "INDUSTRIAL" : grade == "M" ? "MILITARY" : "AUTOMOTIVE";
        }
        case P::VOLTAGE_GRADE: {
            const std::string range = upper(Selection::m_voltageRangeStr);
            return range == "LHP" ? "LP" : range;
        }
        default:
            return {};
    }
}

// The key of the voltage ranges. They are those without overdrive.
std::string getSku(QELEBook const& book) {
    // A speed grade of 2 is looked up as SPEED_2. For the range LHP the keys are LP and OD_NO,
    // although the model itself is told OD_YES.
    return QELMKelvraStaticData::getGlobal().SkuList.getOrWarn(
        "SPEED_" + getDeviceText(book, P::SPEED_GRADE), getDeviceText(book, P::VOLTAGE_GRADE),
        getDeviceText(book, P::POWER_SCREEN), getDeviceText(book, P::TEMP_GRADE), "OD_NO");
}

// The slot of a user input, by its row in the table of all inputs of its type.
P::IntEnum countAt(unsigned row) { return static_cast<P::IntEnum>(P::FirstUIInt + row); }
// The first mark lies before the inputs and is none itself, so row 1 is the slot right after it.
// The last mark ends the loops in collectInputs and is no input either. The same holds for the
// counts.
P::StringEnum textAt(unsigned row) { return static_cast<P::StringEnum>(P::FirstUIString + row); }

// The model has a default for everything that it does not get. It need not know a supply of new blocks.
void collectInputs(QELEBook const& book, P& inputs) {
    using Tab = QELEKelvraPowerDesignTab;
    if (QELETab const* tab = book.getTab(TabType::POWER_DESIGN)) {
        std::vector<float> voltages;
        std::vector<int> counts;
        std::vector<std::string> texts;
        // The loops below use the row as the index, so each column has to come back with an entry
        // for every row, headings and hidden supplies included.
        tab->readColumn(&Tab::m_powerSupplyTable, &Tab::m_voltageColumn, voltages);
        tab->readColumn(&Tab::m_debugIntDeviceTable, &Tab::m_debugDeviceSelectionColumn, counts);
        tab->readColumn(&Tab::m_debugStrDeviceTable, &Tab::m_debugDeviceSelectionColumn, texts);
        for (unsigned row = 1; row <= supplies.size(); ++row) {
            // A text that names no slot of the model gives LastFloat and is passed over.
            const P::FloatEnum supply = P::string_to_float_enum(supplies[row - 1]);
            if (supply != P::LastFloat) inputs[supply] = voltages[row - 1];
        }
        // The debug tables list the inputs in the order of the model's enum, and only this order
        // ties a row to its slot.
        for (unsigned row = 1; countAt(row) < P::LastUIInt; ++row) inputs[countAt(row)] = counts[row - 1];
        for (unsigned row = 1; textAt(row) < P::LastUIString; ++row) inputs[textAt(row)] = texts[row - 1];
    }
    // Without this cell the temperature stays as resetUserInputs left it before the call.
    QELECell* temperature = book.lookup(TabType::SUMMARY, &Summary::m_envTableHeader, Summary::m_junctionTempStr,
                                        &Summary::m_envTypeColumn, &Summary::m_envValColumn);
    if (temperature) temperature->getVal(inputs[P::JUNCTION_TEMPERATURE], true);
}

}  // namespace

QELETitle const QELEKelvraPowerDesignTab::m_deviceTable("DEVICE", "Device");
QELETitle const QELEKelvraPowerDesignTab::m_optionColumn("OPTION", "Option");
QELETitle const QELEKelvraPowerDesignTab::m_selectionColumn("SELECTION", "Selection");
// This is no option of the part selection. init adds it to the options, and updateSelection
// derives its value from the name of the device.
std::string const QELEKelvraPowerDesignTab::m_intDeviceStr = "INT_DEVICE_NAME";
QELETitle const QELEKelvraPowerDesignTab::m_powerSummaryTable("POWER_SUMMARY", "Power Summary");
QELETitle const QELEKelvraPowerDesignTab::m_powerSupplyTable("POWER_DESIGN", "Power Design");
QELETitle const QELEKelvraPowerDesignTab::m_supplyColumn("SUPPLY", "Supply");
QELETitle const QELEKelvraPowerDesignTab::m_internalSupplyColumn("INTERNAL_SUPPLY", "Internal Supply");
QELETitle const QELEKelvraPowerDesignTab::m_voltageColumn("VOLTAGE", "Voltage");
QELETitle const QELEKelvraPowerDesignTab::m_minVoltageColumn("MIN_VOLTAGE", "Min Voltage");
QELETitle const QELEKelvraPowerDesignTab::m_maxVoltageColumn("MAX_VOLTAGE", "Max Voltage");
QELETitle const QELEKelvraPowerDesignTab::m_staticCurrentColumn("STATIC", "Static (A)");
QELETitle const QELEKelvraPowerDesignTab::m_dynamicCurrentColumn("DYNAMIC", "Dynamic (A)");
QELETitle const QELEKelvraPowerDesignTab::m_totalCurrentColumn("TOTAL", "Total (A)");
QELETitle const QELEKelvraPowerDesignTab::m_powerupCurrentColumn("POWERUP", "Powerup (A)");
// The two debug tables hold what the static power model is told about the device, one with counts
// and one with texts. collectInputs reads both back.
QELETitle const QELEKelvraPowerDesignTab::m_debugIntDeviceTable("DEBUG_INT_RESOURCE_TABLE", "Debug Int Resource Table");
QELETitle const QELEKelvraPowerDesignTab::m_debugStrDeviceTable("DEBUG_STR_RESOURCE_TABLE",
                                                                "Debug String Resource Table");
QELETitle const QELEKelvraPowerDesignTab::m_debugDeviceOptionColumn("DEBUG_OPTION", "static resource");
QELETitle const QELEKelvraPowerDesignTab::m_debugDeviceSelectionColumn("DEBUG_SELECTION", "value");

void QELEKelvraPowerDesignTab::init() {
    Labels options;
    Selection::getGlobal()->getDeviceSelectionList(options);
    // It has to be the last option, as the limit on the rows below leaves out just the last one.
    options.push_back(m_intDeviceStr);
    QELETable* device =
        addTable(m_deviceTable, {}, static_cast<unsigned>(options.size()),
                 {{m_optionColumn, Computed, "", options}, {m_selectionColumn, Computed, "", updateSelection}});
    device->m_maxRows = static_cast<unsigned>(options.size()) - 1;  // the front end shows the options up to the voltage

    QELETable* summary = addTable(m_powerSummaryTable, {.column = 1}, 3,
                                  {{m_optionColumn, Computed, "", Labels{"Total (W)", "Static (W)", "Dynamic (W)"}},
                                   {m_selectionColumn, Computed, blankValue<float>, updatePowerSummary}});
    summary->getHeaderRow()->setIsEnabled(false);

    initPowerSupplyTable();

    Labels counts;
    P::getIntUserInputNames(counts);
    addTable(m_debugIntDeviceTable, {.row = 2}, static_cast<unsigned>(counts.size()),
             {{m_debugDeviceOptionColumn, Computed, "", counts},
              {m_debugDeviceSelectionColumn, Editable, blankValue<int>, updateCount}});
    Labels texts;
    P::getStringUserInputNames(texts);
    addTable(
        m_debugStrDeviceTable, {.column = 1, .row = 2}, static_cast<unsigned>(texts.size()),
        {{m_debugDeviceOptionColumn, Computed, "", texts}, {m_debugDeviceSelectionColumn, Editable, "", updateText}});
    // This has to come after the tables are built, as it looks up the supply table and its rows.
    adaptToDevice();
}

// Looks the option up in the device table that updateSelection fills. getDeviceText thus takes the
// part from the cells of the book and not from the global selection.
std::string QELEKelvraPowerDesignTab::getSetting(QELEBook const& book, std::string const& option,
                                                 std::string const& fallback) {
    QELECell* cell = book.lookup(TabType::POWER_DESIGN, &m_deviceTable, option, &m_optionColumn, &m_selectionColumn);
    return valueOr<std::string>(cell, fallback);
}

void QELEKelvraPowerDesignTab::updateSelection(QELEUID const& uid) {
    const auto option = get<std::string>(uid, m_optionColumn);
    // The internal name has no setting of its own, so the setting of the device is fetched first
    // and translated afterwards.
    std::string selected =
        Selection::getGlobal()->getCurrentSetting(option == m_intDeviceStr ? Selection::m_devStr : option);
    if (option == m_intDeviceStr) selected = QELEKelvraPowerIntf::getInternalDeviceName(selected);
    uid.cell()->setValAndMarkEngineClean(selected);
}

void QELEKelvraPowerDesignTab::updatePowerSummary(QELEUID const& uid) {
    const unsigned row = uid.row()->getIndex();
    // The rows follow the order of the labels in init: total, static, dynamic. A change to one has
    // to be made in the other too.
    const std::string key = row == 1 ? "TOTAL" : row == 2 ? "STATIC" : "DYNAMIC";
    // Nothing is added up here: the summary tab stores its results by key, and 0 is the fallback.
    QELECell* watts =
        uid.book()->lookup(TabType::SUMMARY, &Summary::m_StoreInfoTable, key, &Summary::m_KeyCol, &Summary::m_ValueCol);
    writeWatts(uid, m_selectionColumn, valueOr<float>(watts, 0));
}

void QELEKelvraPowerDesignTab::initPowerSupplyTable() {
    Labels headings;
    for (SupplyGroup const& group : supplyGroups) {
        headings.push_back(group.m_heading);
        // Leaves an empty label for each supply, which updateSupply fills in. This keeps the
        // labels level with supplies: a heading and seven blanks for the first group.
        headings.resize(headings.size() + group.m_supplies.size());
    }
    // The voltage and its two limits share one formula, which writes all three cells of the row.
    // Only the voltage can be edited.
    QELETable* table =
        addTable(m_powerSupplyTable, {.row = 1, .width = 3, .weight = 1}, static_cast<unsigned>(supplies.size()),
                 {{m_supplyColumn, Computed, "", headings, updateSupply},
                  {m_internalSupplyColumn, Computed, "", Labels(supplies.begin(), supplies.end())},
                  {m_voltageColumn, Editable, blankValue<float>, updateVoltage},
                  {m_minVoltageColumn, Computed, blankValue<float>, updateVoltage},
                  {m_maxVoltageColumn, Computed, blankValue<float>, updateVoltage},
                  {m_staticCurrentColumn, Computed, blankValue<float>, updateStaticCurrent},
                  {m_dynamicCurrentColumn, Computed, blankValue<float>, updateDynamicCurrent},
                  {m_totalCurrentColumn, Computed, blankValue<float>, updateTotalCurrent},
                  {m_powerupCurrentColumn, Computed, blankValue<float>, updatePowerupCurrent}});
    for (unsigned row = 1; row <= supplies.size(); ++row) {
        // An empty text in supplies is the mark of a heading, as no supply has an empty name.
        if (supplies[row - 1].empty()) makeHeading(table->getRow(row));
    }
    closeRows(table);
}

// Supplies that the device does not have are hidden, but keep their voltages: the static power model is given them all.
void QELEKelvraPowerDesignTab::adaptToDevice() {
    QELETable* table = getTable(&m_powerSupplyTable);
    unsigned row = 0;
    for (SupplyGroup const& group : supplyGroups) {
        const bool isShown = group.m_resources.empty() || Selection::getGlobal()->hasAnyOf(group.m_resources);
        // The limit is included, so that the heading goes with its supplies: a group of four takes
        // five rows. The row runs on from group to group and is raised before its use, as rows
        // count from 1.
        for (std::size_t i = 0; i <= group.m_supplies.size(); ++i) table->getRow(++row)->setIsShown(isShown);
    }
}

void QELEKelvraPowerDesignTab::updateSupply(QELEUID const& uid) {
    // The spaces indent the supply under its heading.
    uid.cell()->setValAndMarkEngineClean("   " + getSupplyName(supplyOf(uid)));
}

// A voltage that the user entered is his as long as the part allows it, also where it is nominal for another part. One
// that is nominal when it is entered follows the part.
void QELEKelvraPowerDesignTab::updateVoltage(QELEUID const& uid) {
    std::string const& supply = supplyOf(uid);
    const std::string sku = getSku(*uid.book());
    auto const& voltages = QELMKelvraStaticData::getGlobal().VoltageRange;
    // A missing grade has been told: its voltages are no news.
    const float nominal = isUnset(sku) ? unsetValue<float> : voltages.getOrWarn("NOM", supply, sku);
    const float min = voltages.get("MIN", supply, sku);
    const float max = voltages.get("MAX", supply, sku);
    // An entered voltage can be checked only when all three values are known. Without them it is
    // kept as it is.
    const bool hasRange = !isUnset(nominal) && !isUnset(min) && !isUnset(max);

    QELECell* cell = uid.row()->getCell(&m_voltageColumn);
    float voltage = 0;
    // A cell that cannot be read and a value that is not finite both count as blank, and so take
    // the nominal voltage.
    const bool isBlank = !cell->getVal(voltage, false) || !std::isfinite(voltage);
    // The formula is static, so it reaches the voltages that it remembers through the tab of the
    // cell. The cast needs that tab to be of this class.
    auto& tab = static_cast<QELEKelvraPowerDesignTab&>(*uid.tab());
    // The map remembers for each supply the nominal voltage that its cell follows. try_emplace
    // puts in the present one only for a supply that is new, and leaves an older one alone, so
    // that the next step can compare the cell with the nominal of the part before.
    const auto [followed, isFirst] = tab.m_followed.try_emplace(supply, nominal);
    // A voltage equal to the followed one is not the user's. When the nominal goes from 0.80 to
    // 0.88, a cell with 0.80 moves along, while one with 0.85 counts as entered. Without a
    // nominal, whatever the cell holds counts as entered.
    const bool isEntered = !isBlank && (isUnset(nominal) || voltage != followed->second);
    // The limits themselves are allowed: within 0.775 to 0.825, an entered 0.825 is kept and 0.85
    // is replaced.
    const bool isKept = isEntered && (!hasRange || (voltage >= min && voltage <= max));
    // Only a voltage outside a known range gets here, so the message has a number for both limits
    // and for the nominal value.
    if (isEntered && !isKept) {
        std::cout << "Set Voltage " << voltage << " for the supply " << getSupplyName(supply)
                  << " beyond the specified range of (" << min << "-" << max << ").\nSetting it to nominal value of "
                  << nominal << std::endl;
        // The note for the user covers just the first calculation of each supply, and only rows
        // that are enabled. Later replacements are told on the output alone. The first supply
        // opens the sentence, and the others follow after commas.
        if (isFirst && uid.row()->isEnabled()) {
            tab.m_replaced += (tab.m_replaced.empty() ? "Not allowed for the part, and replaced: " : ", ") +
                              getSupplyName(supply) + " " + QELMHelperUtils::ToString(voltage) + " V by " +
                              QELMHelperUtils::ToString(nominal) + " V";
        }
    }
    // Blank, followed and refused voltages all take the nominal one of the present part.
    if (!isKept) voltage = nominal;
    // An entered voltage that equals the new nominal must stay the user's. A blank is remembered
    // for it, which does not match the cell, so the next call finds it entered again. With 0.88
    // entered and a part whose nominal is 0.88, the cell does not drop to 0.80 with the next part
    // if that allows 0.88. An unknown nominal leaves the memory alone.
    if (!isUnset(nominal)) followed->second = isKept && voltage == nominal ? blankValue<float> : nominal;
    cell->setValAndMarkEngineClean(voltage);
    write(uid, m_minVoltageColumn, min);
    write(uid, m_maxVoltageColumn, max);
}

QELMKelvraStaticParams const& QELEKelvraPowerDesignTab::getStaticPower(QELEBook const& book) {
    static P inputs;  // kept, as a new store is built of many texts
    static P lastInputs;
    static std::optional<P> results;
    // The store still holds the inputs of the last call. Without the reset, a value that cannot be
    // read this time would stay from before.
    inputs.resetUserInputs();
    collectInputs(book, inputs);
    if (!results || !inputs.hasSameUserInputs(lastInputs)) {
        // The model writes its results into the store that it gets, so it works on a copy. inputs
        // keeps only what was collected, ready for the next comparison.
        P store = inputs;
        QELEKelvraPowerIntf::getGlobal().getPower(store);
        results = std::move(store);
        lastInputs = inputs;
    }
    // The reference is to the one kept result, which a call with other inputs replaces. Callers
    // should take their number out at once and not hold on to the reference.
    return *results;
}

// A hidden supply shows no currents.
void QELEKelvraPowerDesignTab::writeCurrent(QELEUID const& uid, QELETitle const& column, float amperes) {
    if (!uid.row()->isEnabled()) return uid.cell()->setBlankAndMarkEngineClean();
    writeWatts(uid, column, amperes);
}

void QELEKelvraPowerDesignTab::updateStaticCurrent(QELEUID const& uid) {
    // The slot is found by its name: VCCINT leads to VCCINT_STATIC_CURRENT. A supply for which the
    // model has no such output gets 0.
    const P::FloatEnum output = P::string_to_float_enum(supplyOf(uid) + "_STATIC_CURRENT");
    writeCurrent(uid, m_staticCurrentColumn, output == P::LastFloat ? 0 : getStaticPower(*uid.book())[output]);
}

// What all blocks draw from the supply, and what it delivers through the pins.
void QELEKelvraPowerDesignTab::updateDynamicCurrent(QELEUID const& uid) {
    const float voltage = get<float>(uid, m_voltageColumn, 0);
    // Without a voltage there is nothing to divide by, so the current stays blank.
    if (voltage == 0) return uid.cell()->setBlankAndMarkEngineClean();
    float watts = 0;
    // The walk goes from the first mark of the enum up to the second, which is left out. The power
    // of a tab outside these marks does not reach the supplies.
    for (TabType type = TabType::ESTIMATION_START; type != TabType::ESTIMATION_END; ++type) {
        QELETab const* tab = uid.book()->getTab(type);
        // A tab that is switched off adds nothing, even if its power table still has values.
        if (!tab || !tab->isEnabled()) continue;
        // The name of the supply is the key of the rail in the power table of each tab. A tab that
        // does not use the rail adds 0.
        watts +=
            valueOr<float>(tab->lookup(&m_PowerTable, supplyOf(uid), &m_InternalRailColumn, &m_ActivePowerColumn), 0);
    }
    watts += QELEKelvraIoTab::getOffchipPower(*uid.book(), supplyOf(uid));
    // Power over voltage gives the current: 1.6 W at 0.8 V are 2 A.
    writeCurrent(uid, m_dynamicCurrentColumn, watts / voltage);
}

void QELEKelvraPowerDesignTab::updateTotalCurrent(QELEUID const& uid) {
    // The fallback lets a blank current count as 0, so the total still shows the static part when
    // the dynamic one is blank.
    const float staticCurrent = get<float>(uid, m_staticCurrentColumn, 0);
    const float dynamicCurrent = get<float>(uid, m_dynamicCurrentColumn, 0);
    writeCurrent(uid, m_totalCurrentColumn, dynamicCurrent + staticCurrent);
}

// Not estimated.
void QELEKelvraPowerDesignTab::updatePowerupCurrent(QELEUID const& uid) {
    // A shown row gets -1 in place of a current, while writeCurrent leaves the cell of a hidden
    // one blank.
    writeCurrent(uid, m_powerupCurrentColumn, -1);
}

void QELEKelvraPowerDesignTab::updateCount(QELEUID const& uid) {
    // The count depends on the slot alone and replaces what the cell held before.
    uid.cell()->setValAndMarkEngineClean(getUsedCount(countAt(uid.row()->getIndex())));
}

void QELEKelvraPowerDesignTab::updateText(QELEUID const& uid) {
    const P::StringEnum input = textAt(uid.row()->getIndex());
    const std::string text = getDeviceText(*uid.book(), input);
    // The row of the process is where the leakage data is checked, as it takes the device and the
    // process together. The check only warns and does not change the text.
    if (input == P::PROCESS) {
        auto const& leakage = QELMKelvraStaticData::getGlobal().VtCoefficient;
        const std::string device = getDeviceText(*uid.book(), P::DEVICE_NAME);
        const bool isKnown = leakage.hasAnyOrWarn(device, text);
        for (char const* supply : {"VCCINT", "VCCRAM", "VCCAUX", "VCCSOC"}) {  // every device leaks on them
            // If the data lacks the device or the process altogether, the warning above is enough,
            // and the four for the supplies are left out.
            if (isKnown) leakage.hasAnyOrWarn(device, text, supply);
        }
    }
    uid.cell()->setValAndMarkEngineClean(text);
}
