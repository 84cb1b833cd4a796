#pragma once

#include "quarlo/map/MapGeometry.h"

#include <cstdint>
#include <cstdlib>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace quarlo {

class Map;

/// Finds a way between two cells.
class Pathfinder {
public:
    static constexpr const char* kClassName = "quarlo.map.Pathfinder";
    /// So many cells are looked at before a search gives up.
    static constexpr int ABORT_VALUE = 1000;

    enum class NeighborTypes { direct, diagonal };

    explicit Pathfinder(const Map& map);

    /// Whether the way may enter a cell; by default where nothing stands. Cells outside of the map are never
    /// entered.
    void setFilterFunc(std::function<bool(Cell)> mayEnter) { _mayEnter = std::move(mayEnter); }
    /// Ends a search at the first cell on its way for which this holds.
    void setEarlyCutoffFunc(std::function<bool(Cell)> mayEnd) { _mayEnd = std::move(mayEnd); }
    /// Divides the cost of a step into a cell.
    void setCostFunc(std::function<double(Cell)> ease) { _ease = std::move(ease); }
    /// The greatest value that `setCostFunc` gives: keeps the estimate below the true cost.
    void setHighestCostDivider(double ease) { _highestEase = ease; }
    /// The estimate's share in the ranking, 0 to 1. More of it finds a way sooner, less a shorter one.
    void setWeight(double weight) { _weight = weight; }
    void setNeighborType(NeighborTypes neighbors) { _neighbors = neighbors; }
    /// What the cost of a step into the cell is divided by.
    [[nodiscard]] double getCost(Cell cell) const { return _ease ? _ease(cell) : 1; }

    /// The way from the start to where the search ended, both included.
    [[nodiscard]] std::optional<std::vector<Cell>> getPath(Cell start, Cell end);
    /// Finds a way into a list that keeps its memory. It is empty when there is none.
    void findPath(Cell start, Cell end, std::vector<Cell>& path);
    /// Ends the search without a way. For the functions above, while a search asks them.
    void abort() { _isAborted = true; }
    /// Gives the memory back that is kept from search to search.
    void clearNecessaryTables();

private:
    struct Node {
        std::uint32_t search = 0;  // which search wrote the rest
        bool closed = false;
        int from = -1;
        double cost = 0;
        double rank = 0;
    };
    struct Open {
        double rank;
        int cell;
    };

    void open(int cell, int from, double cost, Cell position, Cell end);
    void openNeighbors(int current, Cell end);
    void readPath(int lastCell, std::vector<Cell>& path) const;

    const MapGeometry& _geometry;
    std::function<bool(Cell)> _mayEnter, _mayEnd;
    std::function<double(Cell)> _ease;
    double _highestEase = 1;
    double _weight = 0.5;
    NeighborTypes _neighbors = NeighborTypes::diagonal;

    struct Free {
        void operator()(void* memory) const { std::free(memory); }
    };

    // Kept from search to search, so that a walk costs no memory.
    std::unique_ptr<Node[], Free> _nodes;  // one for each cell of the map
    std::vector<Open> _open;
    std::uint32_t _search = 0;
    bool _isAborted = false;
};

}  // namespace quarlo
