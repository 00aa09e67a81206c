/*
 * Estimates the VCCINT power of ILKN blocks: each row's mode goes through the shared writePower,
 * and the results are summed into the rail's row.
 */
#include "engine/tabs/ilkn_tab.h"

#include "models/hardip/ilkn.h"

namespace {

QELETitle const configuration{"ILKN_CONFIGURATION"};
QELETitle const name{"ILKN_NAME", "ILKN", "name"};

}  // namespace

void QELEKelvraIlknTab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration, m_Power>}});
    addBlockCount("ILKN Blocks", updateBlockCount<configuration, "ILKN">);
    addTable(configuration, {.row = 1, .width = 2}, 5,
             {{name, Editable, ""},
              {m_Mode, Editable, "",
               Choices{"600G With RS-FEC", "300G With RS-FEC", "600G Without RS-FEC", "300G Without RS-FEC",
                       "150G Without RS-FEC", "RS-FEC only transcoder bypass"}},
              {m_Power, Computed, 0.0f, updatePower}});
}

void QELEKelvraIlknTab::updatePower(QELEUID const& uid) {
    // The empty part matches any text, so it must stay last. It also guarantees that the search,
    // whose result is used unchecked, finds an entry. "300G Without RS-FEC" gives 300G_ILKN.
    writePower<QELMKelvraIlknParams, QELMKelvraIlknModel>(
        uid, {{"600G", "600G_ILKN"}, {"300G", "300G_ILKN"}, {"150G", "150G_ILKN"}, {"", "FEC_ONLY_TRANSCODER_BYPASS"}});
}
