#pragma once

#include "models/framework/model.h"

// What the blocks have in common whose power on VCCINT is known for each of their modes. Powers are in mW.

struct QELMModePowerSlots {
    QELM_SLOTS(Float, (VCCINT), (VCCINT_POWER), (VCCINT_POWER_CALC))
};

template <typename P, typename Data>
class QELMModePowerSheet : public QELMSheet<P, Data> {
  public:
    using Cells = typename QELMSheet<P, Data>::Cells;

  protected:
    // The last argument gives the power of one block at 0.88 V.
    QELMModePowerSheet(typename P::IntEnum count, char const* mode, float (*modePower)(Cells&)) {
        this->rows({
            {P::VCCINT, 0.88f},
            {count, 1},
            {P::MODE, mode},

            {P::VCCINT_POWER_CALC,
             [=](Cells& c) {
                 const double scale = c[P::VCCINT] / 0.88;
                 return scale * scale * modePower(c) * c[count];
             }},
            {P::VCCINT_POWER, [](Cells& c) { return std::max(c[P::VCCINT_POWER_CALC], 0.0f); }},
        });
    }
};

// Those of them that can run with or without RS-FEC.

struct QELMFecModeSlots : QELMModePowerSlots {
    // MODE: listed in MODE_TABLE, without "KEY_"; FEC: "Enabled" or "Disabled"
    QELM_SLOTS(String, (FEC, MODE), (), (MODE_KEYSTR))
};

class QELMFecModeTables : public QELMTables {
  public:
    QELM_TABLE(float, ModeTable, "MODE_TABLE")  // mode, "KEY_1x400G"; POWER_W_FEC, POWER_WO_FEC: mW at 0.88 V
};

template <typename P, typename Data>
class QELMFecModeSheet : public QELMModePowerSheet<P, Data> {
  public:
    using Cells = typename QELMSheet<P, Data>::Cells;

  protected:
    QELMFecModeSheet(typename P::IntEnum count, char const* mode, char const* fec)
        : QELMModePowerSheet<P, Data>(count, mode, modePower) {
        this->rows({
            {P::FEC, fec},
            {P::MODE_KEYSTR, [](Cells& c) { return "KEY_" + c[P::MODE]; }},
        });
    }

  private:
    static float modePower(Cells& c) {
        return c.data.ModeTable(c[P::MODE_KEYSTR], c[P::FEC] == "Disabled" ? "POWER_WO_FEC" : "POWER_W_FEC");
    }
};
