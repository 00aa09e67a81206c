/*
 * Builds the tab of the five QSC blocks, in which updatePower computes the power of a row from its
 * mode and the VCCINT voltage, and the power table adds up the rows.
 */
#include "engine/tabs/qsc_tab.h"

#include "models/hardip/qsc.h"

namespace {

QELETitle const configuration{"QSC_CONFIGURATION"};
QELETitle const name{"QSC_NAME", "QSC", "name"};

}  // namespace

void QELEKelvraQscTab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration, m_Power>}});
    addBlockCount("QSC Blocks", updateBlockCount<configuration, "QSC">);
    addTable(configuration, {.row = 1, .width = 2}, 5,
             {{name, Editable, ""},
              {m_Mode, Editable, "", Choices{"Slow", "Normal"}},
              {m_Power, Computed, 0.0f, updatePower}});
}

void QELEKelvraQscTab::updatePower(QELEUID const& uid) {
    using P = QELMKelvraQscParams;
    P store;
    store[P::VCCINT] = railVoltage(uid, "VCCINT");
    // A block without a mode counts as unused and gets 0, whatever the model's default mode is.
    const bool isUsed = read(uid, m_Mode, store[P::MODE]);
    writeMilliwatts(uid, m_Power, isUsed ? QELMKelvraQscModel::getGlobal().value(P::VCCINT_POWER, store) : 0);
}
