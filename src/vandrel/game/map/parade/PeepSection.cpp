#include "vandrel/game/map/parade/PeepSection.h"

#include "vandrel/game/Game.h"
#include "vandrel/game/GameController.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/player/Player.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constexpr double spread = 1.5;
constexpr double priorityAboveFloat = 1000;

}  // namespace

void PeepSection::gather() {
    std::vector<PeepLook> looks;
    const auto limit = static_cast<std::size_t>(std::max(tables().misc.mayorFloatLimit - 1, 1.0));
    for (const auto& structure : gameController().getMapObjects()) {
        const auto& friendId = structure->getFriend();
        const pelk::Json* record = friendId ? player().getFriendManager().getFriend(*friendId) : nullptr;
        if (record && !structure->isGrayBuilding() && looks.size() < limit)
            looks.push_back(peepLookOf(*record));
    }
    if (looks.size() < limit) looks.push_back(peepLookOf(player().getAvatarConfig()));

    const std::vector<pelk::Vec2>& places = tables().misc.distributionOffsets;
    for (std::size_t i = 0; i < looks.size(); ++i) {
        // The mayor walks in the middle.
        const bool isMayor = i + 1 == looks.size();
        const pelk::Vec2 place =
            isMayor || places.empty() ? pelk::Vec2{} : places[places.size() - 1 - i % places.size()] * spread;
        auto peep = std::make_unique<Peep>(getMap(), Peep::Kind::friendly, std::move(looks[i]));
        peep->setWandering(false);
        peep->setPriorityOffset(priorityAboveFloat);
        peep->appearAt(getProp().getLoc() + place);
        _walkers.push_back({std::move(peep), place});
    }
}

void PeepSection::startMoving() {
    Section::startMoving();
    getProp().setColor(0, 0, 0, 0);
    if (_walkers.empty()) gather();
    fadeWalkers(1);
}

void PeepSection::startFinishing() {
    Section::startFinishing();
    fadeWalkers(0);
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
        walker.peep->stroll(place + within, getFlotilla().getStepDuration(), from, place);
    }
}

void PeepSection::update(double seconds) {
    Section::update(seconds);
    if (_paused) return;
    if (_fadingWalkers.isBusy()) _walkersAlpha = _fadingWalkers.update(seconds);
    for (Walker& walker : _walkers) {
        walker.peep->update(seconds);
        walker.peep->getProp().setColor(1, 1, 1, static_cast<float>(_walkersAlpha));
    }
}

void PeepSection::pause() {
    Section::pause();
    _paused = true;
}

void PeepSection::resume() {
    Section::resume();
    _paused = false;
}

double PeepSection::getDamage() const {
    return Section::getDamage() + static_cast<double>(_walkers.size()) * tables().parade.damageMultiplier;
}

void PeepSection::destroy() {
    for (Walker& walker : _walkers) walker.peep->destroy();
    _walkers.clear();
    Section::destroy();
}

}  // namespace vandrel
