#include "vandrel/game/map/manipulators/Placement.h"

#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/structures/Banner.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/streetSide.h"

#include <utility>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::MapObject;
using quarlo::Touch;

constinit const quarlo::Logger placementLog("vandrel.game.map.manipulators.Placement");

constexpr double grabTolerance = 100;  // world units around its pictures
constexpr double dimSeconds = 0.5;
constexpr pelk::Color white{}, dimmed{0.5F, 0.5F, 0.5F, 0.5F};
constexpr pelk::Color good{0.7F, 0.9F, 0.7F, 0.7F}, bad{0.7F, 0, 0, 0.7F}, inTheWay{1, 0, 0, 1};

/// An object stands on the lowest corner of its cell.
Cell cellOf(pelk::Vec2 place) {
    return getMap().getGeometry().getCellPosFromWorld(
        place + pelk::Vec2{0, getMap().getGeometry().getCellSize().height / 2});
}

void dimBuildings(pelk::Color color) { getMapController().getBuildingTint().seekColor(color, dimSeconds); }

bool canStand(const Structure& structure, Cell cell) {
    return getMap().getGeometry().areCellsInGridBounds(cell, structure.getCellSize()) &&
           getMap().canPlaceObject(structure, cell) && getMapController().getFunMap().hasFun(cell);
}

}  // namespace

std::optional<int> findRotation(const Structure& structure, Cell cell) {
    const auto* improvement = dynamic_cast<const Improvement*>(&structure);
    if (!improvement || dynamic_cast<const Banner*>(&structure)) return std::nullopt;
    // Where it may not stand, the ground below it is shown as street.
    const auto side = turnToStreet(improvement->isStand() ? Kind::stand : Kind::decoration, cell,
                                   [](Cell street) { return getMap().isDrivable(street, {1, 1}); });
    if (!side) return std::nullopt;
    placementLog.debug(side->where);
    return side->turn;
}

Placement::Placement(std::string id, std::string skin, std::function<void()> onMoved)
    : _id(std::move(id)), _skin(std::move(skin)), _onMoved(std::move(onMoved)), _spot{variantOf(1), {}} {
    dimBuildings(dimmed);
    getMap().markPossibleLocations(getStructure()->getRecord());
    getMap().fadeInGrid();
}

Placement::~Placement() {
    uncoverTiles();
    untintNeighbours();
    getMap().fadeOutGrid();
    dimBuildings(white);
    for (const auto& [rotation, variant] : _variants) variant->destroy();
}

std::shared_ptr<Structure> Placement::keep() {
    getStructure()->getProp().setColor(white);
    std::erase_if(_variants, [this](const auto& entry) { return entry.second == getStructure(); });
    return getStructure();
}

// Turns.

Placement::Variant Placement::variantOf(int rotation) {
    Variant& variant = _variants[rotation];
    if (!variant) {
        variant = StructureFactory(getMap()).create(_id, rotation);
        variant->setMap(&getMap());
        variant->setVisible(false);
        if (!_skin.empty()) variant->setSkin(_skin);
    }
    return variant;
}

Placement::Spot Placement::turned(const Spot& spot) {
    const Variant next = variantOf(spot.variant->getRotation() % spot.variant->getRotationCount() + 1);
    const quarlo::Footprint ground = spot.variant->getCellSize();
    const int shift = next->getCellSize() == ground ? 0 : ground.height / 2 - ground.width / 2;
    return {next, spot.cell + Cell{shift, shift}};
}

Placement::Spot Placement::turnedToStreets(const Spot& spot) {
    const std::optional<int> turn = findRotation(*spot.variant, spot.cell);
    if (!turn) return spot;
    auto& improvement = dynamic_cast<Improvement&>(*spot.variant);
    if (!improvement.isStand()) {
        improvement.setOffset(*turn);
        return spot;
    }
    return {*turn <= improvement.getRotationCount() ? variantOf(*turn) : spot.variant, spot.cell};
}

void Placement::rotate() { settle(turned(_spot)); }

void Placement::offset(int offsetId) {
    if (const auto improvement = std::dynamic_pointer_cast<Improvement>(getStructure()))
        improvement->setOffset(offsetId);
    settle(_spot);
}

void Placement::turnAsOn(Cell cell) { settle({turnedToStreets({getStructure(), cell}).variant, getCell()}); }

// Places.

void Placement::moveTo(Cell cell) { settle(turnedToStreets({getStructure(), cell})); }

void Placement::moveTo(pelk::Vec2 place) { moveTo(cellOf(place)); }

void Placement::settle(const Spot& spot) {
    uncoverTiles();
    if (getStructure() != spot.variant) getStructure()->setVisible(false);
    _spot = spot;
    getMap().setObjectCellPos(*getStructure(), getCell());
    getStructure()->setVisible(true);
    getStructure()->setPriority(StructureMap::TOP_PRIORITY);
    _onMoved();
}

bool Placement::fits() {
    uncoverTiles();
    const bool result = canStand(*getStructure(), getCell());
    coverTiles(result);
    return result;
}

std::optional<Placement::Spot> Placement::canBuildRotated(const Spot& spot) {
    const int tolerance = static_cast<int>(tables().misc.autoRotateTolerance);
    std::vector<Cell> offsets = {{0, 0}};
    for (int i = -tolerance; i <= tolerance; ++i) offsets.push_back({i, 0});
    for (int i = -tolerance; i <= tolerance; ++i) offsets.push_back({0, i});

    uncoverTiles();
    for (const Cell offset : offsets) {
        const Spot near{spot.variant, spot.cell + offset};
        if (canStand(*near.variant, near.cell)) return near;
        const Spot across = turned(near);
        if (canStand(*across.variant, across.cell)) return across;
    }
    return std::nullopt;
}

// The finger.

void Placement::hangAt(const std::shared_ptr<Touch>& finger) {
    _finger = finger;
    _finger->changesScreens = true;
    _grip = pelk::Vec2{} - getMap().getGeometry().middleOf(getStructure()->getCellSize());
    moveTo(finger->getWorldPosition(*getMap().getObjectLayer()));
}

bool Placement::handleTouch(const std::shared_ptr<Touch>& touch) {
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

void Placement::grab(const std::shared_ptr<Touch>& finger) {
    const pelk::Vec2 place = finger->getWorldPosition(*getMap().getObjectLayer());
    if (!getStructure()->intersects(place, grabTolerance)) return;
    _grip = place - getStructure()->getProp().getLoc() -
            getMap().getGeometry().middleOf(getStructure()->getCellSize());
    _finger = finger;
}

void Placement::drag(const Touch& touch) {
    const pelk::Vec2 middle = touch.getWorldPosition(*getMap().getObjectLayer()) - _grip;
    const Cell cell = cellOf(middle - getMap().getGeometry().middleOf(getStructure()->getCellSize()));
    const bool rotatesItself = tables().misc.autoRotate && getStructure()->getRecord().autoRotate;
    if (rotatesItself) {
        // The search below may have moved it beside the finger's cell: it stays there until the finger
        // reaches another cell.
        if (cell == _draggedTo) return;
        _draggedTo = cell;
        const Spot spot{getStructure(), cell};
        return settle(canBuildRotated(spot).value_or(spot));
    }
    if (cell != getCell()) moveTo(cell);
}

// What the player sees.

void Placement::show(bool isGood) {
    coverTiles(isGood);
    tintNeighbours();
    getStructure()->getProp().setColor(isGood ? good : bad);
}

void Placement::coverTiles(bool isGood) {
    uncoverTiles();
    const std::vector<int>& own = getStructure()->getCells();
    std::size_t place = 0;
    quarlo::forEachCell(getCell(), getStructure()->getCellSize(), [&](Cell cell) {
        const int code = place < own.size() ? own[place] : 0;
        ++place;
        if (!getMap().getGeometry().isCellInGridBounds(cell)) return;
        _coveredTiles.push_back({cell, getMap().getShownValue(cell), getMap().getObjectGridValue(cell)});
        getMap().showObjectGridValue(cell, isGood ? code : StructureMap::TILE::Street);
    });
}

void Placement::uncoverTiles() {
    for (const Tile& tile : _coveredTiles) {
        const std::optional<int> actual = getMap().getObjectGridValue(tile.cell);
        // Roadworks and protesters may have come or gone below it.
        getMap().showObjectGridValue(tile.cell, actual == tile.actual ? tile.shown : *actual);
    }
    _coveredTiles.clear();
}

void Placement::tintNeighbours() {
    untintNeighbours();
    const auto tint = [this](const std::shared_ptr<MapObject>& object, pelk::Color color) {
        object->getProp().setColor(color);
        _tinted.push_back(object);
    };
    if (const auto improvement = std::dynamic_pointer_cast<Improvement>(getStructure())) {
        for (const auto& building : improvement->getObjectsInImprovementRange())
            tint(building, Building::reached);
    }
    quarlo::forEachCell(getCell(), getStructure()->getCellSize(), [&](Cell cell) {
        if (const auto object = getMap().getObjectOnCell(cell)) tint(object, inTheWay);
    });
}

void Placement::untintNeighbours() {
    for (const auto& tinted : std::exchange(_tinted, {})) {
        if (const auto object = tinted.lock()) object->getProp().setColor(white);
    }
}

}  // namespace vandrel
