/*
 * Carries edits of clocks over to the cells that name them. follow gets the new text of each clock
 * row, renews the tag cells and compares the texts with those of the last call. If they differ,
 * readBlocks ties each naming cell to a clock by the tag that the cell still shows, then
 * findClocks matches clocks to rows and moves their tags on, and finally the new tags are written
 * to the cells. With readBlocks after findClocks, the former tags would no longer be found.
 */
#include "engine/tabs/clock_follower.h"

#include <algorithm>
#include <map>
#include <unordered_set>
#include <utility>

#include "engine/core/book.h"
#include "engine/tabs/clock_tab.h"

namespace {

using Tab = QELEKelvraClockTab;

bool isComplete(std::string const& clock) { return !Tab::toTag(clock).empty(); }

std::string read(QELECell const& cell) {
    std::string text;
    cell.peek(text);
    return text;
}

void write(QELECell& cell, std::string const& text) {
    // Without this, cells that keep their text would be marked dirty at each edit of a clock.
    if (read(cell) == text) return;
    cell.setValAndState(text, cell.getState());  // a hidden cell stays hidden
    cell.markBothDirty();
}

// The cells of all tabs that can name a clock.
std::vector<QELECell*> getBlocks(QELEBook const& book) {
    std::vector<QELECell*> blocks;
    for (QELETable const* table : book.getTables()) {
        // The cell in row 1 speaks for its whole column. A null from getCellAt ends either loop.
        for (unsigned column = 0; QELECell const* first = table->getCellAt(1, column); ++column) {
            if (first->m_formula != Tab::updateClocks) continue;
            for (unsigned row = 1; QELECell* cell = table->getCellAt(row, column); ++row) blocks.push_back(cell);
        }
    }
    return blocks;
}

}  // namespace

void QELEClockFollower::follow(QELEBook const& book, std::vector<Row> const& rows) {
    std::vector<std::string> texts, formerTags;
    for (auto const& [text, cell] : rows) {
        texts.push_back(text);
        // Has to be read before the next line overwrites it.
        formerTags.push_back(read(*cell));
        write(*cell, Tab::toTag(text));  // also when the calculation fails: the next request starts from here
    }
    if (!std::ranges::equal(formerTags, m_texts, {}, {}, Tab::toTag)) {  // the workbook was opened or imported
        *this = {};
        // findClocks compares row by row with m_texts, which the reset has emptied, so it gets a
        // blank entry for each row. The clocks are then built from the former tags, as these are
        // what the blocks still show.
        m_texts.resize(rows.size());
        findClocks(formerTags);
    }
    if (texts == m_texts) return;

    readBlocks(book);
    const auto successors = findClocks(texts);
    const std::unordered_set<std::string> present(texts.begin(), texts.end());
    for (auto& [block, clock] : m_blocks) {
        if (clock->isGone) {
            if (present.contains(clock->tag)) continue;  // that is its twin, and it may return
            // The full tag goes first, then the name: blocks of a deleted "100 MHz (clk)" move to
            // a new "200 MHz (clk)".
            auto successor = successors.find(clock->tag);
            if (successor == successors.end()) successor = successors.find(Tab::nameIn(clock->tag));
            if (successor == successors.end()) continue;
            clock = successor->second;
        }
        write(*block, clock->tag);
    }
}

// A block stays on its clock until its cell is cleared or names another one.
void QELEClockFollower::readBlocks(QELEBook const& book) {
    // A count of 1 means that only m_clocks holds the clock and no block does. byTag adds to the
    // count, so this has to come first.
    std::erase_if(m_clocks, [](ClockPtr const& clock) { return clock->isGone && clock.use_count() == 1; });
    std::unordered_map<std::string, ClockPtr> byTag;
    for (ClockPtr const& clock : m_clocks) {
        // Several clocks can share a tag, and emplace keeps the first. So clocks whose row shows
        // the tag win, in the order of rows; the next loop only adds tags that are still missing.
        if (!clock->isGone && clock->text == clock->tag) byTag.emplace(clock->tag, clock);
    }
    for (ClockPtr const& clock : m_clocks) byTag.emplace(clock->tag, clock);
    for (QELECell* block : getBlocks(book)) {
        const std::string tag = read(*block);
        if (tag.empty()) {
            m_blocks.erase(block);
            continue;
        }
        ClockPtr& clock = m_blocks[block];
        if (clock && clock->tag == tag) continue;
        ClockPtr& chosen = byTag[tag];
        // No clock has this tag. A gone one is made for it, so that the block is tied to it if
        // such a row appears.
        if (!chosen) chosen = m_clocks.emplace_back(std::make_shared<Clock>(Clock{0, tag, tag, "", true}));
        clock = chosen;
    }
}

std::unordered_map<std::string, QELEClockFollower::ClockPtr> QELEClockFollower::findClocks(
    std::vector<std::string> const& texts) {
    std::vector<bool> isFree;
    std::multimap<std::string, std::size_t> changedRows, unchangedRows, rowsByName;
    for (std::size_t row = 0; row < texts.size(); ++row) {
        std::string const& text = texts[row];
        isFree.push_back(text != " MHz ()");  // a blank row holds no clock
        (text == m_texts[row] ? unchangedRows : changedRows).emplace(text, row);
        const std::string name = Tab::nameIn(text);
        // Rows without a name are left out, as they would all match one another.
        if (name != "()") rowsByName.emplace(name, row);
    }
    std::unordered_set<std::string> found;
    std::unordered_map<std::string, ClockPtr> successors;
    const auto place = [&](ClockPtr const& clock, std::size_t row) {
        if (!isFree[row]) return false;
        isFree[row] = false;
        clock->row = row;
        clock->text = texts[row];
        clock->isGone = false;
        found.insert(clock->text);
        // An incomplete text leaves the tag alone. When "100 MHz (clk)" becomes "100 MHz (bus)",
        // the clock is entered under its former tag and under "(bus)".
        if (isComplete(clock->text) && clock->text != clock->tag) {
            clock->formerTag = std::exchange(clock->tag, clock->text);
            if (!clock->formerTag.empty()) successors.emplace(clock->formerTag, clock);
            const std::string name = Tab::nameIn(clock->tag);
            if (name != Tab::nameIn(clock->formerTag)) successors.emplace(name, clock);
        }
        return true;
    };

    // Each step finds some clocks and leaves the others to the next one.
    std::vector<ClockPtr> missing = m_clocks;
    std::erase_if(missing, [](ClockPtr const& clock) { return clock->isGone; });
    const auto findInOwnRow = [&](auto isClock) {
        // Drops the clocks that place has put on a row. Those still missing have the row and text
        // of the last call.
        std::erase_if(missing, [&](ClockPtr const& clock) {
            return isClock(*clock, texts[clock->row]) && place(clock, clock->row);
        });
    };
    const auto findIn = [&](auto const& rows, auto getKey) {
        std::erase_if(missing, [&](ClockPtr const& clock) {
            // Of several rows with the same key, the first free one is taken.
            const auto [first, last] = rows.equal_range(getKey(clock->text));
            return std::any_of(first, last, [&](auto const& entry) { return place(clock, entry.second); });
        });
    };
    const auto whole = [](std::string const& text) { return text; };
    findInOwnRow([](Clock const& clock, std::string const& text) { return text == clock.text; });
    // moved, an edit undone, or edited while a copy of it is left
    findIn(changedRows, whole);
    findInOwnRow([](Clock const& clock, std::string const& text) { return text == clock.formerTag; });
    // A free row that had this text before is a copy, so it is tried only after the changed rows,
    // where the clock itself may have gone.
    findIn(unchangedRows, whole);
    // edited, and maybe moved
    findInOwnRow([](Clock const& clock, std::string const& text) {
        return Tab::nameIn(text) == Tab::nameIn(clock.text) || Tab::frequencyIn(text) == Tab::frequencyIn(clock.text);
    });
    findIn(rowsByName, Tab::nameIn);
    findInOwnRow([&](Clock const& clock, std::string const& text) {
        // a whole clock that is typed over one without a name or a frequency is another one
        return !found.contains(text) && isComplete(text) == isComplete(clock.text);
    });
    for (ClockPtr const& clock : missing) clock->isGone = true;

    // The rows that are left hold copies, clocks that return, and new ones.
    std::vector<ClockPtr> waiting = m_clocks;
    // Clocks that lack a part wait too, since their whole tag may have been typed into another
    // row.
    std::erase_if(waiting, [](ClockPtr const& clock) { return !clock->isGone && isComplete(clock->text); });
    for (std::size_t row = 0; row < texts.size(); ++row) {
        std::string const& text = texts[row];
        // place adds to found, so of two equal new rows the first gets the clock and the second is
        // a copy.
        if (!isFree[row] || found.contains(text)) continue;
        const auto returning = std::ranges::find_if(waiting, [&](ClockPtr const& clock) {
            return text == clock->tag || (clock->isGone && (text == clock->formerTag || text == clock->text));
        });
        if (returning != waiting.end()) {
            place(*returning, row);
            waiting.erase(returning);
        } else if (isComplete(text)) {
            place(m_clocks.emplace_back(std::make_shared<Clock>()), row);
        }
    }
    // readBlocks relies on this order when it chooses between equal tags.
    std::ranges::stable_sort(m_clocks, {}, [](ClockPtr const& clock) { return clock->row; });
    m_texts = texts;
    return successors;
}
