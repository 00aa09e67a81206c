/*
 * Builds the tab of the seven FEC blocks, in which updatePower derives the rate and the power of a
 * row from its mode and the VCCINT voltage, and the power table adds up the rows.
 */
#include "engine/tabs/qfec_tab.h"

#include "models/hardip/qfec.h"

using namespace qelm;

namespace {

QELETitle const configuration{"QFEC_CONFIGURATION"};
QELETitle const name{"QFEC_NAME", "QFEC", "name"};

}  // namespace

void QELEKelvraQfecTab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration, m_Power>}});
    addBlockCount("QFEC Blocks", updateBlockCount<configuration, "FEC">);
    addTable(configuration, {.row = 1, .width = 2}, 7,
             {{name, Editable, ""},
              {m_Mode, Editable, "", Choices{"Turbo_LTE", "LDPC_Decoder"}},
              {m_MaxThroughput, Computed, blankValue<float>, updatePower},
              {m_Power, Computed, 0.0f, updatePower}});
}

// A block is taken to run at full rate.
void QELEKelvraQfecTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraQfecParams;
    P store;
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    read(uid, m_Mode, store[P::MODES]);
    // Any other mode, such as a blank one, gives a rate of 0, and the power is then 0 without
    // asking the model.
    store[P::DATARATE] = store[P::MODES] == "LDPC_Decoder" ? 3.6f : store[P::MODES] == "Turbo_LTE" ? 2.67f : 0;
    write(uid, m_MaxThroughput, store[P::DATARATE]);
    writeMilliwatts(uid, m_Power, store[P::DATARATE] > 0 ? QELMKelvraQfecModel::getGlobal().value(P::POWER, store) : 0);
}
