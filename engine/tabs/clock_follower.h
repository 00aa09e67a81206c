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
// So after a request, each clock is looked for in this order: the same text, in its own row first; its own row with the
// same name or frequency, or its former tag; a deleted one in its last row, when it returns. A row that repeats another
// one is a copy, and has no blocks. Then come a row with a former tag of it, another row with its name, and its own row
// with both new. Its blocks go along. A clock that lacks its name or its frequency keeps them until one is typed anew
// with its tag, a blank row holds none. Clocks with the same tag keep their blocks apart. Blocks whose clock is gone
// take a new one of the same name.
class QELEClockFollower {
  public:
    struct Row {
        std::string clock;  // "100 MHz (clk)" or a part of it
        QELECell* tag;      // still the former one
    };
    void follow(QELEBook const& book, std::vector<Row> const& rows);

  private:
    struct Clock {
        std::string text;
        std::string tag;  // the last one, if the text isn't complete
        std::string formerTag;
        std::size_t row = 0;  // the last one
        bool isFound = true;  // in a row
        bool isBack = false;  // beside a twin: a deletion was undone, or the row is a copy
    };
    using ClockPtr = std::shared_ptr<Clock>;
    // Returns the clock in each row. First stand those of the former rows, then those that were in none.
    static std::vector<ClockPtr> findClocks(std::vector<ClockPtr> const& former, std::vector<Row> const& rows);

    std::vector<ClockPtr> m_rows;  // a copy of a row is the same clock
    std::unordered_map<QELECell*, ClockPtr> m_blocks;
};
