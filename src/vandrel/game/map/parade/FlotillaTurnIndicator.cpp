#include "vandrel/game/map/parade/FlotillaTurnIndicator.h"

#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/streetPosition.h"

namespace vandrel {

FlotillaTurnIndicator::FlotillaTurnIndicator(Flotilla& flotilla)
    : _flotilla(flotilla), _arrows(flotilla.getMap()) {}

template <class Fits>
std::optional<quarlo::Cell> FlotillaTurnIndicator::findAhead(Fits fits) const {
    const quarlo::Cell step = getDirVector(_flotilla.getDirection());
    for (quarlo::Cell place = _flotilla.getPosition(); _flotilla.isPosValid(place); place = place + step) {
        if (fits(place)) return place;
    }
    return std::nullopt;
}

quarlo::Cell FlotillaTurnIndicator::findEndOfRoad() const {
    const quarlo::Cell step = getDirVector(_flotilla.getDirection());
    quarlo::Cell place = _flotilla.getPosition();
    while (_flotilla.isPosValid(place + step)) place = place + step;
    return place;
}

void FlotillaTurnIndicator::update() {
    clear();
    const int direction = _flotilla.getDirection(), wish = _flotilla.getNextDirection();
    const auto leads = [this](quarlo::Cell place, int way) {
        return _flotilla.isPosValid(place + getDirVector(way));
    };
    if (wish != direction) {
        if (const auto corner = findAhead([&](quarlo::Cell place) { return leads(place, wish); })) {
            return mark(*corner, direction, wish);
        }
        // No street goes there: at its end the road decides.
        const quarlo::Cell end = findEndOfRoad();
        const int other = wrapDir(wish + 2);
        if (leads(end, other)) return mark(end, direction, other);
        // Closed on both sides: else a swipe would get no answer.
        if (const auto arrow = placeArrow(end, wrapDir(direction + 2), wish, 0)) arrow->refuse();
        return;
    }
    const int left = wrapDir(direction - 1), right = wrapDir(direction + 1);
    const auto crossing = findAhead([&](quarlo::Cell place) {
        return (leads(place, left) || leads(place, right)) && leads(place, direction);
    });
    if (crossing) {
        mark(*crossing, direction, direction);
        return _flotilla.setJunctionPos(*crossing + getDirVector(direction));
    }
    const quarlo::Cell end = findEndOfRoad();
    if (leads(end, left)) {
        mark(end, direction, left);
    } else if (leads(end, right)) {
        mark(end, direction, right);
    }
}

void FlotillaTurnIndicator::clear() {
    if (_corner) getVisibilityHandler().concealObjectAt(_corner->getPos(), _corner);
    _corner.reset();
    _arrows.clear();
}

void FlotillaTurnIndicator::mark(quarlo::Cell corner, int direction, int leaving) {
    const int back = wrapDir(direction + 2);
    // They play one after the other along the way.
    placeArrow(corner + getDirVector(back), back, direction, 0.4);
    _corner = placeArrow(corner, back, leaving, 0.2);
    if (_corner) getVisibilityHandler().revealObjectAt(corner, _corner);
    placeArrow(corner + getDirVector(leaving), wrapDir(leaving + 2), leaving, 0);
}

RouteArrows::Arrow FlotillaTurnIndicator::placeArrow(quarlo::Cell cell, int from, int to, double startTime) {
    RouteArrows::Arrow arrow = _arrows.place(cell, from, to);
    if (arrow) {
        for (quarlo::SkeletonObject* skeleton : arrow->getRigSkeletons()) skeleton->setStartTime(startTime);
    }
    return arrow;
}

}  // namespace vandrel
