/*
 * Checks that an incremental calculation runs just the formulas an edit reaches, and that
 * misbehaving formulas are reported or survived. The computed cells of one small table share a
 * static function, which logs its cell and then calls the lambda a test has stored for it in a
 * static map. A test stores lambdas, calculates once so that the engine learns what they read,
 * edits an input and calculates again. It then compares the log, the cell values or the captured
 * console text.
 */
#include "engine/core/calculation_mgr.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>

#include "tests/support/test_book.h"

namespace {

using testing::internal::CaptureStdout;
using testing::internal::GetCapturedStdout;

QELETitle const tableTitle{"CELLS"};
QELETitle const inputColumn{"INPUT"};
QELETitle const outputColumn{"OUTPUT"};
QELETitle const otherColumn{"OTHER"};
constexpr unsigned INPUT = 0;
constexpr unsigned OUTPUT = 1;
constexpr unsigned OTHER = 2;

// Rows of one input and two outputs. A test gives the outputs their formulas.
class Calculation : public testing::Test {
  protected:
    Calculation() {
        // Both are static and would otherwise carry over lambdas that captured an earlier fixture
        // or its local variables.
        formulas.clear();
        runs.clear();
        table = testTab(newTestBook(), QELEEnums::TabType::BRAM)
                    .addTable(tableTitle, {}, 4,
                              {{inputColumn, TestTab::Editable, 1},
                               {outputColumn, TestTab::Computed, 0, run},
                               {otherColumn, TestTab::Computed, 0, run}});
    }
    ~Calculation() override { QELEBookMgr::getGlobal().closeProject(); }

    // The cell is logged before its formula starts, so a cell that evaluates another one stands
    // before it in the log. Only the uid is passed in, which is why the map and the log are
    // static.
    static void run(QELEUID const& uid) {
        runs.push_back(uid.cell());
        const auto formula = formulas.find(uid.cell());
        // Without an entry the cell keeps its value, but it must still be marked clean, as a
        // formula that leaves its cell dirty is reported.
        if (formula == formulas.end()) return uid.cell()->markEngineClean();
        formula->second();
    }
    QELECell* cell(unsigned row, unsigned column) { return table->getCellAt(row, column); }
    // With evaluate set, reading a dirty cell inside a formula runs that cell's formula first.
    // Without it, the content is taken as it stands.
    static int read(QELECell* cell, bool evaluate = true) {
        int value = 0;
        cell->getVal(value, evaluate);
        return value;
    }
    // An output that is the sum of others.
    void sum(QELECell* target, std::vector<QELECell*> const& sources) {
        // Copies the target and the list, because the lambda runs after the caller's argument list
        // is gone. Storing it does not mark the target dirty.
        formulas[target] = [=] {
            int sum = 0;
            for (QELECell* source : sources) sum += read(source);
            target->setValAndMarkEngineClean(sum);
        };
    }
    bool calculate() {
        runs.clear();
        const bool result = calculation.incrCalculate();
        showInFrontEnd();
        return result;
    }
    // What an edit makes run.
    std::vector<QELECell*> runsAfter(QELECell* edited, int value) {
        edit(edited, value);
        EXPECT_TRUE(calculate());
        return runs;
    }
    using Cells = std::vector<QELECell*>;

    inline static std::map<QELECell*, std::function<void()>> formulas;
    inline static Cells runs;
    QELECalculationMgr& calculation = QELECalculationMgr::getGlobal();
    QELETable* table;
};

// Output 1 is output 3 plus input 1. All inputs start at 1, which gives 2; setting input 3 to 5
// gives 5 + 1 = 6.
TEST_F(Calculation, RecomputesExactlyWhatAnEditReaches) {
    sum(cell(1, OUTPUT), {cell(3, OUTPUT), cell(1, INPUT)});  // evaluates a later cell first
    sum(cell(3, OUTPUT), {cell(3, INPUT)});
    sum(cell(2, OUTPUT), {cell(2, INPUT)});
    EXPECT_TRUE(calculate());
    // Four rows with two computed columns: output 3, already evaluated from within output 1, must
    // not run again at its own turn.
    EXPECT_EQ(runs.size(), 8u);
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 2);

    EXPECT_EQ(runsAfter(cell(3, INPUT), 5), (Cells{cell(1, OUTPUT), cell(3, OUTPUT)}));
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 6);
    EXPECT_EQ(runsAfter(cell(1, INPUT), 2), (Cells{cell(1, OUTPUT)}));
    EXPECT_EQ(runsAfter(cell(4, INPUT), 2), (Cells{}));
    EXPECT_TRUE(calculate());
    EXPECT_EQ(runs, (Cells{}));
}

// While input 1 is 1, input 2 is not read and editing it runs nothing. Once input 1 is 2, the same
// kind of edit has to run the formula.
TEST_F(Calculation, LearnsWhatAFormulaReadsOnlyNow) {
    formulas[cell(1, OUTPUT)] = [this] {
        cell(1, OUTPUT)->setValAndMarkEngineClean(read(cell(1, INPUT)) == 1 ? 0 : read(cell(2, INPUT)));
    };
    EXPECT_TRUE(calculate());
    EXPECT_EQ(runsAfter(cell(2, INPUT), 7), (Cells{}));
    EXPECT_EQ(runsAfter(cell(1, INPUT), 2), (Cells{cell(1, OUTPUT)}));
    EXPECT_EQ(runsAfter(cell(2, INPUT), 8), (Cells{cell(1, OUTPUT)}));
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 8);
}

// Whichever cell of row 1 runs first fills both and leaves the other clean, so OTHER is not in the
// log. Output 2, which reads OTHER, must still follow.
TEST_F(Calculation, AFormulaMayFillItsWholeRow) {
    formulas[cell(1, OUTPUT)] = formulas[cell(1, OTHER)] = [this] {
        cell(1, OUTPUT)->setValAndMarkEngineClean(read(cell(1, INPUT)));
        cell(1, OTHER)->setValAndMarkEngineClean(-read(cell(1, INPUT)));
    };
    sum(cell(2, OUTPUT), {cell(1, OTHER)});
    EXPECT_TRUE(calculate());
    EXPECT_EQ(runsAfter(cell(1, INPUT), 3), (Cells{cell(1, OUTPUT), cell(2, OUTPUT)}));
    EXPECT_EQ(valueOf<int>(cell(2, OUTPUT)), -3);
}

// With an input of 1 the formula sets no value. Its read must be remembered all the same, or the
// edit to 9 would not run it again.
TEST_F(Calculation, ACellThatIsOnlyMarkedCleanDependsOnWhatItsFormulaRead) {
    formulas[cell(1, OUTPUT)] = [this] {
        const int input = read(cell(1, INPUT));
        input > 1 ? cell(1, OUTPUT)->setValAndMarkEngineClean(input) : cell(1, OUTPUT)->markEngineClean();
    };
    EXPECT_TRUE(calculate());
    EXPECT_EQ(runsAfter(cell(1, INPUT), 9), (Cells{cell(1, OUTPUT)}));
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 9);
}

TEST_F(Calculation, AFormulaThatReadsItsOwnCellIsReportedAndEnds) {
    formulas[cell(1, OUTPUT)] = [this] {
        // This read does not evaluate and gives 0. The two evaluating reads of the cell itself
        // also give 0 instead of recursing, so the result is 0 + 0 + 0 + 1 = 1.
        const int former = read(cell(1, OUTPUT), false);
        cell(1, OUTPUT)->setValAndMarkEngineClean(former + read(cell(1, OUTPUT)) + read(cell(1, OUTPUT)) + 1);
    };
    CaptureStdout();
    EXPECT_TRUE(calculate());
    const std::string output = GetCapturedStdout();
    EXPECT_EQ(std::count(runs.begin(), runs.end(), cell(1, OUTPUT)), 1);
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 1);
    EXPECT_NE(output.find("Error: Cell described below has a formula associated with it that creates a cyclic"),
              std::string::npos);
    EXPECT_NE(
        output.find("\tuid.describe() , Bram Tab -> Cells Table -> Output Column -> Row ( Engine: 1 , Gui: 0 ) -> "
                    "Current Value: 0 , getState() , DIRTY_DISABLED , \n"),
        std::string::npos);
}

TEST_F(Calculation, AFormulaThatForgetsItsCellIsReported) {
    formulas[cell(1, OUTPUT)] = [] {};
    CaptureStdout();
    EXPECT_TRUE(calculate());
    EXPECT_NE(GetCapturedStdout().find("that does not mark engine value clean"), std::string::npos);
    EXPECT_TRUE(cell(1, OUTPUT)->isEngineClean());
}

TEST_F(Calculation, AFormulaThatFillsACellWithoutItIsReported) {
    formulas[cell(1, OUTPUT)] = formulas[cell(1, OTHER)] = [this] {
        for (unsigned column : {OUTPUT, OTHER}) cell(1, column)->setValAndMarkEngineClean(read(cell(1, INPUT)));
    };
    CaptureStdout();
    EXPECT_TRUE(calculate());
    EXPECT_EQ(GetCapturedStdout(), "");
    // While both cells had the formula, filling both was silent. Now the very same write has to be
    // reported.
    cell(1, OTHER)->m_formula = QELECell::NoFormula;
    edit(cell(1, INPUT), 2);
    CaptureStdout();
    EXPECT_TRUE(calculate());
    const std::string output = GetCapturedStdout();
    EXPECT_TRUE(output.starts_with("Error: A formula fills a cell that does not have it")) << output;
    EXPECT_NE(output.find("Fills: Bram Tab -> Cells Table -> Other Column -> Row ( Engine: 1 "), std::string::npos);
}

TEST_F(Calculation, GoesOnAfterAnException) {
    sum(cell(1, OUTPUT), {cell(2, OUTPUT)});
    formulas[cell(2, OUTPUT)] = [this] {
        if (read(cell(2, INPUT)) == 0) throw std::runtime_error("missing file");
        cell(2, OUTPUT)->setValAndMarkEngineClean(read(cell(2, INPUT)));
    };
    sum(cell(3, OUTPUT), {cell(3, INPUT)});
    EXPECT_TRUE(calculate());

    edit(cell(2, INPUT), 0);
    edit(cell(3, INPUT), 5);
    // Recording must be switched off although the exception leaves the calculation early. The edit
    // of input 3 must not be lost either, whether or not its output ran before the throw.
    EXPECT_THROW(calculation.incrCalculate(), std::runtime_error);
    EXPECT_FALSE(calculation.isRecording());
    edit(cell(2, INPUT), 4);
    CaptureStdout();
    EXPECT_TRUE(calculate());
    EXPECT_EQ(GetCapturedStdout(), "");
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 4);
    EXPECT_EQ(valueOf<int>(cell(3, OUTPUT)), 5);
}

// A formula may fill its cell and throw after that.
TEST_F(Calculation, ACellWhoseFormulaThrewIsComputedAtTheNextEdit) {
    bool fails = false;
    formulas[cell(1, OUTPUT)] = [&] {
        cell(1, OUTPUT)->setValAndMarkEngineClean(0);
        if (fails) throw std::runtime_error("missing file");
        cell(1, OUTPUT)->setValAndMarkEngineClean(read(cell(1, INPUT)));
    };
    EXPECT_TRUE(calculate());

    fails = true;
    // When the formula throws, it has already filled its cell with 0 and marked it clean. The cell
    // must still be due, since the next edit is of an input that this formula does not read.
    edit(cell(1, INPUT), 5);
    EXPECT_THROW(calculation.incrCalculate(), std::runtime_error);
    fails = false;
    edit(cell(3, INPUT), 2);  // of something else
    EXPECT_TRUE(calculate());
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 5);
}

TEST_F(Calculation, ChangesOutsideOfACalculationAreNotMissed) {
    sum(cell(1, OUTPUT), {cell(1, INPUT)});
    EXPECT_TRUE(calculate());
    edit(cell(1, INPUT), 6);
    EXPECT_EQ(read(cell(1, INPUT)), 6);  // evaluates the edited cell, which is clean from now on
    EXPECT_TRUE(calculate());
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 6);

    // Leaves the changed input clean, so looking for dirty cells alone would not find this change.
    cell(1, INPUT)->setValAndMarkEngineClean(7);
    EXPECT_TRUE(calculate());
    EXPECT_EQ(valueOf<int>(cell(1, OUTPUT)), 7);
}

TEST_F(Calculation, CellsCreatedByAFormulaJoinAtOnce) {
    formulas[cell(1, OUTPUT)] = [this] {
        const int rows = read(cell(1, INPUT));
        // The input serves as a row number. After the edit to 6 the formula adds a row in the
        // middle of a calculation, and the engine reports a cell that its graph does not know.
        QELECell* created = table->getOrCreateRow(static_cast<unsigned>(rows))->getCell(INPUT);
        created->setValAndMarkEngineClean(rows);
        cell(1, OUTPUT)->setValAndMarkEngineClean(read(created));
    };
    EXPECT_TRUE(calculate());
    CaptureStdout();
    EXPECT_EQ(runsAfter(cell(1, INPUT), 6).front(), cell(1, OUTPUT));
    EXPECT_NE(GetCapturedStdout().find("Error: No or incorrect vertex found for below cell in DAG.\nBram Tab"),
              std::string::npos);
    sum(cell(2, OUTPUT), {cell(6, INPUT)});
    EXPECT_TRUE(calculate());
    // Output 1 runs too because it reads the input of row 6, and its formula puts 6 back there
    // over the 8.
    EXPECT_EQ(runsAfter(cell(6, INPUT), 8), (Cells{cell(1, OUTPUT), cell(2, OUTPUT)}));
}

TEST_F(Calculation, StopsWhenACellComesBack) {
    formulas[cell(1, OUTPUT)] = [this] { cell(1, OUTPUT)->setValAndMarkEngineClean(1); };
    formulas[cell(2, OUTPUT)] = [this] {
        // With an input of 0, output 2 makes output 1 dirty. The incremental calculation accepts
        // this, as output 1 had not run in it; the full one computes both and returns false.
        cell(2, OUTPUT)->markEngineClean();
        if (read(cell(2, INPUT)) == 0) cell(1, OUTPUT)->markBothDirty();
    };
    EXPECT_TRUE(calculate());
    edit(cell(2, INPUT), 0);
    CaptureStdout();
    EXPECT_TRUE(calculate());  // it was not computed before in this calculation
    EXPECT_EQ(GetCapturedStdout(), "");
    EXPECT_FALSE(calculation.fullCalculate());
    edit(cell(2, INPUT), 1);
    EXPECT_TRUE(calculate());
}

TEST_F(Calculation, ReportsWhatIncrementalCalculationMissed) {
    sum(cell(1, OUTPUT), {cell(1, INPUT)});
    EXPECT_TRUE(calculate());
    CaptureStdout();
    EXPECT_TRUE(calculation.verifyIncrVsFull());
    EXPECT_NE(GetCapturedStdout().find("Info: Incremental and full analysis matched for all 18 cells.\n"),
              std::string::npos);
    // Replacing the lambda does not mark the cell dirty, so the incremental side keeps 1 while the
    // full one computes 5.
    formulas[cell(1, OUTPUT)] = [this] { cell(1, OUTPUT)->setValAndMarkEngineClean(5); };
    CaptureStdout();
    EXPECT_FALSE(calculation.verifyIncrVsFull());
    EXPECT_NE(GetCapturedStdout().find("Incremental Output: 1 vs Full Output: 5\n"), std::string::npos);
}

}  // namespace
