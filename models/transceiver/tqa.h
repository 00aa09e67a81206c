#pragma once

#include "models/transceiver/tqa_cells.h"
#include "models/transceiver/tqa_sheet.h"

class QELMKelvraTqaData final : public QELMTqaTables {
    QELM_TABLES(QELMKelvraTqaData)
};

struct QELMKelvraTqaSlots : QELMTqaSlots {
    QELM_SLOTS(Int, (LCPLL_SHARING, NUM_TQAQUAD_CHANNELS, RX_DATA_PATH, TX_DATA_PATH, TX_DIFFERENTIAL_SWING), (),
               (NUM_TQAQUADS))
    static constexpr IntEnum CHANNELS = NUM_TQAQUAD_CHANNELS;
};

QELM_STORE(QELMKelvraTqaParams, QELMKelvraTqaSlots)

// A channel of the transceiver that comes in quads with an LCPLL and RPLLs. Powers are in mW for a channel, however
// many are in use.
class QELMKelvraTqaModel final : public QELMTqaSheet<QELMKelvraTqaParams, QELMKelvraTqaData> {
    QELM_MODEL(QELMKelvraTqaModel)
};
