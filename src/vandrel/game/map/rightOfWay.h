#pragma once

#include "pelk/base/geometry.h"

#include <optional>

namespace vandrel {

class MapUnit;

/// The ground that somebody needs while he moves from one place to another. All in cells.
struct Way {
    pelk::Vec2 from, to;
    double seconds = 0;     ///< afterwards he stands still
    pelk::Vec2 half;        ///< of his length and width, along the two axes of the map
    bool isOnFoot = false;  ///< people make room for each other

    [[nodiscard]] pelk::Vec2 at(double time) const {
        return time < seconds ? from + (to - from) * (time / seconds) : to;
    }
};

/// Whether the first would run into the second. When they touch already, he may leave.
[[nodiscard]] bool collide(const Way& way, const Way& taken);

/// Whether nobody on the streets is in the way of this unit.
[[nodiscard]] bool isWayFree(const MapUnit& unit, const Way& way);

}  // namespace vandrel
