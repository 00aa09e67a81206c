/*
 * Estimates VCCINT power for LUTs and registers, row by row, and counts how much of the device
 * they use. Each row has two hidden cells, one filled from a logic model and one from a signal
 * model, and the visible power cell adds them. Both hidden formulas use one helper that walks the
 * four resource columns, gathers the shared inputs once and calls back for the power of each kind.
 */
#include "engine/tabs/logic_tab.h"

#include <optional>

#include "engine/tabs/clock_tab.h"
#include "models/fabric/lxe_logic.h"
#include "models/fabric/signal.h"

using namespace qelm;

namespace {

QELETitle const configuration{"LOGIC_CONFIGURATION"};
QELETitle const logicLuts{"LUT_AS_LOGIC", "LUTs as Logic", "luts"};
QELETitle const shiftRegisterLuts{"LUT_AS_SRL", "LUTs as Shift Registers", "sregs"};
QELETitle const ramLuts{"LUT_AS_DRAM", "LUTs as Distributed RAMs", "srams"};
QELETitle const registers{"REGISTERS", "Registers", "ffs"};
QELETitle const routingComplexity{"ROUTING_COMPLEXITY", "Routing Complexity", "ru"};
QELETitle const logicPower{"LOGIC_POWER"};    // mW
QELETitle const signalPower{"SIGNAL_POWER"};  // mW

}  // namespace

void QELEKelvraLogicTab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration, m_VccintPower>}});
    // The titles and formulas are matched by position, so keep both lists in the same order. A row
    // with 100 logic, 20 shift register and 30 RAM LUTs adds 150 to the LUTs line, then 100, 20
    // and 30 to the three lines below it.
    addUtilizationTable(
        {"Registers", "LUTs", "   Combinatorial", "   Shift Registers", "   Distributed RAMs"}, m_UtilizationColumn,
        Formulas{updateUse<"FF", registers>, updateUse<"LUT", logicLuts, shiftRegisterLuts, ramLuts>,
                 updateUse<"LUT", logicLuts>, updateUse<"LUTRAM", shiftRegisterLuts>, updateUse<"LUTRAM", ramLuts>});
    addTable(configuration, {.row = 1, .width = 3, .weight = 1}, 500,
             {{m_Name, Editable, ""},
              {m_Clock, Editable, "", DropDown, QELEKelvraClockTab::updateClocks},
              {logicLuts, Editable, blankValue<int>},
              {shiftRegisterLuts, Editable, blankValue<int>},
              {ramLuts, Editable, blankValue<int>},
              {registers, Editable, blankValue<int>},
              {m_ToggleRate, Editable, 0.125f},
              {routingComplexity, Editable, 10.0f},
              {m_VccintPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""},
              {logicPower, Hidden, 0.0f, updateLogicPower},
              {signalPower, Hidden, 0.0f, updateSignalPower}});
}

template <QELEBlockTab::Text resource, QELETitle const&... columns>
void QELEKelvraLogicTab::updateUse(QELEUID const& uid) {
    // Starting from a 64-bit zero makes the additions between columns 64 bits wide: three columns
    // of 1,000,000,000 give 3,000,000,000, which a 32-bit int cannot hold.
    const std::int64_t used = (std::int64_t{0} + ... + sum<int>(uid, configuration, columns));
    writeUse(uid, m_UtilizationColumn, used, available(uid, resource.m_text));
}

void QELEKelvraLogicTab::updatePower(QELEUID const& uid) {
    // The hidden cells hold milliwatts, so the unit is dealt with here, once, on their sum.
    writeMilliwatts(uid, m_VccintPower, get<float>(uid, logicPower, 0) + get<float>(uid, signalPower, 0));
}

void QELEKelvraLogicTab::updateLogicPower(QELEUID const& uid) {
    using P = QELMKelvraLxeLogicParams;
    // The callback takes the store by value, so setting the type and count changes a copy and the
    // shared inputs stay as they were for the next resource.
    writeWatts(uid, logicPower, sumOfResources<P>(uid, "REG_FF", [](P store, char const* type, int count) {
                   store[P::INSTANCE_TYPE] = type;
                   store[P::INSTANCE_COUNT] = count;
                   return QELMKelvraLxeLogicModel::getGlobal().value(P::ZAM_LOGIC_POWER, store);
               }));
}

void QELEKelvraLogicTab::updateSignalPower(QELEUID const& uid) {
    using P = QELMKelvraSignalParams;
    // Registers are called REG here but REG_FF in the logic model, which is why the helper takes
    // that name as an argument.
    writeWatts(uid, signalPower, sumOfResources<P>(uid, "REG", [&uid](P store, char const* type, int count) {
                   store[P::DRIVER_TYPE] = type;
                   store[P::SIGNAL_COUNT] = count;
                   // Routing complexity is read here and not in readInputs, because that template
                   // also serves the logic model and fills just the inputs both have.
                   read(uid, routingComplexity, store[P::ROUTING_COMPLEXITY]);
                   return QELMKelvraSignalModel::getGlobal().value(P::SIGNAL_POWER, store);
               }));
}

template <typename Params>
Params QELEKelvraLogicTab::readInputs(QELEUID const& uid) {
    // Works for either parameter type because both name these three inputs alike.
    Params store;
    store[Params::VCCINT] = railVoltage(uid, "VCCINT");
    store[Params::CLOCK_FREQ] = QELEKelvraClockTab::getFrequency(uid, m_Clock);
    read(uid, m_ToggleRate, store[Params::TOGGLE_RATE]);
    return store;
}

// Each kind of resource in the row has a power of its own.
template <typename Params, typename Power>
float QELEKelvraLogicTab::sumOfResources(QELEUID const& uid, char const* registerType, Power power) {
    // The first three type names suit both models; only the register name varies.
    const std::pair<QELETitle const&, char const*> resources[] = {
        {logicLuts, "LUT_LOGIC"}, {shiftRegisterLuts, "LUT_SRL"}, {ramLuts, "LUT_DRAM"}, {registers, registerType}};
    // Stays empty until a column has a count, so a blank row costs four cell reads and no voltage
    // or clock lookup.
    std::optional<Params> inputs;  // most rows are empty
    float total = 0;
    for (auto const& [column, type] : resources) {
        int count = 0;
        // A column without a value is skipped before the model is called; if all four are, the
        // total stays 0.
        if (!read(uid, column, count)) continue;
        if (!inputs) inputs = readInputs<Params>(uid);
        total += power(*inputs, type, count);
    }
    return total;
}
