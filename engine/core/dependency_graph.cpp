#include "engine/core/dependency_graph.h"

#include <algorithm>

void QELEDependencyGraph::reset(std::vector<QELECell*> const& cells) {
    m_vertices.assign(cells.size() + 1, Node());
    for (std::size_t i = 0; i < cells.size(); ++i) m_vertices[i + 1].m_cell = cells[i];
    m_edges.assign(1, Edge());  // edge 0 ends a chain
    m_round = 0;
}

void QELEDependencyGraph::startRound() {
    if (++m_round != 0) return;
    for (Node& vertex : m_vertices) vertex.m_mark = 0;  // the counter has wrapped
    m_round = 1;
}

bool QELEDependencyGraph::mark(Vertex vertex) {
    if (m_vertices[vertex].m_mark == m_round) return false;
    m_vertices[vertex].m_mark = m_round;
    return true;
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

void QELEDependencyGraph::linkFormula(Vertex cell, std::span<Vertex const> reads, std::span<Vertex const> writes) {
    if (reads.empty()) return;
    const Vertex formula = m_vertices[cell].m_hub ? m_vertices[cell].m_hub : addHub(cell);
    startRound();
    for (auto e = m_vertices[formula].m_firstIn; e != 0; e = m_edges[e].m_nextIn) mark(m_edges[e].m_from);
    for (Vertex read : reads) {
        if (mark(read)) addEdge(read, formula);
    }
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
    std::vector<QELECell*> cells;
    startRound();
    std::erase_if(start, [this](Vertex vertex) { return !mark(vertex); });
    while (!start.empty()) {
        const Vertex vertex = start.back();
        start.pop_back();
        if (QELECell* cell = m_vertices[vertex].m_cell) cells.push_back(cell);
        for (auto e = m_vertices[vertex].m_firstOut; e != 0; e = m_edges[e].m_nextOut) {
            if (mark(m_edges[e].m_to)) start.push_back(m_edges[e].m_to);
        }
    }
    return cells;
}
