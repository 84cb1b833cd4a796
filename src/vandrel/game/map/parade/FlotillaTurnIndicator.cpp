#include "vandrel/game/map/parade/FlotillaTurnIndicator.h"

#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/streetPosition.h"

#include <vector>

namespace vandrel {

FlotillaTurnIndicator::FlotillaTurnIndicator(Flotilla& flotilla)
    : _flotilla(flotilla), _arrows(flotilla.getMap()) {}

template <class Fits>
std::optional<quarlo::Cell> FlotillaTurnIndicator::findAhead(Fits fits) const {
    const quarlo::Cell step = dirVector(_flotilla.getDirection());
    for (quarlo::Cell place = _flotilla.getPosition(); _flotilla.isPosValid(place); place = place + step) {
        if (fits(place)) return place;
    }
    return std::nullopt;
}

quarlo::Cell FlotillaTurnIndicator::findEndOfRoad() const {
    const quarlo::Cell step = dirVector(_flotilla.getDirection());
    quarlo::Cell place = _flotilla.getPosition();
    while (_flotilla.isPosValid(place + step)) place = place + step;
    return place;
}

bool FlotillaTurnIndicator::isDeadEnd(quarlo::Cell place, int leaving) const {
    // Streets that only end are a tree: nowhere in it do two ways meet.
    const quarlo::MapGeometry& cells = _flotilla.getMap().getGeometry();
    std::vector<bool> isReached(static_cast<std::size_t>(cells.cellCount()));
    const auto reach = [&](quarlo::Cell cell) {
        const auto index = static_cast<std::size_t>(*cells.indexOf(cell));
        const bool isFirst = !isReached[index];
        isReached[index] = true;
        return isFirst;
    };
    struct Way {
        quarlo::Cell to;
        int direction;
    };
    std::vector<Way> ways;
    const auto follow = [&](quarlo::Cell from, int direction) {
        const quarlo::Cell next = from + dirVector(direction);
        if (_flotilla.isPosValid(next)) ways.push_back({next, direction});
    };
    reach(place);
    follow(place, leaving);
    while (!ways.empty()) {
        const Way way = ways.back();
        ways.pop_back();
        if (!reach(way.to)) return false;
        for (const int turn : {-1, 0, 1}) follow(way.to, wrapDir(way.direction + turn));
    }
    return true;
}

int FlotillaTurnIndicator::chooseWay(quarlo::Cell place, int ahead) const {
    const int direction = _flotilla.getDirection();
    if (!parade().isFencedIn() || _kept == direction || !isDeadEnd(place, ahead)) return ahead;
    for (const int way : {wrapDir(direction - 1), wrapDir(direction + 1)}) {
        if (!isDeadEnd(place, way)) return way;
    }
    return ahead;
}

void FlotillaTurnIndicator::update() {
    clear();
    const int direction = _flotilla.getDirection(), wish = _flotilla.getNextDirection();
    const auto leads = [this](quarlo::Cell place, int way) {
        return _flotilla.isStreet(place + dirVector(way));
    };
    if (wish != direction) {
        if (const auto corner = findAhead([&](quarlo::Cell place) { return leads(place, wish); })) {
            return mark(*corner, direction, wish);
        }
        // No street goes there: at its end the road decides.
        const quarlo::Cell end = findEndOfRoad();
        const int other = wrapDir(wish + 2);
        if (!leads(end, direction) && leads(end, other)) mark(end, direction, other);
        return;
    }
    const int left = wrapDir(direction - 1), right = wrapDir(direction + 1);
    const auto crossing = findAhead([&](quarlo::Cell place) {
        return (leads(place, left) || leads(place, right)) && leads(place, direction);
    });
    const auto markWay = [&](quarlo::Cell place, int ahead) {
        const int way = chooseWay(place, ahead);
        if (way != ahead) _flotilla.turnByItself(way);
        mark(place, direction, way);
        if (way == direction) _junction = place + dirVector(direction);
    };
    if (crossing) return markWay(*crossing, direction);
    const quarlo::Cell end = findEndOfRoad();
    if (leads(end, direction)) return;  // roadworks end the run there
    if (leads(end, left)) {
        markWay(end, left);
    } else if (leads(end, right)) {
        markWay(end, right);
    }
}

void FlotillaTurnIndicator::reached(quarlo::Cell position) {
    if (_junction != position) return;
    _junction.reset();
    _kept.reset();
    update();
}

void FlotillaTurnIndicator::clear() {
    if (_corner) visibilityHandler().concealObjectAt(_corner->getPos(), _corner);
    _corner.reset();
    _arrows.clear();
}

void FlotillaTurnIndicator::mark(quarlo::Cell corner, int direction, int leaving) {
    const int back = wrapDir(direction + 2);
    // They play one after the other along the way.
    placeArrow(corner + dirVector(back), back, direction, 0.4);
    _corner = placeArrow(corner, back, leaving, 0.2);
    if (_corner) visibilityHandler().revealObjectAt(corner, _corner);
    placeArrow(corner + dirVector(leaving), wrapDir(leaving + 2), leaving, 0);
    if (!isDeadEnd(corner, leaving)) return;
    for (const RouteArrows::Arrow& arrow : _arrows.getShown()) arrow->warn();
}

RouteArrows::Arrow FlotillaTurnIndicator::placeArrow(quarlo::Cell cell, int from, int to, double startTime) {
    RouteArrows::Arrow arrow = _arrows.place(cell, from, to);
    if (arrow) {
        for (quarlo::SkeletonObject* skeleton : arrow->getSkeletons()) skeleton->setStartTime(startTime);
    }
    return arrow;
}

}  // namespace vandrel
