#include "vandrel/game/map/structures/Venue.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "quarlo/serialization/append.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/CoinBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Player.h"

#include <cmath>
#include <utility>

namespace vandrel {
namespace {

/// About the middle of the roof.
pelk::Vec2 roofOf(const Building& building) { return {0, 90.0 * building.getVerticalSize()}; }

/// The sum rises from the roof and is gone.
void showCollectedCoins(const Venue& venue, double coins) {
    const auto text = std::make_shared<quarlo::GameObject>(venue.getLayer());
    text->loadConfig("collection_text", tables().overlays.collectionText);
    const quarlo::MapGeometry& geometry = getMapController().getMap().getGeometry();
    text->getProp().setLoc(geometry.getWorldPosFromCell(venue.getCellPos()) + roofOf(venue));
    text->setPriority(venue.getPriority() + InFront::collectedCoins);
    double length = 0;
    for (quarlo::SkeletonObject* skeleton : text->getRigSkeletons()) {
        skeleton->setString("COLLECTION_TEXT", coins);
        skeleton->switchAnimation("idle", pelk::Playing::once);
        length = std::max(length, skeleton->getAnimationLength());
    }
    pelk::performAfterDelay(length, [text] { text->destroy(); });
}

}  // namespace

Venue::Venue(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer)
    : Building(std::move(layer), std::move(coloringLayer)) {}

Venue::~Venue() = default;

// Earning

void Venue::update(double seconds) {
    Building::update(seconds);
    if (!getMap() || !isWorking()) return;
    if (!isConstructing()) {
        const double factor = getYieldMultiplier() * getPlayer().getIAPVenueBoost().multiplier;
        _coins = filledCoins(_coins, getMaxCoins(), getCoinsPerMinute(), factor, seconds);
    }
    updateCoinBubble();
}

std::optional<double> Venue::timeTillFillup() const {
    const Player::VenueBoost boost = getPlayer().getIAPVenueBoost();
    return secondsUntilFull(_coins, getMaxCoins(), getCoinsPerMinute(), getYieldMultiplier(),
                            {boost.multiplier, boost.endTime - gameClock().getTime()});
}

double Venue::getFinalUpgradeYield() const {
    const Catalogue<StructureRecord>& kinds = tables().structures;
    const StructureRecord* kind = &getRecord();
    // The server can change the upgrades, and a mistake there may make them lead in a ring.
    for (std::size_t steps = 0; steps < kinds.size() && !kind->upgrades.empty(); ++steps) {
        const StructureRecord* const next = kinds.find(kind->upgrades.front());
        if (!next) break;
        kind = next;
    }
    return kind->coinsPerMinute;
}

double Venue::getYieldMultiplier() const {
    double multiplier = 1;
    for (const Building* building : influences()) {
        if (building->getInfluencePower() > 0 && building->getResident().getFriend() &&
            !building->isConstructing())
            multiplier *= building->getInfluencePower();
    }
    return multiplier;
}

// Harvest

bool Venue::isWorthCollecting() const {
    return _coins > 0 && _coins >= getMaxCoins() * tables().overlays.coinBubble.showPercentage;
}

void Venue::harvestCoins() {
    const double coins = std::floor(_coins);
    if (isConstructing() || coins <= 0) return;
    quarlo::audioService().playSound(HARVEST_SOUND);
    _coins -= coins;
    wallet().addCoins(coins, tables().misc.collectCoinExpScale, shared_from_this());
    updateCoinBubble();
    showHarvest(coins);
    quarlo::events().fire(EVENTS::CoinHarvest);
    if (getYieldMultiplier() > 1) quarlo::events().fire(EVENTS::InfluencedCoinHarvest);
}

void Venue::showHarvest(double coins) {
    playEffect("coin_collect", *this, {.above = InFront::particles, .offset = roofOf(*this)});
    for (Building* building : influences()) {
        if (building->getInfluencePower() > 0 && building->getResident().getFriend())
            playEffect("coin_collect_extra", *building,
                       {.above = InFront::particles, .offset = roofOf(*building)});
    }
    showCollectedCoins(*this, coins);
}

void Venue::updateCoinBubble() {
    if (isConstructing() || !isWorthCollecting()) {
        if (_coinBubble) _coinBubble->hide();
        return;
    }
    if (!_coinBubble) {
        _coinBubble =
            std::make_shared<CoinBubble>(getLayer(), shared_from_this(), [this] { harvestCoins(); });
        _coinBubble->setPriority(getPriority() + InFront::sign);
    }
    _coinBubble->stepAside(showsSign());
    _coinBubble->show();
}

void Venue::onSelected(Quiet /*quiet*/) {
    Building::onSelected();
    if (isWorking() && isWorthCollecting()) harvestCoins();
}

void Venue::onMapRemoval() {
    Building::onMapRemoval();
    if (_coinBubble) std::exchange(_coinBubble, nullptr)->destroy();
}

void Venue::setPriority(double priority) {
    Building::setPriority(priority);
    if (_coinBubble) _coinBubble->setPriority(getPriority() + InFront::sign);
}

// Saving

pelk::Json Venue::serialize() const {
    pelk::Json record = Building::serialize();
    quarlo::append(record, "coins", _coins);
    return record;
}

void Venue::deserialize(const quarlo::SavedRecord& record) {
    Building::deserialize(record);
    record.read("coins", _coins);
}

}  // namespace vandrel
