// The workbooks of two devices that together have every tab, edited at random: an incremental calculation must give
// what a full one gives, and whatever was entered, every power is a number.

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "tests/support/device_book.h"

namespace {

class Workbook {
  public:
    explicit Workbook(std::string const& device) : m_book(device) {
        forEachCell([this](QELECell* cell, unsigned row) {
            if (cell->m_isEditable && row <= 3) m_inputs.push_back(cell);  // few rows, so that they meet often
        });
    }
    // Enters one of the cell's choices or anything else into any cell. Returns what it did.
    std::string edit(std::mt19937& random) {
        static std::vector<std::string> const values{"", "0", "1", "3", "0.5", "100", "-7", "2147483647", "3e38", "x"};
        const auto pick = [&](auto const& list) { return list[random() % list.size()]; };
        QELECell* cell = pick(m_inputs);
        std::vector<std::string> choices;
        const bool isChoice = cell->getDDVals(choices) && random() % 4 != 0;
        const std::string value = isChoice ? pick(choices) : pick(values);
        ::edit(cell, value);
        m_book.calculate();
        return QELEUID(cell).describe() + " = " + value + "\n";
    }

    void expectNumbers() const {
        forEachCell([](QELECell* cell, unsigned) {
            if (cell->m_isEditable || cell->getCellType() != QELEEnums::CellType::FLOAT) return;
            EXPECT_TRUE(std::isfinite(valueOf<float>(cell))) << QELEUID(cell).describe();
        });
    }

  private:
    template <typename Visit>
    static void forEachCell(Visit visit) {
        for (QELETable const* table : QELEBookMgr::getGlobal().getOrCreateCurrentBook()->getTables()) {
            for (unsigned r = 1; r < table->getRowCount(); ++r) {
                for (unsigned c = 0; QELECell* cell = table->getCellAt(r, c); ++c) {
                    if (cell->isEnabled()) visit(cell, r);
                }
            }
        }
    }

    DeviceBook m_book;
    std::vector<QELECell*> m_inputs;
};

class Tabs : public testing::TestWithParam<char const*> {};
INSTANTIATE_TEST_SUITE_P(Of, Tabs, testing::Values("klab3600", "klaa2100"));

TEST_P(Tabs, RandomEdits) {
    Workbook workbook(GetParam());
    for (unsigned seed = 1; seed <= 40; ++seed) {
        std::mt19937 random(seed);
        std::string edits;
        for (unsigned i = 0; i < 25; ++i) edits += workbook.edit(random);
        ASSERT_TRUE(QELECalculationMgr::getGlobal().verifyIncrVsFull()) << edits;
        workbook.expectNumbers();
        ASSERT_FALSE(testing::Test::HasFailure()) << edits;
    }
}

}  // namespace
