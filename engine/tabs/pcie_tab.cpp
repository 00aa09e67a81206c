/*
 * Estimates the power of two generations of PCIe blocks, each on a tab with its own table. Both
 * formulas read the speed and the lanes of a row and pass them to getPower, whose template
 * arguments choose the model. The tab of the fourth generation also computes what the link
 * carries.
 */
#include "engine/tabs/pcie_tab.h"

#include <map>

#include "models/hardip/pcie.h"

using namespace qelm;

namespace {

QELETitle const configuration5{"PCIE5_CONFIGURATION"};
QELETitle const name{"PCIE_NAME", "PCIe", "name"};
QELETitle const name5{"PCIE5_NAME", "PCIE5", "name"};
QELETitle const channels{"NUM_CHANNELS", "Channels", "lanes"};

// In mW. A block without a speed or lanes is not used.
template <typename Params, typename Model>
float getPower(float volts, std::string const& speed, int lanes) {
    if (speed.empty() || isBlank(lanes)) return 0;
    Params store;
    store[Params::VCCINT] = volts;
    store[Params::LINK_SPEED] = speed;
    // The model takes the width as text: 8 lanes become x8.
    store[Params::LINK_WIDTH] = "x" + std::to_string(lanes);
    return Model::getGlobal().value(Params::POWER, store);
}

}  // namespace

QELETitle const QELEKelvraPcieTab::m_Configuration{"PCIE_CONFIGURATION"};

void QELEKelvraPcieTab::init() {
    addPowerTable({{"VCCINT", updateSum<m_Configuration, m_Power>}});
    addBlockCount("PCIe Blocks", updateBlockCount<m_Configuration, "PCIEB">);
    addTable(m_Configuration, {.row = 1, .width = 2}, 8, getColumns());
}

std::vector<QELETab::Column> QELEKelvraPcieTab::getColumns() {
    // Throughput and power name the same formula, which writes both cells of the row whichever of
    // them asks.
    return {{name, Editable, ""},
            {m_Mode, Editable, "", Choices{"GEN1", "GEN2", "GEN3", "GEN4"}},
            {channels, Editable, "", Choices{"1", "2", "4", "8"}},
            {m_MaxThroughput, Computed, blankValue<float>, updatePower},
            {m_Power, Computed, 0.0f, updatePower}};
}

void QELEKelvraPcie5Tab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration5, m_Power>}});
    addBlockCount("PCIE5 Blocks", updateBlockCount<configuration5, "PCIE5">);
    addTable(configuration5, {.row = 1, .width = 2}, 8,
             {{name5, Editable, ""},
              {m_Mode, Editable, "", Choices{"GEN_1", "GEN_2", "GEN_3", "GEN_4", "GEN_5"}},
              {channels, Editable, "", Choices{"1", "2", "4", "8", "16"}},
              {m_Power, Computed, 0.0f, updatePower}});
}

float QELEKelvraPcieTab::getThroughput(std::string const& speed, int lanes) {
    // The rate of one lane, in Gb/s. The two ESM speeds are known here although getColumns does
    // not offer them.
    static const std::map<std::string, double> laneRates{{"GEN1", 2.5}, {"GEN2", 5},    {"GEN3", 8},
                                                         {"GEN4", 16},  {"ESM20G", 20}, {"ESM25G", 25}};
    const auto rate = laneRates.find(speed);
    // GEN3 with 8 lanes gives 8 * 8 = 64, and GEN1 with 4 lanes gives 4 * 2.5 = 10.
    return rate == laneRates.end() || lanes > 16 ? 0 : static_cast<float>(lanes * rate->second);
}

void QELEKelvraPcieTab::updatePower(QELEUID const& uid) {
    std::string speed;
    // Upper case matches the keys of the lane rates. The result of the read is not tested, as an
    // empty speed gives 0 in both calculations below.
    readInUpperCase(uid, m_Mode, speed);
    const int lanes = get<int>(uid, channels);
    write(uid, m_MaxThroughput, getThroughput(speed, lanes));
    const float volts = railVoltage(uid, "VCCINT");
    writeMilliwatts(uid, m_Power, getPower<QELMKelvraPciebParams, QELMKelvraPciebModel>(volts, speed, lanes));
}

void QELEKelvraPcie5Tab::updatePower(QELEUID const& uid) {
    auto speed = get<std::string>(uid, m_Mode);
    const int lanes = get<int>(uid, channels);
    // The table offers GEN_5 where the model is given GEN5, so the underscores go. The case of the
    // letters stays as it is.
    std::erase(speed, '_');
    const float volts = railVoltage(uid, "VCCINT");
    writeMilliwatts(uid, m_Power, getPower<QELMKelvraPcieb5Params, QELMKelvraPcieb5Model>(volts, speed, lanes));
}
