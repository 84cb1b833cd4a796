#include "vandrel/game/map/peeps/Car.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/map/CarController.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/streetPosition.h"

#include <algorithm>

namespace vandrel {
namespace {

constinit const quarlo::Logger logger(Car::kClassName);

constexpr const char* layerIds[] = {"wheel_1", "wheel_2", "car"};
/// A slow frame must not let them jump.
constexpr double longestFrame = 0.1;

/// Which way it looks on the screen, in degrees.
constexpr double angleOf(int direction) {
    constexpr double angles[] = {315, 225, 135, 45};
    return angles[direction - 1];
}

/// Each keeps to the right half of the road: the upper corner of its block for those that come down the
/// screen.
constexpr pelk::Vec2 laneOf(int direction) { return direction <= 2 ? pelk::Vec2{0, 0} : pelk::Vec2{0, 2}; }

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
    fit("wheel_1", wheel1.size, model.wheel1.offset, model.wheel1.extraOffset, model.wheel1.priority);
    fit("wheel_2", wheel2.size, model.wheel2.offset, model.wheel2.extraOffset, model.wheel2.priority);
    fit("car", model.size, model.offset, {}, 0);
    return look;
}

}  // namespace

Car::Car(StructureMap& map, CarController& controller)
    : MapUnit(map), _controller(controller), _sinceStep(getStepDuration()) {
    const CarTables& cars = tables().cars;
    const CarModel& model =
        *(cars.models.begin() + quarlo::randomSource().whole(0, static_cast<int>(cars.models.size()) - 1));
    const CarWheel* wheel1 = cars.wheels.find(quarlo::randomSource().pick(model.wheels));
    const CarWheel* wheel2 =
        model.wheels2.empty() ? wheel1 : cars.wheels.find(quarlo::randomSource().pick(model.wheels2));
    static const CarWheel none;
    if (!wheel1) wheel1 = &none;
    if (!wheel2) wheel2 = &none;

    _body = {.name = model.id};
    _wheel1 = {.name = wheel1->id};
    _wheel2 = {.name = wheel2->id};
    if (!cars.paints.empty()) {
        const CarPaint& paint = quarlo::randomSource().pick(cars.paints);
        const bool lightness = paint.shader == "lightness";
        const auto& palettes = tables().misc.customizations.types;
        _body.recolor = lightness ? quarlo::AnimationPart::Recolor::lightness
                                  : quarlo::AnimationPart::Recolor::saturation;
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
    const quarlo::AnimationPart& shown = layerId == "car" ? _body : layerId == "wheel_1" ? _wheel1 : _wheel2;
    const CarWheel* rider = tables().cars.wheels.find(shown.name);
    if (!rider || rider->clothes.empty()) return {shown};
    quarlo::AnimationPart clothes = _body;
    clothes.name = rider->clothes;
    return {shown, clothes};
}

double Car::getStepDuration() const { return 1 / std::max(tables().cars.speed, 0.01); }

bool Car::spawn(quarlo::Cell cell, int direction) {
    _position = cell;
    _direction = _shownDirection = direction;
    if (isInTheWay()) return false;
    _controller.enter(*this);
    _goal = placeOf(laneOf(direction));
    getProp().setLoc(_goal);
    getProp().setColor(0, 0, 0, 0);
    _fading.start(0, 1, getStepDuration());
    return true;
}

void Car::destroy() {
    _controller.leave(*this);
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
        const auto alpha = static_cast<float>(_fading.update(passed));
        getProp().setColor(alpha, alpha, alpha, alpha);
    }
    MapUnit::update(seconds);
    if (!isInView()) return;
    updateZOrder();
    _directionAngle = angleOf(_shownDirection);
    for (const char* layer : layerIds) refreshAnimation(layer, "drive");
}

void Car::step() {
    if (!_turn.empty()) _turn.pop_back();
    if (_turn.empty()) drive();
    const Waypoint now = _turn.empty() ? Waypoint{} : _turn.back();
    _shownDirection = now.direction > 0 ? now.direction : _direction;
    _goal = placeOf(now.offset.value_or(laneOf(_direction)));
    _driving.start(getProp().getLoc(), _goal, getStepDuration());
}

pelk::Vec2 Car::placeOf(pelk::Vec2 halfCells) const {
    const quarlo::MapGeometry& geometry = getMap().getGeometry();
    const pelk::Size cell = geometry.cellSize();
    return geometry.centerOf(_position) +
           pelk::Vec2{halfCells.x * cell.width / 2, halfCells.y * cell.height / 2};
}

void Car::drive() {
    _controller.leave(*this);
    if (_nextDirection) {
        _direction = *std::exchange(_nextDirection, std::nullopt);
        return advance();
    }
    if (const auto way = chooseWay()) {
        _direction = *way;
        return advance();
    }
    begin(turnAround(_direction));
    _direction = wrapDir(_direction + 2);
    if (isDrivable(_position + dirVector(_direction))) {
        advance();
    } else {
        fadeOut();
    }
}

void Car::advance() {
    _position = _position + dirVector(_direction);
    if (leavesCity()) fadeOut();
    if (isInTheWay()) {
        logger.debug("hit a car!");
        fadeOut();
    }
    lookAhead();
    if (_active) _controller.enter(*this);
}

void Car::lookAhead() {
    const auto next = chooseWay();
    if (!next) return;
    const bool turnsRight = *next == wrapDir(_direction + 1), turnsLeft = *next == wrapDir(_direction - 1);
    if (turnsRight && _direction % 2 == 0) {
        // Over to the other lane: the corner of the crossing is cut.
        _direction = *next;
        _position = _position + dirVector(_direction) + dirVector(_direction);
        return;
    }
    if (turnsLeft && _direction % 2 == 1) begin(turnLeft(_direction));
    _nextDirection = next;
}

void Car::begin(const Turn& turn) { _turn.assign(turn.rbegin(), turn.rend()); }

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
        const int way = wrapDir(_direction + turn);
        if (isDrivable(_position + dirVector(way)) && quarlo::randomSource().whole(0, seen++) == 0)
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

bool Car::isInTheWay() const {
    return _controller.getCarOnLocation(_position, _direction) ||
           _controller.getCarOnLocation(_position + dirVector(_direction), _direction);
}

bool Car::leavesCity() const {
    if (!mapController().getFunMap().hasFun(_position)) return true;
    const auto cells = blockOf(_position);
    return std::any_of(cells.begin(), cells.end(), [this](quarlo::Cell cell) {
        return getMap().getObjectGridValue(cell) == StructureMap::TILE::StreetBlocked;
    });
}

void Car::fadeOut() {
    if (!std::exchange(_active, false)) return;
    _controller.leave(*this);
    _fading.start(1, 0, getStepDuration());
}

}  // namespace vandrel
