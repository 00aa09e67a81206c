#include "models/hardip/qsc.h"

QELM_GLOBAL_OBJECT(QELMKelvraQscData)
QELM_GLOBAL_OBJECT(QELMKelvraQscModel)

namespace {

using P = QELMKelvraQscParams;
using Cells = QELMKelvraQscModel::Cells;

// The power of one block at 0.88 V. Negative for an unknown mode, which the clamp of the output turns into 0.
float modePower(Cells& c) {
    if (c[P::MODE] == "Normal") return c.data.NormalModePower("VALUE");
    if (c[P::MODE] == "Slow") return c.data.SlowModePower("VALUE");
    return -1;
}

}  // namespace

QELMKelvraQscModel::QELMKelvraQscModel() {
    rows({
        {P::VCCINT, 0.88f},
        {P::NUM_QSC, 1},
        {P::MODE, "Normal"},

        {P::VCCINT_POWER_CALC,
         [](Cells& c) {
             const double scale = c[P::VCCINT] / 0.88;
             return scale * scale * modePower(c) * c[P::NUM_QSC];
         }},
        {P::VCCINT_POWER, [](Cells& c) { return std::max(c[P::VCCINT_POWER_CALC], 0.0f); }},
    });
}
