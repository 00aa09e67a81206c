/*
 * Builds the tab of the QXM5 module, with a row for each of its two controllers, and computes
 * their power together. updatePower reads both controllers into one store, asks the model for the
 * power, and only then writes the throughputs, because the model fills in a blank width of the
 * second controller. Without a complete first controller the module counts as unused and its power
 * is 0.
 */
#include "engine/tabs/qxm5_tab.h"

#include <map>

#include "models/hardip/qxm5.h"

using namespace qelm;

namespace {

QELETitle const configuration{"QXM5_CONFIGURATION"};
QELETitle const name{"QXM5_NAME", "QXM5", "name"};
QELETitle const vccqxm5Power{"VCCQXM5_POWER"};

constexpr float VCCQXM5 = 0.8f;

// In Gb/s.
float getThroughput(std::string const& speed, std::string const& width) {
    // The rate of one lane, which is multiplied by the lanes: GEN4 at x8 gives 16 * 8 = 128. An
    // unknown or blank speed or width gives 0.
    static const std::map<std::string, float> laneRates{{"GEN2", 5},  {"GEN3", 8},    {"GEN4", 16},
                                                        {"GEN5", 32}, {"ESM20G", 20}, {"ESM25G", 25}};
    static const std::map<std::string, float> lanes{{"x2", 2}, {"x4", 4}, {"x8", 8}, {"x16", 16}};
    return laneRates.contains(speed) && lanes.contains(width) ? laneRates.at(speed) * lanes.at(width) : 0;
}

}  // namespace

void QELEKelvraQxm5Tab::init() {
    addPowerTable({{"VCCAUX", updateSum<configuration, m_VccauxPower>},
                   {"VCCQXM5", updateSum<configuration, vccqxm5Power>, QELECell::NoFormula, VCCQXM5}});
    addBlockCount("QXM5 Blocks", updateBlockCount<configuration, "QXM5">);
    const Choices modes{"CCIX", "DMA", "PCIEStream"};
    closeRows(
        addTable(configuration, {.row = 1, .width = 2}, 2,
                 makeColumns(name, ChoicesByRow{modes, modes},
                             Choices{"GEN2", "GEN3", "GEN4", "GEN5", "ESM20G", "ESM25G"}, vccqxm5Power, updatePower)));
}

void QELEKelvraQxm5Tab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraQxm5Params;
    P store;
    store[P::VCC_QXM5] = VCCQXM5;
    store[P::VCCAUX_QXM] = railVoltage(uid, "VCCAUX");

    // Whether a controller has a mode and a speed; without them it is off. For a blank width the model has a default.
    const auto readController = [&](unsigned number, P::StringEnum mode, P::StringEnum speed, P::StringEnum width) {
        const QELEUID row = controller(uid, number);
        std::string text;
        const bool hasMode = read(row, m_Mode, text);
        const bool isSetUp = read(row, m_LinkSpeed, store[speed]) && hasMode;
        if (!isSetUp) store[speed].clear();  // one that is left there would set clocks of the module
        // DMA becomes QXM5_DMA, but PCIEStream is spelled differently in the model and needs its
        // own case.
        store[mode] = !isSetUp ? "NONE" : text == "PCIEStream" ? "QXM5_PCISTREAM" : "QXM5_" + text;
        // Reuses text, so the mode has to be stored before this. A width of 16 becomes x16, the
        // form that getThroughput expects.
        if (read(row, m_LinkWidth, text)) store[width] = "x" + text;
        return isSetUp;
    };
    // The call has to come first in the condition, as it fills the width that is tested after it.
    const bool isUsed =
        readController(0, P::A0_MODES, P::A0_LINK_SPEED, P::A0_LINK_WIDTH) && !isUnset(store[P::A0_LINK_WIDTH]);
    readController(1, P::A1_MODES, P::A1_LINK_SPEED, P::A1_LINK_WIDTH);

    const auto power = [&](P::FloatEnum slot) {
        return isUsed ? QELMKelvraQxm5Model::getGlobal().value(slot, store) : 0;
    };
    // The model gives one VCCQXM5 figure for both controllers; it goes to the first, and the
    // second gets 0.
    writePowers(uid, vccqxm5Power, power(P::DYNAMIC_PWR_VCC_QXM5), 0, power(P::DYNAMIC_PWR_VCCAUX));
    // after the model, which fills in the width of A1
    const auto a1Speed = get<std::string>(controller(uid, 1), m_LinkSpeed);
    const float a0 = getThroughput(store[P::A0_LINK_SPEED], store[P::A0_LINK_WIDTH]);
    write(controller(uid, 0), m_MaxThroughput, isUsed ? a0 : 0);
    // Uses the speed from the row, since readController clears the slot when the mode is blank.
    write(controller(uid, 1), m_MaxThroughput, getThroughput(a1Speed, store[P::A1_LINK_WIDTH]));
}
