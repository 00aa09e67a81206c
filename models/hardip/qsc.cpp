#include "models/hardip/qsc.h"

QELM_GLOBAL_OBJECT(QELMKelvraQscData)
QELM_GLOBAL_OBJECT(QELMKelvraQscModel)

namespace {

using P = QELMKelvraQscParams;

// Negative for an unknown mode, which the clamp of the output turns into 0.
float modePower(QELMKelvraQscModel::Cells& c) {
    if (c[P::MODE] == "Normal") return c.data.NormalModePower("VALUE");
    if (c[P::MODE] == "Slow") return c.data.SlowModePower("VALUE");
    return -1;
}

}  // namespace

QELMKelvraQscModel::QELMKelvraQscModel() : QELMModePowerSheet(P::NUM_QSC, "Normal", modePower) {}
