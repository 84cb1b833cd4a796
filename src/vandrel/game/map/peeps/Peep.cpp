#include "vandrel/game/map/peeps/Peep.h"

#include "pelk/base/findValue.h"
#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "quarlo/shaders/HSVShader.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/FunMap.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/structures/Structure.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger peepLog("vandrel.game.map.peeps.Peep");

constexpr double size = 2;
constexpr std::size_t longestUsualPath = 64;
/// Its drawing priority until it takes that of its first cell.
constexpr double firstPriority = 10000;

quarlo::AnimationPart makePart(std::string name, const HsvShift& tint) {
    const auto& shown = tables().residents.partMap;
    if (const auto other = shown.find(name); other != shown.end()) name = other->second;
    return {.name = std::move(name),
            .color = quarlo::HSVShader::convertColor(tint.hue, tint.saturation, tint.value, tint.alpha),
            .recolor = quarlo::Recolor::hsv};
}

/// The colour that the avatar designer gave the item. Its number counts from 1.
HsvShift tintOf(const std::string& item, std::optional<int> color) {
    const auto* swatches = pelk::findIn(tables().designer.itemColors, item);
    if (!swatches || !color || *color < 1 || *color > static_cast<int>(swatches->size())) return {};
    HsvShift tint = (*swatches)[static_cast<std::size_t>(*color - 1)].tint;
    if (const HsvShift* offset = pelk::findIn(tables().residents.partColorOffset, item)) {
        tint.hue += offset->hue;
        tint.saturation *= 1 + offset->saturation;
        tint.value *= 1 + offset->value;
    }
    return tint;
}

PeepLook withoutHat(PeepLook look) {
    const auto& order = tables().residents.partOrder;
    const auto hat = std::ranges::find(order, "accessories") - order.begin();
    if (hat < std::ssize(look)) look.erase(look.begin() + hat);
    return look;
}

}  // namespace

PeepLook getParts(const AvatarConfig& avatar) {
    PeepLook look;
    for (const std::string& part : tables().residents.partOrder) {
        const std::string* legacy = pelk::findIn(tables().residents.legacyPartNameMap, part);
        const std::string& name = legacy ? *legacy : part;
        if (const std::string* item = pelk::findIn(avatar.parts, name)) {
            const int* color = pelk::findIn(avatar.colors, name);
            look.push_back(makePart(*item, tintOf(*item, color ? std::optional(*color) : std::nullopt)));
        } else {
            const auto& defaults = tables().player.defaultPeepConfig;
            const std::string* usual = pelk::findIn(defaults, name);
            if (!usual) usual = pelk::findIn(defaults, part);
            if (usual) look.push_back(makePart(*usual, {}));
        }
    }
    return look;
}

PeepLook randomPeepLook() {
    const ResidentTables& residents = tables().residents;
    PeepLook look;
    for (const std::string& part : residents.partOrder) {
        const auto choices = residents.parts.find(part);
        if (choices == residents.parts.end() || choices->second.empty()) continue;
        const std::string& name = quarlo::randomSource().pickRandom(choices->second);
        const auto* colors = pelk::findIn(residents.colors, part);
        look.push_back(makePart(
            name, colors && !colors->empty() ? quarlo::randomSource().pickRandom(*colors) : HsvShift{}));
    }
    return look;
}

VisitedBuilding::VisitedBuilding(const Structure& building)
    : anchor(building.getCellPos()), entrances(&building.getEntrances()) {}

Peep::Peep(StructureMap& map, Kind kind, PeepLook look)
    : MapUnit(map),
      _look(kind == Kind::friendly ? std::move(look) : withoutHat(std::move(look))),
      _kind(kind),
      _speed(tables().residents.speed * quarlo::randomSource().randomFloat(0.9, 1.1)) {
    loadConfig("peep", tables().residents.look);
    getProp().setScl(size);
    setPriority(firstPriority);
    _path.reserve(longestUsualPath);
}

std::vector<quarlo::AnimationPart> Peep::partsOf(const std::string& layerId) const {
    return layerId == BODY_SLOT ? _look : MapUnit::partsOf(layerId);
}

void Peep::appearAt(pelk::Vec2 place) {
    getProp().setLoc(place);
    _alpha = 0;
    _fading.stop();
    getProp().setColor(1, 1, 1, 0);
}

void Peep::setTargetCell(quarlo::Cell target) {
    _goal.reset();
    findPath(target);
}

void Peep::setTargetCell(const VisitedBuilding& building, const Entrance& entrance) {
    _goal = building;
    _door = entrance;
    findPath(building.outsideOf(entrance));
}

void Peep::findPath(quarlo::Cell target) {
    if (!getMap().canWalkOn(target)) return _goal.reset();
    quarlo::Pathfinder& ways =
        _kind == Kind::friendly ? getMap().getFriendPeepPathfinder() : getMap().getPeepPathfinder();
    const std::optional<quarlo::Cell> start =
        _lastVisited ? leaveBuilding() : getMap().getGeometry().getCellPosFromWorld(getProp().getLoc());
    if (!start) return _goal.reset();
    ways.findPath(*start, target, _path);
    if (_path.empty()) return _goal.reset();
    std::reverse(_path.begin(), _path.end());
    if (_special.empty()) fadeTo(1, getMovementSpeed(getMap().getGeometry().getCellSize().width / 4));
}

std::optional<quarlo::Cell> Peep::leaveBuilding() {
    if (_lastVisited->entrances->empty()) {
        peepLog.warn("Building has no entrances!");
        peepLog.warn("Building has no unblocked entrance!");
        return std::nullopt;
    }
    const Entrance* door = nullptr;
    int free = 0;
    for (const Entrance& other : *_lastVisited->entrances) {
        if (!getMap().canWalkOn(_lastVisited->outsideOf(other))) continue;
        if (quarlo::randomSource().whole(0, free++) == 0) door = &other;
    }
    if (!door) door = &quarlo::randomSource().pickRandom(*_lastVisited->entrances);
    const quarlo::Cell outside = _lastVisited->outsideOf(*door);
    const pelk::Vec2 offset = doorOffset(*door);
    appearAt(getMap().getGeometry().getWorldPosFromCell(_lastVisited->anchor + door->cell) + offset);
    glideTo(getMap().getGeometry().getWorldPosFromCell(outside) + offset);
    return outside;
}

pelk::Vec2 Peep::doorOffset(const Entrance& entrance) const {
    const pelk::Size cell = getMap().getGeometry().getCellSize();
    return {cell.width / 2 * (entrance.offset.x + entrance.offset.y),
            cell.height / 2 * (entrance.offset.y - entrance.offset.x)};
}

void Peep::update(double seconds) {
    if (_isHeld) {
        // whoever holds it lets it go on
    } else if (_walking.isBusy()) {
        getProp().setLoc(_walking.update(seconds));
    } else if (!_path.empty()) {
        takeNextStep();
    } else if (_goal) {
        enterBuilding();
    }
    if (_fading.isBusy()) {
        _alpha = _fading.update(seconds);
        getProp().setColor(1, 1, 1, static_cast<float>(_alpha));
    }
    MapUnit::update(seconds);
    if (isInView()) updateZOrder();
}

double Peep::secondsTo(pelk::Vec2 place) const {
    const pelk::Vec2 from = getProp().getLoc();
    return getMovementSpeed(std::hypot(place.x - from.x, place.y - from.y));
}

void Peep::takeNextStep() {
    const quarlo::Cell next = _path.back();
    _path.pop_back();
    // Where there is no fun nobody is seen.
    const bool leavesFun =
        _special.empty() && !hasLimitedWalkSpace() && !getMapController().getFunMap().hasFun(next);
    pelk::Vec2 place = getMap().getGeometry().getWorldPosFromCell(next);
    if (_path.empty() && _goal) place = place + doorOffset(_door);
    glideTo(place);
    if (!leavesFun) return;
    fadeTo(0, _walking.getSeconds());
    _path.clear();
    _goal.reset();
}

void Peep::enterBuilding() {
    const pelk::Vec2 out = getMap().getGeometry().getOffsetFromCell(_door.dir);
    glideTo(getProp().getLoc() - out);
    if (_special.empty()) fadeTo(0, _walking.getSeconds());
    _lastVisited = std::exchange(_goal, std::nullopt);
}

void Peep::glideTo(pelk::Vec2 place) {
    const pelk::Vec2 from = getProp().getLoc();
    _walking.start(from, place, secondsTo(place));
    showDirection(from, place);
}

void Peep::stroll(pelk::Vec2 place, pelk::Vec2 lookFrom, pelk::Vec2 lookTo) {
    _walking.start(getProp().getLoc(), place, secondsTo(place));
    showDirection(lookFrom, lookTo);
}

void Peep::showDirection(pelk::Vec2 from, pelk::Vec2 to) {
    recalculateDirectionAngle(from, to);
    refreshAnimation(BODY_SLOT, "walk");
}

void Peep::fadeTo(double alpha, double seconds) { _fading.start(_alpha, alpha, seconds); }

}  // namespace vandrel
