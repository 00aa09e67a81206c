#pragma once

#include "engine/tabs/block_tab.h"

class QELEKelvraDspTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraDspTab"; }
    std::string getPBTitle() const override { return "DSP"; }
    std::string getTabDescription() override { return "Use this tab to analyze DSP Slice Power."; }
    void init() override;

  private:
    // What the coefficient file says of the configuration chosen in the row. What it lacks is blank and reported once.
    static std::string getProperty(QELEUID const& uid, char const* property);
    template <Text property>
    static void updateProperty(QELEUID const& uid) {
        uid.cell()->setValAndMarkEngineClean(getProperty(uid, property.m_text));
    }
    template <Text property>
    static void updateChoices(QELEUID const& uid) {
        const std::string choice = getProperty(uid, property.m_text);
        const bool isFree = choice == "X" || choice.empty();
        uid.cell()->setDDValsAndMarkEngineClean(isFree ? Choices{"Yes", "No"} : Choices{choice});
    }
    // Whether the row uses a register: as its configuration has it, or else as the user chose.
    static void readRegister(QELEUID const& uid, QELETitle const& column, char const* property, std::string& slot);

    static void updateConfigurations(QELEUID const& uid);
    static void updateUse(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
    template <typename Model, typename Params>
    static float getPower(QELEUID const& uid);
};
