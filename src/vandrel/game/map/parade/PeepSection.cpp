#include "vandrel/game/map/parade/PeepSection.h"

#include "pelk/time/easing.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/FriendBubble.h"
#include "vandrel/game/map/bubbles/MayorBubble.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/Persona.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constexpr double spread = 1.5;
constexpr double mayorsGrowth = 1.4;  // he is seen from afar
constexpr double aboveHouses = 100000;
constexpr double portraitHeight = 80;  // the glow lights it, too
constexpr double priorityAboveFloat = 1000;

constexpr double portraitSize = 0.5, portraitSink = -35;  // close above the head
constexpr pelk::Vec2 footOfStick{13, 42};                 // where portraits lean

/// In seconds after the light has come on: the people pop up in it, their faces rise, and then paper flies.
constexpr double popAfter = 0.12, popSeconds = 0.2, paperAfter = 0.45;
constexpr double leanSeconds = 0.3, leanDegrees = 13, leanCells = 0.3;
constexpr double farewellSeconds = 0.65;

double popAt(double seconds) {
    const double part = std::clamp((seconds - popAfter) / popSeconds, 0.0, 1.0);
    return std::max(pelk::ease::backOut(part, 0, 1, 1), 0.01);
}

/// Over quickly, and back softly. `part` of the time.
double leanAt(double part) { return 27.0 / 4 * part * (1 - part) * (1 - part); }

}  // namespace

void PeepSection::gather() {
    const auto limit = static_cast<std::size_t>(std::max(tables().misc.mayorFloatLimit - 1, 1.0));
    for (const auto& structure : city().getMapObjects()) {
        if (_walkers.size() == limit) return;
        const auto& friendId = structure->getFriend();
        const FriendRecord* record = friendId ? friendManager().getFriend(*friendId) : nullptr;
        if (record && !structure->isGrayBuilding()) addWalker(peepLookOf(record->avatar), friendId);
    }
    if (_walkers.size() < limit) addWalker(peepLookOf(persona().getAvatarConfig()), std::nullopt);
}

void PeepSection::addWalker(PeepLook look, const std::optional<std::string>& friendId) {
    const std::vector<pelk::Vec2>& places = tables().misc.distributionOffsets;
    const std::size_t index = _walkers.size();
    // The mayor walks in the middle.
    const pelk::Vec2 place = friendId && !places.empty()
                                 ? places[places.size() - 1 - index % places.size()] * spread
                                 : pelk::Vec2{};
    const auto peep = std::make_shared<Peep>(getMap(), Peep::Kind::friendly, std::move(look));
    peep->setWandering(false);
    peep->setPriorityOffset(priorityAboveFloat);
    peep->appearAt(getProp().getLoc() + place);
    peep->getProp().setColor(1, 1, 1, 1);

    std::shared_ptr<PortraitBubble> portrait;
    double size = peep->getProp().getScl().x;
    if (friendId) {
        portrait =
            std::make_shared<FriendParadeBubble>(getLayer(), peep, *friendId, std::nullopt, portraitSize);
    } else {
        portrait = std::make_shared<MayorParadeBubble>(getLayer(), peep, portraitSize);
        size *= mayorsGrowth;
        funCircle().getProp().setTransformParent(&peep->getProp());
        funCircle().getProp().setLoc({0, portraitHeight / mayorsGrowth});
        funCircle().getProp().setScl(funCircle().getProp().getScl() * (1 / mayorsGrowth));
    }
    portrait->getProp().setPiv(footOfStick);
    portrait->setOffset(footOfStick + pelk::Vec2{0, portraitSink});
    portrait->show();
    _walkers.push_back({peep, portrait, place, size});
}

void PeepSection::appear() {
    gather();
    _light.loadConfig(
        "light",
        {.layers = {{.kind = quarlo::SkeletonLayer{
                         .file = "ui/parade/mayor_light.json",
                         .animations = {{"idle", "idle"}, {"show", "appear"}, {"hide", "disappear"}}}}}});
    for (quarlo::SkeletonObject* light : _light.getSkeletons())
        light->switchAnimation("show", quarlo::Playing::once, {}, "idle");
    _isPaperDue = true;
}

void PeepSection::disappear() {
    fadeTo({0, 0, 0, 0}, farewellSeconds);  // the run waits for it
    stopParticles();
    _isPaperDue = false;
    for (quarlo::SkeletonObject* light : _light.getSkeletons())
        light->switchAnimation("hide", quarlo::Playing::once, [this] { _light.setVisible(false); });
    // The floats behind close up, and would hide the farewell.
    constexpr double inFront = 50000;
    for (const Walker& walker : _walkers) {
        walker.peep->setPriorityOffset(inFront);
        walker.peep->wave();
    }
}

void PeepSection::leadTo(int direction) {
    const pelk::Vec2 way = getMap().getGeometry().offsetOf(dirVector(direction));
    if (_leaning.isBusy() && way == _lean) return;
    _lean = way;
    _leaning.start(0, 1, leanSeconds);
}

void PeepSection::slideTo(pelk::Vec2 place) {
    const pelk::Vec2 from = getProp().getLoc();
    const pelk::Vec2 way = place - from;
    Section::slideTo(place);
    for (Walker& walker : _walkers) {
        // The group keeps its shape towards where it goes.
        const pelk::Vec2 within{way.x < 0 ? -walker.place.x : walker.place.x,
                                way.y < 0 ? -walker.place.y : walker.place.y};
        walker.peep->stroll(place + within, getFlotilla().getGlideDuration(), from, place);
    }
}

void PeepSection::update(double seconds) {
    Section::update(seconds);
    if (_walkers.empty()) return;
    _sinceAppeared += seconds;
    if (_sinceAppeared >= paperAfter && std::exchange(_isPaperDue, false)) startParticles();

    const double lean = _leaning.isBusy() ? leanAt(_leaning.update(seconds)) : 0;
    _light.getProp().setLoc(getProp().getLoc() + _lean * (leanCells * lean));
    _light.update(seconds);
    _light.setPriority(getPriority() - 50);
    for (Walker& walker : _walkers) {
        walker.peep->update(seconds);
        walker.peep->getProp().setScl(walker.size * popAt(_sinceAppeared));
        walker.portrait->getProp().setRot(_lean.x > 0 ? -leanDegrees * lean : leanDegrees * lean);
        walker.portrait->setPriority(walker.peep->getPriority() + aboveHouses);
    }
}

double PeepSection::getDamage() const {
    return Section::getDamage() + static_cast<double>(_walkers.size()) * tables().parade.damageMultiplier;
}

void PeepSection::destroy() {
    for (const Walker& walker : _walkers) {
        walker.portrait->destroy();
        walker.peep->destroy();
    }
    _walkers.clear();
    _light.destroy();
    Section::destroy();
}

}  // namespace vandrel
