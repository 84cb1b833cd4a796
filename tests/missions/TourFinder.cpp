#include "missions/TourFinder.h"

#include "quarlo/events/Event.h"
#include "quarlo/map/MapGeometry.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/Building.h"

#include <algorithm>
#include <bit>
#include <map>
#include <tuple>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;
using Run = TourFinder::Run;

constexpr std::size_t longestRun = 400;    // steps
constexpr std::size_t runsAtOnce = 120;    // that are followed from one step on
constexpr std::size_t stepsWithCare = 20;  // for which cells are avoided
constexpr int farAway = 1000;

quarlo::Footprint sizeOf(const BookMission::Block& block) {
    const MissionObjects& objects = tables().missionObjects;
    const auto& rotations = (block.color > 0 ? objects.colorBlock : objects.roadblock).variations.front();
    return rotations.at(static_cast<std::size_t>(block.rotation - 1)).size;
}

/// Through protesters who stand still a parade drives slowly.
bool isStreet(const StructureMap& map, Cell cell) {
    const auto code = map.getObjectGridValue(cell);
    return code == StructureMap::TILE::Street || code == StructureMap::TILE::ZebraStrip ||
           code == StructureMap::TILE::OpenStreet ||
           std::dynamic_pointer_cast<Protesters>(map.getObjectOnCell(cell));
}

unsigned bitOf(int color) { return 1u << static_cast<unsigned>(color); }

}  // namespace

TourFinder::TourFinder(const StructureMap& map, const BookMission& mission, int length, double reach)
    : _mission(mission), _length(static_cast<std::size_t>(length)) {
    findPlaces(map);
    layOut();
    findBuildings(map, reach);
    measureSteps();
}

void TourFinder::findPlaces(const StructureMap& map) {
    std::map<std::pair<int, int>, unsigned> barred;  // by the colours that open it
    for (const auto* blocks : {&_mission.roadblocks, &_mission.colorBlocks}) {
        for (const BookMission::Block& block : *blocks) {
            quarlo::forEachCell(block.cell, sizeOf(block),
                                [&](Cell cell) { barred[{cell.x, cell.y}] |= bitOf(block.color); });
        }
    }
    const quarlo::MapGeometry& geometry = map.getGeometry();
    for (int index = 0; index < geometry.cellCount(); ++index) {
        Place place{.cell = geometry.getCellFromObjectMapIndex(index)};
        bool isOpen = true;
        for (const Cell cell : blockOf(place.cell)) {
            isOpen = isOpen && isStreet(map, cell);
            const auto bar = barred.find({cell.x, cell.y});
            if (bar != barred.end()) place.gates |= bar->second;
        }
        if (isOpen && !(place.gates & bitOf(0))) _places.push_back(std::move(place));
    }
    std::sort(_places.begin(), _places.end(), [](const Place& a, const Place& b) {
        return std::tie(a.cell.x, a.cell.y) < std::tie(b.cell.x, b.cell.y);
    });
    for (Place& place : _places) {
        for (int direction = 1; direction <= 4; ++direction)
            place.next[static_cast<std::size_t>(direction - 1)] =
                placeOn(place.cell + getDirVector(direction));
    }
}

int TourFinder::placeOn(Cell cell) const {
    const auto place = std::lower_bound(_places.begin(), _places.end(), cell, [](const Place& a, Cell b) {
        return std::tie(a.cell.x, a.cell.y) < std::tie(b.x, b.y);
    });
    if (place == _places.end() || place->cell != cell) return -1;
    return static_cast<int>(place - _places.begin());
}

void TourFinder::layOut() {
    const auto withPlace = [this](Cell cell, auto act) {
        if (const int place = placeOn(cell); place >= 0) act(_places[static_cast<std::size_t>(place)]);
    };
    for (std::size_t i = 0; i < _mission.stars.size(); ++i)
        withPlace(_mission.stars[i], [i](Place& place) { place.stars |= std::uint64_t{1} << i; });
    for (std::size_t i = 0; i < _mission.wordLetters.size(); ++i)
        withPlace(_mission.wordLetters[i].cell, [i](Place& place) { place.letter = static_cast<int>(i); });
    for (const BookMission::ColorKey& key : _mission.colorKeys)
        withPlace(key.cell, [&](Place& place) { place.keys |= bitOf(key.color); });
}

void TourFinder::findBuildings(const StructureMap& map, double reach) {
    for (const Cell cell : _mission.markedBuildings) {
        const auto building = std::dynamic_pointer_cast<Building>(map.getObjectOnCell(cell));
        for (Place& place : _places)
            place.reached.push_back(building && building->reaches(place.cell, {2, 2}, reach));
    }
}

/// As if all gates were open.
void TourFinder::measureSteps() {
    const auto measure = [this](auto isGoal) {
        std::vector<int> steps(_places.size(), farAway), ring;
        for (std::size_t i = 0; i < _places.size(); ++i) {
            if (!isGoal(_places[i])) continue;
            steps[i] = 0;
            ring.push_back(static_cast<int>(i));
        }
        for (std::size_t i = 0; i < ring.size(); ++i) {
            for (const int next : at(ring[i]).next) {
                if (next < 0 || steps[static_cast<std::size_t>(next)] < farAway) continue;
                steps[static_cast<std::size_t>(next)] = steps[static_cast<std::size_t>(ring[i])] + 1;
                ring.push_back(next);
            }
        }
        for (std::size_t i = 0; i < _places.size(); ++i) _places[i].stepsToGoals.push_back(steps[i]);
    };
    for (const Cell star : _mission.stars) measure([&](const Place& place) { return place.cell == star; });
    for (const auto& letter : _mission.wordLetters)
        measure([&](const Place& place) { return place.cell == letter.cell; });
    for (std::size_t i = 0; i < _mission.markedBuildings.size(); ++i)
        measure([i](const Place& place) { return place.reached[i]; });
    for (const auto& key : _mission.colorKeys)
        measure([&](const Place& place) { return place.cell == key.cell; });
}

std::optional<Run> TourFinder::begin(Cell from, int direction) const {
    Run run{.place = placeOn(from), .direction = direction};
    if (run.place < 0) return std::nullopt;
    pickUp(run);
    return run;
}

int TourFinder::nextOf(const Run& run, int direction) const {
    const int next = at(run.place).next[static_cast<std::size_t>(wrapDir(direction) - 1)];
    return next >= 0 && !(at(next).gates & ~run.colors) ? next : -1;
}

std::vector<int> TourFinder::waysFrom(const Run& run) const {
    std::vector<int> ways;
    for (const int turn : {0, -1, 1}) {
        if (nextOf(run, run.direction + turn) >= 0) ways.push_back(wrapDir(run.direction + turn));
    }
    return ways;
}

bool TourFinder::step(Run& run, int direction) const {
    const int next = nextOf(run, direction);
    if (next < 0) return false;
    const auto tail = run.path.end() - static_cast<std::ptrdiff_t>(std::min(run.path.size(), _length + 1));
    if (std::find(tail, run.path.end(), next) != run.path.end()) return false;
    run.place = next;
    run.direction = wrapDir(direction);
    run.path.push_back(next);
    pickUp(run);
    return true;
}

void TourFinder::pickUp(Run& run) const {
    const Place& place = at(run.place);
    run.stars |= place.stars;
    run.colors |= place.keys;
    const auto next = static_cast<std::size_t>(run.visited);
    if (next < place.reached.size() && place.reached[next]) ++run.visited;

    if (place.letter < 0) {
        if (!place.stars && !place.keys) run.letter = -1;
        return;
    }
    if (std::exchange(run.letter, place.letter) == place.letter) return;
    const std::string& word = _mission.wordToCapture;
    if (run.captured >= static_cast<int>(word.size())) return;
    const std::string& letter = _mission.wordLetters[static_cast<std::size_t>(place.letter)].letter;
    const bool isNext = word.substr(static_cast<std::size_t>(run.captured), 1) == letter;
    run.captured = isNext ? run.captured + 1 : std::max(run.captured - 1, 0);
}

bool TourFinder::isDone(const Run& run) const {
    if (!_mission.wordToCapture.empty())
        return run.captured == static_cast<int>(_mission.wordToCapture.size());
    if (!_mission.stars.empty()) return std::popcount(run.stars) == static_cast<int>(_mission.stars.size());
    return !_mission.markedBuildings.empty() &&
           run.visited == static_cast<int>(_mission.markedBuildings.size());
}

std::optional<Run> TourFinder::toNearestGoal(const Run& from) const {
    std::set<std::pair<int, int>> seen;
    std::vector<Run> ring = {from};
    while (!ring.empty()) {
        for (const Run& run : std::exchange(ring, {})) {
            for (const int way : waysFrom(run)) {
                Run next = run;
                if (!step(next, way) || !seen.emplace(next.place, next.direction).second) continue;
                if (next.stars != from.stars || next.captured > from.captured || next.visited > from.visited)
                    return next;
                ring.push_back(std::move(next));
            }
        }
    }
    return std::nullopt;
}

TourFinder::Cells TourFinder::streetAround(Cell cell) const {
    Cells street;
    std::vector<int> open = {placeOn(cell)};
    while (!open.empty()) {
        const int place = open.back();
        open.pop_back();
        if (place < 0 || !street.emplace(at(place).cell.x, at(place).cell.y).second) continue;
        const auto& next = at(place).next;
        const bool isJunction = std::count(next.begin(), next.end(), -1) < 2;
        if (!isJunction || at(place).cell == cell) open.insert(open.end(), next.begin(), next.end());
    }
    return street;
}

double TourFinder::promiseOf(const Run& run) const {
    const std::vector<int>& steps = at(run.place).stepsToGoals;
    const std::size_t letters = _mission.stars.size();
    const std::size_t buildings = letters + _mission.wordLetters.size();
    const std::size_t keys = buildings + _mission.markedBuildings.size();

    int nearest = farAway;
    double done = 0;
    if (!_mission.wordToCapture.empty()) {
        done = 20.0 * run.captured;
        for (std::size_t i = 0; i < _mission.wordLetters.size(); ++i) {
            const std::string next = _mission.wordToCapture.substr(static_cast<std::size_t>(run.captured), 1);
            if (_mission.wordLetters[i].letter == next) nearest = std::min(nearest, steps[letters + i]);
        }
    } else if (!_mission.stars.empty()) {
        done = 5.0 * std::popcount(run.stars);
        for (std::size_t i = 0; i < _mission.stars.size(); ++i) {
            if (!(run.stars >> i & 1)) nearest = std::min(nearest, steps[i]);
        }
    } else if (static_cast<std::size_t>(run.visited) < _mission.markedBuildings.size()) {
        done = 20.0 * run.visited;
        nearest = steps[buildings + static_cast<std::size_t>(run.visited)];
    }
    for (std::size_t i = 0; i < _mission.colorKeys.size(); ++i) {
        if (run.colors & bitOf(_mission.colorKeys[i].color)) {
            done += 15;
        } else {
            nearest = std::min(nearest, steps[keys + i]);
        }
    }
    return done - 0.5 * nearest;
}

std::optional<Run> TourFinder::finish(const Run& from, const Cells& avoided) const {
    using What = std::tuple<int, int, std::uint64_t, unsigned, int, int, int>;
    std::set<What> seen;
    std::vector<std::vector<Run>> runsAfter(longestRun + 1);
    const std::size_t before = from.path.size();
    runsAfter[0].push_back(from);

    // From one turn to the next; those that took fewer steps come first.
    for (std::size_t steps = 0; steps < longestRun; ++steps) {
        const std::vector<Run> runs = std::exchange(runsAfter[steps], {});
        std::vector<std::pair<double, std::size_t>> order;
        for (std::size_t i = 0; i < runs.size(); ++i) {
            const Run& run = runs[i];
            if (isDone(run)) return run;
            const bool isNew = seen.emplace(run.place, run.direction, run.stars, run.colors, run.captured,
                                            run.letter, run.visited)
                                   .second;
            if (isNew) order.emplace_back(-promiseOf(run), i);
        }
        std::sort(order.begin(), order.end());
        if (order.size() > runsAtOnce) order.resize(runsAtOnce);
        for (const auto& [promise, i] : order) {
            for (const int way : waysFrom(runs[i])) {
                Run run = runs[i];
                bool isAlive = step(run, way);
                const auto isInDanger = [&] {
                    const Cell cell = at(run.place).cell;
                    return run.path.size() - before <= stepsWithCare && avoided.contains({cell.x, cell.y});
                };
                while (isAlive && !isInDanger() && !isDone(run)) {
                    const std::vector<int> ways = waysFrom(run);
                    if (ways.size() != 1) break;
                    isAlive = step(run, ways.front());
                }
                const std::size_t taken = run.path.size() - before;
                if (!isAlive || isInDanger() || taken > longestRun) continue;
                runsAfter[taken].push_back(std::move(run));
            }
        }
    }
    return std::nullopt;
}

}  // namespace vandrel
