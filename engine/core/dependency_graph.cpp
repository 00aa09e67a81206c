/*
 * Records which cells a formula read and wrote, and finds the cells that a change may reach. Edges
 * sit in one array, each linked into the outgoing chain of its source and the incoming chain of
 * its target. reset has to run first: it creates vertex 0, edge 0 and the cell vertices, which the
 * other calls index without a check.
 */
#include "engine/core/dependency_graph.h"

#include <algorithm>

void QELEDependencyGraph::reset(std::vector<QELECell*> const& cells) {
    m_vertices.assign(cells.size() + 1, Node());
    for (std::size_t i = 0; i < cells.size(); ++i) m_vertices[i + 1].m_cell = cells[i];
    m_edges.assign(1, Edge());  // edge 0 ends a chain
    m_round = 0;
}

// A new round number makes earlier marks stale without visiting the vertices.
void QELEDependencyGraph::startRound() {
    if (++m_round != 0) return;
    for (Node& vertex : m_vertices) vertex.m_mark = 0;  // the counter has wrapped
    m_round = 1;
}

QELEDependencyGraph::Vertex QELEDependencyGraph::addHub(Vertex owner) {
    m_vertices.emplace_back();
    return m_vertices[owner].m_hub = static_cast<Vertex>(m_vertices.size() - 1);
}

void QELEDependencyGraph::addEdge(Vertex from, Vertex to) {
    const auto edge = static_cast<std::uint32_t>(m_edges.size());
    m_edges.push_back({from, to, m_vertices[from].m_firstOut, m_vertices[to].m_firstIn});
    m_vertices[from].m_firstOut = edge;
    m_vertices[to].m_firstIn = edge;
}

// Three reads and two writes make one hub and five edges; the same run again adds none. Marking
// the existing neighbours first filters them out, along with duplicates in the lists.
void QELEDependencyGraph::linkFormula(Vertex cell, std::span<Vertex const> reads, std::span<Vertex const> writes) {
    const Vertex formula = m_vertices[cell].m_hub ? m_vertices[cell].m_hub : addHub(cell);
    startRound();
    for (auto e = m_vertices[formula].m_firstIn; e != 0; e = m_edges[e].m_nextIn) mark(m_edges[e].m_from);
    for (Vertex read : reads) {
        if (mark(read)) addEdge(read, formula);
    }
    // Needs a fresh round, because a cell that was read may also be written.
    startRound();
    for (auto e = m_vertices[formula].m_firstOut; e != 0; e = m_edges[e].m_nextOut) mark(m_edges[e].m_to);
    for (Vertex write : writes) {
        if (mark(write)) addEdge(formula, write);
    }
}

QELEDependencyGraph::Vertex QELEDependencyGraph::addGroup(Vertex owner, std::span<Vertex const> members) {
    const Vertex group = addHub(owner);
    for (Vertex member : members) addEdge(member, group);
    return group;
}

std::vector<QELECell*> QELEDependencyGraph::reachableFrom(std::vector<Vertex> start) {
    startRound();
    std::vector<Vertex> reached;
    const auto visit = [&](Vertex vertex) {
        if (mark(vertex)) reached.push_back(vertex);
    };
    std::for_each(start.begin(), start.end(), visit);
    // Goes by index because visit appends to the vector. The marks make cycles end.
    for (std::size_t next = 0; next < reached.size(); ++next) {
        for (auto e = m_vertices[reached[next]].m_firstOut; e != 0; e = m_edges[e].m_nextOut) visit(m_edges[e].m_to);
    }
    std::sort(reached.begin(), reached.end());

    std::vector<QELECell*> cells;
    for (Vertex vertex : reached) {
        if (QELECell* cell = m_vertices[vertex].m_cell) cells.push_back(cell);
    }
    return cells;
}
