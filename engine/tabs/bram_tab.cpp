/*
 * Lays out the block RAM tab and computes its cells. init hands the tables their columns, with the
 * update functions as formulas. updatePower gathers one row into the parameters of the power model
 * and writes the power of both supplies back to that row, and the power table sums these two
 * columns. updateUse works on the whole mode and count columns instead. The lists from widths
 * serve twice, as the choices of a width cell and to correct a width before the model gets it.
 */
#include "engine/tabs/bram_tab.h"

#include <algorithm>

#include "engine/tabs/clock_tab.h"
#include "models/fabric/bram.h"

using namespace qelm;

namespace {

QELETitle const configuration{"BRAM_CONFIGURATION", "BRAM Configuration"};
QELETitle const count{"BRAM_COUNT", "Bram Count", "count"};
QELETitle const cascadeGroupSize{"CASCADE_GROUP_SIZE", "Cascade Group Size", "cascade"};
QELETitle const portAClock{"PORT_A_CLOCK", "Port A Clock", "portAclockFreq"};
QELETitle const portAEnableRate{"PORT_A_ENABLE_RATE", "Port A Enable Rate", "portAenableRate"};
QELETitle const portABitWidth{"PORT_A_BIT_WIDTH", "Port A Bit Width", "portAwidth"};
QELETitle const portAWriteMode{"PORT_A_WRITE_MODE", "Port A Write Mode", "portAwriteMode"};
QELETitle const portAWriteEnable{"PORT_A_WRITE_ENABLE", "Port A Write Enable", "portAwriteEnable"};
QELETitle const portBClock{"PORT_B_CLOCK", "Port B Clock", "portBclockFreq"};
QELETitle const portBEnableRate{"PORT_B_ENABLE_RATE", "Port B Enable Rate", "portBenableRate"};
QELETitle const portBBitWidth{"PORT_B_BIT_WIDTH", "Port B Bit Width", "portBwidth"};
QELETitle const portBWriteMode{"PORT_B_WRITE_MODE", "Port B Write Mode", "portBwriteMode"};
QELETitle const portBWriteEnable{"PORT_B_WRITE_ENABLE", "Port B Write Enable", "portBwriteEnable"};
QELETitle const vccramPower{"VCCRAM_POWER", "Vcc_ram Power"};

// The widths that a port may have, given that of the other port.
std::vector<int> widths(std::string const& mode, int otherWidth) {
    // Each list has to stay in ascending order, since usedWidth searches it with lower_bound.
    if (mode == "BLKR18") return {0, 1, 2, 4, 9, 18};
    if (mode == "BLKR36") return {0, 1, 2, 4, 9, 18, 36};
    // In the two SDP modes one port at least has the full width: beside a port of 36 all six
    // widths are offered, beside one of 9 only 36 is left.
    if (mode == "BLKR18SDP") return otherWidth > 35 ? std::vector{1, 2, 4, 9, 18, 36} : std::vector{36};
    if (mode == "BLKR36SDP") return otherWidth > 71 ? std::vector{1, 2, 4, 9, 18, 36, 72} : std::vector{72};
    // The ECC modes get here because the comparisons above take the whole string. Their only width
    // is 64, that of an unknown mode is 0.
    return {mode.find("ECC") == mode.npos ? 0 : 64};
}

// What the width of a port counts as. One that is not offered, as after a change of the mode, needs the next wider one,
// or the widest.
int usedWidth(std::string const& mode, int width, int otherWidth) {
    // Kept apart because the SDP and ECC modes do not offer 0: the search would turn it into 1 or
    // more.
    if (width == 0) return 0;
    const std::vector<int> offered = widths(mode, otherWidth);
    // Finds the first offered width that is not below the wanted one. In BLKR18, 5 becomes 9,
    // while 36 lies past the end and becomes 18.
    const auto used = std::lower_bound(offered.begin(), offered.end(), width);
    return used == offered.end() ? offered.back() : *used;
}

}  // namespace

void QELEKelvraBramTab::init() {
    // A new mode has to be known to widths, which compares whole strings, and has to start with
    // BLKR18 or BLKR36 to be counted by updateUse.
    const Choices modes{"BLKR18",
                        "BLKR36",
                        "BLKR18SDP",
                        "BLKR36SDP",
                        "BLKR36SDP_ECC",
                        "BLKR36SDP_ECC_ENCODE_ONLY",
                        "BLKR36SDP_ECC_DECODE_ONLY"};
    const Choices writeModes{"NO_CHANGE", "READ_FIRST", "WRITE_FIRST"};
    const auto updateClocks = QELEKelvraClockTab::updateClocks;

    addPowerTable(
        {{"VCCINT", updateSum<configuration, m_VccintPower>}, {"VCCRAM", updateSum<configuration, vccramPower>}});
    addUtilizationTable({"BLKR18", "BLKR36"}, m_UtilizationColumn, updateUse);
    addTable(configuration, {.row = 1, .width = 3, .weight = 1}, 500,
             {{m_Name, Editable, ""},
              {count, Editable, blankValue<int>},
              {cascadeGroupSize, Editable, 1},
              {m_Mode, Editable, "BLKR18", modes},
              {m_ToggleRate, Editable, 0.125f},
              {portAClock, Editable, "", DropDown, updateClocks},
              {portAEnableRate, Editable, 0.25f},
              {portABitWidth, Editable, 9, DropDown, updateWidths<portBBitWidth>},
              {portAWriteMode, Editable, "NO_CHANGE", writeModes},
              {portAWriteEnable, Editable, 0.125f},
              {portBClock, Editable, "", DropDown, updateClocks},
              {portBEnableRate, Editable, 0.25f},
              {portBBitWidth, Editable, 9, DropDown, updateWidths<portABitWidth>},
              {portBWriteMode, Editable, "NO_CHANGE", writeModes},
              {portBWriteEnable, Editable, 0.125f},
              {m_VccintPower, Computed, 0.0f, updatePower},
              {vccramPower, Computed, 0.0f, updatePower},
              {m_UserComments, Editable, ""}});
}

void QELEKelvraBramTab::updateUse(QELEUID const& uid) {
    const auto kind = get<std::string>(uid, m_TypeColumn);
    std::vector<std::string> modes;
    std::vector<int> counts;
    uid.tab()->readColumn(&configuration, &m_Mode, modes);
    uid.tab()->readColumn(&configuration, &count, counts);
    for (std::size_t row = 0; row < counts.size(); ++row) {
        // Rows of the other kind count as 0. For BLKR18, those in BLKR18 and BLKR18SDP remain.
        if (!modes[row].starts_with(kind)) counts[row] = 0;
    }
    const std::int64_t blocks = available(uid, "BRAM");
    // One block has room for two BLKR18: 100 blocks give 200 of them, or 100 BLKR36. What the
    // other kind uses is not deducted.
    writeUse(uid, m_UtilizationColumn, QELMHelperUtils::SUM(counts), kind == "BLKR18" ? 2 * blocks : blocks);
}

template <QELETitle const& otherWidth>
void QELEKelvraBramTab::updateWidths(QELEUID const& uid) {
    const int other = present<int>(uid, otherWidth);  // its own formula reads the addressed cell
    uid.cell()->setDDValsAndMarkEngineClean(widths(get<std::string>(uid, m_Mode), other));
}

// Formula of both power columns; each run writes both cells of the row.
void QELEKelvraBramTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraBramParams;
    P store;
    read(uid, count, store[P::NUM_BRAMS], 0);
    // Leaves before the voltages, clocks and model are touched, so both cells have to be written
    // here.
    if (store[P::NUM_BRAMS] == 0) {  // most rows are empty
        writeWatts(uid, m_VccintPower, 0);
        return writeWatts(uid, vccramPower, 0);
    }
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::VCCRAM] = railVoltage(uid, "VCCRAM");
    read(uid, cascadeGroupSize, store[P::CASCADE_GROUP_SIZE], 1);
    // A typed 0 or a negative size counts as 1.
    store[P::CASCADE_GROUP_SIZE] = std::max(store[P::CASCADE_GROUP_SIZE], 1);
    read(uid, m_Mode, store[P::MODE]);
    read(uid, m_ToggleRate, store[P::TOGGLE_RATE_A]);
    // The table has one toggle rate, which holds for both ports.
    store[P::TOGGLE_RATE_B] = store[P::TOGGLE_RATE_A];
    // Both widths are read before either is corrected, as each is judged by what was entered for
    // the other port. With 9 and 9 in BLKR18SDP, both count as 36.
    const int widthA = get<int>(uid, portABitWidth, 0);
    const int widthB = get<int>(uid, portBBitWidth, 0);
    store[P::PORT_A_BIT_WIDTH] = usedWidth(store[P::MODE], widthA, widthB);
    store[P::PORT_B_BIT_WIDTH] = usedWidth(store[P::MODE], widthB, widthA);

    // This is 0 for a port without a clock, and also for one whose tag no clock has.
    store[P::PORT_A_CLOCK] = QELEKelvraClockTab::getFrequency(uid, portAClock);
    read(uid, portAEnableRate, store[P::PORT_A_ENABLE_RATE]);
    read(uid, portAWriteMode, store[P::PORT_A_WRITE_MODE]);
    read(uid, portAWriteEnable, store[P::PORT_A_WRITE_ENABLE], 0);

    store[P::PORT_B_CLOCK] = QELEKelvraClockTab::getFrequency(uid, portBClock);
    read(uid, portBEnableRate, store[P::PORT_B_ENABLE_RATE]);
    read(uid, portBWriteMode, store[P::PORT_B_WRITE_MODE]);
    read(uid, portBWriteEnable, store[P::PORT_B_WRITE_ENABLE], 0);

    auto const& model = QELMKelvraBramModel::getGlobal();
    writeMilliwatts(uid, m_VccintPower, model.value(P::VCCINT_POWER, store));
    writeMilliwatts(uid, vccramPower, model.value(P::VCCRAM_POWER, store));
}
