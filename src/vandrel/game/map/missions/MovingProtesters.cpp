#include "vandrel/game/map/missions/MovingProtesters.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/base/Random.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/streetPosition.h"

#include <algorithm>
#include <array>

namespace vandrel {
namespace {

/// A slow frame must not let them jump.
constexpr double longestFrame = 0.1;

}  // namespace

MovingProtesters::MovingProtesters(StructureMap& map) : MapUnit(map), _sinceStep(getStepDuration()) {
    loadConfig("MovingProtesters", tables().movingProtesters.look);
}

double MovingProtesters::getStepDuration() const {
    return 1 / std::max(tables().movingProtesters.speed, 0.01);
}

void MovingProtesters::spawn(quarlo::Cell cell) {
    _alive = true;
    _cell = cell;
    _direction = quarlo::randomSource().whole(1, 4);
    getProp().setLoc(getMap().getGeometry().getWorldPosFromCell(cell));
    updateZOrder();  // the next update comes only with the run
}

void MovingProtesters::update(double seconds) {
    if (_alive) {
        _sinceStep += std::min(seconds, longestFrame);
        if (_sinceStep >= getStepDuration()) {
            _sinceStep -= getStepDuration();
            step();
        }
    }
    MapUnit::update(seconds);
    if (isInView()) updateZOrder();
}

bool MovingProtesters::canGo(int direction) const {
    const auto cells = blockOf(_cell + getDirVector(direction));
    return std::all_of(cells.begin(), cells.end(), [this](quarlo::Cell cell) {
        if (getBookMissionController().checkForParadeBlocks(cell)) return false;
        switch (getMap().getObjectGridValue(cell).value_or(StructureMap::TILE::Blocked)) {
            case StructureMap::TILE::Street:
            case StructureMap::TILE::ZebraStrip:
            case StructureMap::TILE::OpenStreet:
            case StructureMap::TILE::StreetBlocked:
                return true;
            case StructureMap::TILE::None:
                return std::dynamic_pointer_cast<Protesters>(getMap().getObjectOnCell(cell)) != nullptr;
            default:
                return false;
        }
    });
}

void MovingProtesters::step() {
    std::array<int, 3> ways{};
    int open = 0;
    for (const int turn : {-1, 0, 1}) {
        if (const int way = wrapDir(_direction + turn); canGo(way))
            ways[static_cast<std::size_t>(open++)] = way;
    }
    if (open > 0) {
        _direction = ways[static_cast<std::size_t>(quarlo::randomSource().whole(0, open - 1))];
        _cell = _cell + getDirVector(_direction);
    } else {
        _direction = wrapDir(_direction + 2);
    }
    if (_lastDirection != _direction) {
        constexpr const char* animations[] = {"idle_315", "idle_225", "idle_135", "idle"};
        for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
            skeleton->switchAnimation(animations[_direction - 1], quarlo::Playing::inLoop);
        }
    }
    _lastDirection = _direction;
    _walking.stop();
    _walking = getProp().seekLoc(getMap().getGeometry().getWorldPosFromCell(_cell), getStepDuration(),
                                 pelk::ease::linear);
}

void MovingProtesters::setCollidable(bool collidable) {
    const float strength = collidable ? 1 : 0.5f;
    getProp().setColor(strength, strength, strength, strength);
    setSkin(collidable ? "protest" : "peace");
}

void MovingProtesters::collide() {
    _alive = false;
    quarlo::audioService().playSound("parade_hit_the_wall");
    const auto leave = [waiting = weak_from_this()] {
        const auto self = waiting.lock();
        if (!self) return;
        mapUnits().removeUnit(*self);
        self->destroy();
    };
    const auto skeletons = getRigSkeletons();
    if (skeletons.empty()) return leave();
    skeletons.front()->switchAnimation("death", quarlo::Playing::once, leave);
}

}  // namespace vandrel
