#pragma once

#include <utility>

#include "engine/tabs/block_tab.h"

// The transceivers of the design. A row is a group of channels with the same settings; the model answers for one of
// them, with its share of what they have in common.
class QELETransceiverTab : public QELEBlockTab {
  public:
    using QELEBlockTab::QELEBlockTab;

  protected:
    static Choices const m_operationalModes;
    static Choices swingsUpTo(int highest);  // mV

    // Counts the channels in the first row of the utilization table. The others only name the hard blocks beside them.
    template <QELETitle const& table, QELETitle const& channels>
    static void updateUse(QELEUID const& uid);

    // Reads a setting of any type; a blank one leaves the slot unset, so that the model takes its own default.
    template <typename T>
    static void readSetting(QELEUID const& uid, QELETitle const& column, T& slot) {
        read(uid, column, slot, qelm::unsetValue<T>);
    }
    // Reads what the rows of all transceivers have; false when the row has no channels.
    template <typename P>
    static bool readChannels(QELEUID const& uid, QELETitle const& channels, P& store);
    // Runs the model and writes the power of all channels of the row into each column from the slot beside it.
    template <typename Model, typename P>
    static void writePowers(QELEUID const& uid, Model const& model, P& store,
                            std::initializer_list<std::pair<QELETitle const&, typename P::FloatEnum>> powers);
};

class QELEKelvraTqaTab : public QELETransceiverTab {
  public:
    using QELETransceiverTab::QELETransceiverTab;
    std::string className() const override { return "QELEKelvraTqaTab"; }
    std::string getPBTitle() const override { return "TQA"; }
    std::string getTabDescription() override { return "Use this tab to analyze Tqa Power."; }
    void init() override;

  protected:
    template <typename Model, typename P, QELETitle const& configuration, QELETitle const& channels>
    void addTables(Labels const& uses, int highestSwing);

  private:
    template <typename Model, typename P, QELETitle const& channels>
    static void updatePower(QELEUID const& uid);
};

// A variant of TQA that draws from the same rails.
class QELEKelvraTqbTab : public QELEKelvraTqaTab {
  public:
    using QELEKelvraTqaTab::QELEKelvraTqaTab;
    std::string className() const override { return "QELEKelvraTqbTab"; }
    std::string getPBTitle() const override { return "TQB"; }
    std::string getTabDescription() override { return "Use this tab to analyze Tqb Power."; }
    void init() override;
};

class QELEKelvraTqcTab : public QELETransceiverTab {
  public:
    using QELETransceiverTab::QELETransceiverTab;
    std::string className() const override { return "QELEKelvraTqcTab"; }
    std::string getPBTitle() const override { return "TQC"; }
    std::string getTabDescription() override { return "Use this tab to analyze Tqc Power."; }
    void init() override;

  private:
    static void updateDataPaths(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
};
