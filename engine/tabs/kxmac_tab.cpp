/*
 * Lists KXMAC blocks with an operating mode for each, and computes their VCCINT power. The row
 * formula hands the shared FEC mode base a parameter type, a model and a table of mode names; the
 * power table then sums the rows.
 */
#include "engine/tabs/kxmac_tab.h"

#include "models/hardip/kxmac.h"

namespace {

QELETitle const configuration{"KXMAC_CONFIGURATION"};
QELETitle const name{"KXMAC_NAME", "KXMAC", "name"};

}  // namespace

void QELEKelvraKxmacTab::init() {
    addPowerTable({{"VCCINT", updateSum<configuration, m_Power>}});
    addBlockCount("KXMAC Blocks", updateBlockCount<configuration, "KXMAC">);
    // The mode starts as empty text, which is not among the choices, so a new row has no mode
    // until the user picks one.
    addTable(configuration, {.row = 1, .width = 2}, 7,
             {{name, Editable, ""},
              {m_Mode, Editable, "",
               Choices{"6x100GE With RS-FEC", "6x100GE Without RS-FEC", "3x200GE With RS-FEC",
                       "Transcoder_Bypass With RS-FEC", "Power_gated Without RS-FEC", "1x400G With RS-FEC",
                       "1x200G With RS-FEC", "1x100G With RS-FEC", "1x100G Without RS-FEC"}},
              {m_Power, Computed, 0.0f, updatePower}});
}

void QELEKelvraKxmacTab::updatePower(QELEUID const& uid) {
    // The second text of each pair is the start of a choice offered in init, before With or
    // Without. The nine choices therefore need seven pairs: "1x100G With RS-FEC" and "1x100G
    // Without RS-FEC" share one. Keep the spelling, including case, the same in both lists.
    writePower<QELMKelvraKxmacParams, QELMKelvraKxmacModel>(uid, {{"6X100GE", "6x100GE"},
                                                                  {"3X200GE", "3x200GE"},
                                                                  {"1X400G", "1x400G"},
                                                                  {"1X200G", "1x200G"},
                                                                  {"1X100G", "1x100G"},
                                                                  {"POWER_GATED", "Power_gated"},
                                                                  {"", "Transcoder_Bypass"}});
}
