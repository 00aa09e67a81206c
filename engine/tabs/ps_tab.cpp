/*
 * Builds the tab that estimates the power of the processor system and splits it by supply rail and
 * by on-chip block. The user fills in block counts, clocks and loads; formulas on the rows copy
 * these into a fresh parameter store, ask the PSS model for one figure in milliwatts and write it
 * back in watts. The on-chip tables and the rail table add up those row results, and the summary
 * takes the totals of the on-chip tables. The formulas share no state except the cells. The check
 * formulas print a message when a limit is passed and leave the input as it is.
 */
#include "engine/tabs/ps_tab.h"

#include <algorithm>
#include <cmath>
#include <iostream>

#include "engine/core/book.h"
#include "engine/device/part_selection.h"
#include "engine/tabs/power_design_tab.h"
#include "models/ps/pss.h"

using namespace qelm;

namespace {

using P = QELMKelvraPssParams;

QELETitle const value{"VALUE"};
QELETitle const summary{"SUMMARY"};
QELETitle const lpdOnChip{"LPD_ON_CHIP_POWER", "Low Power Domain On-Chip Power (W)"};
QELETitle const lpdType{"LPD_TYPE"};
QELETitle const lpdValue{"LPD_VALUE"};
QELETitle const fpdOnChip{"FPD_ON_CHIP_POWER", "Full Power Domain On-Chip Power (W)"};
QELETitle const psState{"PS_STATE", "PS State"};
QELETitle const lpd{"LOW_POWER_DOMAIN"};
QELETitle const lpdBlock{"LPD_COMP", ""};
QELETitle const fpd{"FULL_POWER_DOMAIN"};
QELETitle const fpdBlock{"FPD_COMP", ""};
QELETitle const activeBlocks{"ACTIVE_BLOCKS", "Active Blocks", "numCores"};
QELETitle const clockFrequency{"CLOCK", "Clock (MHz)", "clockFreq"};
QELETitle const load{"LOAD", "Load", "load"};
QELETitle const vccpslp{"VCCPSLP", "VCC_PSLP (W)"};
QELETitle const vccpsfp{"VCCPSFP", "VCC_PSFP (W)"};
QELETitle const interfaces{"LOW_POWER_DOMAIN_IO", "Low Power Domain I/O Interfaces"};
QELETitle const interfaceName{"IO_INTERFACES", "I/O Interfaces"};
QELETitle const buffers{"GPIOB", "# GPIOBs", "gpio"};
QELETitle const usageRate{"USAGE_RATE", "Usage Rate", "load"};
QELETitle const vccopmio2{"VCCOPMIO2", "VCCO_502 (W)"};
QELETitle const corePower{"CORE", "CORE (W)"};
QELETitle const lpdCorePower{"LPD_CRE", "LPD_CORE (W)"};

// Row numbers in the interface table, counted from 1 in the order of its labels. The power list in
// updateInterfacePower follows the same order, so a new interface must be added in all three
// places.
enum InterfaceRow : unsigned { DualGem = 1, Usb, StandardIos };

// The highest frequency of the cores in MHz, by speed grade, voltage range and core voltage.
struct ClockLimits {
    // The key that checkClock puts together from the part selection; the text beside it is what
    // the user sees in the message.
    char const* part;
    char const* text;
    int lpd;
    int fpd;
};
// A combination that has no entry here gets no frequency check: checkClock returns without a
// message.
constexpr ClockLimits clockLimits[]{
    {"1M", "1M", 600, 1300}, {"1L", "1L", 400, 1000}, {"1L_PS", "1L : (PS @ 0.88V)", 700, 1450},
    {"2H", "2H", 700, 1500}, {"2M", "2M", 600, 1350}, {"2L", "2L", 500, 1150},
    {"3H", "3H", 750, 1700}};

// The Ethernet controllers share a bank with the standard pins. Without room there they use a bank of the SMX.
bool fitIntoBank0(std::int64_t gemBuffers, std::int64_t standardBuffers) { return gemBuffers + standardBuffers <= 13; }

}  // namespace

void QELEKelvraPsTab::init() {
    // Rails are tied to their formulas by name. VCCPSLP, VCCPSFP and VCCAUX also carry a share of
    // the PLL power, so they need more than a column sum.
    addPowerTable({{"VCCPSLP", updateVccpslp},
                   {"VCCPSFP", updateVccpsfp},
                   {"VCCOPMIO2", updateSum<interfaces, vccopmio2>},
                   {"VCCAUX", updateVccaux},
                   {"VCCSMX", updateSmx<"VCCSMX_POWER", "AMS_VCCSMX_POWER">},
                   {"VCCAUXSMX", updateSmx<"VCCAUXSMX_POWER", "AMS_VCCAUXSMX_POWER">},
                   {"VCCOPMIO0", updateSmx<"VCCOPMIO0_POWER">},
                   {"VCCOPMIO1", updateSmx<"VCCOPMIO1_POWER">},
                   {"VCCOFIO", updateSmx<"VCCO_FIO_POWER">},
                   {"VCCSOC", updateSmx<"AMS_VCCSOC_POWER">},
                   {"VCCINT", updateSmx<"AMS_VCCINT_POWER">}});
    addTable(summary, {.column = 1}, 4,
             {{m_TypeColumn, Computed, "", Labels{"Low Power Domain", "Full Power Domain", "SMX", "Total"}},
              {value, Computed, 0.0f,
               Formulas{update<getLpdPower>, update<getFpdPower>, update<getSmxPower>, updateColumnTotal}}});
    // Formulas belong to labels by position. The numbers are rows of the low-power block table: 2
    // and 3 are TCM and OCM, shown here as one line. Static has no formula and starts at 0, yet it
    // sits among the rows above the total.
    addTable(lpdOnChip, {.column = 2}, 10,
             {{lpdType, Computed, "",
               Labels{"Dual RPU", "TCM&OCM", "InterConnect", "PLLs", "MIO", "Dual GEM", "USB", "Std Perf IOs", "Static",
                      "Total"}},
              {lpdValue, Computed, 0.0f,
               Formulas{updateRows<lpd, vccpslp, 1>, updateRows<lpd, vccpslp, 2, 3>, updateRows<lpd, vccpslp, 4>,
                        updatePll<P::LPD_PLL_POWER>, updateSum<interfaces, vccopmio2>,
                        updateRows<interfaces, vccpslp, DualGem>, updateRows<interfaces, vccpslp, Usb>,
                        updateRows<interfaces, vccpslp, StandardIos>, QELECell::NoFormula, updateColumnTotal}}});
    // The interconnect line joins rows 3 and 4 of the block table, InterConnect and CCI, so six
    // labels here stand for four blocks plus PLLs, static and total.
    addTable(fpdOnChip, {.column = 3}, 6,
             {{m_TypeColumn, Computed, "", Labels{"APU", "L2 Cache", "InterConnect", "PLLs", "Static", "Total"}},
              {value, Computed, 0.0f,
               Formulas{updateRows<fpd, vccpsfp, 1>, updateRows<fpd, vccpsfp, 2>, updateRows<fpd, vccpsfp, 3, 4>,
                        updatePll<P::FPD_PLL_POWER>, QELECell::NoFormula, updateColumnTotal}}});
    // The low-power domain has a single choice, so it cannot be switched off. The strings matter:
    // isFpdOn compares with "Power Off".
    addTable(psState, {.row = 1}, 2,
             {{m_TypeColumn, Computed, "", Labels{"Low Power Domain", "Full Power Domain"}},
              {value, Editable, "Power On", ChoicesByRow{{"Power On"}, {"Power On", "Power Off"}}}});

    // A memory runs on the clock of the cores above it.
    closeRows(addTable(lpd, {.column = 1, .row = 2, .width = 2}, 4,
                       {{lpdBlock, Computed, "", Labels{"R-5", "TCM", "OCM", "InterConnect"}},
                        {activeBlocks, Editable, "",
                         ChoicesByRow{{"0", "1", "2"}, {"0", "1", "2"}, {"0", "1", "2", "3"}}, ClosedRows{4}},
                        {clockFrequency, Editable, blankValue<float>, checkClock<&ClockLimits::lpd>, ClosedRows{2, 3}},
                        {load, Editable, blankValue<float>, ClosedRows{2, 3}},
                        {vccpslp, Computed, 0.0f, updateLpdPower}}));
    // The L2 cache row has its clock and load closed, and readClock then takes those of row 1.
    // Both columns must close the same rows, because readClock looks at the clock cell alone to
    // choose the row for both values.
    closeRows(addTable(fpd, {.column = 3, .row = 2, .width = 2, .weight = 1}, 4,
                       {{fpdBlock, Computed, "", Labels{"A-72", "L2 Cache", "InterConnect", "CCI"}},
                        {activeBlocks, Editable, "", ChoicesByRow{{"0", "1", "2"}, {"0", "1"}}, ClosedRows{3, 4}},
                        {clockFrequency, Editable, blankValue<float>, checkClock<&ClockLimits::fpd>, ClosedRows{2}},
                        {load, Editable, blankValue<float>, ClosedRows{2}},
                        {vccpsfp, Computed, 0.0f, updateFpdPower}}));
    // One formula stands on four columns and writes all four results of its row. The two hidden
    // columns keep the parts whose sum is shown under VCC_PSLP.
    closeRows(addTable(
        interfaces, {.column = 1, .row = 3, .width = 3}, 3,
        {{interfaceName, Computed, "", Labels{"Dual GEM", "USB", "Std Perf IOs"}},
         {buffers, Editable, "", ChoicesByRow{{"6", "12"}, {"0", "6"}, {"0", "1", "2", "3", "4", "5", "6", "7"}},
          Formulas{QELECell::NoFormula, QELECell::NoFormula, checkStandardBuffers}},
         {clockFrequency, Editable, blankValue<float>, checkInterfaceClock},
         {usageRate, Editable, blankValue<float>},
         {vccpslp, Computed, 0.0f, updateInterfacePower},
         {vccopmio2, Computed, 0.0f, updateInterfacePower},
         {corePower, Hidden, 0.0f, updateInterfacePower},
         {lpdCorePower, Hidden, 0.0f, updateInterfacePower}}));
    addMioTable();
    addSmxTables();
}

// Reads the finished total of the on-chip table, not the rail table, so the MIO power on VCCO_502
// is included. The row is found by its label "Total".
float QELEKelvraPsTab::getLpdPower(QELEBook const& book) {
    return valueOr<float>(book.lookup(QELEEnums::TabType::PS, &lpdOnChip, "Total", &lpdType, &lpdValue), 0);
}

float QELEKelvraPsTab::getFpdPower(QELEBook const& book) {
    return valueOr<float>(book.lookup(QELEEnums::TabType::PS, &fpdOnChip, "Total", &m_TypeColumn, &value), 0);
}

// The row is found by its label, so renaming "USB" in the interface table would make this report
// an unused port.
bool QELEKelvraPsTab::isUSB0Used(QELEUID const& uid) {
    return valueOr<int>(uid.tab()->lookup(&interfaces, "USB", &interfaceName, &buffers), 0) > 0;
}

// Each limit lies about 5% below the nominal voltage of the next standard: 2.4 V counts as 2.5 V,
// while 2.3 V falls back to 1.8 V. A NaN fails both comparisons and would come out as 3.3 V, so
// callers should sort out unset voltages first.
QELEKelvraPsTab::IoStandard QELEKelvraPsTab::getIoStandard(float voltage) {
    if (voltage < 2.37) return {"LVCMOS18", 1.8f};
    if (voltage < 3.13) return {"LVCMOS25", 2.5f};
    return {"LVCMOS33", 3.3f};
}

template <auto limit>
void QELEKelvraPsTab::checkClock(QELEUID const& uid) {
    using Selection = QELEPartSelection;
    const auto selected = [&uid](std::string const& option, char const* fallback) {
        return QELEKelvraPowerDesignTab::getSetting(*uid.book(), option, fallback);
    };
    // Just the first letter of the voltage range goes into the key. Grade "2" with a range
    // beginning with M gives "2M"; with nothing selected the key is "1M".
    std::string part =
        selected(Selection::m_spdGradeStr, "1") + selected(Selection::m_voltageRangeStr, "M").substr(0, 1);
    // The core voltage is searched as text. Grade 1, range L and a voltage containing "0.88" give
    // "1L_PS", which raises the limits from 400 to 700 MHz and from 1000 to 1450 MHz.
    if (selected(Selection::m_coreVoltageStr, "").find("0.88") != std::string::npos) part += "_PS";
    const auto limits = std::find_if(std::begin(clockLimits), std::end(clockLimits),
                                     [&part](ClockLimits const& candidate) { return candidate.part == part; });
    // Stands ahead of the return so that it runs whether or not the clock is within its limit.
    uid.cell()->markEngineClean();
    const auto frequency = present<float>(uid, clockFrequency, 0);
    // The limit itself is still allowed. The template argument selects the domain's column of the
    // table, so one function serves both block tables.
    if (limits == std::end(clockLimits) || frequency <= static_cast<float>(limits->*limit)) return;
    std::cout << " ERROR " << (limit == &ClockLimits::lpd ? "LPD" : "FPD")
              << ": Maximum clock frequency per speed(-1 | -2 | -3) and voltage(H | M | L) :\n";
    // Lists the limits of all parts, not just the selected one, so the user can see which part
    // would allow the clock.
    for (ClockLimits const& each : clockLimits) std::cout << " -" << each.text << " : " << each.*limit << " MHz\n";
    std::cout << std::flush;
}

void QELEKelvraPsTab::checkInterfaceClock(QELEUID const& uid) {
    const auto name = get<std::string>(uid, interfaceName);
    // The names must match the labels of the interface table; anything that is neither of the
    // first two gets the 450 MHz of the standard pins.
    const int highest = name == "Dual GEM" ? 125 : name == "USB" ? 250 : 450;
    uid.cell()->markEngineClean();
    if (present<float>(uid, clockFrequency, 0) <= static_cast<float>(highest)) return;
    std::cout << "ERROR: " << name << ": Clock Frequency can be from [0-" << highest << "] MHz." << std::endl;
}

void QELEKelvraPsTab::checkStandardBuffers(QELEUID const& uid) {
    uid.cell()->markEngineClean();
    // This formula sits on the row of the standard pins but needs the controllers' count too. With
    // 12 controller buffers, 1 standard pin still fits (13) and 2 do not (14).
    const int gemBuffers = valueOr<int>(uid.table()->getRow(DualGem)->getCell(&buffers), 0);
    if (fitIntoBank0(gemBuffers, present<int>(uid, buffers, 0))) return;
    std::cout << "Number of IOBs exceed the LPD Bank0 limit of 13. GEM0 will use Bank1 IOBs of SMX" << std::endl;
}

void QELEKelvraPsTab::updateLpdPower(QELEUID const& uid) {
    // In the order of the block rows. Rows count from 1, hence the index minus 1 below; a fifth
    // row would read past the end.
    static constexpr P::FloatEnum powers[]{P::DUAL_RP_DYNAMIC_POWER, P::TCM_MEMORY_DYNAMIC_POWER,
                                           P::OCM_MEMORY_DYNAMIC_POWER, P::LP_INTERCONNECT_DYNAMIC_POWER};
    const auto [frequency, activity] = readClock(uid);
    P store;  // the settings of the row stand for every block: only its own is computed
    store[P::VCCPSLP] = railVoltage(uid, "VCCPSLP");
    read(uid, activeBlocks, store[P::RPU_CORES], 0);
    store[P::TCM_MEMORY_CORES] = store[P::OCM_MEMORY_CORES] = store[P::RPU_CORES];
    store[P::DUAL_R5_CLK_FREQ] = store[P::TCM_MEMORY_CLK_FREQ] = store[P::OCM_MEMORY_CLK_FREQ] = frequency;
    // The interconnect clock loses its fraction: 533.7 MHz is passed on as 533.
    store[P::LP_INTERCONNECT_CLK_FREQ] = std::trunc(frequency);
    store[P::DUAL_R5_LOAD] = store[P::TCM_MEMORY_LOAD] = store[P::OCM_MEMORY_LOAD] = activity;
    store[P::LP_INTERCONNECT_LOAD] = activity;
    writeMilliwatts(uid, vccpslp, QELMKelvraPssModel::getGlobal().value(powers[uid.row()->getIndex() - 1], store));
}

void QELEKelvraPsTab::updateFpdPower(QELEUID const& uid) {
    static constexpr P::FloatEnum powers[]{P::APU_CPU_POWER, P::L2_MEMORY_POWER, P::FP_INTERCONNECT_POWER,
                                           P::CCI_POWER};
    // Every block of a domain that is off draws 0, whatever its inputs say. The zero must be
    // written, or the cell would keep the power from before the switch.
    if (!isFpdOn(uid)) return writeWatts(uid, vccpsfp, 0);
    const auto [frequency, activity] = readClock(uid);
    P store;  // as in the low-power domain
    store[P::VCCPSFP] = railVoltage(uid, "VCCPSFP");
    // The same cell is read twice: as the number of cores for the APU row and as the on/off switch
    // for the L2 row. The fallbacks differ, 0 cores but a cache that is on.
    read(uid, activeBlocks, store[P::CPU_CORES], 0);
    read(uid, activeBlocks, store[P::L2_MEMORY_ON_OFF], 1);
    store[P::APU_CLK_FREQ] = store[P::CPU_CLK_FREQ] = store[P::L2_MEMORY_CLK_FREQ] = frequency;
    store[P::FP_INTERCONNECT_CLK_FREQ] = store[P::CCI_CLK_FREQ] = frequency;
    store[P::APU_LOAD] = store[P::CPU_LOAD] = store[P::L2_MEMORY_LOAD] = activity;
    store[P::FP_INTERCONNECT_LOAD] = store[P::CCI_LOAD] = activity;
    writeMilliwatts(uid, vccpsfp, QELMKelvraPssModel::getGlobal().value(powers[uid.row()->getIndex() - 1], store));
}

QELEKelvraPsTab::Clock QELEKelvraPsTab::readClock(QELEUID const& uid) {
    // Whether the clock cell can be edited tells whether the row has settings of its own. The TCM
    // row is closed and runs on the R-5 clock and load of row 1; the interconnect row is open and
    // uses its own.
    const bool isOwn = uid.row()->getCell(&clockFrequency)->m_isEditable;
    QELERow* row = isOwn ? uid.row() : uid.table()->getRow(1);
    return {valueOr<float>(row->getCell(&clockFrequency), 0), valueOr<float>(row->getCell(&load), 0)};
}

bool QELEKelvraPsTab::isFpdOn(QELEUID const& uid) {
    const auto state = uid.tab()->lookup(&psState, "Full Power Domain", &m_TypeColumn, &value);
    // Anything but "Power Off" counts as on, including a state that cannot be found.
    return valueOr<std::string>(state, "") != "Power Off";
}

void QELEKelvraPsTab::updateInterfacePower(QELEUID const& uid) {
    struct Powers {
        P::FloatEnum core;
        // LastFloat marks a share the interface does not have. It must not reach the model; the
        // watts lambda below turns it into 0.
        P::FloatEnum pins = P::LastFloat;  // none
        P::FloatEnum vcco = P::LastFloat;
    };
    static constexpr Powers powers[]{
        {P::GEM0_DYNAMIC_POWER, P::LPD_GEM0_DYNAMIC_VCCINT_POWER, P::LPD_GEM0_DYNAMIC_MIO_POWER},
        {P::USB0_DYNAMIC_POWER},
        {P::LPD_IOU_DYNAMIC_POWER, P::LPD_LOW_PER_IO_DYNAMIC_VCCINT_POWER, P::LPD_LOW_PER_IO_DYNAMIC_MIO_POWER}};
    const unsigned row = uid.row()->getIndex();
    const int count = get<int>(uid, buffers, 0);
    const float frequency = get<float>(uid, clockFrequency, 0);
    const float activity = get<float>(uid, usageRate, 0);

    P store;  // the settings stand for every interface: only that of the row is computed
    store[P::VCCPSLP] = railVoltage(uid, "VCCPSLP");
    // Without a rail voltage the store keeps the voltages it was created with. Otherwise both
    // groups of pins get the nominal voltage of the standard, not the exact rail voltage.
    if (const float voltage = railVoltage(uid, "VCCOPMIO2"); !isUnset(voltage)) {
        store[P::LPD_MIO_GEM0_VOLTAGE] = store[P::LPD_MIO_LOW_PER_IO_VOLTAGE] = getIoStandard(voltage).voltage;
    }
    if (count > 0) store[P::USB0_IOS] = store[P::NUM_LPD_IOU] = count;
    store[P::GEM0_CLK_FREQ] = store[P::USB0_CLK_FREQ] = store[P::LPD_IOU_CLK_FREQ] = frequency;
    store[P::GEM0_LOAD] = store[P::USB0_LOAD] = store[P::LPD_IOU_LOAD] = activity;
    store[P::LPD_GEM0_LOAD] = store[P::LPD_LOW_PER_IO_LOAD] = activity;
    // the model would take the pins of the controllers off those of the other interfaces
    if (row != DualGem) store[P::LPD_GEM0_MODE] = store[P::LPD_GEM1_MODE] = "DISABLED";

    // The model is asked about a single controller, GEM0, and 12 buffers mean two of them. A model
    // result of 40 mW then becomes 2 * 40 / 1000 = 0.08 W.
    const float controllers = row == DualGem && count == 12 ? 2 : 1;
    const auto watts = [&](P::FloatEnum power) {
        return power == P::LastFloat ? 0 : controllers * QELMKelvraPssModel::getGlobal().value(power, store) / 1000;
    };
    // Only the controllers can be pushed out of the bank; the other interfaces always count as
    // inside. With 12 controller buffers and 2 standard pins the sum is 14, so the controllers'
    // core and pin power are 0 in this table.
    const bool isInBank0 =
        row != DualGem || fitIntoBank0(count, valueOr<int>(uid.table()->getRow(StandardIos)->getCell(&buffers), 0));
    const bool isUsed = isInBank0 && count > 0 && frequency > 0;
    const float core = isUsed ? watts(powers[row - 1].core) : 0;
    const float pins = isUsed ? watts(powers[row - 1].pins) : 0;
    writeWatts(uid, corePower, core);
    writeWatts(uid, lpdCorePower, pins);
    // Both parts are drawn from the same rail. The on-chip lines and the rail formula read this
    // sum, so adding the hidden columns there would count the power twice.
    writeWatts(uid, vccpslp, core + pins);
    writeWatts(uid, vccopmio2, watts(powers[row - 1].vcco));
}

template <auto... powers>
float QELEKelvraPsTab::getPllPower(QELEUID const& uid) {
    // Reads from row 1, the processor cores of a block table. The type of the fallback picks the
    // type that is read: 0.0f for a clock, 0 for a count.
    const auto firstOf = [&uid]<typename T>(QELETitle const& table, QELETitle const& column, T none) {
        return valueOr<T>(uid.tab()->getTable(&table)->getRow(1)->getCell(&column), none);
    };
    P store;
    store[P::VCCPSLP] = railVoltage(uid, "VCCPSLP");
    store[P::LPD_PLL_CLK_FREQ] = 3200;
    // The low-power PLL runs when the R-5 row has both a clock and an active core; either one at 0
    // switches it off.
    store[P::LPD_PLL_ON_OFF] = firstOf(lpd, clockFrequency, 0.0f) > 0 && firstOf(lpd, activeBlocks, 0) > 0;
    store[P::VCCPSFP] = railVoltage(uid, "VCCPSFP");
    store[P::FPD_PLL_CLK_FREQ] = 3400;
    // Depends on the domain's state as well, so switching the domain off also removes its PLL from
    // the rails and from the on-chip table.
    store[P::FPD_PLL_ON_OFF] = isFpdOn(uid) && firstOf(fpd, clockFrequency, 0.0f) > 0;
    // Adds up all powers named in the template arguments from one store, then converts milliwatts
    // to watts.
    return (0.0f + ... + QELMKelvraPssModel::getGlobal().value(powers, store)) / 1000;
}

template <auto power>
void QELEKelvraPsTab::updatePll(QELEUID const& uid) {
    // For the on-chip tables, which take a PLL's whole power. The rail formulas ask getPllPower
    // for the share of their own rail instead.
    writeWatts(uid.cell(), getPllPower<power>(uid));
}

template <QELETitle const& table, QELETitle const& column, unsigned... rows>
void QELEKelvraPsTab::updateRows(QELEUID const& uid) {
    QELETable const* source = uid.tab()->getTable(&table);
    // With rows 2 and 3 at 0.01 W and 0.02 W the cell gets 0.03 W. A cell without a value adds 0.
    writeWatts(uid.cell(), (0.0f + ... + valueOr<float>(source->getRow(rows)->getCell(&column), 0)));
}

void QELEKelvraPsTab::updateVccpslp(QELEUID const& uid) {
    // Blocks and interfaces of the low-power domain share this rail, as does one part of its PLL;
    // the part on VCCAUX is added in updateVccaux.
    writeWatts(uid.cell(), sum<float>(uid, lpd, vccpslp) + sum<float>(uid, interfaces, vccpslp) +
                               getPllPower<P::LPD_PLL_VCCPSLP_DYNAMIC_POWER>(uid));
}

void QELEKelvraPsTab::updateVccpsfp(QELEUID const& uid) {
    writeWatts(uid.cell(), sum<float>(uid, fpd, vccpsfp) + getPllPower<P::FPD_PLL_DYNAMIC_VCCINT_POWER>(uid));
}

void QELEKelvraPsTab::updateVccaux(QELEUID const& uid) {
    // The PLLs of both domains draw from this rail, so one call asks for both shares; the last
    // term adds what the SMX tables hold for it.
    writeWatts(uid.cell(), getPllPower<P::LPD_PLL_VCCAUX_DYNAMIC_POWER, P::FPD_PLL_DYNAMIC_VCCAUX_POWER>(uid) +
                               getSmxPart(*uid.book(), "AMS_VCCAUX_POWER"));
}
