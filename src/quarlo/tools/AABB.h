#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/base/textOf.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace quarlo {

/// A box by its middle and half of its sides.
struct AABB {
    pelk::Vec2 center{}, halfDimension{};

    void update(pelk::Vec2 newCenter, pelk::Vec2 newHalf) { *this = {newCenter, newHalf}; }

    /// Whether the place lies in the box, with the lower edges, without the upper ones: of boxes side by side
    /// one has it.
    [[nodiscard]] bool contains(pelk::Vec2 place) const {
        const pelk::Vec2 low = center - halfDimension, high = center + halfDimension;
        return place.x >= low.x && place.y >= low.y && place.x < high.x && place.y < high.y;
    }
    template <class Object>
    [[nodiscard]] bool containsObject(const Object& object) const {
        const auto cell = object.getCellPos();
        return contains({static_cast<double>(cell.x), static_cast<double>(cell.y)});
    }

    /// Boxes that touch count.
    [[nodiscard]] bool intersectsAABB(const AABB& other) const {
        return distance(other).x <= reach(other).x && distance(other).y <= reach(other).y;
    }
    /// Boxes that only touch don't count.
    [[nodiscard]] bool intersectsAABBNoEdges(const AABB& other) const {
        return distance(other).x < reach(other).x && distance(other).y < reach(other).y;
    }
    [[nodiscard]] bool intersectsCircleNoEdges(pelk::Vec2 middle, double radius) const {
        const pelk::Vec2 low = center - halfDimension, high = center + halfDimension;
        const pelk::Vec2 nearest{std::clamp(middle.x, low.x, high.x), std::clamp(middle.y, low.y, high.y)};
        return std::hypot(middle.x - nearest.x, middle.y - nearest.y) < radius;
    }

    /// {1,2} [3,4]
    explicit operator std::string() const {
        return '{' + numberText(center.x) + ',' + numberText(center.y) + "} [" + numberText(halfDimension.x) +
               ',' + numberText(halfDimension.y) + ']';
    }

private:
    [[nodiscard]] pelk::Vec2 distance(const AABB& other) const {
        return {std::abs(center.x - other.center.x), std::abs(center.y - other.center.y)};
    }
    [[nodiscard]] pelk::Vec2 reach(const AABB& other) const { return halfDimension + other.halfDimension; }
};

}  // namespace quarlo
