#include "engine/tabs/clock_follower.h"

#include <algorithm>
#include <map>

#include "engine/core/book.h"
#include "engine/tabs/clock_tab.h"

namespace {

using Tab = QELEKelvraClockTab;

bool hasName(std::string const& clock) { return Tab::nameIn(clock) != "()"; }
bool hasFrequency(std::string const& clock) { return Tab::frequencyIn(clock) != " MHz "; }

std::string read(QELECell const& cell) {
    std::string text;
    cell.peek(text);
    return text;
}

void write(QELECell& cell, std::string const& text) {
    if (read(cell) == text) return;
    cell.setValAndState(text, cell.getState());  // a hidden cell stays hidden
    cell.markBothDirty();
}

// The cells of all tabs that can name a clock.
std::vector<QELECell*> getBlocks(QELEBook const& book) {
    std::vector<QELECell*> blocks;
    for (QELETable const* table : book.getTables()) {
        for (unsigned column = 0; QELECell const* first = table->getCellAt(1, column); ++column) {
            if (first->m_formula != Tab::updateClocks) continue;
            for (unsigned row = 1; QELECell* cell = table->getCellAt(row, column); ++row) blocks.push_back(cell);
        }
    }
    return blocks;
}

}  // namespace

void QELEClockFollower::follow(QELEBook const& book, std::vector<Row> const& rows) {
    m_rows.resize(rows.size());
    bool hasChanged = false;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        auto const& [text, cell] = rows[row];
        ClockPtr& clock = m_rows[row];
        const std::string tag = read(*cell);
        // the workbook was opened or imported
        if (!clock || (!tag.empty() && tag != clock->text)) clock = std::make_shared<Clock>(Clock{tag, tag, ""});
        hasChanged |= text != clock->text;
        write(*cell, Tab::toTag(text));  // also when the calculation fails: the next request starts from here
    }
    if (!hasChanged) return;

    const auto stands = [&](std::string const& tag) {
        return std::any_of(rows.begin(), rows.end(), [&](Row const& row) { return row.clock == tag; });
    };
    for (std::size_t row = 0; row < rows.size(); ++row) {
        ClockPtr& clock = m_rows[row];
        const std::string tag = Tab::toTag(rows[row].clock);
        if (!clock->isBack || tag.empty() || tag == clock->tag || tag == clock->formerTag || !stands(clock->tag))
            continue;
        clock->isFound = clock->isBack = false;  // it was a copy: the deleted clock is still gone
        clock = std::make_shared<Clock>();
    }

    std::unordered_map<std::string, ClockPtr> successors;  // by former tag, and by new name: "(clk)"
    for (bool isWhole : {true, false}) {                   // those that lack a name or a frequency come last
        for (ClockPtr const& clock : m_rows) {
            if (!clock->tag.empty() && (clock->tag == clock->text) == isWhole) successors.emplace(clock->tag, clock);
        }
    }
    std::vector<ClockPtr> clocks = m_rows;
    const std::vector<QELECell*> blocks = getBlocks(book);
    for (QELECell* block : blocks) {
        const std::string tag = read(*block);
        ClockPtr& clock = m_blocks[block];
        if (!clock || clock->tag != tag) {  // another one was chosen
            const auto chosen = successors.find(tag);
            clock = chosen == successors.end() ? nullptr : chosen->second;
        }
        if (clock && !std::exchange(clock->isFound, true)) clocks.push_back(clock);
    }
    m_rows = findClocks(clocks, rows);
    std::unordered_map<std::string, ClockPtr> typedAnew;  // by tag
    for (std::size_t row = 0; row < rows.size(); ++row) {
        Clock& clock = *m_rows[row];
        clock.text = rows[row].clock;
        clock.row = row;
        const std::string tag = Tab::toTag(clock.text);
        if (tag.empty() || tag == clock.tag) continue;
        if (clock.tag.empty()) typedAnew.emplace(tag, m_rows[row]);
        clock.formerTag = std::exchange(clock.tag, tag);
        clock.isBack = false;
        successors.emplace(clock.tag, m_rows[row]);
        successors.emplace(Tab::nameIn(clock.tag), m_rows[row]);
    }
    for (QELECell* block : blocks) {
        ClockPtr& clock = m_blocks[block];
        if (clock && clock->text != clock->tag && typedAnew.contains(clock->tag)) clock = typedAnew[clock->tag];
        if (!clock || !clock->isFound) {
            const std::string tag = read(*block);
            auto successor = successors.find(tag);
            if (successor == successors.end() || !successor->second->isFound) {
                successor = successors.find(Tab::nameIn(tag));
            }
            if (successor == successors.end()) continue;
            if (successor->second->tag == tag) continue;  // the clock was its twin, and may return
            clock = successor->second;
        }
        write(*block, clock->tag);
    }
}

std::vector<QELEClockFollower::ClockPtr> QELEClockFollower::findClocks(std::vector<ClockPtr> const& former,
                                                                       std::vector<Row> const& rows) {
    using Clocks = std::multimap<std::string, ClockPtr>;
    std::vector<ClockPtr> found(rows.size());
    std::vector<std::size_t> openRows;
    std::unordered_map<std::string, ClockPtr> originals;  // of copied rows, by text
    Clocks byText, byTag, byName;
    for (ClockPtr const& clock : former) clock->isFound = clock->tag.empty();  // no block has ever named it
    for (std::size_t row = 0; row < rows.size(); ++row) {
        ClockPtr const& clock = former[row];
        std::string const& text = rows[row].clock;
        if (hasName(clock->text)) originals.emplace(clock->text, clock);
        if (text == clock->text) {
            found[row] = clock;
            clock->isFound = true;
            continue;
        }
        if (hasName(text) || hasFrequency(text)) openRows.push_back(row);
        byText.emplace(clock->text, clock);
        byName.emplace(Tab::nameIn(clock->text), clock);
    }
    for (ClockPtr const& clock : former) {
        byTag.emplace(clock->tag, clock);
        byTag.emplace(clock->formerTag, clock);
    }

    // Each step takes a row or leaves it to the next one.
    const auto settle = [&](auto find) {
        std::erase_if(openRows, [&](std::size_t row) {
            const ClockPtr clock = find(row, rows[row].clock);
            if (!clock || std::exchange(clock->isFound, true)) return false;
            found[row] = clock;
            return true;
        });
    };
    const auto take = [](Clocks& clocks, std::string const& text) {
        auto entry = clocks.extract(text);
        while (entry && entry.mapped()->isFound) entry = clocks.extract(text);
        return entry ? entry.mapped() : nullptr;
    };
    settle([&](std::size_t, std::string const& text) { return take(byText, text); });
    settle([&](std::size_t row, std::string const& text) {
        std::string const& was = former[row]->text;
        const bool isSame = (hasName(text) && Tab::nameIn(text) == Tab::nameIn(was)) ||
                            (hasFrequency(text) && Tab::frequencyIn(text) == Tab::frequencyIn(was)) ||
                            text == former[row]->formerTag;
        return isSame ? former[row] : nullptr;
    });
    settle([&](std::size_t row, std::string const& text) {  // its twin stands in another row
        const auto deleted = std::find_if(former.begin() + rows.size(), former.end(), [&](ClockPtr const& clock) {
            return clock->row == row && clock->text == text;
        });
        if (deleted == former.end()) return ClockPtr();
        (*deleted)->isBack = true;
        return *deleted;
    });
    std::erase_if(openRows, [&](std::size_t row) {
        const auto original = originals.find(rows[row].clock);
        if (original != originals.end()) found[row] = original->second;
        return original != originals.end();
    });
    settle([&](std::size_t, std::string const& text) { return take(byTag, text); });
    settle([&](std::size_t, std::string const& text) {
        return hasName(text) ? take(byName, Tab::nameIn(text)) : nullptr;
    });
    settle([&](std::size_t row, std::string const& text) {
        const bool wasComplete = !Tab::toTag(former[row]->text).empty();  // otherwise it is overwritten, not typed anew
        return Tab::toTag(text).empty() != wasComplete ? former[row] : nullptr;
    });
    for (ClockPtr& clock : found) {
        if (!clock) clock = std::make_shared<Clock>();
    }
    return found;
}
