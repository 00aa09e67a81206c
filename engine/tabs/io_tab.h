#pragma once

#include <map>

#include "engine/tabs/block_tab.h"

// The pins of the design, in groups that share a standard.
class QELEKelvraIoTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraIoTab"; }
    std::string getPBTitle() const override { return "IO"; }
    void init() override;

    // What the pins draw from a supply, VCCO12 say, to heat parts outside the device; negative when those feed them. A
    // formula that calls this depends on the pins.
    static float getOffchipPower(QELEBook const& book, std::string const& supply);

  private:
    static std::map<float, float> sumByVcco(QELETab const& tab, QELETitle const& column);
    static void updateVccoRails(QELEUID const& uid);
    static void updateSummary(QELEUID const& uid);
    static void updateUse(QELEUID const& uid);

    static void updateMemoryInterface(QELEUID const& uid);
    static void updateStandards(QELEUID const& uid);
    template <auto getChoices>
    static void updateChoices(QELEUID const& uid);
    static void updateSignalRate(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
    template <typename Bank>
    static void writePower(QELEUID const& uid);
    template <typename Bank>
    static void readSettings(QELEUID const& uid, typename Bank::P& pin);
    static void updateInterconnectPower(QELEUID const& uid);
};
