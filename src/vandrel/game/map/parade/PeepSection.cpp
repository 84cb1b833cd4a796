#include "vandrel/game/map/parade/PeepSection.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapUnits.h"
#include "vandrel/game/map/bubbles/FriendBubble.h"
#include "vandrel/game/map/bubbles/MayorBubble.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Section.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/map/structures/residentFriends.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constexpr double spread = 1.5;
constexpr double portraitSize = 0.5;
/// Above the ground, until they take the priority of each cell that they come to.
constexpr double priorityAboveStart = 1000, priorityWithoutGround = 999999999;
/// Portraits hang above all houses, and each above the one before.
constexpr double priorityAboveHouses = 100000, priorityStep = 100;

double signOf(double way) { return way < 0 ? -1 : 1; }

/// Along one of the two kinds of street the group would be wider than the road.
bool isAcross(double angle) { return (angle > -60 && angle < -50) || (angle > 120 && angle < 130); }

}  // namespace

void PeepSection::gather() {
    const auto limit = static_cast<std::size_t>(std::max(tables().misc.mayorFloatLimit - 1, 1.0));
    for (const std::string& friendId : getResidentFriends().occupied) {
        if (_walkers.size() == limit) return;
        // Somebody who is no friend any more still lives there.
        addWalker(getParts(friendManager().getAvatarParts(friendId)), friendId);
    }
    if (_walkers.size() < limit)
        addWalker(getParts(friendManager().getAvatarParts(SectionItem::mayor)), std::nullopt);
}

void PeepSection::addWalker(PeepLook look, const std::optional<std::string>& friendId) {
    const std::vector<pelk::Vec2>& places = tables().misc.distributionOffsets;
    const std::size_t index = _walkers.size();
    const pelk::Vec2 place =
        places.empty() ? pelk::Vec2{} : places[places.size() - 1 - index % places.size()] * spread;
    const auto peep = std::make_shared<Peep>(getMap(), Peep::Kind::friendly, std::move(look));
    peep->setWandering(false);
    peep->setSpecial("mayor");
    // The mayor walks in the middle.
    peep->setSpecialOffset(friendId ? place : pelk::Vec2{});
    peep->appearAt(getProp().getLoc() + place);
    const quarlo::Cell start = getMap().getGeometry().getCellPosFromWorld(peep->getProp().getLoc());
    peep->setPriority(getMap().getCellPriority(start).value_or(priorityWithoutGround) + priorityAboveStart);
    mapUnits().addUnit(peep);

    std::shared_ptr<PortraitBubble> portrait;
    if (friendId) {
        portrait =
            std::make_shared<FriendParadeBubble>(getLayer(), peep, *friendId, std::nullopt, portraitSize);
    } else {
        portrait = std::make_shared<MayorParadeBubble>(getLayer(), peep, portraitSize);
        funCircle().getProp().setTransformParent(&peep->getProp());
    }
    portrait->setPriorityOffset(priorityAboveHouses + priorityStep * static_cast<double>(index + 1));
    portrait->setOpacity(0);
    portrait->show();
    _walkers.push_back({peep, portrait});
}

void PeepSection::appear() {
    gather();
    startParticles();
    for (const Walker& walker : _walkers) walker.peep->fadeTo(1, getFlotilla().getStepDuration());
}

void PeepSection::disappear() {
    Section::disappear();
    for (const Walker& walker : _walkers) {
        walker.portrait->hide();
        walker.peep->fadeTo(0, getFlotilla().getStepDuration());
    }
}

void PeepSection::slideTo(pelk::Vec2 place) {
    // From place to place: the picture still glides when the next step begins.
    const pelk::Vec2 from = _lastPlace.value_or(getProp().getLoc());
    const pelk::Vec2 way = place - from;
    Section::slideTo(place);
    const std::pair heading(signOf(way.x), signOf(way.y));
    const bool turns = std::exchange(_heading, heading) != heading;
    const bool isSwapped = isAcross(directionAngle(from, place));
    for (const Walker& walker : _walkers) {
        // The group keeps its shape towards where it goes.
        pelk::Vec2 within = walker.peep->getSpecialOffset();
        if (isSwapped) std::swap(within.x, within.y);
        within = {within.x * heading.first, within.y * heading.second};
        if (turns && _lastPlace) walker.peep->getProp().setLoc(*_lastPlace + within);
        walker.peep->setOverrideMovementSpeed(getFlotilla().getGlideDuration());
        walker.peep->stroll(place + within, from, place);
    }
    _lastPlace = place;
}

void PeepSection::update(double seconds) {
    Section::update(seconds);
    for (const Walker& walker : _walkers) {
        walker.portrait->setOpacity(walker.peep->getProp().getColor().a);
        walker.portrait->setPriority(walker.peep->getPriority());
    }
}

void PeepSection::pause() {
    for (const Walker& walker : _walkers) walker.peep->stopMovement();
}

void PeepSection::resume() {
    for (const Walker& walker : _walkers) walker.peep->resumeMovement();
}

double PeepSection::getDamage() const {
    return Section::getDamage() + static_cast<double>(_walkers.size()) * tables().parade.damageMultiplier;
}

void PeepSection::destroy() {
    for (const Walker& walker : _walkers) {
        mapUnits().removeUnit(*walker.peep);
        walker.portrait->destroy();
        walker.peep->destroy();
    }
    _walkers.clear();
    Section::destroy();
}

}  // namespace vandrel
