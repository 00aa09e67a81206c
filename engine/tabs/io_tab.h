#pragma once

#include <map>

#include "engine/tabs/block_tab.h"

class QELMKelvraDnioParams;
class QELMKelvraKpioParams;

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

    static void print(QELMKelvraKpioParams const& store);  // in dumps.cpp
    static void print(QELMKelvraDnioParams const& store);

  private:
    static std::map<float, float> sumByVcco(QELETab const& tab, QELETitle const& column);
    static void updateVccoRails(QELEUID const& uid);
    static void updateOnchipPower(QELEUID const& uid);
    static void updateHardControllers(QELEUID const& uid);
    static void updateSoftControllers(QELEUID const& uid);
    static void updatePins(QELEUID const& uid);
    template <Text bank, Text resource>
    static void updatePinsOfBank(QELEUID const& uid);
    static void writeTotalUse(QELEUID const& uid, std::int64_t used, int offered);
    static std::int64_t countPins(QELEUID const& uid, std::string const& bank);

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
