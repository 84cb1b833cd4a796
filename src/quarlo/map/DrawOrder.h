#pragma once

#include "quarlo/map/CellIndex.h"
#include "quarlo/map/MapGeometry.h"

#include <vector>

namespace quarlo {

/// Sorts what stands on a map from the back to the front. Screen height alone doesn't do: buildings cover
/// several cells and hide what is behind them. So every pair that overlaps is told who comes first, and the
/// order follows from that.
///
/// The steps are small, so that a caller can spread them over frames: add every object, then every cell on
/// which something may move, then the edges one by one, and sort.
class DrawOrder {
public:
    struct Object {
        Cell anchor;
        Footprint footprint;
        /// Its height in cells: so far it hides what is behind.
        int verticalSize = 5;
    };

    explicit DrawOrder(const MapGeometry& geometry);

    /// Nodes are numbered in the order in which they are added, from 0.
    int addObject(const Object& object);
    int addCell(Cell cell);
    [[nodiscard]] int nodeCount() const { return static_cast<int>(_nodes.size()); }

    /// Tells the node from its neighbours; once for each, after all have been added.
    void addEdgesOf(int node);

    /// Nodes from the back to the front. Of objects that hide each other in a ring the one farthest back
    /// comes first.
    [[nodiscard]] std::vector<int> sort() const;

private:
    struct Node {
        Object object;
        bool isCell = false;
    };
    struct Edge {
        int first, second;
    };
    class Links;

    void addObjectEdges(int node);
    void addCellEdges(int node);
    void before(int first, int second) { _edges.push_back({first, second}); }
    [[nodiscard]] int depthOf(int node) const;
    [[nodiscard]] std::vector<int> rowsFromTheBack() const;
    [[nodiscard]] int breakRing(int start, const Links& before, const std::vector<bool>& placed) const;

    const MapGeometry& _geometry;
    std::vector<Node> _nodes;
    /// What is on a cell of the map: nodes, or -1.
    struct Ground {
        int object = -1, cell = -1;
    };
    [[nodiscard]] Ground groundOn(Cell cell) const;
    std::vector<Ground> _ground;
    CellIndex<int> _nearby;
    std::vector<Edge> _edges;
};

/// Whether `a` stands where the picture of `b` can hide it.
[[nodiscard]] bool isBehind(const DrawOrder::Object& a, const DrawOrder::Object& b);

}  // namespace quarlo
