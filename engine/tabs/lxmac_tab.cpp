/*
 * Estimates the power of Ethernet blocks from a table that the user fills. Each row's inputs
 * become the settings of the power model, whose milliwatts updatePower writes to the row. The sum
 * of that column feeds the VCCINT rail.
 */
#include "engine/tabs/lxmac_tab.h"

#include "models/hardip/lxmac.h"

using namespace qelm;

namespace {

QELETitle const name{"LXMAC_NAME", "LXMAC", "name"};
QELETitle const fecUsage{"FEC_USAGE", "RS-FEC", "fec"};
QELETitle const channels{"NUM_CHANNELS", "Channels", "channels"};
QELETitle const dataRate{"PORT_DATA_RATE", "Data Rate (Gb/s)", "dataRate"};
QELETitle const activity{"ACTIVITY", "Activity", "activity"};

}  // namespace

QELETitle const QELEKelvraLxmacTab::m_Configuration{"LXMAC_CONFIGURATION"};

void QELEKelvraLxmacTab::init() {
    addPowerTable({{"VCCINT", updateSum<m_Configuration, m_Power>}});
    addBlockCount("LXMAC Blocks", updateBlockCount<m_Configuration, "LXMAC">);
    addTable(m_Configuration, {.row = 1, .width = 2}, 9, getColumns());
}

std::vector<QELETab::Column> QELEKelvraLxmacTab::getColumns() {
    return {{name, Editable, ""},
            {fecUsage, Editable, "", Choices{"Enabled", "Disabled"}},
            {channels, Editable, "", Choices{"1", "2", "4"}},
            {dataRate, Editable, blankValue<float>},
            {activity, Editable, "Typical", Choices{"Typical", "High"}},
            {m_Power, Computed, 0.0f, updatePower}};
}

void QELEKelvraLxmacTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraLxmacParams;
    P store;
    std::string fec;
    int count = 0;
    float rate = 0;
    // The reads stop at the first that fails, and the row then counts as unused and gets 0 W.
    const bool isUsed = read(uid, fecUsage, fec) && read(uid, channels, count) && read(uid, dataRate, rate) &&
                        readInUpperCase(uid, activity, store[P::ACTIVITY]);
    if (!isUsed) return writeWatts(uid, m_Power, 0);

    // The model is given the rate of the whole port: 4 channels at 25 Gb/s make 100.
    const float portRate = static_cast<float>(count) * rate;
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    store[P::FEC_USED] = fec == "Enabled" ? "YES" : "NO";
    // A limit belongs to the class below it: a port of 25 is 25GE, one of 50 is 50GE, and one of
    // 100 is 100GE.
    store[P::PORT_DATA_RATE] = portRate > 50 ? "100GE" : portRate > 25 ? "50GE" : "25GE";
    store[P::TRANSCODE_BYPASS] = "NO";
    writeMilliwatts(uid, m_Power, QELMKelvraLxmacModel::getGlobal().value(P::POWER, store));
}
