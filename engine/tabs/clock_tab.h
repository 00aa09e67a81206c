#pragma once

#include <map>
#include <string_view>
#include <unordered_map>

#include "engine/tabs/block_tab.h"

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
    static std::string nameIn(std::string const& tag);  // in brackets, as it stands there; empty without one
    // After a request's edits of clocks: where a tag is gone, the cells of all tabs that name it take the new tag of
    // the row that had it, or else that of a clock of the same name. Rows are deleted, inserted, sorted and copied by
    // writing them to other places. So a tag that came from another row is no new one, and a row with another name and
    // frequency holds another clock if its new tag or, in a row that has changed too, its new name stood elsewhere, or
    // if its former name now stands in a row that didn't have it. The formula updateClocks marks the columns.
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

    // What followClocks knows of former requests. A row that lacks only its name or only its frequency is still the
    // clock of its last tag. Cells that went along when their clock became the twin of another one return as soon as
    // its row has the former tag again.
    struct LastClock {
        std::string text;
        std::string tag;
    };
    struct Twin {
        std::size_t row;
        std::string formerTag;
        std::string tag;
    };
    std::vector<LastClock> m_lastClocks;  // by row
    std::unordered_map<QELECell*, Twin> m_twins;
};
