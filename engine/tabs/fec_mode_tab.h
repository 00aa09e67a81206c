#pragma once

#include <algorithm>

#include "engine/tabs/block_tab.h"

// The tabs of blocks whose mode also says whether RS-FEC is on, as "6x100GE Without RS-FEC" does.
class QELEFecModeTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;

  protected:
    // What the user's mode contains, in capitals, and the name that the model has for it. The first match counts.
    struct ModelMode {
        std::string m_part;
        std::string m_name;
    };

    template <typename Params, typename Model>
    static void writePower(QELEUID const& uid, std::vector<ModelMode> const& modelModes) {
        std::string mode;
        if (!readInUpperCase(uid, m_Mode, mode)) return writeWatts(uid, m_Power, 0);
        const auto contains = [&mode](std::string const& part) { return mode.find(part) != mode.npos; };

        Params store;
        store[Params::VCCINT] = railVoltage(uid, "VCCINT");
        store[Params::FEC] = contains("WITHOUT RS-FEC") ? "Disabled" : "Enabled";
        store[Params::MODE] = std::find_if(modelModes.begin(), modelModes.end(), [&](ModelMode const& candidate) {
                                  return contains(candidate.m_part);
                              })->m_name;
        writeMilliwatts(uid, m_Power, Model::getGlobal().value(Params::VCCINT_POWER, store));
    }
};
