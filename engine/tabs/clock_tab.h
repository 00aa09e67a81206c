#pragma once

#include <map>
#include <string_view>
#include <unordered_map>

#include "engine/tabs/block_tab.h"
#include "engine/tabs/clock_follower.h"

class QELMKelvraClockParams;

// The clocks of the design. The other tabs know a clock by its tag, the text of its frequency and name.
class QELEKelvraClockTab : public QELEBlockTab {
  public:
    static QELETitle const m_ClockConfigTable;
    static QELETitle const m_ClockFreq;  // MHz
    static QELETitle const m_ClockTag;
    static QELETitle const m_Source;
    static QELETitle const m_Fanout;
    static QELETitle const m_ClkMgrName;
    static QELETitle const m_ClkMgrType;

    using QELEBlockTab::QELEBlockTab;
    std::string className() const override { return "QELEKelvraClockTab"; }
    std::string getPBTitle() const override { return "Clock"; }
    void init() override;

    // For a column of any tab whose cells name a clock: the formula that offers all clocks, and the frequency of the
    // clock chosen in the addressed row. It is 0 when none is chosen.
    static void updateClocks(QELEUID const& uid);
    static float getFrequency(QELEUID const& uid, QELETitle const& column, float unknownClock = 0);

    // A clock as a text, "100 MHz (clk)" or a part of it.
    static std::string frequencyIn(std::string const& clock);  // with its unit
    static std::string nameIn(std::string const& clock);       // in brackets; empty without them
    static std::string toTag(std::string const& clock);        // empty without a name or a frequency

    // After a request's edits of clocks: the cells of all tabs that name a clock go on naming it. The formula
    // updateClocks marks their columns.
    static void followClocks(QELEBook const& book);

  private:
    static void updateUse(QELEUID const& uid);
    static void updateTag(QELEUID const& uid);
    static void updatePower(QELEUID const& uid);
    static void updateRailPower(QELEUID const& uid);

    // What a clock draws from each supply, in its network and the logic that it reaches, and in its manager.
    using Milliwatts = std::map<std::string_view, float>;
    static void addNetworkPower(QELEUID const& uid, QELMKelvraClockParams const& clock, Milliwatts& power);
    template <typename Model>
    static void addManagerPower(QELEUID const& uid, QELMKelvraClockParams const& clock, Model const& model,
                                Milliwatts& power);
    // Several clocks may name one manager. It counts in the first row that has its frequency, otherwise in the first.
    static bool countsManager(QELEUID const& uid);

    static std::string describe(QELERow& clock);  // "100 MHz (clk)", also without a name or a frequency

    // What thousands of cells of other tabs ask for, made once of all tags.
    struct Clocks {
        std::shared_ptr<QELETextList const> choices = std::make_shared<QELETextList>(1);  // a blank one
        std::unordered_map<std::string, QELECell*> frequencies;
        std::vector<std::string> tags;
        unsigned calculation = 0;  // that has found the tags unchanged
    };
    static Clocks const& getClocks(QELEBook const& book);

    Clocks m_clocks;
    QELEClockFollower m_follower;
};
