// Books of random formulas, edited at random: an incremental calculation must give what a full one gives.

#include <gtest/gtest.h>

#include <random>
#include <unordered_map>

#include "tests/support/test_book.h"

namespace {

using enum QELEEnums::TabType;

// With 6 tables of 12 rows and 4 outputs, a book has 288 computed cells.
constexpr unsigned TABLES = 6;
constexpr unsigned ROWS = 12;
constexpr unsigned INPUTS = 3;
constexpr unsigned OUTPUTS = 4;
QELETitle const TABLE_TITLES[TABLES] = {{"T0"}, {"T1"}, {"T2"}, {"T3"}, {"T4"}, {"T5"}};
QELETitle const COLUMN_TITLES[INPUTS + OUTPUTS] = {{"I0"}, {"I1"}, {"I2"}, {"O0"}, {"O1"}, {"O2"}, {"O3"}};

// What a formula does. It fills one or more cells of its row, and reads what stands before it in a random order.
struct Program {
    // The value of the first entry also decides whether readsIfOdd is read and which key is looked
    // up.
    std::vector<QELECell*> reads;
    std::vector<QELECell*> readsIfOdd;  // only when the first read gave an odd value
    // Tables and column numbers to read as a whole. Only input columns are drawn, so these reads
    // cannot close a cycle.
    std::vector<std::pair<QELETable*, unsigned>> columns;
    std::pair<QELETable*, QELETitle const*> lookup{};  // of the first value read, in the first input column
    // Neighbours in one row. Each has the same program, so whichever runs first can fill them all.
    std::vector<QELECell*> writes;
    bool keepsSometimes = false;  // and then only marks its cell clean
    bool offersList = false;
};

class RandomBook {
  public:
    // A seed names the same book only with the same compiler and library: shuffle,
    // uniform_int_distribution and the order in which arguments are evaluated may differ between
    // them.
    explicit RandomBook(unsigned seed) : m_random(seed) {
        s_programs.clear();
        QELEBook& book = newTestBook();
        for (unsigned t = 0; t < TABLES; ++t) {
            // Tables 0 and 3 share a tab, as do 1 and 4, and 2 and 5, so reads can stay within a
            // tab or cross to another.
            TestTab& tab = testTab(book, std::array{PLL, SUMMARY, CLOCK}[t % 3]);
            std::vector<TestTab::Column> columns;
            for (unsigned c = 0; c < INPUTS; ++c) columns.push_back({COLUMN_TITLES[c], TestTab::Editable, int(c)});
            for (unsigned c = INPUTS; c < INPUTS + OUTPUTS; ++c) {
                columns.push_back({COLUMN_TITLES[c], TestTab::Computed, 0, TestTab::DropDown, run});
            }
            m_tables.push_back(tab.addTable(TABLE_TITLES[t], {}, ROWS, columns));
        }
        writePrograms();
    }

    void editSomething() {
        QELECell* cell = pick(m_tables)->getCellAt(1 + below(ROWS), below(INPUTS));
        // Disabled cells are left alone, so a step may edit less than it asked for.
        if (cell->isEnabled()) edit(cell, static_cast<int>(below(9)));
    }
    void switchSomething() {
        QELERow* row = pick(m_tables)->getRow(1 + below(ROWS));
        row->setIsEnabled(!row->isEnabled());
    }
    // Gives 0 to end - 1. An end of 0 is not allowed, as the unsigned subtraction would wrap to
    // the largest value; so pick needs a list that is not empty.
    unsigned below(unsigned end) { return std::uniform_int_distribution<unsigned>(0, end - 1)(m_random); }

  private:
    template <typename T>
    T pick(std::vector<T> const& list) {
        return list[below(static_cast<unsigned>(list.size()))];
    }

    // Rows get their programs in shuffled order, and a program picks single cells only from the
    // inputs and from outputs that already have one. This rules out cycles, yet a row may read
    // from later rows and tables.
    void writePrograms() {
        std::vector<std::pair<unsigned, unsigned>> order;
        for (unsigned t = 0; t < TABLES; ++t) {
            for (unsigned row = 1; row <= ROWS; ++row) order.emplace_back(t, row);
        }
        std::shuffle(order.begin(), order.end(), m_random);

        std::vector<QELECell*> readable;
        for (QELETable* table : m_tables) {
            for (unsigned row = 1; row <= ROWS; ++row) {
                for (unsigned c = 0; c < INPUTS; ++c) readable.push_back(table->getCellAt(row, c));
            }
        }
        for (auto [t, row] : order) {
            // Only the inner loop advances c. It writes at least one cell, so this loop ends. If
            // the first program takes 3 cells, the second gets just O3, however many it drew.
            for (unsigned c = INPUTS; c < INPUTS + OUTPUTS;) {
                Program program;
                for (unsigned n = 1 + below(3); n > 0; --n) program.reads.push_back(pick(readable));
                if (below(2)) program.readsIfOdd.push_back(pick(readable));
                if (below(3) == 0) program.columns.emplace_back(pick(m_tables), below(INPUTS));
                if (below(3) == 0) program.lookup = {pick(m_tables), &COLUMN_TITLES[below(INPUTS)]};
                program.keepsSometimes = below(4) == 0;
                program.offersList = below(4) == 0;
                for (unsigned n = 1 + below(OUTPUTS); n > 0 && c < INPUTS + OUTPUTS; --n) {
                    program.writes.push_back(m_tables[t]->getCellAt(row, c++));
                }
                for (QELECell* cell : program.writes) s_programs[cell] = program;
                // Adding these cells any earlier would let a program read what it writes.
                readable.insert(readable.end(), program.writes.begin(), program.writes.end());
            }
        }
    }

    static void run(QELEUID const& uid) {
        Program const& program = s_programs.at(uid.cell());
        const auto read = [](QELECell* cell) {
            int value = 0;
            cell->getVal(value, true);
            return value;
        };
        const int first = read(program.reads.front());
        int sum = first;
        // The weights make the order of the reads matter. Reads of 2 and 5 start with a sum of 2,
        // then give 3 * 2 + 2 = 8 and 3 * 8 + 5 = 29.
        for (QELECell* cell : program.reads) sum = 3 * sum + read(cell);
        if (first % 2 != 0) {
            for (QELECell* cell : program.readsIfOdd) sum = 5 * sum + read(cell);
        }
        for (auto [table, column] : program.columns) {
            std::vector<int> values;
            table->readColumn(column, values);
            // The remainder is taken before the addition: a sum of 29 and a value of 4 give 203 %
            // 1000 + 4 = 207.
            for (int value : values) sum = 7 * sum % 1000 + value;
        }
        if (auto [table, title] = program.lookup; table) {
            // Inputs are set to 0 to 8, so a larger first value finds no row and adds nothing.
            if (QELECell* found = table->lookup(std::to_string(first), &COLUMN_TITLES[0], title)) sum += read(found);
        }
        sum %= 1000;
        if (program.offersList) {
            for (QELECell* cell : program.writes) cell->setDDValsAndMarkEngineClean(std::vector<int>{sum % 10, 1});
        }
        // The cell keeps its former value. The others of its group are not marked here and have to
        // run the program themselves.
        if (program.keepsSometimes && sum % 3 == 0) {
            uid.cell()->markEngineClean();
            return;
        }
        // A sum of 207 gives the first cell 208 and the next 209.
        for (QELECell* cell : program.writes) cell->setValAndMarkEngineClean(++sum);
    }

    inline static std::unordered_map<QELECell*, Program> s_programs;
    // The test draws its own choices from this generator too, so an additional draw anywhere
    // changes all that follows.
    std::mt19937 m_random;
    std::vector<QELETable*> m_tables;
};

TEST(RandomCalculation, IncrementalGivesWhatFullGives) {
    QELECalculationMgr& calculation = QELECalculationMgr::getGlobal();
    for (unsigned seed = 0; seed < 40; ++seed) {
        RandomBook book(seed);
        ASSERT_TRUE(calculation.incrCalculate());
        showInFrontEnd();
        for (unsigned step = 0; step < 200; ++step) {
            for (unsigned edits = 1 + book.below(3); edits > 0; --edits) book.editSomething();
            if (book.below(20) == 0) book.switchSomething();
            ASSERT_TRUE(calculation.incrCalculate());
            showInFrontEnd();
            if (book.below(5) != 0) continue;  // a full calculation learns what the edits before it missed
            // The comparison prints what it finds. That is shown only on failure, with the seed
            // and step needed to repeat it.
            testing::internal::CaptureStdout();
            const bool same = calculation.verifyIncrVsFull();
            const std::string output = testing::internal::GetCapturedStdout();
            ASSERT_TRUE(same) << "seed " << seed << ", step " << step << "\n" << output;
            showInFrontEnd();
        }
    }
    QELEBookMgr::getGlobal().closeProject();
}

}  // namespace
