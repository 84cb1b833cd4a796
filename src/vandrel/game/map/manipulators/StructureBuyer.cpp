#include "vandrel/game/map/manipulators/StructureBuyer.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/reports.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"
#include "vandrel/game/map/manipulators/purchases.h"
#include "vandrel/game/map/structures/Banner.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/StructureServices.h"
#include "vandrel/game/map/structures/particleEffects.h"
#include "vandrel/game/map/structures/streetSide.h"
#include "vandrel/game/player/ActionState.h"
#include "vandrel/game/player/Crew.h"
#include "vandrel/game/player/Wallet.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::MapObject;
using quarlo::Touch;

constinit const quarlo::Logger structureBuyerLog(StructureBuyer::kClassName);

constexpr double grabTolerance = 100;  // world units around its pictures
constexpr double dimSeconds = 0.5;
constexpr pelk::Color white{}, dimmed{0.5F, 0.5F, 0.5F, 0.5F};
constexpr pelk::Color good{0.7F, 0.9F, 0.7F, 0.7F}, bad{0.7F, 0, 0, 0.7F}, inTheWay{1, 0, 0, 1};

StructureMap& map() { return StructureBuyer::getMap(); }

/// An object stands on the lowest corner of its cell.
Cell cellOf(pelk::Vec2 place) {
    return map().getGeometry().getCellPosFromWorld(
        place + pelk::Vec2{0, map().getGeometry().getCellSize().height / 2});
}

pelk::Vec2 middleOfScreen() {
    const auto [width, height] = quarlo::renderService().getWindowSize();
    return map().getObjectLayer()->wndToWorld({width / 2, height / 2});
}

void dimBuildings(pelk::Color color) { getMapController().getBuildingTint().seekColor(color, dimSeconds); }

}  // namespace

StructureBuyer::StructureBuyer() {
    StructureServices& services = structureServices();
    services.finishBuying = [this](const auto& structure) { finishBuying(structure); };
    services.findRotation = &StructureBuyer::findRotation;
    quarlo::events().addEventHandler(*this, {LeavingCity::name});
}

StructureMap& StructureBuyer::getMap() { return getMapController().getMap(); }

bool StructureBuyer::start(const std::string& id, const PlacementStart& where) {
    if (isBuying() || !tables().structures.contains(id)) return false;
    // Save now: during a placement nothing is saved, and the app may end meanwhile.
    quarlo::events().fire(WorthSaving());
    getStructureSelector().deselect();
    _selectorHold = getStructureSelector().hold();
    dimBuildings(dimmed);

    _id = id;
    _skin = where.skin;
    _grip = {};
    _finger = where.finger;
    pelk::Vec2 place = where.place.value_or(middleOfScreen());
    if (where.finger) {
        place = where.finger->getWorldPosition(*map().getObjectLayer());
        where.finger->changesScreens = true;
    }
    Cell cell = cellOf(place);
    if (!where.finger && !where.place) cell = std::exchange(_forcedPosition, std::nullopt).value_or(cell);

    const Variant structure = variantOf(1);
    // Out of the shop it comes above the finger.
    if (where.finger) _grip = _grip - map().getGeometry().middleOf(structure->getCellSize());
    map().markPossibleLocations(structure->getRecord());
    map().fadeInGrid();
    moveTo(turnedToStreets({structure, cell}));
    return true;
}

// Turns.

StructureBuyer::Variant StructureBuyer::variantOf(int rotation) {
    Variant& variant = _variants[rotation];
    if (!variant) {
        variant = StructureFactory(map()).create(_id, rotation);
        variant->setMap(&map());
        variant->setVisible(false);
        if (!_skin.empty()) variant->setSkin(_skin);
    }
    return variant;
}

StructureBuyer::Spot StructureBuyer::turned(const Spot& spot) {
    const Variant next = variantOf(spot.variant->getRotation() % spot.variant->getRotationCount() + 1);
    const quarlo::Footprint ground = spot.variant->getCellSize();
    const int shift = next->getCellSize() == ground ? 0 : ground.height / 2 - ground.width / 2;
    return {next, spot.cell + Cell{shift, shift}};
}

StructureBuyer::Spot StructureBuyer::turnedToStreets(const Spot& spot) {
    const std::optional<int> turn = findRotation(*spot.variant, spot.cell);
    if (!turn) return spot;
    auto& improvement = dynamic_cast<Improvement&>(*spot.variant);
    if (!improvement.isStand()) {
        improvement.setOffset(*turn);
        return spot;
    }
    return {*turn <= improvement.getRotationCount() ? variantOf(*turn) : spot.variant, spot.cell};
}

std::optional<int> StructureBuyer::findRotation(const Structure& structure, Cell cell) {
    const auto* improvement = dynamic_cast<const Improvement*>(&structure);
    if (!improvement || dynamic_cast<const Banner*>(&structure)) return std::nullopt;
    // Where it may not stand, the ground below it is shown as street.
    const auto side = turnToStreet(improvement->isStand() ? Kind::stand : Kind::decoration, cell,
                                   [](Cell street) { return map().isDrivable(street, {1, 1}); });
    if (!side) return std::nullopt;
    structureBuyerLog.debug(side->where);
    return side->turn;
}

bool StructureBuyer::rotate() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to rotate structure without a structure selected");
        return false;
    }
    moveTo(turned({_structure, _cell}));
    return true;
}

bool StructureBuyer::offset(int offsetId) {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to offset structure without a structure selected");
        return false;
    }
    if (const auto improvement = std::dynamic_pointer_cast<Improvement>(_structure))
        improvement->setOffset(offsetId);
    moveTo({_structure, _cell});
    return true;
}

void StructureBuyer::adjustDecoration(Cell cell) {
    if (isBuying()) moveTo({turnedToStreets({_structure, cell}).variant, _cell});
}

// Places.

bool StructureBuyer::fits(const Spot& spot) {
    return map().getGeometry().areCellsInGridBounds(spot.cell, spot.variant->getCellSize()) &&
           map().canPlaceObject(*spot.variant, spot.cell) && getMapController().getFunMap().hasFun(spot.cell);
}

bool StructureBuyer::canBuild() {
    if (!isBuying()) return false;
    uncoverTiles();
    const bool result = fits({_structure, _cell});
    coverTiles(result);
    return result;
}

std::optional<StructureBuyer::Spot> StructureBuyer::canBuildRotated(const Spot& spot) {
    const int tolerance = static_cast<int>(tables().misc.autoRotateTolerance);
    std::vector<Cell> offsets = {{0, 0}};
    for (int i = -tolerance; i <= tolerance; ++i) offsets.push_back({i, 0});
    for (int i = -tolerance; i <= tolerance; ++i) offsets.push_back({0, i});

    uncoverTiles();
    for (const Cell offset : offsets) {
        const Spot near{spot.variant, spot.cell + offset};
        if (fits(near)) return near;
        const Spot across = turned(near);
        if (fits(across)) return across;
    }
    return std::nullopt;
}

bool StructureBuyer::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (!isBuying()) return false;
    // A popup that opened meanwhile may have swallowed the finger's lift.
    if (_finger && _finger != touch && _finger->isDismissed()) _finger = nullptr;
    if (!_finger) {
        if (touch->getType() == Touch::Type::down) grab(touch);
        // The camera knows this finger, too: two of them zoom, wherever they land.
        return false;
    }
    // Once the structure moves, a second finger neither pulls it away nor zooms.
    if (_finger != touch) return _finger->hasMoved();
    if (touch->getType() == Touch::Type::move) {
        drag(*touch);
    } else {
        _finger = nullptr;
    }
    touch->setHandled(true);
    return true;
}

void StructureBuyer::grab(const std::shared_ptr<Touch>& finger) {
    const pelk::Vec2 place = finger->getWorldPosition(*map().getObjectLayer());
    if (!_structure->intersects(place, grabTolerance)) return;
    _grip = place - _structure->getProp().getLoc() - map().getGeometry().middleOf(_structure->getCellSize());
    _finger = finger;
}

void StructureBuyer::drag(const Touch& touch) {
    const pelk::Vec2 middle = touch.getWorldPosition(*map().getObjectLayer()) - _grip;
    const Cell cell = cellOf(middle - map().getGeometry().middleOf(_structure->getCellSize()));
    const Spot spot{_structure, cell};
    const bool rotatesItself = tables().misc.autoRotate && _structure->getRecord().autoRotate;
    if (rotatesItself) {
        // The search below may have moved it beside the finger's cell: it stays there until the finger
        // reaches another cell.
        if (cell == _draggedTo) return;
        _draggedTo = cell;
        return moveTo(canBuildRotated(spot).value_or(spot));
    }
    if (cell != _cell) moveTo(turnedToStreets(spot));
}

void StructureBuyer::moveTo(const Spot& spot) {
    uncoverTiles();
    if (_structure && _structure != spot.variant) _structure->setVisible(false);
    _structure = spot.variant;
    _cell = spot.cell;
    map().setObjectCellPos(*_structure, _cell);
    _structure->setVisible(true);
    _structure->setPriority(StructureMap::TOP_PRIORITY);
    refresh();

    // The app may be killed: after a restart the placement goes on from this record.
    const std::vector<std::string>& billboards = tables().social.billboards.variants;
    if (!billboards.empty() && _id == billboards.front()) return;
    const auto [x, y] = _structure->getProp().getLoc();
    setActionState(ActionStates::StructureBuyer, {{"structureId", _id}, {"pos", {{"x", x}, {"y", y}}}});
}

void StructureBuyer::setPosition(Cell cell) {
    if (isBuying()) {
        moveTo(turnedToStreets({_structure, cell}));
    } else {
        _forcedPosition = cell;
    }
}

void StructureBuyer::setLimitCell(std::optional<Cell> cell, const std::shared_ptr<Structure>& model) {
    constexpr double aboveModel = 120;
    _limitCell = cell;
    if (model && !_arrow) {
        _arrow = std::make_shared<ArrowPointer>(map().getObjectLayer(), model);
        _arrow->setPriority(model->getPriority() + aboveModel);
    }
    if (isBuying()) refresh();
}

// What the player sees.

void StructureBuyer::refresh() {
    const bool isGood = canBuild() && isOnLimitCell();
    coverTiles(isGood);
    tintNeighbours();
    _structure->getProp().setColor(isGood ? good : bad);
    if (_arrow) isGood ? _arrow->hide() : _arrow->show();
    _buildController.updateBuildStatus(isGood);
    _buildController.onStructureMoved();
}

void StructureBuyer::coverTiles(bool fits) {
    uncoverTiles();
    const std::vector<int>& own = _structure->getCells();
    std::size_t place = 0;
    quarlo::forEachCell(_cell, _structure->getCellSize(), [&](Cell cell) {
        const int code = place < own.size() ? own[place] : 0;
        ++place;
        if (!map().getGeometry().isCellInGridBounds(cell)) return;
        _coveredTiles.push_back({cell, map().getShownValue(cell), map().getObjectGridValue(cell)});
        map().showObjectGridValue(cell, fits ? code : StructureMap::TILE::Street);
    });
}

void StructureBuyer::uncoverTiles() {
    for (const Tile& tile : _coveredTiles) {
        const std::optional<int> actual = map().getObjectGridValue(tile.cell);
        // Roadworks and protesters may have come or gone below it.
        map().showObjectGridValue(tile.cell, actual == tile.actual ? tile.shown : *actual);
    }
    _coveredTiles.clear();
}

void StructureBuyer::tintNeighbours() {
    untintNeighbours();
    const auto tint = [this](const std::shared_ptr<MapObject>& object, pelk::Color color) {
        object->getProp().setColor(color);
        _tinted.push_back(object);
    };
    if (const auto improvement = std::dynamic_pointer_cast<Improvement>(_structure)) {
        for (const auto& building : improvement->getObjectsInImprovementRange())
            tint(building, Building::reached);
    }
    quarlo::forEachCell(_cell, _structure->getCellSize(), [&](Cell cell) {
        if (const auto object = map().getObjectOnCell(cell)) tint(object, inTheWay);
    });
}

void StructureBuyer::untintNeighbours() {
    for (const auto& tinted : std::exchange(_tinted, {})) {
        if (const auto object = tinted.lock()) object->getProp().setColor(white);
    }
}

// The end.

bool StructureBuyer::confirm() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to confirm buying without a structure selected");
        return false;
    }
    if (!canBuild()) {
        structureBuyerLog.warn("trying to build a structure that cant be built");
        return false;
    }
    if (!isOnLimitCell()) {
        structureBuyerLog.warn("trying to build a structure outside of limits");
        return false;
    }
    const StructureRecord& record = _structure->getRecord();
    if (whyNotBuy(record)) return false;
    crew().reserveBuilder();
    if (record.price > 0) wallet().payCoins(record.price);

    const Variant built = _structure;
    const Cell cell = _cell;
    // The structure remembers the price of when it was created; the server may have changed it since.
    built->setBoughtForCoins(record.price);
    finish(built);
    built->getProp().setColor(white);
    city().addMapObject(built, cell);
    playEffect("building_bought", *built);
    quarlo::audioService().playSound("build");
    // It had the priority of a placement, above everything, until now.
    pelk::performAfterDelay(0, [] { map().recalculateZOrder(); });
    built->startConstructionTimer(record.buildTime);
    postStoryByConfig("build_decoration");
    quarlo::events().fire(WorthSaving());
    return true;
}

bool StructureBuyer::abort() {
    if (!isBuying()) {
        structureBuyerLog.warn("Tried to abort buying without a structure selected");
        return false;
    }
    finish(nullptr);
    return true;
}

void StructureBuyer::finish(const Variant& kept) {
    uncoverTiles();
    untintNeighbours();
    map().fadeOutGrid();
    dimBuildings(white);
    if (_arrow) _arrow->destroy();
    _arrow = nullptr;
    for (const auto& [rotation, variant] : std::exchange(_variants, {})) {
        if (variant != kept) variant->destroy();
    }
    _structure = nullptr;
    _finger = nullptr;
    setActionState();
    _selectorHold.reset();
}

void StructureBuyer::finishBuying(const std::shared_ptr<Structure>& structure) {
    crew().releaseBuilder();
    quarlo::events().fire(StructureBuilt{structure});
    sendByConfig("build_decoration", {}, structure->getId());
}

void StructureBuyer::handleEvent(const quarlo::Event& /*event*/) {
    if (isBuying()) abort();
}

}  // namespace vandrel
