// The export file of ZAM, the earlier spreadsheet.

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <cmath>
#include <functional>
#include <map>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/files/failure.h"
#include "engine/import/imported_rows.h"
#include "engine/import/xml_import.h"
#include "engine/tabs/clock_tab.h"
#include "engine/tabs/power_design_tab.h"
#include "engine/tabs/summary_tab.h"
#include "models/catalogue/parts.h"
#include "models/framework/helper_utils.h"

using namespace qelm;
using imported::Row;
using imported::Rows;
using Selection = QELEPartSelection;
using Tree = boost::property_tree::ptree;
using enum QELEEnums::TabType;

namespace {

constexpr char DEVICE[] = "POWERDATA.ENVIRONMENT.DEVICE";
constexpr char BLOCKS[] = "POWERDATA.BLOCKDETAILS.BYTYPE";
constexpr char SMX[] = "POWERDATA.SMX";

QELEBook& book() { return *QELEBookMgr::getGlobal().getOrCreateCurrentBook(); }

// Why the file cannot be imported; empty for an export of a device that can be selected.
std::string findObstacle(std::string const& path, Tree& document) {
    // One of the three elements is enough, so an export of the blocks alone is accepted too.
    const bool isExport = document.get_child_optional("POWERDATA.ENVIRONMENT") ||
                          document.get_child_optional("POWERDATA.BLOCKDETAILS") || document.get_child_optional(SMX);
    if (!isExport) return describeRefusal(path, "no ZAM export");
    Row device = imported::attributesOf(document, DEVICE);
    // An export that names no part passes; importZamFile then keeps the device that is selected.
    if (device["part"].empty()) return {};
    // The underscore makes the part match as a whole: "AB1" finds "AB1_X" but not "AB10_X". Both
    // sides are in capitals, so the file may write the part in any letters.
    const std::string beginning = QELMHelperUtils::toUpper(device["part"] + "_");
    QELMKelvraPartsData const& catalogue = QELMKelvraPartsData::getGlobal();
    for (std::string const& series : catalogue.getCfgKeys({"DEVICE_DATA"})) {
        for (std::string const& part : catalogue.getCfgKeys({"DEVICE_DATA", series})) {
            if (QELMHelperUtils::toUpper(part).starts_with(beginning)) return {};
        }
    }
    return describeRefusal(path, "not in the device catalogue: " + device["part"]);
}

// The device grade "-1LQ" is speed, voltage range and static screen; shorter ones leave the rest open, and may end with
// a letter that is no voltage range. The selection knows its values in any letters. Returns a message that names those
// that the catalogue does not offer.
std::string selectDevice(Row device) {
    Selection& selection = *Selection::getGlobal();
    // Gives an empty text for a position past the end, where substr alone would throw. Short
    // grades rely on this.
    const auto letters = [](std::string const& text, std::size_t first, std::size_t count = 1) {
        return first < text.size() ? text.substr(first, count) : std::string();
    };
    std::string const& part = device["part"];
    std::string const& grade = device["deviceGrade"];
    // The catalogue names a range by the letter and a "P": "-1LQ" gives "LP".
    const std::string range = letters(grade, 2) + "P";
    QELMKelvraPartsData const& catalogue = QELMKelvraPartsData::getGlobal();
    // A grade of four characters or more has its range letter for certain. In a shorter one the
    // third character counts only if the catalogue has a core voltage for the range made from it;
    // otherwise the range stays open.
    const bool hasRange =
        grade.size() > 3 || !isUnset(catalogue.getDeviceCoreVoltageMap(QELMHelperUtils::toUpper(range)));
    // What the export leaves out goes in as an empty text. The process is the exception: whatever
    // is not "typical", even a missing one, selects the maximum. The core voltage is cut to five
    // characters, so "0.800V" becomes "0.800".
    return selection.restoreChoices({
        {Selection::m_familyStr, selection.getDevice2FamilyName(part)},
        {Selection::m_devStr, part},
        {Selection::m_pkgStr, device["package"]},
        {Selection::m_tempGradeStr, letters(device["grade"], 0)},
        {Selection::m_spdGradeStr, grade.starts_with('-') ? letters(grade, 1) : ""},
        {Selection::m_processStr,
         QELMHelperUtils::toUpper(device["process"]) == "TYPICAL" ? Selection::m_typStr : Selection::m_maxStr},
        {Selection::m_staticScreenStr, letters(grade, 3)},
        {Selection::m_voltageRangeStr, hasRange ? range : ""},
        {Selection::m_coreVoltageStr, letters(device["coreVoltage"], 0, 5)},
    });
}

// The supplies that the export knows by other names.
const std::map<std::string, std::string> supplyNames{
    {"VCC_SMX", "VCCSMX"},       {"VCCO_FIO", "VCCOFIO"},       {"VCCO_503", "VCCOFIO"},
    {"VCCO_PMIO0", "VCCOPMIO0"}, {"VCCO_PMIO1", "VCCOPMIO1"},   {"VCCO_PMIO2", "VCCOPMIO2"},
    {"VCCAUX_SMX", "VCCAUXSMX"}, {"VCCAUX_SMON", "VCCAUXSMON"}, {"VCC_FUSE", "VCCFUSE"},
    {"VCC_PSINTLP", "VCCPSLP"},  {"VCC_PSINTFP", "VCCPSFP"},    {"VCC_SOC", "VCCSOC"},
    {"VCCINT_IO", "VCCINTIO"},   {"VCCBRAM", "VCCRAM"},         {"VCC_PSBATT", "VCCBATT"},
};

void importVoltages(Rows const& sources) {
    using Supplies = QELEKelvraPowerDesignTab;
    // Each source is a copy, since operator[] adds an attribute that is missing.
    for (Row source : sources) {
        if (source["name"].empty()) continue;
        const std::string name = QELMHelperUtils::toUpper(source["name"]);
        // A name that is not in the map is looked up unchanged, in capitals. "vcco_pmio0" becomes
        // "VCCOPMIO0". Both VCCO_FIO and VCCO_503 lead to VCCOFIO, so the later of them in the
        // file stands.
        const auto known = supplyNames.find(name);
        QELECell* cell = book().lookup(POWER_DESIGN, &Supplies::m_powerSupplyTable,
                                       known == supplyNames.end() ? name : known->second,
                                       &Supplies::m_internalSupplyColumn, &Supplies::m_voltageColumn);
        // A supply that the table does not have is passed over, and the others are still imported.
        if (cell) cell->setValAndMarkEngineClean(source["voltage"]);
    }
    // The cast gives null for a missing tab as well as for one of another type, and then this step
    // falls away.
    if (auto* supplies = dynamic_cast<Supplies*>(book().getTab(POWER_DESIGN))) supplies->forgetFormerPart();
}

void importTemperature(Tree& document) {
    using Summary = QELEKelvraSummaryTab;
    // The order is the preference: the temperature set by the user wins, and JUNCTIONTEMP is read
    // only when the first has no value. The return below ends the search at the first value found.
    for (std::string source : {"USER_JUNCTION", "JUNCTIONTEMP"}) {
        const std::string degrees =
            imported::attributesOf(document, "POWERDATA.ENVIRONMENT.THERMAL." + source)["value"];
        if (degrees.empty()) continue;
        QELECell* cell = book().lookup(SUMMARY, &Summary::m_envTableHeader, Summary::m_junctionTempStr,
                                       &Summary::m_envTypeColumn, &Summary::m_envValColumn);
        if (cell) cell->setValAndMarkEngineClean(degrees);
        return;
    }
}

// The export writes activity rates in per cent.
void fromPerCent(Row& row, std::string const& rate) {
    // find rather than operator[], so that a rate the file leaves out stays out of the row. "12.5"
    // becomes "0.125000".
    const auto found = row.find(rate);
    if (found != row.end()) found->second = imported::toText(imported::toFloat(found->second) / 100);
}

// Blocks name their clock by its tag, the text of frequency and name. Where only the name is right, they mean the clock
// of that name, and of several the one with the nearest frequency.
void findClocks(Rows& rows) {
    using Clocks = QELEKelvraClockTab;
    std::vector<std::string> tags;
    for (Row& row : rows) {
        for (auto& [attribute, text] : row) {
            // The ending without its first letter matches "clockFreq" as well as names such as
            // "portAClockFreq".
            const bool isClock = attribute.ends_with("lockFreq") || attribute == "Clock";
            const std::string name = Clocks::nameIn(text);
            // A text without a clock name, such as a bare frequency, stays as it is.
            if (!isClock || name.empty()) continue;
            // The tags are read once, at the first block that names a clock. They must be in the
            // table by then, which is why importBlocks writes the clocks before the other blocks.
            if (tags.empty()) {
                book().getTab(CLOCK)->readColumn(&Clocks::m_ClockConfigTable, &Clocks::m_ClockTag, tags);
            }
            // An exact tag needs no search.
            if (std::find(tags.begin(), tags.end(), text) != tags.end()) continue;
            // Pairs compare by their first part, and false is less than true, so a clock of the
            // right name beats any other however near its frequency. For 240 and two clocks of
            // that name at 100 and 250, the pairs are (false, 140) and (false, 10), and the second
            // wins.
            const auto distance = [&, frequency = imported::toFloat(text)](std::string const& tag) {
                return std::pair(Clocks::nameIn(tag) != name, std::abs(imported::toFloat(tag) - frequency));
            };
            const auto tag = std::ranges::min_element(tags, {}, distance);
            // If no clock has the name, the nearest one is a stranger, and the text stays as the
            // file has it.
            if (tag != tags.end() && Clocks::nameIn(*tag) == name) text = *tag;
        }
    }
}

// A clock manager completes the row of the clock that it drives.
void importClockManager(Tree& block, std::string const& type) {
    using Clocks = QELEKelvraClockTab;
    QELETable* table = imported::findTable(CLOCK, "CLOCK_CONFIGURATION");
    if (!table) return;
    for (Row manager : imported::childrenOf(block, type)) {
        // extract takes the name out of the row, so that writing the row cannot put the manager's
        // name in a column of the clock. It returns below as "clkmgrname".
        auto name = manager.extract("name");
        // The clock that a manager drives is the one whose source is the manager's name. Without
        // such a clock the manager is skipped.
        QELECell* fanout = table->lookup(name ? name.mapped() : "", &Clocks::m_Source, &Clocks::m_Fanout);
        if (!fanout) continue;
        // A clock from whose cell no fanout can be read gets a fanout of 1.
        if (int count = 0; !fanout->getVal(count, true)) fanout->setValAndMarkEngineClean(1);
        if (name) manager["clkmgrname"] = name.mapped();
        // emplace keeps a type that the element states itself; otherwise the block's type, such as
        // "KPLL", goes in.
        manager.emplace("clkmgrtype", type);
        // The last argument is the row of the clock just found, so the manager's columns land
        // beside that clock and not in the first row.
        table->writeRows(QELEEnums::TitleType::ZAM, {manager}, QELEUID(fanout).row()->getIndex());
    }
}

// A RAM and what stands below it for each port: the width of port A is the RAM's "portAwidth".
Rows ramsOf(Tree& block, std::string const& type) {
    Rows rams;
    for (auto& [name, element] : block) {
        if (name != type) continue;
        Row& ram = rams.emplace_back(imported::attributesOf(element));
        for (Row port : imported::childrenOf(element, "RAMPORT")) {
            // Port "A" with a "width" gives "portAwidth". The port's own name is removed before
            // the copy, or it would become a setting "portAname".
            const std::string prefix = "port" + port["name"];
            port.erase("name");
            for (auto const& [setting, value] : port) ram[prefix + setting] = value;
        }
        // Without a sleepRate the row gets no autoSleep either.
        if (const auto rate = ram.find("sleepRate"); rate != ram.end()) {
            ram["autoSleep"] = rate->second == "Auto" ? "Enabled" : "Disabled";
            // A value above 1 can only be per cent, so "50" becomes "0.500000" while "0.5" and "1"
            // stay. "Auto" is no number, counts as 0 here and keeps its text.
            if (imported::toFloat(rate->second) > 1) fromPerCent(ram, "sleepRate");
        }
    }
    return rams;
}

Rows pinsOf(Tree& block, std::string const& type) {
    Rows pins = imported::childrenOf(block, type);
    for (Row& pin : pins) {
        // The presence of numDN alone decides the type, whatever its value.
        pin["ioType"] = pin.contains("numDN") ? "DN" : "KP";
        // Anything but the exact text "High Perf", also a missing attribute, means low power.
        pin["ibuf"] = pin["ibufLowPower"] == "High Perf" ? "High Perf" : "Low Power";
        if (const auto termination = pin.find("extTerm"); termination != pin.end()) {
            const bool isKnown = termination->second == "FP_VTT_40" || termination->second == "FP_VTT_48" ||
                                 termination->second == "FP_VTT_60";
            // The first seven characters are "FP_VTT_", so "FP_VTT_40" becomes "40". A pin without
            // extTerm does not get one.
            termination->second = isKnown ? termination->second.substr(7) : "None";
        }
    }
    return pins;
}

// One element holds both controllers of the module.
Rows controllersOf(Tree& block, std::string const& type) {
    const Row module = imported::attributesOf(block, type);
    // There are two rows even if the module describes only one controller, so that the second
    // controller does not move up into the first row.
    Rows controllers(2);
    for (unsigned number = 0; number < 2; ++number) {
        const std::string prefix = "pcie" + std::to_string(number);
        // The name goes to both rows, the others by number: "pcie1LinkSpeed" becomes the "speed"
        // of the second row.
        const std::pair<std::string, char const*> attributes[] = {{"name", "name"},
                                                                  {prefix + "Mode", "mode"},
                                                                  {prefix + "LinkSpeed", "speed"},
                                                                  {prefix + "LaneWidth", "width"}};
        for (auto const& [from, to] : attributes) {
            if (module.contains(from)) controllers[number][to] = module.at(from);
        }
    }
    return controllers;
}

void importProcessingSystem(Tree& block, std::string const&) {
    struct Domain {
        std::string m_path;
        std::vector<std::string> m_units;
        char const* m_table;
        char const* m_count;
    };
    // The order of the units is the order of the rows in the table, so an entry must not be moved
    // or dropped. The last text names the one count column that the domain's table takes.
    static const Domain domains[] = {
        {"PSV2.LPD.", {"PROCESSOR", "TCM_MEMORY", "OCM_MEMORY", "LPINTERCONNECT"}, "LOW_POWER_DOMAIN", "numCores"},
        {"PSV2.LPD.IOINTERFACES.", {"DUAL_GEM", "USB", "LOW_PERF_IOS"}, "LOW_POWER_DOMAIN_IO", "gpio"},
        {"PSV2.FPD.", {"PROCESSOR", "MEMORY", "FPINTERCONNECT", "CCI"}, "FULL_POWER_DOMAIN", "numCores"},
    };
    for (Domain const& domain : domains) {
        Rows rows;
        for (std::string const& unit : domain.m_units) {
            // A unit that the export lacks still adds an empty row, which keeps the units after it
            // in their places.
            rows.push_back(imported::attributesOf(block, domain.m_path + unit));
            // Only the count, the clock and the load are kept; other attributes of a unit do not
            // reach the table.
            std::erase_if(rows.back(), [&](auto const& attribute) {
                return attribute.first != domain.m_count && attribute.first != "clockFreq" && attribute.first != "load";
            });
        }
        imported::write(PS, domain.m_table, rows);
    }
}

// The settings of the platform management controller, row by row. Without one of them none counts.
void importSmx(Row const& smx) {
    // An export without the element comes as an empty row and ends here. The test also guards the
    // calls of at below, which throw for a missing name.
    for (char const* name :
         {"psPowerMode", "plPowerMode", "systemFreq", "systemLoad", "qspi", "ospi", "sd", "i2c", "jtag"}) {
        if (!smx.contains(name)) return;
    }
    const auto setting = [](std::string const& text) { return Row{{"setting", text}}; };
    const auto ifUsed = [&](char const* name, std::string const& text, std::string const& otherwise = "None") {
        return smx.at(name) == "Yes" ? text : otherwise;
    };
    // An empty row holds the place of each heading, the third, sixth and ninth row of the table,
    // so that the settings after it meet their own rows.
    const Row heading;
    // Both flash interfaces share one row, and QSPI wins: the nested call gives OSPI only if qspi
    // is not "Yes", and "None" if neither is.
    imported::write(
        PS, "SMX_HEADER",
        {setting(smx.at("psPowerMode")), setting(smx.at("plPowerMode")), heading, setting(smx.at("systemFreq")),
         setting(smx.at("systemLoad")), heading, setting(ifUsed("qspi", "QSPI", ifUsed("ospi", "OSPI"))),
         setting(ifUsed("sd", "Sd/eMMC")), heading, setting(ifUsed("i2c", "I2C")), setting(ifUsed("jtag", "JTAG"))});
}

// The clock of the array or the network, which the export gives to their elements.
void importFrequency(QELEEnums::TabType tab, Row const& element) {
    if (element.contains("clk_freq")) imported::write(tab, "FREQUENCY", {{{"Value", element.at("clk_freq")}}});
}

void importArray(Tree& block, std::string const&) {
    Row streams = imported::attributesOf(block, "INTERFACE");
    // Both numbers must be there; with only one of them the table keeps its streams.
    if (streams.contains("plStreams") && streams.contains("nocStreams")) {
        imported::write(VXL, "INTERFACE_ARRAY_POWER",
                        {{{"numStreams", streams["plStreams"]}}, {{"numStreams", streams["nocStreams"]}}});
    }
    importFrequency(VXL, imported::attributesOf(block, "VXL_MODULE"));
    // Every module with attributes gets its own row here, while the frequency above is written
    // once for the whole tab.
    imported::write(VXL, "VXL_ENGINE", imported::childrenOf(block, "VXL_MODULE"));
}

void importNetwork(Tree& block, std::string const&) {
    importFrequency(NOC_DDRMC, imported::attributesOf(block, "CLK"));
    Rows paths = imported::childrenOf(block, "PATH");
    for (Row& path : paths) {
        const auto found = path.find("dataPath");
        if (found == path.end()) continue;
        // Brings the path into the form that the compiler's report also uses: "VXL->VXL" becomes
        // "VXL_TO_VXL" and then "VEXEL_TO_VEXEL".
        boost::replace_all(found->second, "->", "_TO_");
        boost::replace_all(found->second, "VXL", "VEXEL");
    }
    imported::write(NOC_DDRMC, "NOC_TABLE", paths);
}

// Imports one type of block. The element has the type's name, and so have the elements below it that are rows.
using Importer = std::function<void(Tree& block, std::string const& type)>;

// Makes the importer for blocks that fill one table. A block whose elements are not plain rows
// brings its own function to read them.
Importer rowsInto(QELEEnums::TabType tab, char const* table, std::vector<std::string> const& ratesInPerCent = {},
                  Rows (*read)(Tree&, std::string const&) = imported::childrenOf) {
    // The capture by value copies the list of rates into the importer. A reference would outlive
    // the temporary list that each call in the map below passes.
    return [=](Tree& block, std::string const& type) {
        Rows rows = read(block, type);
        for (Row& row : rows) {
            for (std::string const& rate : ratesInPerCent) fromPerCent(row, rate);
        }
        // This comes before the write, so that the table receives tags that exist among its
        // clocks.
        findClocks(rows);
        imported::write(tab, table, rows);
    };
}

// The keys are the names of the blocks in the export; importBlocks passes over a block that has
// none here. A clock manager's key also serves as its type in the table.
const std::map<std::string, Importer> importers{
    {"CLOCK", rowsInto(CLOCK, "CLOCK_CONFIGURATION")},
    {"ZCM", importClockManager},
    {"KPLL", importClockManager},
    {"DPLL", importClockManager},
    {"LOGIC", rowsInto(LOGIC, "LOGIC_CONFIGURATION", {"toggleRate"})},
    {"IO", rowsInto(IO, "IO_SETTINGS", {"toggleRate"}, pinsOf)},
    {"BRAM", rowsInto(BRAM, "BRAM_CONFIGURATION", {"toggleRate"}, ramsOf)},
    {"JRAM", rowsInto(JRAM, "JRAM_CONFIGURATION", {"toggleRateInput", "toggleRateOutput"}, ramsOf)},
    {"DSP", rowsInto(DSP, "DSP_CONFIGURATION", {"toggleRate"})},
    {"PSV1", importProcessingSystem},
    {"VXL", importArray},
    {"NOC", importNetwork},
    {"TQAE5", rowsInto(TQA, "TQA_CONFIGURATION")},
    {"TQB", rowsInto(TQB, "TQB_CONFIGURATION")},
    {"TQC", rowsInto(TQC, "TQC_CONFIGURATION")},
    {"QXM", rowsInto(QXM, "QXM_CONFIGURATION", {}, controllersOf)},
    {"QXM5", rowsInto(QXM5, "QXM5_CONFIGURATION", {}, controllersOf)},
    {"PCIE", rowsInto(PCIE, "PCIE_CONFIGURATION")},
    {"PCIE5B", rowsInto(PCIE5, "PCIE5_CONFIGURATION")},
    {"LXMAC", rowsInto(LXMAC, "LXMAC_CONFIGURATION")},
    {"KXMAC", rowsInto(KXMAC, "KXMAC_CONFIGURATION")},
    {"ILKN", rowsInto(ILKN, "ILKN_CONFIGURATION")},
    {"QFEC", rowsInto(FEC, "QFEC_CONFIGURATION")},
    {"QSC", rowsInto(QSC, "QSC_CONFIGURATION")},
};

// The other blocks name the clocks, and the clock managers complete them. Only the first list of clocks counts.
void importBlocks(Tree& blocks) {
    // Elements that are no block get an empty name, for which there is no importer.
    const auto typeOf = [](Tree::value_type& block) {
        return block.first == "BLOCKTYPE" ? imported::attributesOf(block.second)["name"] : std::string();
    };
    const auto clocks =
        std::find_if(blocks.begin(), blocks.end(), [&](auto& block) { return typeOf(block) == "CLOCK"; });
    // Clocks go first wherever they stand in the file, since findClocks and importClockManager
    // look them up in the table.
    if (clocks != blocks.end()) importers.at("CLOCK")(clocks->second, "CLOCK");
    for (auto& block : blocks) {
        const auto importer = importers.find(typeOf(block));
        // All lists of clocks are skipped here: the first is already imported, and a second would
        // write over its rows.
        if (importer != importers.end() && importer->first != "CLOCK") importer->second(block.second, importer->first);
    }
}

}  // namespace

// Changes only the message, never the book. An empty message from findObstacle means that the file
// can be imported.
bool QELEXmlImport::isZamFile(std::string const& path) {
    Tree document = imported::readFile(path);
    m_message = findObstacle(path, document);
    return m_message.empty();
}

bool QELEXmlImport::importZamFile(std::string path, bool) {
    Tree document = imported::readFile(path);
    m_message = findObstacle(path, document);
    if (!m_message.empty()) return false;
    const Row device = imported::attributesOf(document, DEVICE);
    // From here on a message no longer means refusal: it names the choices that the catalogue does
    // not offer, and the import goes on and returns true.
    if (device.contains("part") && !device.at("part").empty()) m_message = selectDevice(device);
    // The device is selected and the tabs redrawn before anything else is written, since all later
    // steps look up their cells and tables in the tabs of the present device.
    Selection::getGlobal()->redrawTabs();
    importVoltages(imported::childrenOf(document, "POWERDATA.ENVIRONMENT.VOLTAGESOURCES.SOURCE"));
    importTemperature(document);
    // An export without blocks still brings its device, voltages and temperature.
    if (auto blocks = document.get_child_optional(BLOCKS)) importBlocks(*blocks);
    importSmx(imported::attributesOf(document, SMX));
    return true;
}
