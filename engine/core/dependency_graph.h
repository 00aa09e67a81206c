#pragma once

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

class QELECell;

// Which cells may change when a cell changes. A formula that reads r cells and writes w cells gets a vertex of its own
// between them, which takes r + w edges instead of r * w.
class QELEDependencyGraph {
  public:
    using Vertex = std::uint32_t;
    static constexpr Vertex UNKNOWN = 0;  // stands for all cells that the graph does not have

    // One vertex for each cell, from 1 on in the given order; no edges.
    void reset(std::vector<QELECell*> const& cells);
    void clear() { reset({}); }

    std::size_t getVertexCount() const { return m_vertices.size(); }
    QELECell* getCell(Vertex vertex) const { return m_vertices[vertex].m_cell; }  // null for other vertices

    // Links what one run of a cell's formula read and wrote. What earlier runs used stays linked.
    void linkFormula(Vertex cell, std::span<Vertex const> reads, std::span<Vertex const> writes);
    // One vertex that stands for many cells, such as a column: a formula that reads all of them reads the group.
    Vertex getGroup(Vertex owner) const { return m_vertices[owner].m_hub; }  // 0 when there is none yet
    Vertex addGroup(Vertex owner, std::span<Vertex const> members);

    // All cells reached from the given ones, which are included, in the order of their vertices.
    std::vector<QELECell*> reachableFrom(std::vector<Vertex> start);

  private:
    struct Node {
        QELECell* m_cell = nullptr;
        std::uint32_t m_firstOut = 0;  // edges are chained through m_edges; 0 ends a chain
        std::uint32_t m_firstIn = 0;
        Vertex m_hub = 0;          // the vertex of the cell's formula, or of the group that the cell owns
        std::uint32_t m_mark = 0;  // equal to m_round when seen in this round
    };
    struct Edge {
        Vertex m_from;
        Vertex m_to;
        std::uint32_t m_nextOut;
        std::uint32_t m_nextIn;
    };

    void startRound();
    bool mark(Vertex vertex) { return std::exchange(m_vertices[vertex].m_mark, m_round) != m_round; }
    Vertex addHub(Vertex owner);
    void addEdge(Vertex from, Vertex to);

    std::vector<Node> m_vertices;
    std::vector<Edge> m_edges;
    std::uint32_t m_round = 0;
};
