/*
 * Searches the grid best first for a way from one cell to another. `findPath` takes the open cell
 * of lowest rank, closes it and has `openNeighbors` offer the cells around it to `open`, until the
 * end is reached, nothing is open or the search gives up; `readPath` then walks back along `from`.
 * The node table and the heap are kept between searches, so one object can run only one search at
 * a time.
 */
#include "quarlo/map/Pathfinder.h"

#include "quarlo/log/Logger.h"
#include "quarlo/map/Map.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace quarlo {
namespace {

constinit const Logger pathfinderLog(Pathfinder::kClassName);

constexpr std::array<Cell, 8> directAndDiagonal = {
    {{0, 1}, {0, -1}, {1, 0}, {-1, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};

double stepLength(Cell step) { return step.x != 0 && step.y != 0 ? std::sqrt(2.0) : 1; }

}  // namespace

// Holds references to the map and its geometry, so the map must outlive the pathfinder.
Pathfinder::Pathfinder(const Map& map)
    : _geometry(map.getGeometry()), _mayEnter([&map](Cell cell) { return map.isCellFree(cell); }) {}

void Pathfinder::clearNecessaryTables() {
    _nodes.reset();
    _open = {};
}

std::optional<std::vector<Cell>> Pathfinder::getPath(Cell start, Cell end) {
    std::vector<Cell> path;
    findPath(start, end, path);
    // A way contains at least its start, so a search that ends where it began gives a list of one
    // cell, not nothing.
    if (path.empty()) return std::nullopt;
    return path;
}

void Pathfinder::findPath(Cell start, Cell end, std::vector<Cell>& path) {
    path.clear();
    const std::optional<int> first = _geometry.getObjectMapIndexFromCell(start);
    if (!first) return;
    pathfinderLog.debug("start", start.x, start.y, end.x, end.y);

    if (!_nodes) {
        // Zeroed by the system, page by page, where a search first looks: walks are short and the map is
        // large.
        void* const memory = std::calloc(static_cast<std::size_t>(_geometry.cellCount()), sizeof(Node));
        if (!memory) return;
        _nodes.reset(static_cast<Node*>(memory));
    }
    // A new number outdates the nodes of earlier searches without clearing the table; fresh nodes
    // hold 0, the first search is 1.
    ++_search;
    _open.clear();
    open(*first, -1, 0, start, end);
    int closed = 0;
    _isAborted = false;
    while (!_open.empty() && !_isAborted) {
        std::pop_heap(_open.begin(), _open.end(),
                      [](const Open& a, const Open& b) { return a.rank > b.rank; });
        const Open next = _open.back();
        _open.pop_back();
        Node& node = _nodes[static_cast<std::size_t>(next.cell)];
        if (node.closed || next.rank > node.rank) continue;  // a shorter way there was found meanwhile

        // Checked before the end is: with 1000 cells closed the search gives up even if the next
        // one is the goal.
        if (closed == ABORT_VALUE) {
            pathfinderLog.warn("aborted path search");
            return;
        }
        const Cell cell = _geometry.getCellFromObjectMapIndex(next.cell);
        if (cell == end || (_mayEnd && _mayEnd(cell))) {
            pathfinderLog.debug("found path, num closed:", closed, "num open:", _open.size());
            return readPath(next.cell, path);
        }
        node.closed = true;
        ++closed;
        openNeighbors(next.cell, end);
    }
    pathfinderLog.debug("found no path");
}

void Pathfinder::openNeighbors(int current, Cell end) {
    const Cell cell = _geometry.getCellFromObjectMapIndex(current);
    const double cost = _nodes[static_cast<std::size_t>(current)].cost;
    // The first four entries of the table are the straight steps, so their order there matters.
    const std::size_t count = _neighbors == NeighborTypes::direct ? 4 : 8;
    for (std::size_t i = 0; i < count; ++i) {
        const Cell step = directAndDiagonal[i];
        const Cell neighbor = cell + step;
        const std::optional<int> index = _geometry.getObjectMapIndexFromCell(neighbor);
        if (!index || (_mayEnter && !_mayEnter(neighbor))) continue;
        open(*index, current, cost + stepLength(step) / getCost(neighbor), neighbor, end);
    }
}

void Pathfinder::open(int cell, int from, double cost, Cell position, Cell end) {
    Node& node = _nodes[static_cast<std::size_t>(cell)];
    // At equal cost the way found first stays.
    if (node.search == _search && (node.closed || node.cost <= cost)) return;
    const double estimate = stepsBetween(position, end) / _highestEase;
    // With weight 0.5, cost 3 and estimate 5 the rank is 4. A cheaper way adds a second heap entry
    // for the cell; `findPath` skips the outdated one.
    const double rank = (1 - _weight) * cost + _weight * estimate;
    node = {.search = _search, .closed = false, .from = from, .cost = cost, .rank = rank};
    _open.push_back({rank, cell});
    std::push_heap(_open.begin(), _open.end(), [](const Open& a, const Open& b) { return a.rank > b.rank; });
}

void Pathfinder::readPath(int lastCell, std::vector<Cell>& path) const {
    // The start was opened with a `from` of -1, which ends the walk.
    for (int cell = lastCell; cell >= 0; cell = _nodes[static_cast<std::size_t>(cell)].from)
        path.push_back(_geometry.getCellFromObjectMapIndex(cell));
    std::reverse(path.begin(), path.end());
}

}  // namespace quarlo
