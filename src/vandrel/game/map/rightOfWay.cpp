#include "vandrel/game/map/rightOfWay.h"

#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnit.h"

#include <algorithm>
#include <cmath>

namespace vandrel {
namespace {

bool isInside(pelk::Vec2 place, pelk::Vec2 half) {
    return std::abs(place.x) < half.x && std::abs(place.y) < half.y;
}

/// Whether a straight way leads into the box around 0.
bool entersBox(pelk::Vec2 from, pelk::Vec2 to, pelk::Vec2 half) {
    double enter = 0, leave = 1;
    const auto clip = [&](double start, double way, double reach) {
        if (way == 0) return std::abs(start) < reach;
        const double a = (-reach - start) / way, b = (reach - start) / way;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
        return true;
    };
    return clip(from.x, to.x - from.x, half.x) && clip(from.y, to.y - from.y, half.y) && enter < leave;
}

}  // namespace

bool collide(const Way& way, const Way& taken) {
    // Seen from the second, the first goes straight until one of them has arrived, and then until the other
    // has.
    const auto apart = [&](double time) { return way.at(time) - taken.at(time); };
    const pelk::Vec2 half = way.half + taken.half;
    const pelk::Vec2 now = apart(0);
    if (isInside(now, half)) {
        const pelk::Vec2 step = way.to - way.from;
        return step.x * now.x + step.y * now.y <= 0;
    }
    const pelk::Vec2 firstArrives = apart(std::min(way.seconds, taken.seconds));
    return entersBox(now, firstArrives, half) ||
           entersBox(firstArrives, apart(std::max(way.seconds, taken.seconds)), half);
}

bool isWayFree(const MapUnit& unit, const Way& way) {
    const auto& others = mapController().getUnits();
    return std::none_of(others.begin(), others.end(), [&](const auto& other) {
        if (other.get() == &unit) return false;
        const std::optional<Way> taken = other->getWay();
        return taken && !(way.isOnFoot && taken->isOnFoot) && collide(way, *taken);
    });
}

}  // namespace vandrel
