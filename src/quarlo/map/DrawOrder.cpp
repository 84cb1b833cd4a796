#include "quarlo/map/DrawOrder.h"

#include <algorithm>
#include <array>
#include <span>

namespace quarlo {
namespace {

/// Half the side of the box, in cells, in which pairs are looked for.
constexpr int proximityRange = 10;

// Seen on the screen: lower left, straight below, lower right; and the same above.
constexpr std::array<Cell, 3> inFront = {{{0, -1}, {1, -1}, {1, 0}}};
constexpr std::array<Cell, 3> inBack = {{{0, 1}, {-1, 1}, {-1, 0}}};

}  // namespace

bool isBehind(const DrawOrder::Object& a, const DrawOrder::Object& b) {
    const int hidden = b.verticalSize;
    return a.anchor.x >= b.anchor.x - (b.footprint.width - 1) - hidden &&
           a.anchor.x - (a.footprint.width - 1) <= b.anchor.x &&
           a.anchor.y <= b.anchor.y + (b.footprint.height - 1) + hidden &&
           a.anchor.y + (a.footprint.height - 1) >= b.anchor.y;
}

DrawOrder::DrawOrder(const MapGeometry& geometry)
    : _geometry(geometry), _ground(static_cast<std::size_t>(geometry.cellCount())) {
    // Memory that nobody writes to costs nothing; lists that grow copy all they hold.
    _nodes.reserve(_ground.size());
    _edges.reserve(_ground.size() * 4);
}

DrawOrder::Ground DrawOrder::groundOn(Cell cell) const {
    const auto index = _geometry.indexOf(cell);
    return index ? _ground[static_cast<std::size_t>(*index)] : Ground();
}

int DrawOrder::addObject(const Object& object) {
    const int node = nodeCount();
    _nodes.push_back({object, false});
    _nearby.insert(object.anchor, node);
    forEachCell(object.anchor, object.footprint, [&](Cell cell) {
        if (const auto index = _geometry.indexOf(cell))
            _ground[static_cast<std::size_t>(*index)].object = node;
    });
    return node;
}

int DrawOrder::addCell(Cell cell) {
    const int node = nodeCount();
    _nodes.push_back({Object{.anchor = cell}, true});
    if (const auto index = _geometry.indexOf(cell)) _ground[static_cast<std::size_t>(*index)].cell = node;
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
    // Whatever can hide it stands in front of its back edges.
    const Cell low{std::max(middle.x - proximityRange, object.anchor.x - object.footprint.width + 1),
                   middle.y - proximityRange};
    const Cell high{middle.x + proximityRange,
                    std::min(middle.y + proximityRange, object.anchor.y + object.footprint.height)};
    _nearby.visit(low, high, [&](int other) {
        const Object& second = _nodes[static_cast<std::size_t>(other)].object;
        // Two that hide each other: the one that was added first decides.
        if (other == node || !isBehind(object, second)) return;
        if (other > node || !isBehind(second, object)) before(node, other);
    });
}

void DrawOrder::addCellEdges(int node) {
    const Cell cell = _nodes[static_cast<std::size_t>(node)].object.anchor;
    const int covering = groundOn(cell).object;
    if (covering >= 0) {
        // Who walks along the front edges of a building is seen; who is further in is hidden by it.
        const Cell anchor = _nodes[static_cast<std::size_t>(covering)].object.anchor;
        if (cell.x == anchor.x || cell.y == anchor.y) {
            before(covering, node);
        } else {
            before(node, covering);
        }
    }
    bool isBeside = false;
    for (const Cell step : inFront) {
        const Ground next = groundOn(cell + step);
        // The one straight below comes after those beside it anyway.
        const bool isBelow = step == inFront[1];
        if (next.cell >= 0 && !(isBelow && isBeside)) before(node, next.cell);
        isBeside = isBeside || next.cell >= 0;
        // Also who passes a lamp or the post of a banner is hidden by the house in front of him.
        if (next.object >= 0 && next.object != covering) before(node, next.object);
    }
    if (covering >= 0) return;
    for (const Cell step : inBack) {
        if (const int object = groundOn(cell + step).object; object >= 0) before(object, node);
    }
}

/// For every node those at the other ends of its edges.
class DrawOrder::Links {
public:
    /// `from` and `to` choose the direction.
    Links(const DrawOrder& order, int Edge::*from, int Edge::*to)
        : _begin(order._nodes.size() + 1), _others(order._edges.size()) {
        for (const Edge& edge : order._edges) ++_begin[static_cast<std::size_t>(edge.*from) + 1];
        for (std::size_t i = 1; i < _begin.size(); ++i) _begin[i] += _begin[i - 1];
        std::vector<std::size_t> next = _begin;
        for (const Edge& edge : order._edges)
            _others[next[static_cast<std::size_t>(edge.*from)]++] = edge.*to;
    }

    [[nodiscard]] std::span<const int> of(int node) const {
        const auto place = static_cast<std::size_t>(node);
        return std::span(_others).subspan(_begin[place], _begin[place + 1] - _begin[place]);
    }

private:
    std::vector<std::size_t> _begin;
    std::vector<int> _others;
};

/// Rows from the back to the front.
int DrawOrder::depthOf(int node) const {
    const Cell anchor = _nodes[static_cast<std::size_t>(node)].object.anchor;
    return anchor.x - anchor.y;
}

/// Everything that is left waits for something else, and at the far end of that stands a ring whose members
/// wait for each other alone (the first component that Tarjan's algorithm finds). The one farthest back may
/// come first.
int DrawOrder::breakRing(int start, const Links& before, const std::vector<bool>& placed) const {
    struct Visit {
        int node;
        std::size_t next, lowest;
    };
    std::vector<std::size_t> number(_nodes.size(), 0);  // in the order of the visits, from 1
    std::vector<int> visited;
    std::vector<Visit> way;
    const auto enter = [&](int node) {
        visited.push_back(node);
        number[static_cast<std::size_t>(node)] = visited.size();
        way.push_back({node, 0, visited.size()});
    };
    enter(start);
    while (true) {
        Visit& visit = way.back();
        const std::span<const int> others = before.of(visit.node);
        if (visit.next < others.size()) {
            const int other = others[visit.next++];
            const std::size_t known = number[static_cast<std::size_t>(other)];
            if (placed[static_cast<std::size_t>(other)]) continue;
            if (known == 0) {
                enter(other);
            } else {
                visit.lowest = std::min(visit.lowest, known);
            }
        } else if (visit.lowest == number[static_cast<std::size_t>(visit.node)]) {
            const auto ring = visited.begin() + static_cast<std::ptrdiff_t>(visit.lowest) - 1;
            return *std::min_element(ring, visited.end(),
                                     [this](int a, int b) { return depthOf(a) < depthOf(b); });
        } else {
            const std::size_t lowest = visit.lowest;
            way.pop_back();
            way.back().lowest = std::min(way.back().lowest, lowest);
        }
    }
}

std::vector<int> DrawOrder::rowsFromTheBack() const {
    if (_nodes.empty()) return {};
    std::vector<int> depths(_nodes.size());
    for (std::size_t i = 0; i < depths.size(); ++i) depths[i] = depthOf(static_cast<int>(i));
    const auto [nearest, farthest] = std::ranges::minmax(depths);
    // Where each row begins.
    std::vector<std::size_t> next(static_cast<std::size_t>(farthest - nearest) + 2);
    for (const int depth : depths) ++next[static_cast<std::size_t>(depth - nearest) + 1];
    for (std::size_t row = 1; row < next.size(); ++row) next[row] += next[row - 1];
    std::vector<int> nodes(depths.size());
    for (std::size_t i = 0; i < depths.size(); ++i) {
        nodes[next[static_cast<std::size_t>(depths[i] - nearest)]++] = static_cast<int>(i);
    }
    return nodes;
}

std::vector<int> DrawOrder::sort() const {
    const std::size_t count = _nodes.size();
    const Links after(*this, &Edge::first, &Edge::second);
    std::optional<Links> before;  // only rings ask for them
    std::vector<int> waitsFor(count);
    for (const Edge& edge : _edges) ++waitsFor[static_cast<std::size_t>(edge.second)];

    // Whoever waits for nobody is placed, and then lets go of its followers.
    std::vector<int> order;
    order.reserve(count);
    std::vector<bool> placed(count, false);
    const auto place = [&](int node) {
        placed[static_cast<std::size_t>(node)] = true;
        order.push_back(node);
    };
    const std::vector<int> fromTheBack = rowsFromTheBack();
    for (const int node : fromTheBack) {
        if (waitsFor[static_cast<std::size_t>(node)] == 0) place(node);
    }
    auto rest = fromTheBack.begin();
    for (std::size_t next = 0; next < count; ++next) {
        if (next == order.size()) {
            while (placed[static_cast<std::size_t>(*rest)]) ++rest;
            if (!before) before.emplace(*this, &Edge::second, &Edge::first);
            place(breakRing(*rest, *before, placed));
        }
        for (const int follower : after.of(order[next])) {
            const auto waiting = static_cast<std::size_t>(follower);
            if (--waitsFor[waiting] == 0 && !placed[waiting]) place(follower);
        }
    }
    return order;
}

}  // namespace quarlo
