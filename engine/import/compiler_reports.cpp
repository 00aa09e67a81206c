// The power reports of the compilers for the array and for the network on chip.

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <iostream>
#include <map>

#include "engine/core/table.h"
#include "engine/device/part_selection.h"
#include "engine/files/failure.h"
#include "engine/import/imported_rows.h"
#include "engine/import/xml_import.h"
#include "models/framework/helper_utils.h"

using imported::Row;
using imported::Rows;
using imported::toCount;
using imported::toFloat;
using imported::toText;
using TabType = QELEEnums::TabType;
using Tree = boost::property_tree::ptree;

namespace {

// The fallback stands in only for a missing attribute; one that is present with an empty text
// gives that empty text.
std::string valueOf(Row const& row, std::string const& name, std::string const& fallback = {}) {
    const auto found = row.find(name);
    return found == row.end() ? fallback : found->second;
}

// A sum of counts from the file, which may be more than an int holds.
std::string countText(std::int64_t count) { return std::to_string(QELMHelperUtils::toInt(static_cast<double>(count))); }

// Each port counts by its type up to the first underscore, or by the whole type when there is
// none. "PCIE_A" and "VZ_B" give "QXM_TO_VEXEL"; a missing type leaves its side empty, as in
// "_TO_VEXEL".
std::string dataPath(std::string const& master, std::string const& slave) {
    const auto port = [](std::string const& type) -> std::string {
        const std::string name = type.substr(0, type.find('_'));
        return name == "PCIE" ? "QXM" : name == "VZ" ? "VEXEL" : name;
    };
    return port(master) + "_TO_" + port(slave);
}

// The routes of the network. One that has channels is one direction of a connection between two ports.
Rows readRoutes(Tree& report) {
    Rows rows;
    const auto routes = report.get_child_optional("POWERDATA.NOC_ROUTES");
    if (!routes) return rows;
    std::map<std::pair<std::string, std::string>, std::size_t> connections;  // the row of a master and a slave
    Row route{{"master_type", ""},  // a route takes over what it leaves out from the one before it
              {"slave_type", ""},
              {"read_bw", "0"},
              {"write_bw", "0"},
              {"read_transaction_size", "64"},
              {"write_transaction_size", "64"}};
    for (auto& [name, element] : *routes) {
        if (name != "PATH") continue;
        const Row path = imported::attributesOf(element);
        // The map lives outside the loop, so a value stays until a later route names the attribute
        // again. After a route with a read_transaction_size of 128, one without it also gets 128,
        // not the 64 from the start.
        for (auto& [attribute, value] : route) value = valueOf(path, attribute, value);

        const bool isChannel = !imported::attributesOf(element, "CHANNEL").empty();
        const std::pair ports{valueOf(path, "master_name"), valueOf(path, "slave_name")};
        // A number equal to the row count stands for a row still to be made. Routes without a
        // channel, or with an unnamed port, keep it and so get a row of their own.
        std::size_t number = rows.size();
        if (isChannel && !ports.first.empty() && !ports.second.empty()) {
            // An earlier route between the same ports has its row number in the map already;
            // emplace then inserts nothing and hands back that number. For a new pair it stores
            // the number of the row added below.
            number = connections.emplace(ports, number).first->second;
        }
        if (number == rows.size()) {
            // The first route of a connection settles the data path; the second direction finds
            // the row there and leaves this column alone.
            rows.push_back({{"dataPath", dataPath(route["master_type"], route["slave_type"])}});
        }
        Row& row = rows[number];
        const auto set = [&row](char const* column, std::string const& value) { row[column] = toText(toFloat(value)); };
        // A channel fills one direction only. A "Read" route with bandwidth 1000 and then another
        // type with 500 between the same ports end as one row with read_bw 1000.000000 and
        // write_bw 500.000000. A direction that never comes is left to the empty row in replace.
        if (isChannel) {
            set(valueOf(path, "type") == "Read" ? "read_bw" : "write_bw", valueOf(path, "bandwidth"));
        } else {
            row["name"] = valueOf(path, "name");
            for (char const* column : {"read_bw", "write_bw"}) set(column, route[column]);
        }
        // Both directions of a connection write these columns, so the sizes of its last route
        // stand.
        for (char const* column : {"read_transaction_size", "write_transaction_size"}) set(column, route[column]);
    }
    return rows;
}

// Most columns have the names of the attributes.
Row readController(Row row) {
    // The left names are columns of the table, the right ones attributes of the report. Reading
    // through operator[] creates a missing attribute as an empty text, so the width may become 0
    // but nothing throws.
    const std::string mode = row["standard"] = row["mode"];
    const std::string ecc = row["ecc"] = row["eccUsage"];
    const int width = toCount(row["dataWidth"] = row["datawidth"]);
    // The rate is in per cent and the width in bits, hence the 100 and the 0.125 for bytes. A rate
    // of 50 at a dataRate of 3200 and 64 bits gives 0.5 * 3200 * 64 * 0.125 = 12800.
    const auto bandWidth = [&](char const* rate) {
        return toText(toFloat(row[rate]) / 100 * toFloat(row["dataRate"]) * static_cast<float>(width) * 0.125f);
    };
    // A bandwidth that the report states itself stays, for try_emplace does not overwrite.
    row.try_emplace("readBandWidth", bandWidth("readRate"));
    row.try_emplace("writeBandWidth", bandWidth("writeRate"));
    // Only a total that is missing, unreadable or 0 is worked out here; any other is kept as it
    // is.
    if (toCount(row["totalDataWidth"]) == 0) {
        std::int64_t total = width;
        const bool hasEcc = ecc == "Enabled" && (toCount(row["channels"]) <= 1 || width <= 16);
        // "LPDDR4" contains "DDR4", so the outer test lets both in and the inner one tells them
        // apart. With ECC, 64 bits of DDR4 become 72, and 32 bits of LPDDR4 on one channel become
        // 48.
        if (hasEcc && mode.find("DDR4") != mode.npos) total += mode.find("LPDDR4") != mode.npos ? 16 : 8;
        row["totalDataWidth"] = countText(total);
    }
    return row;
}

// get_child throws when the element is missing. The caller has already matched the "data"
// attribute of POWERDATA, so here it exists.
Rows readControllers(Tree& report) {
    Rows controllers;
    for (auto& [name, block] : report.get_child("POWERDATA")) {
        if (name != "BLOCKTYPE" || valueOf(imported::attributesOf(block), "name") != "HMC") continue;
        for (Row const& controller : imported::childrenOf(block, "HMC")) {
            controllers.push_back(readController(controller));
        }
    }
    return controllers;
}

// What the report leaves out of a row goes back to the empty row.
void replace(std::string const& tag, Rows rows, Row const& emptyRow) {
    // insert adds only the columns that a row lacks and never changes one that it has, not even an
    // empty one. The rows come by value so that the caller's stay as they were.
    for (Row& row : rows) row.insert(emptyRow.begin(), emptyRow.end());
    imported::write(TabType::NOC_DDRMC, tag, rows);
}

// A message that names the array's modules after the first.
std::string findModulesLeftOut(Tree& report) {
    std::vector<std::string> names;
    if (auto array = report.get_child_optional("POWERDATA.VXL")) {
        for (auto& [name, module] : *array) {
            if (name == "VXL_MODULE") names.push_back(valueOf(imported::attributesOf(module), "name", "unnamed"));
        }
    }
    // One module or none leaves nothing out. For the modules a, b and c the message ends in "b,
    // c".
    if (names.size() < 2) return {};
    names.erase(names.begin());
    return "Only the first module was imported, not: " + boost::join(names, ", ");
}

// The array's first module becomes one row: its cores with their average load, and its memory with its average rate.
std::string importVxlCompilerXml(Tree& report) {
    const std::string path = "POWERDATA.VXL.VXL_MODULE";
    const Row module = imported::attributesOf(report, path);
    const Rows tiles = imported::childrenOf(report, path + ".TILE");
    const Rows shims = imported::childrenOf(report, path + ".SHIM");

    // The count starts from the module's own number, and each tile with a load adds one.
    std::int64_t cores = toCount(valueOf(module, "num_cores"));
    std::int64_t banks = 0;
    float intLoad = 0, floatLoad = 0, memoryRate = 0;
    for (Row const& tile : tiles) {
        const float tileIntLoad = toFloat(valueOf(tile, "int_core_load"));
        const float tileFloatLoad = toFloat(valueOf(tile, "fp_core_load"));
        if (tileIntLoad + tileFloatLoad > 0) {
            ++cores;
            // A negative load counts as 0, so that it cannot reduce the sum of the other tiles.
            intLoad += std::max(tileIntLoad, 0.0f);
            floatLoad += std::max(tileFloatLoad, 0.0f);
        }
        const int tileBanks = toCount(valueOf(tile, "mem_banks"));
        banks += tileBanks;
        if (tileBanks > 0) {
            // Each rate weighs as much as the tile has banks: 2 banks at 10 and 6 at 50 make 320,
            // which over 8 banks is 40. A tile without mem_rw_rate gives its mem_util instead.
            memoryRate +=
                static_cast<float>(tileBanks) * toFloat(valueOf(tile, "mem_rw_rate", valueOf(tile, "mem_util")));
        }
    }
    std::int64_t plStreams = valueOf(module, "interface_type").empty() ? toCount(valueOf(module, "numPlStreams")) : 0;
    std::int64_t nocStreams = toCount(valueOf(module, "numNocStreams"));
    // Shims count the streams themselves, so the module's own numbers must go first or they would
    // be added on top.
    if (!shims.empty()) plStreams = nocStreams = 0;
    for (Row const& shim : shims) {
        plStreams += toCount(valueOf(shim, "num_pl_streams"));
        nocStreams += toCount(valueOf(shim, "num_aximm_connections"));
    }
    // The last tile decides: if its type is int8, it overrides the kernel type of the module.
    const bool isInt8 = !tiles.empty() && valueOf(tiles.back(), "type") == "int8";
    const std::string moduleKernel = valueOf(module, "kernelType", "Int16");
    const float clock = toFloat(valueOf(module, "clk_freq"));
    // Integer and floating point loads share one average. Tiles with 60 + 0 and 20 + 20, in a
    // module without num_cores, give 100 over 2 cores, which is 50. The test keeps a module
    // without cores from dividing by zero.
    const float averageLoad = cores > 0 ? (intLoad + floatLoad) / static_cast<float>(cores) : intLoad;
    const float averageRate = banks == 0 ? 0 : memoryRate / static_cast<float>(banks);
    const Row row{{"name", valueOf(module, "name")},
                  {"num_cores", countText(cores)},
                  {"kernelType", isInt8 ? "Int8" : moduleKernel},
                  {"int_core_load", toText(averageLoad)},
                  {"numMemBanks", countText(banks)},
                  {"memRate", toText(averageRate)}};
    imported::write(TabType::VXL, "VXL_ENGINE", {row});
    imported::write(TabType::VXL, "FREQUENCY", {{{"Value", toText(clock)}}});
    // The position tells the streams apart: the first row takes those of the PL, the second those
    // of the NoC.
    imported::write(TabType::VXL, "INTERFACE_ARRAY_POWER",
                    {{{"numStreams", countText(plStreams)}}, {{"numStreams", countText(nocStreams)}}});

    const auto show = [](char const* label, auto const& value) {
        std::cout << "\n" << label << " " << value << std::endl;
    };
    // Some labels come twice with different values: kernelType first as the module has it and then
    // as imported, totalIntCoreLoad first as the sum of the integer loads and then as the average.
    show("clkFreq", clock);
    show("moduleName", row.at("name"));
    show("kernelType", moduleKernel);
    if (cores > 0) {
        show("numCores", cores);
        show("totalIntCoreLoad", intLoad);
    }
    show("numCores", cores);
    show("kernelType", row.at("kernelType"));
    show("totalMemBanks", banks);
    show("memRate", averageRate);
    if (cores > 0) show("totalIntCoreLoad", averageLoad);
    show("totalPlStreams", plStreams);
    show("totalNocStreams", nocStreams);
    return findModulesLeftOut(report);
}

std::string importNocCompilerXml(Tree& report) {
    const Row clock = imported::attributesOf(report, "POWERDATA.NOC_ROUTES.CLK");
    if (clock.contains("clk_freq")) {
        imported::write(TabType::NOC_DDRMC, "FREQUENCY", {{{"Value", clock.at("clk_freq")}}});
    }
    const Rows routes = readRoutes(report);
    Rows controllers = readControllers(report);
    // A report with neither routes nor controllers leaves both tables as they are.
    if (routes.empty() && controllers.empty()) return {};
    replace("NOC_TABLE", routes,
            {{"name", ""},
             {"dataPath", ""},
             {"read_bw", ""},
             {"write_bw", ""},
             {"read_transaction_size", "64"},
             {"write_transaction_size", "64"}});
    // The whole table: nobody can clear a controller by hand.
    QELETable const& table = *imported::findTable(TabType::NOC_DDRMC, "DDRMC_CONFIG");
    // Empty rows pad the list up to the table's rows less one, and replace then fills them with
    // empty texts. With 5 table rows and one controller in the report, 4 rows are written, and the
    // last three clear what stood there.
    controllers.resize(std::max<std::size_t>(controllers.size(), table.getRowCount() - 1));
    replace("DDRMC_CONFIG", controllers,
            {{"standard", ""},
             {"ecc", ""},
             {"channels", ""},
             {"dataRate", ""},
             {"dataWidth", ""},
             {"totalDataWidth", ""},
             {"readBandWidth", ""},
             {"writeBandWidth", ""},
             {"commandBusOption", ""},
             {"inputTermination", ""},
             {"outputTermination", ""}});
    return {};
}

}  // namespace

// The "data" attribute of the report picks the importer. Both refusals come before the first
// write, so a refused file leaves the book unchanged.
bool QELEXmlImport::importBlockXmlFile(std::string path) {
    struct Report {
        std::string m_data;
        TabType m_tab;
        char const* m_table;
        std::string (*m_import)(Tree&);  // returns what the user should know
    };
    // A further kind of report needs an entry here: its "data" text, the tab and table that the
    // device must have, and its importer.
    static const Report reports[] = {
        {"Vexel Compiler", TabType::VXL, "VXL_ENGINE", importVxlCompilerXml},
        {"NOC Compiler", TabType::NOC_DDRMC, "NOC_TABLE", importNocCompilerXml},
    };
    Tree document = imported::readFile(path);
    const std::string data = valueOf(imported::attributesOf(document, "POWERDATA"), "data");
    const auto report =
        std::find_if(std::begin(reports), std::end(reports), [&data](Report const& r) { return r.m_data == data; });
    if (report == std::end(reports)) {
        m_message = describeRefusal(path, "no power report of a compiler");
        return false;
    }
    if (!imported::findTable(report->m_tab, report->m_table)) {
        const std::string device = QELEPartSelection::getGlobal()->getCurrentSetting(QELEPartSelection::m_devStr);
        m_message = describeRefusal(path, "the device " + device + " has no such block");
        return false;
    }
    // This also overwrites the message with an empty text, so that no refusal of an earlier file
    // remains.
    m_message = report->m_import(document);
    return true;
}
