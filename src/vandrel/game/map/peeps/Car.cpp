#include "vandrel/game/map/peeps/Car.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/peeps/CarController.h"
#include "vandrel/game/map/streetPosition.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger carLog(Car::kClassName);

constexpr const char *CAR_SLOT = "car", *WHEEL1_SLOT = "wheel_1", *WHEEL2_SLOT = "wheel_2";
/// A slow frame must not let them jump.
constexpr double longestFrame = 0.1;

// By direction, which counts from 1.

/// Which way it looks on the screen, in degrees.
constexpr double ANGLE_MAP[] = {315, 225, 135, 45};
/// Cars keep to the right half of the road. In half cells from their position: those that drive down the
/// screen take the upper corner of their block.
constexpr pelk::Vec2 DIRECTION_OFFSET[] = {{0, 0}, {0, 0}, {0, 2}, {0, 2}};
/// The turn that leads over to the other lane.
constexpr int BROKEN_CORNERS[] = {4, 3, 2, 1};

quarlo::DrawableDescription lookOf(const CarModel& model, const CarWheel& wheel1, const CarWheel& wheel2) {
    quarlo::DrawableDescription look = tables().cars.look;
    const auto fit = [&](const char* id, pelk::Size size, pelk::Vec2 offset, std::optional<pelk::Vec2> extra,
                         double priority) {
        for (quarlo::LayerDescription& layer : look.layers) {
            auto* figure = std::get_if<quarlo::FrameAnimationLayer>(&layer.kind);
            if (layer.id != id || !figure) continue;
            figure->size = size;
            figure->extraOffset = extra;
            layer.offset = offset;
            layer.priority = priority;
        }
    };
    fit(WHEEL1_SLOT, wheel1.size, model.wheel1.offset, model.wheel1.extraOffset, model.wheel1.priority);
    fit(WHEEL2_SLOT, wheel2.size, model.wheel2.offset, model.wheel2.extraOffset, model.wheel2.priority);
    fit(CAR_SLOT, model.size, model.offset, {}, 0);
    return look;
}

}  // namespace

Car::Car(StructureMap& map) : MapUnit(map), _sinceStep(getStepDuration()) {
    const CarTables& cars = tables().cars;
    const CarModel& model =
        *(cars.models.begin() + quarlo::randomSource().whole(0, static_cast<int>(cars.models.size()) - 1));
    const CarWheel* wheel1 = cars.wheels.find(quarlo::randomSource().pickRandom(model.wheels));
    const CarWheel* wheel2 =
        model.wheels2.empty() ? wheel1 : cars.wheels.find(quarlo::randomSource().pickRandom(model.wheels2));
    static const CarWheel none;
    if (!wheel1) wheel1 = &none;
    if (!wheel2) wheel2 = &none;

    _body = {.name = model.id};
    _wheel1 = {.name = wheel1->id};
    _wheel2 = {.name = wheel2->id};
    if (!cars.paints.empty()) {
        const CarPaint& paint = quarlo::randomSource().pickRandom(cars.paints);
        const bool lightness = paint.shader == "lightness";
        const auto& palettes = tables().misc.customizations.types;
        _body.recolor = lightness ? quarlo::Recolor::lightness : quarlo::Recolor::saturation;
        _body.palette = (lightness ? palettes.lightness : palettes.saturation).picture(paint.palette);
        for (quarlo::AnimationPart* wheel : {&_wheel1, &_wheel2}) {
            if (!wheel1->shader) continue;
            wheel->recolor = _body.recolor;
            wheel->palette = _body.palette;
        }
    }
    loadConfig("car", lookOf(model, *wheel1, *wheel2));
}

std::vector<quarlo::AnimationPart> Car::partsOf(const std::string& layerId) const {
    return {layerId == CAR_SLOT ? _body : layerId == WHEEL1_SLOT ? _wheel1 : _wheel2};
}

double Car::getStepDuration() const { return 1 / std::max(tables().cars.speed, 0.01); }

bool Car::spawn(quarlo::Cell cell, int direction) {
    _course = {.position = cell, .direction = direction};
    if (hitsCar()) return false;
    getCarController().enter(*this);
    getProp().setLoc(findGoal());
    getProp().setColor(0, 0, 0, 0);
    _sinceStep = getStepDuration();
    _driving.stop();
    _active = true;
    _alpha = 0;
    fadeTo(1);
    setVisible(true);
    return true;
}

void Car::destroy() {
    getCarController().leave(*this);
    MapUnit::destroy();
}

void Car::update(double seconds) {
    const double passed = std::min(seconds, longestFrame);
    _sinceStep += passed;
    if (_sinceStep >= getStepDuration()) {
        _sinceStep -= getStepDuration();
        if (_active) step();
    }
    if (_driving.isBusy()) getProp().setLoc(_driving.update(passed));
    if (_fading.isBusy()) {
        _alpha = _fading.update(passed);
        const auto alpha = static_cast<float>(_alpha);
        getProp().setColor(alpha, alpha, alpha, alpha);
        if (!_active && !_fading.isBusy()) return getCarController().destroyCar(*this);
    }
    MapUnit::update(seconds);
    if (!isInView()) return;
    updateZOrder();
    _directionAngle = ANGLE_MAP[shownDirection() - 1];
    for (const char* slot : {CAR_SLOT, WHEEL1_SLOT, WHEEL2_SLOT}) refreshAnimation(slot, "drive");
}

void Car::step() {
    if (_course.isTurning()) ++_course.turnStep;
    if (!_course.isTurning()) drive();
    _driving.start(getProp().getLoc(), findGoal(), getStepDuration());
}

pelk::Vec2 Car::findGoal() const {
    const quarlo::MapGeometry& geometry = getMap().getGeometry();
    const pelk::Size cell = geometry.getCellSize();
    const pelk::Vec2 halfCells = _course.waypoint().offset.value_or(DIRECTION_OFFSET[_course.direction - 1]);
    return geometry.getWorldPosFromCell(_course.position) +
           pelk::Vec2{halfCells.x * cell.width / 2, halfCells.y * cell.height / 2};
}

int Car::shownDirection() const {
    const int turned = _course.waypoint().direction;
    return turned > 0 ? turned : _course.direction;
}

void Car::drive() {
    if (!getCarController().leave(*this))
        carLog.warn("We are unsetting our location while we are not owner, not good!");
    if (_course.nextDirection) {
        _course.direction = *std::exchange(_course.nextDirection, std::nullopt);
        return advance();
    }
    if (const auto way = chooseWay()) {
        _course.direction = *way;
        return advance();
    }
    _course.begin(turnAround(_course.direction));
    _course.direction = wrapDir(_course.direction + 2);
    if (isDrivable(_course.position + getDirVector(_course.direction))) {
        advance();
    } else {
        fadeOut();
    }
}

void Car::advance() {
    _course.position = _course.position + getDirVector(_course.direction);
    if (leavesCity()) fadeOut();
    if (hitsCar()) {
        carLog.debug("hit a car!");
        fadeOut();
    }
    lookAhead();
    if (_active) getCarController().enter(*this);
}

void Car::lookAhead() {
    const auto next = chooseWay();
    if (!next) return;
    const bool changesLane = *next == BROKEN_CORNERS[_course.direction - 1];
    const bool turnsRight = *next == wrapDir(_course.direction + 1);
    if (changesLane && turnsRight) {
        // It cuts the corner of the crossing, over to the other lane.
        _course.direction = *next;
        _course.position = _course.position + getDirVector(*next) + getDirVector(*next);
        return;
    }
    if (changesLane) _course.begin(turnLeft(_course.direction));
    _course.nextDirection = next;
}

Car::Turn Car::turnAround(int direction) {
    switch (direction) {
        case 1:
            return {{{{{2, 2}}, 1}, {{{1, 3}}, 4}, {{}, 3}}};
        case 2:
            return {{{{{2, 0}}, 1}, {{{1, 1}}, 0}, {}}};
        case 3:
            return {{{{{-2, 0}}, 3}, {{{-1, -1}}, 2}, {{}, 1}}};
        default:
            return {{{{{-2, 2}}, 3}, {{{-1, 1}}, 0}, {}}};
    }
}

Car::Turn Car::turnLeft(int direction) {
    if (direction == 1) return {{{}, {{{1, 1}}, 0}, {{{0, 2}}, 4}}};
    return {{{{{0, 2}}, 0}, {{{-1, 1}}, 0}, {{{0, 0}}, 2}}};
}

std::optional<int> Car::chooseWay() const {
    std::optional<int> chosen;
    int seen = 0;
    for (const int turn : {-1, 0, 1}) {
        const int way = wrapDir(_course.direction + turn);
        if (isDrivable(_course.position + getDirVector(way)) && quarlo::randomSource().whole(0, seen++) == 0)
            chosen = way;
    }
    return chosen;
}

bool Car::isDrivable(quarlo::Cell position) const {
    const auto cells = blockOf(position);
    return std::all_of(cells.begin(), cells.end(), [this](quarlo::Cell cell) {
        switch (getMap().getObjectGridValue(cell).value_or(StructureMap::TILE::None)) {
            case StructureMap::TILE::Street:
            case StructureMap::TILE::OpenStreet:
            case StructureMap::TILE::ZebraStrip:
            case StructureMap::TILE::StreetBlocked:
                return true;
            default:
                return false;
        }
    });
}

bool Car::leavesCity() const {
    if (!getMapController().getFunMap().hasFun(_course.position)) return true;
    const auto cells = blockOf(_course.position);
    return std::any_of(cells.begin(), cells.end(), [this](quarlo::Cell cell) {
        return getMap().getObjectGridValue(cell) == StructureMap::TILE::StreetBlocked;
    });
}

bool Car::hitsCar() const {
    const Car* other = getCarController().getCarOnLocation(_course.position, _course.direction);
    if (!other) {
        const quarlo::Cell ahead = _course.position + getDirVector(_course.direction);
        other = getCarController().getCarOnLocation(ahead, _course.direction);
    }
    return other && other->isActive();
}

void Car::fadeTo(double alpha) { _fading.start(_alpha, alpha, getStepDuration()); }

void Car::fadeOut() {
    if (!std::exchange(_active, false)) return;
    getCarController().leave(*this);
    fadeTo(0);
}

}  // namespace vandrel
