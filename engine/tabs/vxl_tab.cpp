/*
 * Builds the tables of the vector processor array and computes its power on two levels.
 * updatePower runs the model for one row of kernels and splits the result into core, memory and
 * interconnect; getArrayPower runs it for the whole array, from the total of cores, the streams
 * and the clock. The rail totals and the dynamic power table then combine both levels, each
 * grouping the same parts in its own way.
 */
#include "engine/tabs/vxl_tab.h"

using namespace qelm;

namespace {

using P = QELMKelvraVxlParams;

QELETitle const interfaces{"INTERFACE_ARRAY_POWER"};
QELETitle const streams{"NUMBER_OF_STREAMS", "Number of Streams", "numStreams"};
QELETitle const interfacePower{"POWER"};
QELETitle const kernels{"VXL_ENGINE", "Vxl Engine"};
QELETitle const kernelType{"KERNEL_TYPE", "Kernel Type", "kernelType"};
QELETitle const vectorLoad{"VECTOR_LOAD", "Vector Load", "int_core_load"};
QELETitle const memoryBanks{"MEMORY_BANKS", "Memory Banks", "numMemBanks"};
QELETitle const memoryRate{"MEMORY_RW_RATE", "Memory R/W Rate", "memRate"};
QELETitle const tiles{"VXL_TILES", "Vexel Tiles"};
QELETitle const interconnectLoad{"INTERCONNECT_LOAD"};
// This column and the two below are hidden in the kernels table. They keep the parts of a row's
// VCCINT power apart, so that the dynamic power table can sum them separately.
QELETitle const corePower{"CORE_POWER"};
QELETitle const memoryPower{"MEMORY_POWER"};
QELETitle const interconnectPower{"INT_POWER"};

}  // namespace

QELETitle const QELEKelvraVxlTab::m_Cores{"CORES", "Cores", "num_cores"};

void QELEKelvraVxlTab::init() {
    addPowerTable({{"VCCINT", updateVccint}, {"VCCAUX", updateArrayPower<P::VXL_VCCAUX_POWER>}});
    closeRows(addDeviceUseTable({"Cores", "PL", "NoC"}, updateUse));
    addDynamicPowerTable(2, {"VXL Core", "Memory"}, Formulas{updateSum<kernels, corePower>, updateOtherPower});
    // Labels and formulas pair up by position, PL with the PL shim and NoC with the NoC shim. The
    // label texts matter too: getStreams finds a row by them, and updateUse derives a table key
    // from them.
    addTable(interfaces, {.column = 1, .row = 1}, 2,
             {{m_TypeColumn, Computed, "", Labels{"PL", "NoC"}},
              {streams, Editable, 0},
              {interfacePower, Computed, blankValue<float>,
               Formulas{updateArrayPower<P::VXL_PL_SHIM_POWER>, updateArrayPower<P::VXL_NOC_SHIM_POWER>}}});
    addFrequencyTable();
    addTable(kernels, {.row = 2, .width = 4, .weight = 1}, 50,
             {{m_ModuleName, Editable, ""},
              {m_Cores, Editable, blankValue<int>},
              {kernelType, Editable, "Int8", Choices{"Int8", "Int16", "Floating"}},
              {vectorLoad, Editable, 0.5f},
              {memoryBanks, Editable, blankValue<int>},
              {memoryRate, Editable, 0.2f},
              {tiles, Editable, blankValue<int>, updateTiles},
              {interconnectLoad, Editable, 0.12f, updateInterconnectLoad},
              {m_VccintPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""},
              {corePower, Hidden, 0.0f, updatePower},
              {memoryPower, Hidden, 0.0f, updatePower},
              {interconnectPower, Hidden, 0.0f, updatePower}});
}

void QELEKelvraVxlTab::updateVccint(QELEUID const& uid) {
    // The interface column already holds both shim powers, so they aren't asked of the model
    // again. The array's VCCAUX power is left out, as it has a rail of its own.
    writeWatts(
        uid, m_ActivePowerColumn,
        getTopPower(uid) + sum<float>(uid, interfaces, interfacePower) + sum<float>(uid, kernels, m_VccintPower));
}

void QELEKelvraVxlTab::updateUse(QELEUID const& uid) {
    std::string kind;
    read(uid, m_TypeColumn, kind);
    // The row's label selects the source. Cores are compared with the device's "VXL" resource; for
    // the other rows the label becomes a key, so "NoC" looks up "NOC_STREAMS".
    if (kind == "Cores") return writeDeviceUse(uid, sum<int>(uid, kernels, m_Cores), available(uid, "VXL"));
    writeDeviceUse(
        uid, getStreams(uid, kind),
        QELMKelvraVxlData::getGlobal().getVxlStreams(internalDevice(uid), QELMHelperUtils::toUpper(kind) + "_STREAMS"));
}

// Of all around the cores.
void QELEKelvraVxlTab::updateOtherPower(QELEUID const& uid) {
    // Together with the "VXL Core" row this covers the same parts as the VCCINT and VCCAUX rails.
    // A new part of the power has to be added on both sides, or the two tables no longer agree.
    writeWatts(uid, m_ValueColumn,
               sum<float>(uid, kernels, interconnectPower) + getTopPower(uid) +
                   getArrayPower(uid, P::VXL_PL_SHIM_POWER) + getArrayPower(uid, P::VXL_NOC_SHIM_POWER) +
                   getArrayPower(uid, P::VXL_VCCAUX_POWER) + sum<float>(uid, kernels, memoryPower));
}

// Writes to the calling cell itself and not to a named column, so it can serve both the power
// table and the interfaces table.
template <P::FloatEnum slot>
void QELEKelvraVxlTab::updateArrayPower(QELEUID const& uid) {
    writeWatts(uid.cell(), getArrayPower(uid, slot));
}

// A tile holds a core and eight memory banks. A row that has had a number keeps one. Like the load, it is closed to the
// user, but moves with its row.
void QELEKelvraVxlTab::updateTiles(QELEUID const& uid) {
    uid.cell()->m_isEditable = false;
    int coreCount = 0;
    int bankCount = 0;
    read(uid, m_Cores, coreCount);
    read(uid, memoryBanks, bankCount);
    // Looks at the cell's own present value before overwriting it. If the cores and banks of a row
    // with 10 tiles are cleared, it gets 0, while a row that never had cores stays blank.
    const bool isUsed = coreCount > 0 || !isBlank(present<int>(uid, tiles));
    // With 4 cores and 80 banks the memory decides: 80 / 8 = 10 tiles.
    write(uid, tiles, isUsed ? std::max(coreCount, bankCount / 8) : blankValue<int>);
}

// Only imports bring one.
void QELEKelvraVxlTab::updateInterconnectLoad(QELEUID const& uid) {
    uid.cell()->m_isEditable = false;
    // A load that is already there stays; only a blank one becomes 0.
    fillWhenBlank(uid, interconnectLoad, 0.0f);
}

void QELEKelvraVxlTab::updatePower(QELEUID const& uid) {
    float core = 0;
    float memory = 0;
    float interconnect = 0;
    P store;
    read(uid, m_Cores, store[P::VXL_CORES], 0);
    // A row without cores skips the model and falls through to the writes below, which set all
    // four columns to 0.
    if (store[P::VXL_CORES] > 0) {
        store[P::VCCINT] = railVoltage(uid, "VCCINT");
        store[P::CLK_FREQ] = getFrequency(uid);
        read(uid, kernelType, store[P::KERNEL_TYPE]);
        read(uid, vectorLoad, store[P::CORE_LOAD]);
        read(uid, memoryBanks, store[P::NUM_MEMORY_BANKS]);
        read(uid, memoryRate, store[P::MEMORY_READ_WRITE_RATE]);
        read(uid, tiles, store[P::VXL_TILES]);
        read(uid, interconnectLoad, store[P::INTERCONNECT_LOAD]);
        auto const& model = QELMKelvraVxlModel::getGlobal();
        core = model.value(P::VXL_CORE_POWER, store);
        memory = model.value(P::VXL_MEMORY_POWER, store);
        interconnect = model.value(P::VXL_INTERCONNECT_STREAM_POWER, store);
    }
    // The visible column is the sum of the three hidden ones, and all four must be written in the
    // same run to stay consistent.
    writeWatts(uid, m_VccintPower, core + memory + interconnect);
    writeWatts(uid, corePower, core);
    writeWatts(uid, memoryPower, memory);
    writeWatts(uid, interconnectPower, interconnect);
}

// The name must match the label in the table exactly, as in "NoC". Without a number of streams the
// result is 0.
int QELEKelvraVxlTab::getStreams(QELEUID const& uid, std::string const& interface) {
    return valueOr<int>(uid.tab()->lookup(&interfaces, interface, &m_TypeColumn, &streams), 0);
}

// What the array draws as a whole, apart from its kernels.
float QELEKelvraVxlTab::getArrayPower(QELEUID const& uid, P::FloatEnum slot) {
    // Only values of the array as a whole go in; kernel type, loads and memory settings stay
    // unset. The slot selects which of the model's results comes back.
    P store;
    store[P::INTERNAL_DEVICE_NAME] = internalDevice(uid);
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::CLK_FREQ] = getFrequency(uid);
    store[P::PL_INTERFACE_STREAMS] = getStreams(uid, "PL");
    store[P::NOC_AXIMMS_INTERFACE_STREAMS] = getStreams(uid, "NoC");
    store[P::VXL_CORES] = sum<int>(uid, kernels, m_Cores);
    return QELMKelvraVxlModel::getGlobal().value(slot, store);
}

// Of the row of tiles along the array's edge, which is off without a core.
float QELEKelvraVxlTab::getTopPower(QELEUID const& uid) {
    // The check for cores applies to this part alone; the shims and VCCAUX are asked of the model
    // even when there are none.
    return sum<int>(uid, kernels, m_Cores) < 1 ? 0 : getArrayPower(uid, P::VXL_SHIM_POWER_TOP);
}
