#include "vandrel/game/map/parade/Section.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/missions/ReachedBySection.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constexpr pelk::Color invisible{0, 0, 0, 0};

}  // namespace

Section::Section(Flotilla& flotilla, const FloatRecord& record)
    : MapUnit(flotilla.getMap()),
      _flotilla(flotilla),
      _record(record),
      _funCircle(flotilla.getMap().getColoringLayer()),
      _particles(getLayer()) {
    loadConfig(record.id, record.look);
    getProp().setColor(invisible);
    _funCircle.setScale(record.funCircleScale);
    _funCircle.getProp().setTransformParent(&getProp());
    if (const auto* effect = findEffect("parade")) {
        _particles.loadConfig("paradeParticles", *effect);
        _particles.getProp().setTransformParent(&getProp());
    }
    stopParticles();
}

void Section::setPos(quarlo::Cell cell) {
    getProp().setLoc(getMap().getGeometry().getWorldPosFromCell(cell));
}

std::optional<quarlo::Cell> Section::findTarget() const {
    if (_first) return _leadPosition;
    return _previous ? _previous->getLastPos() : std::nullopt;
}

void Section::move() {
    const std::optional<quarlo::Cell> target = findTarget();
    if (!target) return;
    if (target == _position) startFinishing();

    if (!_position) {
        _moving = true;
        appear();
    }
    std::shift_right(_trail.begin(), _trail.end(), 1);
    _trail.front() = _position;
    _position = target;
    if (_moving) {
        const pelk::Vec2 place = getMap().getGeometry().getWorldPosFromCell(*target);
        turnTo(place);
        slideTo(place);
    }
    damageProtesters();
    giveFun();
    if (_first) {
        quarlo::events().fire(SectionMoved{shared_from_this(), *target, _flotilla.getNextDirection()});
    }
}

void Section::appear() {
    fadeTo({1, 1, 1, 1}, _flotilla.getStepDuration());
    startParticles();
}

void Section::disappear() {
    fadeTo(invisible, _flotilla.getStepDuration());
    stopParticles();
}

void Section::startFinishing() {
    _moving = false;
    if (_finished) return;
    _finished = true;
    disappear();
    const auto cause = _flotilla.getDeathCause();
    if (cause && std::ranges::count(Flotilla::EXPLOSIVE_DEATH, *cause) > 0)
        quarlo::audioService().playSound("parade_hit_the_wall");
}

void Section::fadeTo(pelk::Color color, double seconds) {
    _fading = getProp().seekColor(color, seconds, pelk::ease::linear);
}

void Section::startParticles() {
    for (const auto& layer : _particles.getLayers()) {
        if (quarlo::Particle* particle = layer->particle()) particle->start();
    }
}

void Section::stopParticles() {
    for (const auto& layer : _particles.getLayers()) {
        if (quarlo::Particle* particle = layer->particle()) particle->stopEmitting();
    }
}

void Section::turnTo(pelk::Vec2 place) {
    const pelk::Vec2 way = place - getProp().getLoc();
    if (way.x == 0 || way.y == 0) return;
    const std::pair heading(way.x > 0, way.y > 0);
    if (_heading == heading) return;
    const bool climbs = heading.second;
    if (!_heading || _heading->second != climbs) {
        const std::string animation =
            "level_" + std::to_string(_record.level) + (climbs ? "_idle_45" : "_idle_135");
        for (quarlo::SkeletonObject* skeleton : getRigSkeletons())
            skeleton->switchAnimation(animation, quarlo::Playing::inLoop);
    }
    _heading = heading;
    setFlip(heading.first, false);
}

void Section::slideTo(pelk::Vec2 place) {
    _sliding.start(getProp().getLoc(), place, _flotilla.getGlideDuration());
}

void Section::update(double seconds) {
    if (_sliding.isBusy()) getProp().setLoc(_sliding.update(seconds));
    MapUnit::update(seconds);
    if (!isInView()) return;
    updateZOrder();
    _particles.update(seconds);
    _particles.setPriority(getPriority() + 100);
}

void Section::damageProtesters() {
    const auto group = std::dynamic_pointer_cast<Protesters>(getMap().getObjectOnCell(*_position));
    // A float that stays on a group harms it with every second move only, since a group spans several cells.
    if (!group || group == _damaged.lock()) return _damaged.reset();
    _damaged = group;
    if (!group->damage(getDamage())) return;
    _flotilla.removeProtesters(*group);
    _flotilla.dispersedProtester();
}

void Section::giveFun() {
    const int reach = static_cast<int>(_record.funRadius) + tables().map.biggestStructureSize;
    const int length = getLength();
    const quarlo::Cell center{_position->x - length / 2, _position->y + length / 2};
    // Who hears of the fun may change the map, so the buildings are gathered first.
    _near.clear();
    getMap().visitCloseObjects(center, {reach, reach}, [&](const std::shared_ptr<quarlo::MapObject>& object) {
        auto building = std::dynamic_pointer_cast<Building>(object);
        if (!building) return;
        if (building->reaches(*_position, {length, length}, _record.funRadius))
            _near.push_back(std::move(building));
    });
    for (const auto& building : _near) giveFunTo(*building);
    _near.clear();
}

void Section::giveFunTo(Building& building) {
    if (building.isConstructing()) return;
    const auto self = shared_from_this();
    quarlo::events().fire(ReachedBySection{std::static_pointer_cast<Building>(building.shared_from_this()),
                                           self, _flotilla.getPath().size()});
    const quarlo::Cell cell = building.getCellPos();
    if (!_pleased.insert({cell.x, cell.y}).second) return;
    const double fun = hasTrigger(PermanentTriggers::USE_FLOTILLA_FUN)
                           ? _record.funAmount * _flotilla.getFunMultiplier()
                           : tables().misc.funFromSectionDuringFtue;
    building.addImprovedFun(fun, self);
    _flotilla.sectionSpreadFun(fun);
}

void Section::destroy() {
    _funCircle.destroy();
    _particles.destroy();
    MapUnit::destroy();
}

}  // namespace vandrel
