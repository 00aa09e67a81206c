/*
 * Builds a table whose rows each describe a group of JRAM blocks, and works out what a row draws
 * from VCCINT and VCCRAM. Three formulas fill or limit latency, inactive cycles and sleep rate.
 * The power formula reads those cells, with the rail voltages and the row's clock, into one
 * parameter store and asks a shared model for both figures. The power table sums the rows by rail,
 * and the utilization table sums their block counts. The formulas pass results to one another only
 * through cells of the sheet.
 */
#include "engine/tabs/jram_tab.h"

#include <algorithm>

#include "engine/tabs/clock_tab.h"
#include "models/fabric/jram.h"

using namespace qelm;

namespace {

QELETitle const configuration{"JRAM_CONFIGURATION", "JRAM Configuration"};
QELETitle const count{"JRAM_COUNT", "Jram Count", "count"};
QELETitle const cascadeGroupSize{"CASCADE_GROUP_SIZE", "Cascade Group Size", "cascade"};
QELETitle const latency{"LATENCY", "Latency", "pipelineRegs"};
QELETitle const autoSleep{"AUTO_SLEEP", "Auto Sleep", "autoSleep"};
QELETitle const sleepRate{"SLEEP_RATE", "Sleep Rate", "sleepRate"};
QELETitle const inactiveCycles{"AVG_INACTIVE_CYCLES", "Avg Inactive Cycles", "inactiveCycles"};
QELETitle const inputToggleRate{"INPUT_TOGGLE_RATE", "Input Toggle Rate", "toggleRateInput"};
QELETitle const outputToggleRate{"OUTPUT_TOGGLE_RATE", "Output Toggle Rate", "toggleRateOutput"};
QELETitle const portADataWidth{"PORT_A_DATA_WIDTH", "Port A Data Width", "portAdataWidth"};
QELETitle const portAEnableRate{"PORT_A_ENABLE_RATE", "Port A Enable Rate", "portAenableRate"};
QELETitle const portAWriteEnable{"PORT_A_WRITE_ENABLE", "Port A Write Enable", "portAwriteEnable"};
QELETitle const portBDataWidth{"PORT_B_DATA_WIDTH", "Port B Data Width", "portBdataWidth"};
QELETitle const portBEnableRate{"PORT_B_ENABLE_RATE", "Port B Enable Rate", "portBenableRate"};
QELETitle const portBWriteEnable{"PORT_B_WRITE_ENABLE", "Port B Write Enable", "portBwriteEnable"};
QELETitle const vccramPower{"VCCRAM_POWER", "Vcc_ram Power"};

}  // namespace

void QELEKelvraJramTab::init() {
    // Each rail sums its own column of the configuration table, so a row's two power figures must
    // stay in separate cells.
    addPowerTable(
        {{"VCCINT", updateSum<configuration, m_VccintPower>}, {"VCCRAM", updateSum<configuration, vccramPower>}});
    addUtilizationTable({"JRAM288"}, m_UtilizationColumn, updateUse);
    // Count starts blank, so a new row counts as having no blocks and draws no power until the
    // user fills it in, although the other settings already have usable defaults.
    addTable(configuration, {.row = 1, .width = 3, .weight = 1}, 500,
             {{m_Name, Editable, ""},
              {count, Editable, blankValue<int>},
              {cascadeGroupSize, Editable, 1},
              {latency, Editable, blankValue<int>, updateLatency},
              {m_Mode, Editable, "JRAM288", Choices{"JRAM288", "JRAM288_with_ECC"}},
              {autoSleep, Editable, "Enabled", Choices{"Enabled", "Disabled"}},
              {sleepRate, Editable, blankValue<float>, updateSleepRate},
              {inactiveCycles, Editable, 10, updateInactiveCycles},
              {inputToggleRate, Editable, 0.125f},
              {outputToggleRate, Editable, 0.125f},
              {m_Clock, Editable, "", DropDown, QELEKelvraClockTab::updateClocks},
              {portADataWidth, Editable, 72},
              {portAEnableRate, Editable, 0.25f},
              {portAWriteEnable, Editable, 0.125f},
              {portBDataWidth, Editable, 72},
              {portBEnableRate, Editable, 0.25f},
              {portBWriteEnable, Editable, 0.125f},
              {m_VccintPower, Computed, 0.0f, updatePower},
              {vccramPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""}});
}

void QELEKelvraJramTab::updateUse(QELEUID const& uid) {
    writeUse(uid, m_UtilizationColumn, sum<int>(uid, configuration, count), available(uid, "JRAM"));
}

// A cascade has a pipeline register for every third block, unless the user says otherwise.
void QELEKelvraJramTab::updateLatency(QELEUID const& uid) {
    // Halves are added before the conversion to a whole number: a group of 1 gives 0.83, a group
    // of 2 gives 1.17 and a group of 6 gives 2.5.
    const int registers = QELMHelperUtils::toInt(get<int>(uid, cascadeGroupSize, 1) / 3.0 + 0.5);
    // A result of zero is turned into a blank, so the cell stays empty instead of showing 0;
    // updatePower reads that blank latency as 0.
    fillWhenBlank(uid, latency, registers > 0 ? registers : blankValue<int>);
}

// Raises an entry that is too low for the cascade. The floor is 10 up to a group of 12, then the
// size less 2: 13 gives 11, and 20 gives 18, so an entry of 5 becomes 18 there. A blank entry
// stays blank and is not raised to the floor.
void QELEKelvraJramTab::updateInactiveCycles(QELEUID const& uid) {
    const int size = get<int>(uid, cascadeGroupSize, 1);
    const int least = size > 12 ? size - 2 : 10;
    const int cycles = present<int>(uid, inactiveCycles);
    write(uid, inactiveCycles, isBlank(cycles) ? cycles : std::max(cycles, least));
}

// The user enters it only for blocks that do not fall asleep by themselves.
void QELEKelvraJramTab::updateSleepRate(QELEUID const& uid) {
    // This flag must be set before the write below, which tests it: an editable cell keeps its
    // entry or falls back to 0, while a locked one is blanked, which drops a rate entered earlier.
    uid.cell()->m_isEditable = get<std::string>(uid, autoSleep) != "Enabled";
    write(uid, sleepRate, uid.cell()->m_isEditable ? present<float>(uid, sleepRate, 0) : blankValue<float>);
}

// Both computed power columns name this formula, and one run writes both cells of the row.
void QELEKelvraJramTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraJramParams;
    P store;
    read(uid, count, store[P::NUM_JRAMS], 0);
    // Leaves before the voltages, clock and model are touched, which matters for a table that is
    // mostly blank. Both cells are still set to zero, so clearing a count also clears the power
    // shown for it.
    if (store[P::NUM_JRAMS] == 0) {  // most rows are empty
        writeWatts(uid, m_VccintPower, 0);
        return writeWatts(uid, vccramPower, 0);
    }
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::VCCRAM] = railVoltage(uid, "VCCRAM");
    read(uid, cascadeGroupSize, store[P::CASCADE_GROUP_SIZE]);
    read(uid, latency, store[P::LATENCY], 0);
    read(uid, m_Mode, store[P::MODE]);
    // The sheet's choice is translated because the model's parameter takes YES or NO; any text
    // other than Enabled counts as NO.
    store[P::AUTO_SLEEP_ENABLED] = get<std::string>(uid, autoSleep) == "Enabled" ? "YES" : "NO";
    read(uid, sleepRate, store[P::SLEEP_RATE]);
    read(uid, inactiveCycles, store[P::AVG_INACTIVE_CYCLES]);
    read(uid, inputToggleRate, store[P::INPUT_TOGGLE_RATE]);
    read(uid, outputToggleRate, store[P::OUTPUT_TOGGLE_RATE]);
    store[P::CLOCK_FREQ] = QELEKelvraClockTab::getFrequency(uid, m_Clock, unsetValue<float>);

    read(uid, portADataWidth, store[P::DATA_WIDTH_A]);
    read(uid, portAEnableRate, store[P::ENABLE_RATE_A]);
    read(uid, portAWriteEnable, store[P::WRITE_ENABLE_A]);
    read(uid, portBDataWidth, store[P::DATA_WIDTH_B]);
    read(uid, portBEnableRate, store[P::ENABLE_RATE_B]);
    read(uid, portBWriteEnable, store[P::WRITE_ENABLE_B]);

    auto const& model = QELMKelvraJramModel::getGlobal();
    // Both results come from the same filled store and differ only in the output asked for, so a
    // new input has to be read in above these two calls.
    writeMilliwatts(uid, m_VccintPower, model.value(P::VCCINT_PWR_N_JRAMS, store));
    writeMilliwatts(uid, vccramPower, model.value(P::VCCRAM_PWR_N_JRAMS, store));
}
