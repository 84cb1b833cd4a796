#include "vandrel/game/map/parade/PeepSection.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/bubbles/FriendBubble.h"
#include "vandrel/game/map/bubbles/MayorBubble.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/streetSide.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"
#include "vandrel/game/player/people/outfit.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constexpr double spread = 1.5;
constexpr double portraitSize = 0.5, portraitSink = -35;  // close above the head
constexpr double mayorsGrowth = 1.4;                      // he is seen from afar
constexpr double portraitHeight = 80;                     // the glow lights it, too
constexpr double priorityAboveFloat = 1000;

}  // namespace

void PeepSection::gather() {
    const auto limit = static_cast<std::size_t>(std::max(tables().misc.mayorFloatLimit - 1, 1.0));
    for (const auto& structure : city().getMapObjects()) {
        if (_walkers.size() == limit) return;
        const auto& friendId = structure->getFriend();
        const FriendRecord* record = friendId ? friendManager().getFriend(*friendId) : nullptr;
        if (record && !structure->isGrayBuilding()) addWalker(peepLookOf(record->avatar), friendId);
    }
    if (_walkers.size() < limit) addWalker(peepLookOf(loadAvatar()), std::nullopt);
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

    std::shared_ptr<PortraitBubble> portrait;
    if (friendId) {
        portrait =
            std::make_shared<FriendParadeBubble>(getLayer(), peep, *friendId, std::nullopt, portraitSize);
    } else {
        portrait = std::make_shared<MayorParadeBubble>(getLayer(), peep, portraitSize);
        funCircle().getProp().setTransformParent(&peep->getProp());
        funCircle().getProp().setLoc({0, portraitHeight / mayorsGrowth});
        funCircle().getProp().setScl(funCircle().getProp().getScl() * (1 / mayorsGrowth));
        peep->getProp().setScl(peep->getProp().getScl() * mayorsGrowth);
        _light = std::make_unique<quarlo::GameObject>(getLayer());
        _light->loadConfig(
            "mayorsLight",
            {.layers = {
                 {.id = "light", .kind = quarlo::SkeletonLayer{.file = "ui/parade/mayor_light.json"}}}});
        _light->getProp().setLoc(peep->getProp().getLoc());
    }
    portrait->setOffset({0, portraitSink});
    portrait->show();
    _walkers.push_back({peep, portrait, place});
}

void PeepSection::startMoving() {
    Section::startMoving();
    if (_walkers.empty()) gather();
    fadeWalkers(1);
}

void PeepSection::startFinishing() {
    Section::startFinishing();
    fadeWalkers(0);
    for (const Walker& walker : _walkers) walker.portrait->hide();
}

void PeepSection::fadeWalkers(double alpha) {
    _fadingWalkers.start(_walkersAlpha, alpha, getFlotilla().getStepDuration());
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
    if (_fadingWalkers.isBusy()) _walkersAlpha = _fadingWalkers.update(seconds);
    if (_light && !_walkers.empty()) {
        _light->getProp().setLoc(_walkers.back().peep->getProp().getLoc());
        _light->getProp().setColor(1, 1, 1, static_cast<float>(_walkersAlpha));
        _light->getProp().setScl(0.3 + 0.7 * _walkersAlpha);
        _light->update(seconds);
        _light->setPriority(getPriority() - 50);
    }
    for (Walker& walker : _walkers) {
        walker.peep->update(seconds);
        walker.peep->getProp().setColor(1, 1, 1, static_cast<float>(_walkersAlpha));
        walker.portrait->setPriority(walker.peep->getPriority());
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
    if (_light) _light->destroy();
    Section::destroy();
}

}  // namespace vandrel
