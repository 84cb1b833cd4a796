#include "vandrel/game/map/parade/PowerupController.h"

#include "quarlo/audio/AudioService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/Modifiers.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/map/parade/Powerup.h"
#include "vandrel/game/map/parade/playOnce.h"
#include "vandrel/game/map/street/Protesters.h"
#include "vandrel/game/map/street/ProtestersController.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>

namespace vandrel {
namespace {

constexpr quarlo::Footprint powerupSize{1, 1};

template <class... Cases>
struct Overloaded : Cases... {
    using Cases::operator()...;
};
template <class... Cases>
Overloaded(Cases...) -> Overloaded<Cases...>;

void setProtestersMood(Protesters::Mood mood) {
    for (const auto& group : protestersController().getProtesters()) group->setMood(mood);
}

}  // namespace

double funBombShare(const MiscSettings& misc, double distance) {
    const double most = misc.funBombFunPercentage, decay = std::min(distance / misc.maxFunBombDistance, 1.0);
    return most + decay * (most * misc.maxFunBombDecayPercentage - most);
}

PowerupController::PowerupController() {
    quarlo::events().addEventHandler(*this, {CollectedPowerup::name, PowerupEnded::name});
}

void PowerupController::handleEvent(const quarlo::Event& event) {
    if (const auto* collected = event.as<CollectedPowerup>()) {
        if (std::holds_alternative<AntiSlow>(collected->powerup->record().effect))
            setProtestersMood(Protesters::Mood::peace);
    } else if (const auto* ended = event.as<PowerupEnded>()) {
        if (ended->kind == Modifier::anti_slow) setProtestersMood(Protesters::Mood::protest);
    }
}

void PowerupController::start() {
    spawnRandomPowerup(static_cast<int>(tables().misc.snakePowerupsCount));
}

void PowerupController::spawnRandomPowerup(int amount) {
    if (tables().powerups.size() == 0) return;
    for (const quarlo::Cell cell : mapController().getRandomStreetLocations(powerupSize, amount)) {
        if (!mapController().getMap().areCellsFree(cell, powerupSize)) continue;
        const auto powerup = createPowerup(_bag.draw(tables().powerups));
        if (!addPowerup(powerup, cell)) powerup->destroy();
    }
}

std::shared_ptr<Powerup> PowerupController::createPowerup(const PowerupRecord& kind) const {
    const StructureMap& map = mapController().getMap();
    return std::make_shared<Powerup>(map.getObjectLayer(), map.getColoringLayer(), kind);
}

bool PowerupController::addPowerup(const std::shared_ptr<Powerup>& powerup, quarlo::Cell cell) {
    if (!_powerups.place(powerup, cell)) return false;
    visibilityHandler().revealObjectAt(cell, powerup);
    return true;
}

void PowerupController::checkForPowerup(quarlo::Cell cell, Flotilla& flotilla) {
    for (const auto& object : mapController().getMap().getCloseObjects(cell, powerupSize)) {
        if (const auto powerup = std::dynamic_pointer_cast<Powerup>(object)) collect(powerup, flotilla);
    }
}

void PowerupController::collect(const std::shared_ptr<Powerup>& powerup, Flotilla& flotilla) {
    apply(powerup, flotilla);
    quarlo::events().fire(CollectedPowerup{powerup, flotilla.shared_from_this()});
    flotilla.pickedUpPowerup();
    if (const auto& particles = powerup->record().particles)
        playEffect(*particles, powerup->getProp().getLoc(), powerup->getPriority() + 1000);
    removePowerup(*powerup);
    quarlo::audioService().playSound("parade_collect_item");
}

void PowerupController::apply(const std::shared_ptr<Powerup>& powerup, Flotilla& flotilla) {
    std::visit(
        Overloaded{
            [&](const SpeedBoost& boost) {
                flotilla.addModifier(Modifier::speed, boost.amount, boost.duration);
            },
            [&](const FunBoost& boost) { flotilla.addModifier(Modifier::fun, boost.amount, boost.duration); },
            [&](const AntiSlow& peace) { flotilla.addModifier(Modifier::anti_slow, 0, peace.duration); },
            [&](const ExtraTime& time) { flotilla.addTime(time.seconds); },
            [&](const FunBomb& bomb) { explode(powerup, bomb.radius, flotilla); },
            [&](const FreeResources& gift) {
                if (gift.coins > 0) {
                    wallet().addCoins(gift.coins, 0, powerup);
                } else if (gift.stamina > 0) {
                    player().addStamina(gift.stamina);
                } else {
                    wallet().addPremium(gift.premium, powerup);
                }
            },
        },
        powerup->record().effect);
}

void PowerupController::explode(const std::shared_ptr<Powerup>& powerup, double radius, Flotilla& flotilla) {
    StructureMap& map = mapController().getMap();
    const int reach = static_cast<int>(radius);
    const quarlo::Cell center = tables().misc.centerOfMap;
    for (const auto& object : map.getCloseObjects(powerup->getCellPos(), {reach, reach})) {
        const auto building = std::dynamic_pointer_cast<Building>(object);
        if (!building || !building->reachesMapObject(*powerup, radius)) continue;
        const quarlo::Cell cell = building->getCellPos();
        const double distance = stepsBetween(center, cell);
        const double fun = funBombShare(tables().misc, distance) * building->getFun().maximum;
        building->addFun(fun, powerup);
        flotilla.sectionSpreadFun(fun);
    }
    const pelk::Vec2 place = powerup->getProp().getLoc() + pelk::Vec2{0, 50};
    playOnce(tables().overlays.funBombFxAbove, place, map.getHighestPriority() + 50);
    playOnce(tables().overlays.funBombFxBelow, place, map.getBackground().getOrder() + 50);
}

}  // namespace vandrel
