#pragma once

#include "quarlo/tools/AABB.h"

#include <array>
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

namespace quarlo {

/// Finds objects by where they stand, which `getCellPos` tells. Objects must be removed before they move.
template <class Object>
class QuadTree {
public:
    static constexpr std::size_t DEFAULT_NODE_SIZE = 5;
    using Objects = std::vector<std::shared_ptr<Object>>;

    explicit QuadTree(const AABB& boundary, std::size_t capacity = DEFAULT_NODE_SIZE)
        : _boundary(boundary), _nodeCapacity(capacity) {}

    [[nodiscard]] const AABB& getBoundary() const { return _boundary; }

    /// false when it stands outside.
    bool insert(const std::shared_ptr<Object>& object) {
        if (!_boundary.containsObject(*object)) return false;
        const bool isFull = _objects.size() >= _nodeCapacity;
        if (isFull && _parts[0] && insertIntoParts(object)) return true;
        if (isFull && !_parts[0]) subdivide();
        _objects.push_back(object);
        return true;
    }

    /// Adds what stands in the range to `found`.
    Objects& queryRange(const AABB& range, Objects& found) const {
        if (!_boundary.intersectsAABB(range)) return found;
        for (const auto& object : _objects) {
            if (range.containsObject(*object)) found.push_back(object);
        }
        for (const auto& part : _parts) {
            if (part) part->queryRange(range, found);
        }
        return found;
    }
    [[nodiscard]] Objects queryRange(const AABB& range) const {
        Objects found;
        return queryRange(range, found);
    }

    /// Whether it was there; where it stood twice, both go.
    bool remove(const std::shared_ptr<Object>& object) {
        if (!_boundary.containsObject(*object)) return false;
        if (std::erase(_objects, object) > 0) return true;
        for (const auto& part : _parts) {
            if (part && part->remove(object)) return true;
        }
        return false;
    }

    explicit operator std::string() const {
        return "QuadTree. Bounds: " + std::string(_boundary) +
               ", num objects: " + std::to_string(_objects.size());
    }

private:
    void subdivide() {
        const auto [middle, half] = _boundary;
        const pelk::Vec2 quarter = half * 0.5;
        const pelk::Vec2 places[] = {
            {-quarter.x, quarter.y}, quarter, {-quarter.x, -quarter.y}, {quarter.x, -quarter.y}};
        for (std::size_t i = 0; i < _parts.size(); ++i) {
            _parts[i] = std::make_unique<QuadTree>(AABB{middle + places[i], quarter}, _nodeCapacity);
        }
        // Parts that have become too small for a number take nothing: their objects stay here.
        std::erase_if(_objects, [this](const auto& object) { return insertIntoParts(object); });
    }

    bool insertIntoParts(const std::shared_ptr<Object>& object) {
        for (const auto& part : _parts) {
            if (part->insert(object)) return true;
        }
        return false;
    }

    AABB _boundary;
    std::size_t _nodeCapacity;
    Objects _objects;
    /// North-west, north-east, south-west, south-east; none until the node is full.
    std::array<std::unique_ptr<QuadTree>, 4> _parts;
};

}  // namespace quarlo
