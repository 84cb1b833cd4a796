#include "vandrel/game/map/parade/Powerup.h"

#include "quarlo/audio/AudioService.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/parade/Flotilla.h"
#include "vandrel/game/map/parade/PowerupController.h"
#include "vandrel/game/map/parade/playOnce.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Player.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

template <class... Cases>
struct Overloaded : Cases... {
    using Cases::operator()...;
};
template <class... Cases>
Overloaded(Cases...) -> Overloaded<Cases...>;

}  // namespace

double funBombShare(const MiscSettings& misc, double distance) {
    const double most = misc.funBombFunPercentage, decay = std::min(distance / misc.maxFunBombDistance, 1.0);
    return most + decay * (most * misc.maxFunBombDecayPercentage - most);
}

Powerup::Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                 const PowerupRecord& record, PowerupController& controller)
    : GlowingStreetObject(std::move(layer), std::move(coloringLayer)),
      _record(record),
      _controller(controller) {
    loadConfig(record.id, record);
}

void Powerup::collect(Flotilla& flotilla) {
    const auto self = shared_from_this();
    apply(flotilla);
    quarlo::events().fire(CollectedPowerup{self, flotilla.shared_from_this()});
    flotilla.pickedUpPowerup();
    if (const auto& particles = _record.particles)
        playEffect(*particles, getProp().getLoc(), getPriority() + InFront::particles);
    _controller.removePowerup(*this);
    quarlo::audioService().playSound("parade_collect_item");
}

void Powerup::apply(Flotilla& flotilla) {
    std::visit(
        Overloaded{
            [&](const SpeedBoost& boost) {
                flotilla.addModifier(Modifier::speed, boost.amount, boost.duration);
            },
            [&](const FunBoost& boost) { flotilla.addModifier(Modifier::fun, boost.amount, boost.duration); },
            [&](const AntiSlow& peace) { flotilla.addModifier(Modifier::anti_slow, 0, peace.duration); },
            [&](const ExtraTime& time) { flotilla.addTime(time.seconds); },
            [&](const FunBomb& bomb) { explode(bomb.radius, flotilla); },
            [&](const FreeResources& gift) {
                if (gift.coins > 0) {
                    wallet().addCoins(gift.coins, 0, shared_from_this());
                } else if (gift.stamina > 0) {
                    getPlayer().addStamina(gift.stamina);
                } else {
                    wallet().addPremium(gift.premium, shared_from_this());
                }
            },
        },
        _record.effect);
}

void Powerup::explode(double radius, Flotilla& flotilla) {
    StructureMap& map = getMapController().getMap();
    const int reach = static_cast<int>(radius);
    const quarlo::Cell center = tables().misc.centerOfMap;
    for (const auto& object : map.getCloseObjects(getCellPos(), {reach, reach})) {
        const auto building = std::dynamic_pointer_cast<Building>(object);
        if (!building || !building->reachesMapObject(*this, radius)) continue;
        const quarlo::Cell cell = building->getCellPos();
        const double distance = stepsBetween(center, cell);
        const double fun = funBombShare(tables().misc, distance) * building->getFun().maximum;
        building->addFun(fun, shared_from_this());
        flotilla.sectionSpreadFun(fun);
    }
    const pelk::Vec2 place = getProp().getLoc() + pelk::Vec2{0, 50};
    playOnce(tables().overlays.funBombFxAbove, place, map.getHighestPriority() + 50);
    playOnce(tables().overlays.funBombFxBelow, place, map.getBackground().getOrder() + 50);
}

}  // namespace vandrel
