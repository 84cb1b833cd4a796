#include "vandrel/game/map/ParadeRoute.h"

#include "pelk/base/contains.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <iterator>

namespace vandrel {

using quarlo::Cell;

namespace {

constexpr quarlo::Footprint block{2, 2};

bool hasFun(Cell cell) { return getMapController().getFunMap().hasFun(cell); }

}  // namespace

ParadeRoute::ParadeRoute(const StructureMap& map, int flotillaLength)
    : _map(map), _streets(map), _flotillaLength(std::max(flotillaLength, 1)) {
    _streets.setFilterFunc([this](Cell cell) {
        return std::ranges::all_of(blockOf(cell), [this](Cell part) {
            const auto code = _map.getObjectGridValue(part);
            return code == StructureMap::TILE::Street || code == StructureMap::TILE::ZebraStrip;
        });
    });
    _streets.setNeighborType(quarlo::Pathfinder::NeighborTypes::direct);
    _streets.setWeight(0.8);
}

int ParadeRoute::getLimit() const {
    const ParadeSettings& settings = tables().parade;
    return static_cast<int>(settings.minimumRoads + std::floor(playerLevel() * settings.roadMultiplier));
}

bool ParadeRoute::isReady() const {
    return static_cast<double>(_path.size()) >= tables().parade.roadMinimumLimit;
}

void ParadeRoute::report() const { quarlo::events().fire(ParadeChanged{static_cast<int>(_path.size())}); }

void ParadeRoute::removePath() {
    while (!_path.empty()) {
        _path.pop_back();
        report();
    }
    // The empty way is reported once more for each of its two ends.
    report();
    report();
}

// What a step may do

bool ParadeRoute::isAllowed(Cell cell) const {
    if (!_filter) return true;
    if (_path.size() >= _filter->size()) return false;
    return _path.empty() ? cell == _filter->front() : pelk::contains(*_filter, cell);
}

template <class FromEnd>
bool ParadeRoute::leadsOn(FromEnd end, int near, Cell cell) const {
    if (!isAllowed(cell) || !_map.isDrivable(cell, block)) return false;
    if (_path.empty()) return true;
    const auto last = end + std::min<std::ptrdiff_t>(std::ssize(_path), near);
    return directionTo(cell, *end) && std::find(end, last, cell) == last;
}

bool ParadeRoute::canAppend(Cell cell) const { return leadsOn(_path.rbegin(), _flotillaLength + 1, cell); }
bool ParadeRoute::canPrepend(Cell cell) const {
    // Over the second cell the finger takes the way back.
    return hasFun(cell) && leadsOn(_path.begin(), std::max(_flotillaLength, 2), cell);
}

bool ParadeRoute::adjust(Cell cell) {
    if (_path.empty() && !hasFun(cell)) return false;
    const bool hasRoom = static_cast<int>(_path.size()) < getLimit();
    if (_held != End::start && canAppend(cell)) {
        if (!hasRoom) return false;
        _path.push_back(cell);
        _held = End::goal;
    } else if (_held != End::goal && canPrepend(cell)) {
        if (!hasRoom) return false;
        _path.insert(_path.begin(), cell);
        _held = End::start;
    } else if (_path.size() < 2 || !isAllowed(cell)) {
        return false;
    } else if (_finger == _path.back() && cell == _path.end()[-2]) {
        _path.pop_back();
        _held = End::goal;
    } else if (_finger == _path.front() && cell == _path[1] && !_filter && hasFun(cell)) {
        _path.erase(_path.begin());
        _held = _path.size() > 2 ? End::start : End::goal;
    } else {
        return false;
    }
    report();
    return true;
}

// The finger

std::vector<Cell> ParadeRoute::blocksAt(Cell cell) const {
    const auto leadsOn = [this](Cell anchor) {
        const std::array directions = {1, 2, 3, 4};
        return std::ranges::count_if(directions, [&](int way) {
                   return _map.isDrivable(anchor + getDirVector(way), block);
               }) > 1;
    };
    std::vector<Cell> blocks;
    for (const Cell toAnchor : {Cell{0, 0}, {1, -1}, {0, -1}, {1, 0}}) {
        const Cell anchor = cell + toAnchor;
        if (_map.isDrivable(anchor, block) && leadsOn(anchor)) blocks.push_back(anchor);
    }
    return blocks;
}

bool ParadeRoute::grab(Cell cell) {
    _finger.reset();
    const std::vector<Cell> touched = blocksAt(cell);
    if (touched.empty()) return false;
    if (_path.empty()) {
        _held = End::either;
        _finger = touched.front();
        adjust(*_finger);
        return true;
    }
    for (const End end : {End::start, End::goal}) {
        const Cell place = end == End::start ? _path.front() : _path.back();
        if (!pelk::contains(touched, place)) continue;
        _held = _path.size() == 1 ? End::either : end;
        _finger = place;
        return true;
    }
    return false;
}

bool ParadeRoute::walkTo(Cell place) {
    const Cell from = *_finger;
    const int steps = stepsBetween(from, place);
    for (int i = 1; i <= steps; ++i) {
        const double part = static_cast<double>(i) / steps;
        const Cell next = from + Cell{static_cast<int>(std::ceil(part * (place.x - from.x))),
                                      static_cast<int>(std::ceil(part * (place.y - from.y)))};
        if (!adjust(next)) return false;
        _finger = next;
    }
    return true;
}

void ParadeRoute::drag(Cell cell) {
    const std::vector<Cell> touched = blocksAt(cell);
    if (!_finger || touched.empty()) return;
    // Straight on where that is possible, or the way would turn off at each crossing that the finger passes
    // beside the middle.
    const auto ahead = std::ranges::find_if(
        touched, [this](Cell place) { return place.x == _finger->x || place.y == _finger->y; });
    const Cell next = ahead == touched.end() ? touched.front() : *ahead;
    if (next == _finger || walkTo(next)) return;
    // Fingers are faster than frames: the streets between two of their places belong to the way.
    std::vector<Cell> between;
    _streets.findPath(*_finger, next, between);
    for (const Cell step : between) {
        if (adjust(step)) _finger = step;
    }
}

}  // namespace vandrel
