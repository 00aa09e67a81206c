#include "engine/core/calculation_mgr.h"

#include <iomanip>
#include <iostream>
#include <set>
#include <span>
#include <unordered_set>

#include "engine/core/book.h"

namespace {

constexpr int MAX_PASSES = 100;
constexpr std::size_t CONGESTED_WRITES = 10;

// All cells of the workbook, in address order.
std::vector<QELECell*> getCellsOfBooks() {
    std::vector<QELECell*> cells;
    QELEBookMgr const& books = QELEBookMgr::getGlobal();
    for (unsigned b = 0; b < books.getBookCount(); ++b) {
        for (QELETable const* table : books.getBook(b)->getTables()) {
            for (unsigned r = 0; r < table->getRowCount(); ++r) {
                QELERow const& row = *table->getRow(r);
                for (unsigned c = 0; c < row.getChildCount(); ++c) cells.push_back(row.getChild(c));
            }
        }
    }
    return cells;
}

std::vector<QELECell*> getDirtyCells() {
    std::vector<QELECell*> cells;
    for (QELEUID const& uid : QELECellStateMgr::getGlobal().getCellsForRecalculate()) {
        if (uid.cell()) cells.push_back(uid.cell());  // null for a cell outside of the workbook
    }
    return cells;
}

}  // namespace

QELECalculationMgr& QELECalculationMgr::getGlobal() {
    static QELECalculationMgr manager;
    return manager;
}

bool QELECalculationMgr::calculate() { return calculate(getDirtyCells()); }

bool QELECalculationMgr::calculate(std::vector<QELECell*> pending) {
    // Stops the recording, also after an exception. What an unfinished calculation learnt is not enough to go on with.
    struct Recording {
        QELECalculationMgr& m_manager;
        bool m_finished = false;
        explicit Recording(QELECalculationMgr& manager) : m_manager(manager) {
            manager.m_recording = true;
            ++manager.m_number;
        }
        ~Recording() {
            m_manager.m_recording = false;
            m_manager.m_fullCalcPending |= !m_finished;
        }
    } recording(*this);

    std::unordered_set<QELECell*> evaluated;  // in earlier passes
    for (int pass = 0; pass < MAX_PASSES && !pending.empty(); ++pass) {
        for (QELECell* cell : pending) {
            cell->evaluateFormula();
            if (!evaluated.contains(cell)) continue;
            m_printMode = QELMReflection::SINGLE_LINE;
            QELMReflection details(m_printMode);
            details.field("uid.describe()", QELEUID(cell).describe());
            details.field("uid.cellPtr()->getState()", cell->getStateName());
            std::cout << "Error: calculate reached below cell multiple times! Please check enable/disable logic of "
                         "relevant code.\n\t"
                      << details.text() << std::endl;
            return false;
        }
        std::vector<QELECell*> next = getDirtyCells();
        if (!next.empty()) evaluated.insert(pending.begin(), pending.end());
        pending = std::move(next);
    }
    recording.m_finished = true;
    return true;
}

bool QELECalculationMgr::fullCalculate() {
    std::vector<QELECell*> cells = initGraphVertices();
    QELECellStateMgr::getGlobal().markBothDirty();
    std::erase_if(cells, [](QELECell const* cell) { return cell->isEngineClean(); });
    m_fullCalcPending = false;
    return calculate(std::move(cells));
}

bool QELECalculationMgr::incrCalculate() {
    if (m_fullCalcPending || QELECellStateMgr::getGlobal().isGuiRedrawNeeded().first) return fullCalculate();

    std::vector<Vertex> vertices;
    for (QELECell* cell : getDirtyCells()) vertices.push_back(cellToVertex(cell));
    std::vector<QELECell*> cells = m_graph.reachableFrom(std::move(vertices));
    std::erase_if(cells, [](QELECell* cell) {
        cell->markBothDirty();
        return cell->isEngineClean();  // headers and disabled cells
    });
    return calculate(std::move(cells));
}

void QELECalculationMgr::settle() {
    for (QELECell* cell : getDirtyCells()) {
        try {
            cell->evaluateFormula();
        } catch (...) {  // reported by the calculation
        }
    }
    for (QELECell* cell : getDirtyCells()) cell->markEngineClean();
}

// Returns the cells in the order of their vertices, which is address order.
std::vector<QELECell*> QELECalculationMgr::initGraphVertices() {
    resetGraph();
    std::vector<QELECell*> cells = getCellsOfBooks();
    for (std::size_t i = 0; i < cells.size(); ++i) cells[i]->m_vertex = static_cast<Vertex>(i + 1);
    m_graph.reset(cells);
    return cells;
}

void QELECalculationMgr::resetGraph() {
    m_graph.clear();
    m_evalFrames.clear();
    m_reads.clear();
    m_writes.clear();
    m_fullCalcPending = true;
}

QELECalculationMgr::Vertex QELECalculationMgr::cellToVertex(QELECell* cell) const {
    const bool isKnown = cell->m_vertex != QELEDependencyGraph::UNKNOWN && cell->m_vertex < m_graph.getVertexCount();
    if (isKnown) return cell->m_vertex;
    std::cout << "Error: No or incorrect vertex found for below cell in DAG.\n"
              << QELEUID(cell).describe() << std::endl;
    return QELEDependencyGraph::UNKNOWN;
}

void QELECalculationMgr::record(NodeAction action, QELECell* cell) {
    switch (action) {
        case READ_AND_EVALUATE:
        case READ_ONLY:
            if (!m_evalFrames.empty()) m_reads.push_back(cellToVertex(cell));
            break;
        case WRITE_VALUE:
        case WRITE_DROPDOWN:
            if (m_evalFrames.empty()) break;
            if (cell->m_formula != m_evalFrames.back().m_cell->m_formula) reportForeignCell(cell);
            m_writes.push_back(cellToVertex(cell));
            break;
        case BEGIN_EVAL:
            m_evalFrames.push_back({cell, m_reads.size(), m_writes.size()});
            break;
        case END_EVAL:
            handleEndEval();
            break;
    }
}

void QELECalculationMgr::reportForeignCell(QELECell* cell) const {
    std::cout << "Error: A formula fills a cell that does not have it, so that others may read a former value.\n"
              << "\tFormula of: " << QELEUID(m_evalFrames.back().m_cell).describe()
              << "\n\tFills: " << QELEUID(cell).describe() << std::endl;
}

void QELECalculationMgr::registerColumnRead(QELETable& table, unsigned column) {
    if (!m_recording || m_evalFrames.empty()) return;
    // the column's default cell owns the group: nothing else reads it
    const Vertex owner = cellToVertex(table.getHeaderRow()->getDefaultCell(column));
    Vertex group = m_graph.getGroup(owner);
    if (group == 0) {
        std::vector<Vertex> members;
        for (unsigned row = 1; row < table.getRowCount(); ++row) {
            if (QELECell* cell = table.getCellAt(row, column)) members.push_back(cellToVertex(cell));
        }
        group = m_graph.addGroup(owner, members);
    }
    m_reads.push_back(group);
}

// A formula that only marks its cell clean has written it all the same: an edit of what it read must reach the cell.
void QELECalculationMgr::handleEndEval() {
    if (m_evalFrames.empty()) return;
    const Frame& frame = m_evalFrames.back();
    if (m_reads.size() > frame.m_firstRead) {
        const Vertex cell = cellToVertex(frame.m_cell);
        m_writes.push_back(cell);
        m_graph.linkFormula(cell, std::span(m_reads).subspan(frame.m_firstRead),
                            std::span(m_writes).subspan(frame.m_firstWrite));
    }
    abandonEval();
}

void QELECalculationMgr::abandonEval() {
    if (m_evalFrames.empty()) return;
    m_reads.resize(m_evalFrames.back().m_firstRead);
    m_writes.resize(m_evalFrames.back().m_firstWrite);
    m_evalFrames.pop_back();
}

bool QELECalculationMgr::verifyIncrVsFull() {
    std::cout << "Running full calculation now to verify incremental calc. (@Line:" << __LINE__
              << " - bool QELECalculationMgr::verifyIncrVsFull())" << std::endl;

    struct Content {
        std::string m_text;
        std::vector<std::string> m_ddVals;
        explicit Content(QELECell const* cell) {
            cell->peek(m_text);
            cell->getDDVals(m_ddVals);
        }
    };
    const auto listToText = [this](std::string const& label, std::vector<std::string> const& list) {
        QELMReflection dump(m_printMode);
        dump.container(label, list.size());
        const QELMReflection::Indent indent(dump);
        for (std::size_t i = 0; i < list.size(); ++i) dump.field(label + "[" + std::to_string(i) + "]", list[i]);
        return dump.text();
    };

    std::vector<QELECell*> cells;
    QELECellStateMgr::getGlobal().getAllCells(cells);
    const std::vector<Content> incremental(cells.begin(), cells.end());
    fullCalculate();

    std::size_t wrong = 0;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const Content full(cells[i]);
        const bool sameText = full.m_text == incremental[i].m_text;
        if (sameText && full.m_ddVals == incremental[i].m_ddVals) continue;
        ++wrong;
        std::cout << "Error: incremental analysis did not calculate cell described below properly. ";
        if (sameText) {
            std::cout << "\nIncremental Output: " << listToText("cell2DDVals[c]", incremental[i].m_ddVals)
                      << "Full Output: " << listToText("fullDDVals", full.m_ddVals);
        } else {
            std::cout << "Incremental Output: " << incremental[i].m_text << " vs Full Output: " << full.m_text;
        }
        std::cout << "\n" << QELEUID(cells[i]).describe() << std::endl;
    }
    if (wrong != 0) {
        std::cout << "Error: " << wrong << " cells out of " << cells.size()
                  << " cells were calculated incorrectly in incremental analysis" << std::endl;
        return false;
    }
    std::cout << "Info: Incremental and full analysis matched for all " << cells.size() << " cells." << std::endl;
    return true;
}

void QELECalculationMgr::flagCongestedNodes() const {
    if (m_evalFrames.empty()) return;
    std::set<std::string> descriptions;
    for (Vertex vertex : std::span(m_writes).subspan(m_evalFrames.back().m_firstWrite)) {
        descriptions.insert(QELEUID(m_graph.getCell(vertex)).describe());
    }
    if (descriptions.size() <= CONGESTED_WRITES) return;
    std::cout << std::string(100, '-')
              << "\nWarning: Cells described below is linked with a formula that creates a congested node in "
                 "calculationg DAG. It tries to update values of "
              << descriptions.size()
              << " cells in single call. Please try to see if the formula can be broken down into smaller logical "
                 "formulas.\n";
    int number = 0;
    for (std::string const& description : descriptions) {
        std::cout << std::setw(6) << ++number << ". " << description << "\n";
    }
    std::cout << std::flush;
}
