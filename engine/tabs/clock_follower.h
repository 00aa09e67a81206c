#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class QELEBook;
class QELECell;

// Keeps the blocks of all tabs on their clocks. A block knows its clock by the tag, the text of frequency and name, and
// these are edited. Nor have the rows of clocks an identity: a front end deletes, inserts, sorts and copies them by
// writing them to other places, and people clear a cell before they type.
//
// So after a request, each clock is looked for among the rows, and its blocks go along. A clock that lacks its name or
// its frequency keeps them, until one is typed anew with its tag. A row that repeats another one is a copy, and has no
// blocks; when the clock's own row is edited, the copy becomes the clock, as it still shows what the blocks do. Clocks
// with the same tag keep their blocks apart, and a deleted one gets them back when it returns. Blocks whose clock is
// gone take the next one that gets its name.
class QELEClockFollower {
  public:
    struct Row {
        std::string clock;  // "100 MHz (clk)" or a part of it
        QELECell* tag;      // still the former one
    };
    void follow(QELEBook const& book, std::vector<Row> const& rows);

  private:
    struct Clock {
        std::size_t row = 0;
        std::string text;
        std::string tag;  // the last one, while it lacks its name or its frequency
        std::string formerTag;
        bool isGone = false;  // from the rows
    };
    using ClockPtr = std::shared_ptr<Clock>;
    void readBlocks(QELEBook const& book);
    // Returns the clocks that have a new tag, by the former one, and those that have a new name, by it: "(clk)".
    std::unordered_map<std::string, ClockPtr> findClocks(std::vector<std::string> const& texts);

    std::vector<std::string> m_texts;  // by row
    std::vector<ClockPtr> m_clocks;  // sorted by row, without copies; also those that are gone, while blocks name them
    std::unordered_map<QELECell*, ClockPtr> m_blocks;
};
