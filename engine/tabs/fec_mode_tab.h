#pragma once

#include <algorithm>

#include "engine/tabs/block_tab.h"
#include "models/framework/helper_utils.h"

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
    static void writePower(QELEUID const& uid, QELETitle const& mode, std::vector<ModelMode> const& modelModes) {
        std::string text;
        if (!read(uid, mode, text)) return writeWatts(uid, m_Power, 0);
        text = QELMHelperUtils::toUpper(text);
        const auto contains = [&text](std::string const& part) { return text.find(part) != text.npos; };

        Params store;
        store[Params::VCCINT] = railVoltage(uid, "VCCINT");
        store[Params::FEC] = contains("WITHOUT RS-FEC") ? "Disabled" : "Enabled";
        store[Params::MODE] = std::find_if(modelModes.begin(), modelModes.end(), [&](ModelMode const& candidate) {
                                  return contains(candidate.m_part);
                              })->m_name;
        writeMilliwatts(uid, m_Power, Model::getGlobal().value(Params::VCCINT_POWER, store));
    }
};
