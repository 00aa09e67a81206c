#pragma once

#include "models/transceiver/tqa_sheet.h"
#include "models/transceiver/tqb_cells.h"

class QELMKelvraTqbData final : public QELMTqaTables {
    QELM_TABLES(QELMKelvraTqbData)
};

struct QELMKelvraTqbSlots : QELMTqaSlots {
    QELM_SLOTS(Int, (LCPLL_SHARING, NUM_TQB_QUAD_CHANNELS, RX_DATA_PATH, TX_DATA_PATH, TX_DIFFERENTIAL_SWING), (),
               (NUM_DUAL, NUM_OCTALS, NUM_OF_LCPLL_USED))
    static constexpr IntEnum CHANNELS = NUM_TQB_QUAD_CHANNELS;
};

QELM_STORE(QELMKelvraTqbParams, QELMKelvraTqbSlots)

// A variant of the TQA transceiver that draws from the same rails. Powers are in mW for a channel, however many are in
// use.
class QELMKelvraTqbModel final : public QELMTqaSheet<QELMKelvraTqbParams, QELMKelvraTqbData> {
    QELM_MODEL(QELMKelvraTqbModel)
};
