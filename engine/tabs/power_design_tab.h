#pragma once

#include <map>
#include <utility>

#include "engine/core/tab.h"

class QELMKelvraStaticParams;

// The supplies of the design: every tab that computes power takes its voltages from here, and gives back what it draws.
class QELEKelvraPowerDesignTab : public QELETab {
  public:
    static QELETitle const m_deviceTable;  // the device drop-downs, and the device's internal name
    static QELETitle const m_optionColumn;
    static QELETitle const m_selectionColumn;
    static std::string const m_intDeviceStr;

    static QELETitle const m_powerSummaryTable;

    static QELETitle const m_powerSupplyTable;
    static QELETitle const m_supplyColumn;          // the name shown to the user
    static QELETitle const m_internalSupplyColumn;  // the key, such as "VCCINT"
    static QELETitle const m_voltageColumn;
    static QELETitle const m_minVoltageColumn;
    static QELETitle const m_maxVoltageColumn;
    static QELETitle const m_staticCurrentColumn;
    static QELETitle const m_dynamicCurrentColumn;
    static QELETitle const m_totalCurrentColumn;
    static QELETitle const m_powerupCurrentColumn;

    static QELETitle const m_debugIntDeviceTable;  // the other inputs of the static power model
    static QELETitle const m_debugStrDeviceTable;
    static QELETitle const m_debugDeviceOptionColumn;
    static QELETitle const m_debugDeviceSelectionColumn;

    using QELETab::QELETab;
    std::string className() const override { return "QELEKelvraPowerDesignTab"; }
    std::string getTabDescription() override { return "This tab contains Power Design information."; }
    void init() override;
    void adaptToDevice() override;
    // The voltages are an import's now, whether or not they equal those of the former part.
    void forgetFormerPart() { m_followed.clear(); }
    // What the first calculation found in a project or an import that the part does not allow, in words for the user.
    std::string takeReplacedVoltages() { return std::exchange(m_replaced, {}); }

    // A row of the device table; a formula that calls this depends on it.
    static std::string getSetting(QELEBook const& book, std::string const& option, std::string const& fallback = {});

    // What the device draws without doing anything. A formula that calls this depends on all that the power model is
    // given: the voltages, the junction temperature and the device.
    static QELMKelvraStaticParams const& getStaticPower(QELEBook const& book);

  private:
    void initPowerSupplyTable();

    static void writeCurrent(QELEUID const& uid, QELETitle const& column, float amperes);

    static void updateSelection(QELEUID const& uid);
    static void updatePowerSummary(QELEUID const& uid);
    static void updateSupply(QELEUID const& uid);
    static void updateVoltage(QELEUID const& uid);
    static void updateStaticCurrent(QELEUID const& uid);
    static void updateDynamicCurrent(QELEUID const& uid);
    static void updateTotalCurrent(QELEUID const& uid);
    static void updatePowerupCurrent(QELEUID const& uid);
    static void updateCount(QELEUID const& uid);
    static void updateText(QELEUID const& uid);

    // By supply: the last nominal voltage. A cell that still holds it follows the part. Blank while the user's own
    // voltage equals it.
    std::map<std::string, float> m_followed;
    std::string m_replaced;
};
