#include "vandrel/game/map/structures/Building.h"

#include "pelk/base/contains.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/serialization/append.h"
#include "vandrel/game/base/GameClock.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/bubbles/BuildingCompleteBubble.h"
#include "vandrel/game/map/bubbles/DecayBubble.h"
#include "vandrel/game/map/bubbles/FunProgressBar.h"
#include "vandrel/game/map/bubbles/UpgradeBubble.h"
#include "vandrel/game/map/inFront.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Improvement.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/map/structures/neighbours.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <utility>

namespace vandrel {
namespace {

constinit const quarlo::Logger buildingLog(Building::kClassName);

/// How long an effect sends out particles. A building starts no second one before the first has ended.
double emitTimeOf(const quarlo::DrawableDescription& effect) {
    const auto* particles =
        effect.layers.empty() ? nullptr : std::get_if<quarlo::ParticleLayer>(&effect.layers.front().kind);
    return particles ? particles->stopEmitTime.value_or(0) : 0;
}

}  // namespace

Building::Building(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer)
    : Structure(std::move(layer), std::move(coloringLayer)) {}

Building::~Building() = default;

pelk::Node& Building::baseProp() { return getMapController().getBuildingTint(); }

void Building::loadConfig(const StructureRecord& record, int variation, int rotation) {
    Structure::loadConfig(record, variation, rotation);
    followColor(baseProp());
    _fun = {record.funStart, record.funCapacity};
}

bool Building::isGrayBuilding() const { return pelk::contains(tables().map.greyBuildings, getId()); }

// Fun

double Building::adjustedMaxFun(double maximum) const {
    const quarlo::MapGeometry& geometry = getMap()->getGeometry();
    return maxFunAt(geometry.getDistanceToCenter(getCellPos()) / geometry.columns(), maximum,
                    tables().misc.funRequirementScale);
}

void Building::setFun(const Fun& fun) {
    _fun = fun;
    refreshFunProgressBar();
}

void Building::addFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    if (isConstructing()) return;
    if (amount > 0) city().catchUp(*this);
    const MiscSettings& misc = tables().misc;
    amount *= _funMultiplier;
    const double fun = changedFun(_fun, amount, _improvementFun, misc.funStickySections);
    const double difference = fun - _fun.current;
    const auto self = std::static_pointer_cast<Building>(shared_from_this());

    quarlo::events().fire(ReachedByFun{self, difference, source, fun});
    if (amount > 0) {
        _savedClocks.reset();
        _clocks.sinceGain = 0;
        handleDecay(0);
    }
    // Decorations of a city that is being loaded give its houses fun for which the player was paid long ago.
    if (difference > 0 && !_freshlyBuilt && !_savedClocks) payForFun(difference, source);
    _fun.current = fun;
    quarlo::events().fire(ReceivedFun{self, difference, source, fun, amount});
    refreshFunProgressBar();
    if (amount > 0) _clocks.fading = stickyTimer(misc.funStickyTimer);
}

void Building::addImprovedFun(double amount, const std::shared_ptr<quarlo::Object>& source) {
    addFun(amount * _improvementBonus, source);
}

void Building::payForFun(double difference, const std::shared_ptr<quarlo::Object>& source) {
    std::optional<double> experienceScale;
    if (std::dynamic_pointer_cast<MapUnit>(source)) experienceScale = tables().misc.paradeExpScale;
    wallet().addCoins(difference * tables().parade.funCoinMultiplier, experienceScale, source);

    const auto* usual = findEffect("building_fun");
    const double now = gameClock().getTime();
    if (!usual || _lastFunParticles > now - emitTimeOf(*usual)) return;
    _lastFunParticles = now;
    const bool isSmall = hasTrigger(PermanentTriggers::SMALL_FUN_PARTICLES);
    playEffect(isSmall ? "building_fun" : "building_fun_ftue", *this, {.above = InFront::particles});
}

void Building::refreshFunProgressBar() {
    if (!hasUpgrades() || !getMap()) return;
    if (!_funProgressBar && _fun.current > 0) {
        _funProgressBar = std::make_shared<FunProgressBar>(getLayer(), getColoringLayer(), getVerticalSize());
        // It goes where its building goes, but takes none of its tints.
        _funProgressBar->getProp().setTransformParent(&getProp());
        _funProgressBar->getProp().setVisibilityParent(&getProp());
        _funProgressBar->setPriority(getPriority() + InFront::sign);
        _funProgressBar->show();
    }
    if (!_funProgressBar) return;
    _funProgressBar->setProgress(getFunPercentage());
    // The sign of the upgrade stays in its place, also when a sold decoration took some fun away.
    if (_upgradeBubble) _funProgressBar->setVisible(false);
}

// Time

void Building::update(double seconds) {
    if (_savedClocks) _clocks = *std::exchange(_savedClocks, {});
    Structure::update(seconds);
    if (!getMap()) return;  // the end of its construction put another building in its place
    if (isConstructing()) {
        endBubble(_funProgressBar);
        endBubble(_decayBubble);
        hideUpgradeIndicator();
        return;
    }
    const Fading fading = fadeFun(_fun, _clocks.fading, seconds);
    _clocks.fading = fading.timer;
    if (fading.seconds > 0) addFun(tables().misc.funAdjustPerSecond * fading.seconds);
    handleDecay(seconds);
    showUpgradeIndicator();
}

bool Building::isDecaying() const {
    return _clocks.sinceGain >= tables().misc.funDecayTimeout && !isFunFull();
}

void Building::handleDecay(double seconds) {
    if (getRecord().ignoreVisualDecay || !_working) return;
    _clocks.sinceGain += seconds;
    const bool decays = isDecaying();
    setDecay(decays);
    if (!decays) {
        endBubble(_decayBubble);
    } else if (!_decayBubble && getMap()) {
        _decayBubble = std::make_shared<DecayBubble>(getLayer(), shared_from_this());
        _decayBubble->setPriority(getPriority() + InFront::sign);
        _decayBubble->show();
    }
}

void Building::showUpgradeIndicator() {
    if (_upgradeBubble || !hasUpgrades() || !isFunFull()) return;
    _upgradeBubble = std::make_shared<UpgradeBubble>(getLayer(), shared_from_this());
    _upgradeBubble->setPriority(getPriority() + InFront::sign);
    _upgradeBubble->show();

    constexpr const char* sparks = "building_upgrade_indicator";
    const auto* effect = findEffect(sparks);
    if (!effect) return;
    _upgradeParticles = std::make_unique<quarlo::GameObject>(getLayer());
    _upgradeParticles->getProp().setParent(&getProp());
    _upgradeParticles->loadConfig(sparks, *effect);
    _upgradeParticles->setPriority(getPriority() + InFront::particles);
    _upgradeParticles->setVisible(isVisible());
}

void Building::hideUpgradeIndicator() {
    endBubble(_upgradeBubble);
    _upgradeParticles = nullptr;
}

// Work

void Building::setReady() {
    _working = false;
    showCompleteBubble();
}

void Building::showCompleteBubble() {
    if (_working || isConstructing() || !getMap()) return;
    addConstructionShader();
    if (!_completeBubble) {
        _completeBubble = std::make_shared<BuildingCompleteBubble>(getLayer(), shared_from_this(), [this] {
            if (!isGuesting()) startWorking();
        });
    }
    _completeBubble->setPriority(getPriority() + InFront::sign);
    _completeBubble->show();
}

void Building::startWorking() {
    _working = true;
    removeConstructionShader();
    endBubble(_completeBubble);
    structureServices().openUpgradedStructure(shared_from_this());
}

// Neighbours

void Building::addImprovement(Improvement& improvement) {
    if (pelk::contains(_improvements, &improvement))
        return buildingLog.warn("Trying to add improvement multiple times to improvement list");
    _improvements.push_back(&improvement);
    recalculateImprovements();
    _clocks.fading = stickyTimer(tables().misc.funStickyTimer);
}

void Building::removeImprovement(Improvement& improvement) {
    if (std::erase(_improvements, &improvement) > 0) recalculateImprovements();
}

void Building::recalculateImprovements() {
    const double old = std::exchange(_improvementFun, 0);
    _improvementBonus = 1;
    for (const Improvement* improvement : _improvements) {
        _improvementFun += improvement->getImprovementFun();
        _improvementBonus *= improvement->getFlotillaImprovementBonus();
    }
    const double change = _improvementFun - old;
    if (change > 0) {
        _clocks.sinceGain = 0;
        handleDecay(0);
    }
    // Fun that no decoration holds up any more is lost; a rise needs no amount, as `changedFun` lifts the
    // meter to the new floor by itself.
    addFun(std::min(change, 0.0));
}

bool Building::canInfluence() const {
    return getRecord().influenceRadius > 0 && getRecord().influencePower > 0;
}

void Building::influence(Building& building) {
    if (pelk::contains(_influencing, &building))
        return buildingLog.warn("Trying to add building multiple times to building list");
    _influencing.push_back(&building);
}

void Building::uninfluence(Building& building) {
    if (std::erase(_influencing, &building) == 0) buildingLog.warn("Trying to uninfluence multiple times");
}

void Building::influenceBuilding(Building& building) {
    if (!reachesMapObject(building, getRecord().influenceRadius)) return;
    building.influence(*this);
    _influenced.push_back(&building);
    quarlo::events().fire(VenueInfluenced{std::static_pointer_cast<Building>(shared_from_this()),
                                          std::static_pointer_cast<Building>(building.shared_from_this())});
}

void Building::linkNeighbours() {
    if (canInfluence()) {
        for (const auto& other : buildingsNear(*this, getRecord().influenceRadius)) influenceBuilding(*other);
    }
    for (const auto& object : objectsNear(*this, greatestReach())) {
        if (const auto improvement = std::dynamic_pointer_cast<Improvement>(object)) {
            improvement->improve(*this);
        } else if (const auto other = std::dynamic_pointer_cast<Building>(object);
                   other && other->canInfluence()) {
            other->influenceBuilding(*this);
        }
    }
}

void Building::unlinkNeighbours() {
    colorInfluencedBuildings(false);
    for (Building* influenced : std::exchange(_influenced, {})) influenced->uninfluence(*this);
    for (Building* influencing : std::exchange(_influencing, {})) std::erase(influencing->_influenced, this);
    for (Improvement* improvement : std::exchange(_improvements, {})) improvement->forget(*this);
    _improvementFun = 0;
    _improvementBonus = 1;
}

void Building::colorInfluencedBuildings(bool marked) {
    bool any = false;
    for (Building* building : _influenced) {
        if (!dynamic_cast<Venue*>(building)) continue;
        building->getProp().setColor(marked ? reached : pelk::Color{});
        any = true;
    }
    if (marked && any) quarlo::events().fire(GameEvents::BOOSTED_BUILDING);
}

// Selection and map

void Building::onSelected(Quiet quiet) {
    Structure::onSelected(quiet);
    if (!_working) startWorking();
    colorInfluencedBuildings(true);
}

void Building::onDeselected() {
    Structure::onDeselected();
    colorInfluencedBuildings(false);
}

void Building::onMapAdd() {
    Structure::onMapAdd();
    _originalMaxFun = _fun.maximum;
    _fun.maximum = adjustedMaxFun(_fun.maximum);
    refreshFunProgressBar();
    linkNeighbours();
    showCompleteBubble();
}

void Building::onMapRemoval() {
    Structure::onMapRemoval();
    unlinkNeighbours();
    endBubbles();
    _fun.maximum = _originalMaxFun;
}

void Building::endBubbles() {
    endBubble(_funProgressBar);
    endBubble(_completeBubble);
    endBubble(_decayBubble);
    hideUpgradeIndicator();
}

void Building::setPriority(double priority) {
    Structure::setPriority(priority);
    const double above = getPriority() + InFront::sign;
    if (_funProgressBar) _funProgressBar->setPriority(above);
    if (_completeBubble) _completeBubble->setPriority(above);
    if (_decayBubble) _decayBubble->setPriority(above);
    if (_upgradeBubble) _upgradeBubble->setPriority(above);
    if (_upgradeParticles) _upgradeParticles->setPriority(getPriority() + InFront::particles);
}

void Building::setVisible(bool visible) {
    Structure::setVisible(visible);
    if (_upgradeParticles) _upgradeParticles->setVisible(visible);
}

// Saving

pelk::Json Building::serialize() const {
    const Clocks& clocks = _savedClocks ? *_savedClocks : _clocks;
    pelk::Json record = Structure::serialize();
    quarlo::append(record, "fun", _fun.current);
    quarlo::append(record, "funTimer", clocks.fading);
    quarlo::append(record, "working", _working);
    quarlo::append(record, "last_fun_seconds_ago", clocks.sinceGain);
    return record;
}

void Building::deserialize(const quarlo::SavedRecord& record) {
    Structure::deserialize(record);
    _fun.current = 0;
    record.read("fun", _fun.current);
    _working = false;
    record.read("working", _working);
    _savedClocks = Clocks{};
    record.read("funTimer", _savedClocks->fading);
    record.read("last_fun_seconds_ago", _savedClocks->sinceGain);
}

}  // namespace vandrel
