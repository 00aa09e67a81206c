/*
 * Estimates the power of the network on chip and of its DDR memory controllers from two tables,
 * one of data paths and one of controllers. The device and the name of a path select the
 * coefficients for its switches and clock buffers. The switches and the bandwidths then go into
 * the model for the power of the path. The powers of the paths are summed, and the clock of the
 * network is added once for them all. Controllers have a model of their own, and their sum stands
 * in a row beside the network.
 */
#include "engine/tabs/noc_tab.h"

#include <algorithm>
#include <map>

#include "engine/core/book.h"
#include "models/noc/ddrmc.h"

using namespace qelm;

namespace {

using Noc = QELMKelvraNocParams;

QELETitle const paths{"NOC_TABLE", "NoC"};
QELETitle const dataPath{"DATA_PATH", "Data Path", "dataPath"};
QELETitle const readBandWidth{"READ_BAND_WIDTH", "Read Band Width (MBps)", "read_bw"};
QELETitle const writeBandWidth{"WRITE_BAND_WIDTH", "Write Band Width (MBps)", "write_bw"};
QELETitle const readSize{"READ_TR_SIZE", "Read Transaction Size (Bytes)", "read_transaction_size"};
QELETitle const writeSize{"WRITE_TR_SIZE", "Write Transaction Size (Bytes)", "write_transaction_size"};
QELETitle const switches{"SWITCHES"};
QELETitle const clockBuffers{"CLOCK_BUFFERS"};
QELETitle const pathPower{"VCCSOC_POWER"};

QELETitle const controllers{"DDRMC_CONFIG", "DDRMC Configuration"};
QELETitle const standard{"STANDARD", "Standard", "standard"};
QELETitle const ecc{"ECC", "ECC", "ecc"};
QELETitle const channels{"CHANNELS", "Channels", "channels"};
QELETitle const dataRate{"DATA_RATE", "Data Rate (Mbps)", "dataRate"};
QELETitle const dataWidth{"DATA_WIDTH", "Data Width", "dataWidth"};
QELETitle const totalDataWidth{"TOTAL_DATA_WIDTH", "Total Data Width", "totalDataWidth"};
QELETitle const controllerReads{"READ_BAND_WIDTH", "Read Band Width (MBps)", "readBandWidth"};
QELETitle const controllerWrites{"WRITE_BAND_WIDTH", "Write Band Width (MBps)", "writeBandWidth"};
QELETitle const commandBusOption{"COMMAND_BUS_OPTION", "Command Bus Option", "commandBusOption"};
QELETitle const inputTermination{"INPUT_TERMINATION", "Input Termination", "inputTermination"};
QELETitle const outputTermination{"OUTPUT_TERMINATION", "Output Termination", "outputTermination"};
QELETitle const controllerPower{"VCCSOC", "Vccsoc (W)"};

// A path that begins at one of these blocks, or ends at the array, needs the clock of the whole network. The first text
// that its name contains tells its kind.
const std::pair<char const*, Noc::IntEnum> pathKinds[] = {{"QXM_TO", Noc::NUM_QXM_PATHS},
                                                          {"PL_TO", Noc::NUM_PL_PATHS},
                                                          {"VEXEL_TO", Noc::NUM_VXL_PATHS},
                                                          {"PS_TO_VXL", Noc::NUM_PS2VXL_PATHS},
                                                          {"PS_TO_VEXEL", Noc::NUM_PS2VXL_PATHS}};

// One list for the hundreds of cells that offer it.
std::shared_ptr<QELETextList const> getDataPaths(std::string const& device) {
    // The lists live as long as the program and are handed out by shared pointer.
    static std::map<std::string, std::shared_ptr<QELETextList const>> lists;
    // A device that is asked for the first time gets an empty pointer here, which the next step
    // fills. Later calls find the list ready.
    auto& list = lists[device];
    if (!list) {
        list = std::make_shared<QELETextList>(QELMKelvraNocData::getGlobal().getCfgKeys({"DEVICE_DATA", device}));
    }
    return list;
}

// Whether the path was chosen for another device, and this one has others: that is no missing coefficient.
bool isOfAnother(std::string const& device, std::string const& path) {
    const auto offers = [&path](std::string const& candidate) {
        const auto offered = getDataPaths(candidate);
        return std::find(offered->begin(), offered->end(), path) != offered->end();
    };
    // A device without any paths, or one that offers this path, ends the search with false, so
    // updateCount still asks for a warning when the coefficient is missing.
    if (getDataPaths(device)->empty() || offers(device)) return false;
    const auto devices = QELMKelvraNocData::getGlobal().getCfgKeys({"DEVICE_DATA"});
    // A name that no device offers also gives false, and so is told as a missing coefficient.
    return std::any_of(devices.begin(), devices.end(), offers);
}

// The model's word for one of the compiler's report.
std::string toModelWord(std::string const& text) {
    // Words that are not in the map pass through in upper case: disabled becomes NO, while ddr4
    // becomes DDR4.
    static const std::map<std::string, std::string> words{{"ENABLED", "YES"}, {"DISABLED", "NO"}, {"LPDDR4", "LP4"}};
    const std::string upper = QELMHelperUtils::toUpper(text);
    const auto word = words.find(upper);
    return word == words.end() ? upper : word->second;
}

}  // namespace

void QELEKelvraNocDdrmcTab::init() {
    addPowerTable({{"VCCSOC", updateSum<m_DynamicPowerTable, m_ValueColumn>}});
    addDeviceUseTable({"Hard MC", "Clock Buffers"}, Formulas{updateControllerUse, updateBufferUse})
        ->place({.column = 2});
    // Labels and formulas go together by their order: the first row is the network, the second the
    // controllers.
    addDynamicPowerTable(1, {"NoC", "DDRMC"}, Formulas{updateNetworkPower, updateSum<controllers, controllerPower>});
    addFrequencyTable();
    // The columns feed each other. The switches go into the power of the path in the same row, and
    // the hidden clock buffers are summed by readClock for the whole table.
    addTable(paths, {.row = 3, .width = 4, .weight = 1}, 500,
             {{m_ModuleName, Editable, ""},
              {dataPath, Editable, "", DropDown, updateDataPaths},
              {readBandWidth, Editable, blankValue<int>, updateBandWidth<readBandWidth>},
              {writeBandWidth, Editable, blankValue<int>, updateBandWidth<writeBandWidth>},
              {readSize, Editable, 64.0f},
              {writeSize, Editable, 64.0f},
              {switches, Computed, 0, updateCount<switches, "AVG_SW">},
              {pathPower, Computed, 0.0f, updatePathPower},
              {m_UserComments, Editable, ""},
              {clockBuffers, Hidden, 0, updateCount<clockBuffers, "AVG_CLK_BUFFERS">}});
    addTable(controllers, {.row = 2, .width = 4, .weight = 1}, 8,  // filled by imports
             {{standard, Computed, ""},
              {ecc, Computed, ""},
              {channels, Computed, blankValue<int>},
              {dataRate, Computed, blankValue<float>},
              {dataWidth, Computed, blankValue<int>},
              {totalDataWidth, Computed, blankValue<int>},
              {controllerReads, Computed, blankValue<int>},
              {controllerWrites, Computed, blankValue<int>},
              {commandBusOption, Computed, ""},
              {inputTermination, Computed, ""},
              {outputTermination, Computed, ""},
              {controllerPower, Computed, 0.0f, updateControllerPower},
              {m_UserComments, Editable, ""}});
}

int QELEKelvraNocDdrmcTab::getControllerCount(QELEBook const& book) {
    std::vector<std::string> standards;
    // Without the tab the list stays empty, and the count is 0.
    if (QELETab const* tab = book.getTab(QELEEnums::TabType::NOC_DDRMC)) {
        tab->readColumn(&controllers, &standard, standards);
    }
    // Rows with an empty standard are taken off: eight texts of which six are empty give 2.
    return static_cast<int>(standards.size() - std::count(standards.begin(), standards.end(), ""));
}

void QELEKelvraNocDdrmcTab::updateControllerUse(QELEUID const& uid) {
    writeDeviceUse(uid, getControllerCount(*uid.book()), available(uid, "HMC"));
}

void QELEKelvraNocDdrmcTab::updateBufferUse(QELEUID const& uid) {
    auto const& model = QELMKelvraNocModel::getGlobal();
    // One store gives both numbers, so the used and the total buffers belong to the same device
    // and paths.
    Noc store = readClock(uid);
    writeDeviceUse(uid, model.value(Noc::USED_CLK_BUFFERS, store), model.value(Noc::TOTAL_CLOCK_BUFFERS, store));
}

// The clock of the network runs when a path draws power.
void QELEKelvraNocDdrmcTab::updateNetworkPower(QELEUID const& uid) {
    float watts = sum<float>(uid, paths, pathPower);
    if (watts > 0) {
        Noc store = readClock(uid);
        // The model gives the power of the clock in milliwatts, and the sum is in watts: 250 is
        // added as 0.25.
        watts += QELMKelvraNocModel::getGlobal().value(Noc::NOC_CLK_PWR, store) / 1000;
    }
    writeWatts(uid, m_ValueColumn, watts);
}

void QELEKelvraNocDdrmcTab::updateDataPaths(QELEUID const& uid) {
    // The offer depends on the device, so a formula sets it and not the table's definition in
    // init.
    uid.cell()->setDDValsAndMarkEngineClean(getDataPaths(internalDevice(uid)));
}

template <QELETitle const& column>
void QELEKelvraNocDdrmcTab::updateBandWidth(QELEUID const& uid) {
    fillWhenBlank(uid, column, 0);
}

// What the path takes of the network on the average; 0 when the device does not tell.
template <QELETitle const& column, QELEBlockTab::Text field>
void QELEKelvraNocDdrmcTab::updateCount(QELEUID const& uid) {
    // A count above this limit is written as 0: 99 is kept, and 100 becomes 0.
    constexpr int HIGHEST_COUNT = 99;
    std::string path;
    const bool hasPath = read(uid, dataPath, path);
    const std::string device = internalDevice(uid);
    // The warning is asked for only when a path is chosen and it is not a leftover from another
    // device. Empty rows stay quiet.
    const int count = QELMKelvraNocData::getGlobal().DeviceData.getOrWarnIf(hasPath && !isOfAnother(device, path),
                                                                            device, path, field.m_text);
    write(uid, column, count <= HIGHEST_COUNT ? count : 0);
}

void QELEKelvraNocDdrmcTab::updatePathPower(QELEUID const& uid) {
    std::string path;
    float reads = 0;
    float writes = 0;
    const bool hasPath = read(uid, dataPath, path);
    // The results of these two reads are not tested, since a row may have one bandwidth without
    // the other.
    read(uid, readBandWidth, reads);
    read(uid, writeBandWidth, writes);
    // All three have to be missing: a row with a bandwidth but no path still goes to the model.
    if (!hasPath && reads == 0 && writes == 0) return writeWatts(uid, pathPower, 0);  // most rows are empty
    Noc store = readDevice(uid);
    store[Noc::BANDWITH_READ] = reads;
    store[Noc::BANDWITH_WRITE] = writes;
    read(uid, readSize, store[Noc::TRANSACTION_READ_SIZE]);
    read(uid, writeSize, store[Noc::TRANSACTION_WRITE_SIZE]);
    // The switches come from updateCount in the same row, so this power has to be computed anew
    // when the path changes.
    read(uid, switches, store[Noc::NUM_SWITCHES]);
    writeMilliwatts(uid, pathPower, QELMKelvraNocModel::getGlobal().value(Noc::VCC_SOC_PWR, store));
}

void QELEKelvraNocDdrmcTab::updateControllerPower(QELEUID const& uid) {
    using P = QELMKelvraDdrmcParams;
    std::string text;
    // A standard marks a controller in use, as it does in getControllerCount. Rows without one get
    // 0 W and skip the model.
    if (!read(uid, standard, text)) return writeWatts(uid, controllerPower, 0);
    P store;
    store[P::DDR_STANDARD] = toModelWord(text);
    // When a text cannot be read, its slot is not assigned and stays as the new store has it.
    if (read(uid, ecc, text)) store[P::ECC_USAGE] = toModelWord(text);
    // This text goes to the model just as it was read, without the change of case and words that
    // toModelWord makes.
    if (read(uid, commandBusOption, text)) store[P::COMMAND_BUS_OPTION] = text;
    read(uid, channels, store[P::NUM_CHANNELS]);
    read(uid, dataRate, store[P::DATA_RATE]);
    read(uid, dataWidth, store[P::DATA_WIDTH]);
    read(uid, controllerReads, store[P::READ_BAND_WIDTH]);
    read(uid, controllerWrites, store[P::WRITE_BAND_WIDTH]);
    // The controllers are given the same frequency that readClock gives to the clock of the
    // network.
    store[P::NOC_NSU_CLK] = getFrequency(uid);
    store[P::VCC_SOC] = railVoltage(uid, "VCCSOC");
    auto const& model = QELMKelvraDdrmcModel::getGlobal();
    // To the model, a configuration that the file lacks is none: tell it here.
    QELMKelvraDdrmcData::getGlobal().DdrmcData.getOrWarn(model.value(P::CONFIG_STR, store), "DATARATE");
    writeMilliwatts(uid, controllerPower, model.value(P::VCCSOC_POWER, store));
}

// The common start for the network's model: the internal name of the device and the voltage of its
// rail. updatePathPower adds one path to it, and readClock adds what concerns all paths.
Noc QELEKelvraNocDdrmcTab::readDevice(QELEUID const& uid) {
    Noc store;
    store[Noc::INT_DEVICE_NAME] = internalDevice(uid);
    store[Noc::VCC_SOC] = railVoltage(uid, "VCCSOC");
    return store;
}

// The clock of the whole network, with the buffers that its paths take.
Noc QELEKelvraNocDdrmcTab::readClock(QELEUID const& uid) {
    Noc store = readDevice(uid);
    std::vector<std::string> names;
    // The id serves only to find the tab. All rows of the path table are read, whichever cell
    // asks.
    uid.tab()->readColumn(&paths, &dataPath, names);
    for (std::string const& name : names) {
        const auto kind = std::find_if(std::begin(pathKinds), std::end(pathKinds), [&name](auto const& candidate) {
            return name.find(candidate.first) != name.npos;
        });
        // The slot is a flag and not a count: three paths of one kind still leave it at 1. A path
        // of no listed kind sets no flag, but its buffers are in the sum below all the same.
        if (kind != std::end(pathKinds)) store[kind->second] = 1;
    }
    store[Noc::NUM_CLOCK_BUFFERS] = sum<int>(uid, paths, clockBuffers);
    store[Noc::NOC_CLK] = getFrequency(uid);
    return store;
}
