#pragma once

#include <string>
#include <vector>

#include "engine/core/dependency_graph.h"
#include "models/framework/reflection.h"

class QELECell;
class QELETable;

// Calculates the workbook. Formulas declare no dependencies: while a calculation runs, cells report every read and
// write, and what one run of a formula read is linked to what it wrote. An incremental calculation computes what the
// changed cells reach in that graph.
class QELECalculationMgr {
  public:
    enum NodeAction : unsigned { READ_AND_EVALUATE, READ_ONLY, WRITE_VALUE, WRITE_DROPDOWN, BEGIN_EVAL, END_EVAL };

    static QELECalculationMgr& getGlobal();
    std::string className() const { return "QELECalculationMgr"; }

    // All return false when a cell needed evaluation in two passes. Exceptions of formulas pass through and leave the
    // engine able to go on: the next calculation is a full one.
    bool calculate();
    bool fullCalculate();
    bool incrCalculate();

    // For those who must go on after an exception: computes what can be computed. A cell whose formula throws keeps the
    // value that it holds until the next calculation.
    void settle();

    // Compares the present values with those of a full calculation, and reports what differs.
    bool verifyIncrVsFull();

    bool isRecording() const { return m_recording; }
    // The number of the present calculation, 0 between calculations. What is clean in a calculation stays as it is
    // until the next one: a formula may keep what it has made of many cells.
    unsigned getNumber() const { return m_recording ? m_number : 0; }
    void registerAction(NodeAction action, QELECell* cell) {
        if (m_recording) record(action, cell);
    }
    // Reports a read of all data cells of a column: one vertex stands for them.
    void registerColumnRead(QELETable& table, unsigned column);
    // Drops the accesses of a formula that threw.
    void abandonEval();
    // The graph misses something: the next incremental calculation is a full one.
    void requestFullCalculation() { m_fullCalcPending = true; }

    void resetGraph();
    void flagCongestedNodes() const;

  private:
    using Vertex = QELEDependencyGraph::Vertex;
    struct Frame {
        QELECell* m_cell;
        std::size_t m_firstRead;  // in m_reads; a frame ends where the next one begins
        std::size_t m_firstWrite;
    };

    std::vector<QELECell*> initGraphVertices();
    bool calculate(std::vector<QELECell*> pending);
    void record(NodeAction action, QELECell* cell);
    void reportForeignCell(QELECell* cell) const;  // see QELEFormula_t
    void handleEndEval();
    Vertex cellToVertex(QELECell* cell) const;

    QELEDependencyGraph m_graph;
    std::vector<Frame> m_evalFrames;
    std::vector<Vertex> m_reads;
    std::vector<Vertex> m_writes;
    bool m_fullCalcPending = true;
    bool m_recording = false;
    unsigned m_number = 0;
    QELMReflection::Mode m_printMode = QELMReflection::MULTI_LINE;  // of the lists that verifyIncrVsFull shows
};
