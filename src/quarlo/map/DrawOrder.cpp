#include "quarlo/map/DrawOrder.h"

#include <array>
#include <queue>

namespace quarlo {
namespace {

/// Half the side of the box, in cells, in which pairs are looked for.
constexpr int proximityRange = 10;

// Seen on the screen: lower left, straight below, lower right; and the same above.
constexpr std::array<Cell, 3> inFront = {{{0, -1}, {1, -1}, {1, 0}}};
constexpr std::array<Cell, 3> inBack = {{{0, 1}, {-1, 1}, {-1, 0}}};

int nodeOn(const std::vector<int>& nodes, const std::optional<int>& index) {
    return index ? nodes[static_cast<std::size_t>(*index)] : -1;
}

}  // namespace

bool isBehind(const DrawOrder::Object& a, const DrawOrder::Object& b) {
    const int hidden = b.verticalSize;
    return a.anchor.x >= b.anchor.x - (b.footprint.width - 1) - hidden &&
           a.anchor.x - (a.footprint.width - 1) <= b.anchor.x &&
           a.anchor.y <= b.anchor.y + (b.footprint.height - 1) + hidden &&
           a.anchor.y + (a.footprint.height - 1) >= b.anchor.y;
}

DrawOrder::DrawOrder(const MapGeometry& geometry)
    : _geometry(geometry),
      _objectOn(static_cast<std::size_t>(geometry.cellCount()), -1),
      _cellNode(static_cast<std::size_t>(geometry.cellCount()), -1) {}

int DrawOrder::addObject(const Object& object) {
    const int node = nodeCount();
    _nodes.push_back({object, false});
    _nearby.insert(object.anchor, node);
    forEachCell(object.anchor, object.footprint, [&](Cell cell) {
        if (const auto index = _geometry.indexOf(cell)) _objectOn[static_cast<std::size_t>(*index)] = node;
    });
    return node;
}

int DrawOrder::addCell(Cell cell) {
    const int node = nodeCount();
    _nodes.push_back({Object{.anchor = cell}, true});
    if (const auto index = _geometry.indexOf(cell)) _cellNode[static_cast<std::size_t>(*index)] = node;
    return node;
}

void DrawOrder::addEdgesOf(int node) {
    if (_nodes[static_cast<std::size_t>(node)].isCell) {
        addCellEdges(node);
    } else {
        addObjectEdges(node);
    }
}

void DrawOrder::addObjectEdges(int node) {
    const Object& object = _nodes[static_cast<std::size_t>(node)].object;
    const Cell middle{object.anchor.x - object.footprint.width / 2,
                      object.anchor.y + object.footprint.height / 2};
    const Cell low{middle.x - proximityRange, middle.y - proximityRange};
    const Cell high{middle.x + proximityRange, middle.y + proximityRange};
    _nearby.visit(low, high, [&](int other) {
        const Object& second = _nodes[static_cast<std::size_t>(other)].object;
        // Two that hide each other: the one that was added first decides.
        if (other == node || !isBehind(object, second)) return;
        if (other > node || !isBehind(second, object)) before(node, other);
    });
}

void DrawOrder::addCellEdges(int node) {
    const Cell cell = _nodes[static_cast<std::size_t>(node)].object.anchor;
    const int covering = nodeOn(_objectOn, _geometry.indexOf(cell));
    if (covering >= 0) {
        // Who walks along the front edges of a building is seen; who is further in is hidden by it.
        const Cell anchor = _nodes[static_cast<std::size_t>(covering)].object.anchor;
        if (cell.x == anchor.x || cell.y == anchor.y) {
            before(covering, node);
        } else {
            before(node, covering);
        }
    }
    for (const Cell step : inFront) {
        const std::optional<int> index = _geometry.indexOf(cell + step);
        if (const int next = nodeOn(_cellNode, index); next >= 0) before(node, next);
        if (const int object = nodeOn(_objectOn, index); covering < 0 && object >= 0) before(node, object);
    }
    if (covering >= 0) return;
    for (const Cell step : inBack) {
        if (const int object = nodeOn(_objectOn, _geometry.indexOf(cell + step)); object >= 0)
            before(object, node);
    }
}

std::vector<int> DrawOrder::sort() const {
    const std::size_t count = _nodes.size();
    std::vector<int> waitsFor(count, 0);
    std::vector<std::size_t> begin(count + 1, 0);
    for (const auto& [first, second] : _edges) {
        ++begin[static_cast<std::size_t>(first) + 1];
        ++waitsFor[static_cast<std::size_t>(second)];
    }
    for (std::size_t i = 0; i < count; ++i) begin[i + 1] += begin[i];
    std::vector<int> followers(_edges.size());
    std::vector<std::size_t> next(begin.begin(), begin.end() - 1);
    for (const auto& [first, second] : _edges) followers[next[static_cast<std::size_t>(first)]++] = second;

    // Rows from the back to the front, for rings that no edge orders.
    const auto depth = [this](int node) {
        const Cell anchor = _nodes[static_cast<std::size_t>(node)].object.anchor;
        return anchor.x - anchor.y;
    };
    std::vector<int> fromTheBack(count);
    for (std::size_t i = 0; i < count; ++i) fromTheBack[i] = static_cast<int>(i);
    std::stable_sort(fromTheBack.begin(), fromTheBack.end(),
                     [&](int a, int b) { return depth(a) < depth(b); });

    std::vector<int> order;
    order.reserve(count);
    std::vector<bool> placed(count, false);
    std::queue<int> ready;
    const auto place = [&](int node) {
        placed[static_cast<std::size_t>(node)] = true;
        ready.push(node);
    };
    for (const int node : fromTheBack) {
        if (waitsFor[static_cast<std::size_t>(node)] == 0) place(node);
    }
    auto rest = fromTheBack.begin();
    while (order.size() < count) {
        if (ready.empty()) {
            while (placed[static_cast<std::size_t>(*rest)]) ++rest;
            place(*rest);
        }
        const int node = ready.front();
        ready.pop();
        order.push_back(node);
        for (std::size_t i = begin[static_cast<std::size_t>(node)];
             i < begin[static_cast<std::size_t>(node) + 1]; ++i) {
            const auto follower = static_cast<std::size_t>(followers[i]);
            if (--waitsFor[follower] == 0 && !placed[follower]) place(followers[i]);
        }
    }
    return order;
}

}  // namespace quarlo
