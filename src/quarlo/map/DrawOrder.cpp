#include "quarlo/map/DrawOrder.h"

#include "quarlo/map/CellIndex.h"

#include <algorithm>
#include <array>

namespace quarlo {
namespace {

// Seen on the screen: lower left, straight below, lower right; and the same above.
constexpr std::array<Cell, 3> inFront = {{{0, -1}, {1, -1}, {1, 0}}};
constexpr std::array<Cell, 3> inBack = {{{0, 1}, {-1, 1}, {-1, 0}}};

// In place of a rank.
constexpr int unseen = -1, waiting = -2;

constexpr int nobody = -1;

/// Ranks one after the other, each after all who must be drawn before.
class Ranking {
public:
    Ranking(const MapGeometry& geometry, const std::vector<DrawOrder::Object>& objects,
            const std::vector<Cell>& cells);

    [[nodiscard]] DrawOrder finish();

private:
    struct Node {
        Cell cell;
        int object = nobody;  ///< else it is the cell
    };

    void rank(Node node);
    void askBefore(int object);
    void askBefore(Cell cell);
    void ask(Cell cell) {
        if (const int* rank = find(_order.cellRanks, cell); rank && *rank == unseen) _asked.push_back({cell});
    }
    void ask(int object) {
        if (_order.objectRanks[static_cast<std::size_t>(object)] == unseen) _asked.push_back({{}, object});
    }
    [[nodiscard]] bool isBeforeObject(Cell cell, int object) const;

    template <class Values>
    [[nodiscard]] auto find(Values& values, Cell cell) const -> decltype(values.data()) {
        const auto index = _geometry.getObjectMapIndexFromCell(cell);
        return index ? &values[static_cast<std::size_t>(*index)] : nullptr;
    }
    [[nodiscard]] int objectOn(Cell cell) const {
        const int* const object = find(_objectOn, cell);
        return object ? *object : nobody;
    }

    const MapGeometry& _geometry;
    const std::vector<DrawOrder::Object>& _objects;
    const std::vector<Cell>& _cells;
    std::vector<int> _objectOn;  // for every cell of the map
    CellIndex<int> _nearby;
    Footprint _largest;
    std::vector<Node> _asked;  // each by the one below it
    DrawOrder _order;
};

Ranking::Ranking(const MapGeometry& geometry, const std::vector<DrawOrder::Object>& objects,
                 const std::vector<Cell>& cells)
    : _geometry(geometry),
      _objects(objects),
      _cells(cells),
      _objectOn(static_cast<std::size_t>(geometry.cellCount()), nobody) {
    _order.objectRanks.assign(objects.size(), unseen);
    _order.cellRanks.resize(_objectOn.size());
    for (const Cell cell : cells) {
        if (int* const rank = find(_order.cellRanks, cell)) *rank = unseen;
    }
    for (int object = 0; const auto& [anchor, footprint, verticalSize] : objects) {
        _nearby.insert(anchor, object);
        _largest = {std::max(_largest.width, footprint.width), std::max(_largest.height, footprint.height)};
        forEachCell(anchor, footprint, [&](Cell cell) {
            if (int* const standing = find(_objectOn, cell)) *standing = object;
        });
        ++object;
    }
}

DrawOrder Ranking::finish() {
    for (const Cell cell : _cells) rank({cell});
    for (int object = 0; object < static_cast<int>(_objects.size()); ++object) rank({{}, object});
    return std::move(_order);
}

/// A walk without recursion, because whole rows of houses may wait for each other.
void Ranking::rank(Node first) {
    _asked.push_back(first);
    while (!_asked.empty()) {
        const Node node = _asked.back();
        const std::size_t height = _asked.size();
        int* const rank = node.object == nobody ? find(_order.cellRanks, node.cell)
                                                : &_order.objectRanks[static_cast<std::size_t>(node.object)];
        if (rank && *rank == unseen) {
            *rank = waiting;
            node.object == nobody ? askBefore(node.cell) : askBefore(node.object);
        }
        if (_asked.size() > height) continue;
        // Two may have asked for the same one.
        if (rank && *rank == waiting) *rank = ++_order.highestRank;
        _asked.pop_back();
    }
}

void Ranking::askBefore(int object) {
    const DrawOrder::Object& front = _objects[static_cast<std::size_t>(object)];
    const auto& [anchor, footprint, hidden] = front;
    const Cell low{anchor.x - footprint.width + 1 - hidden, anchor.y - _largest.height + 1};
    const Cell high{anchor.x + _largest.width, anchor.y + footprint.height + hidden};
    _nearby.visit(low, high, [&](int other) {
        const DrawOrder::Object& back = _objects[static_cast<std::size_t>(other)];
        // Two that hide each other: the one that was named first decides.
        if (isBehind(back, front) && (other < object || !isBehind(front, back))) ask(other);
    });
    // Also those on the ground right behind it.
    forEachCell(anchor, {footprint.width + 1, footprint.height + 1}, [&](Cell cell) {
        if (isBeforeObject(cell, object)) ask(cell);
    });
}

bool Ranking::isBeforeObject(Cell cell, int object) const {
    // Who walks along the front edges of a building is seen; who is further in is hidden by it.
    const Cell anchor = _objects[static_cast<std::size_t>(object)].anchor;
    if (objectOn(cell) == object) return cell.x != anchor.x && cell.y != anchor.y;
    // Also who passes a lamp or the post of a banner is hidden by the house in front of him.
    return std::ranges::any_of(inFront, [&](Cell step) { return objectOn(cell + step) == object; });
}

void Ranking::askBefore(Cell cell) {
    const int covering = objectOn(cell);
    if (covering != nobody && !isBeforeObject(cell, covering)) ask(covering);
    for (const Cell step : inBack) {
        ask(cell + step);
        const int object = covering == nobody ? objectOn(cell + step) : nobody;
        if (object != nobody) ask(object);
    }
}

}  // namespace

bool isBehind(const DrawOrder::Object& a, const DrawOrder::Object& b) {
    const int hidden = b.verticalSize;
    return a.anchor.x >= b.anchor.x - (b.footprint.width - 1) - hidden &&
           a.anchor.x - (a.footprint.width - 1) <= b.anchor.x &&
           a.anchor.y <= b.anchor.y + (b.footprint.height - 1) + hidden &&
           a.anchor.y + (a.footprint.height - 1) >= b.anchor.y;
}

DrawOrder findDrawOrder(const MapGeometry& geometry, const std::vector<DrawOrder::Object>& objects,
                        const std::vector<Cell>& cells) {
    return Ranking(geometry, objects, cells).finish();
}

}  // namespace quarlo
