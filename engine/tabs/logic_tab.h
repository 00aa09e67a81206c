/*
 * Declares a tab whose static update functions each take the id of a cell, with templates that
 * share their work between parameter types.
 */
#pragma once

#include "engine/tabs/block_tab.h"

// LUTs and registers, and the routing between them.
class QELEKelvraLogicTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraLogicTab"; }
    void init() override;

  private:
    template <Text resource, QELETitle const&... columns>
    static void updateUse(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
    static void updateLogicPower(QELEUID const& uid);
    static void updateSignalPower(QELEUID const& uid);

    template <typename Params>
    static Params readInputs(QELEUID const& uid);
    // The type of power is deduced from the argument, so a caller names only Params.
    template <typename Params, typename Power>
    static float sumOfResources(QELEUID const& uid, char const* registerType, Power power);
};
