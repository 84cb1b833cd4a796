#include "vandrel/game/map/StructureMap.h"

#include "pelk/base/contains.h"
#include "quarlo/map/camera/CameraController.h"
#include "quarlo/system/RenderService.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/shaders/FunIndicationShader.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::MapGeometry;
using quarlo::TiledMap;
using TILE = StructureMap::TILE;

/// The drawn roads lie a little below the cells, so that houses stand on their pavement.
constexpr pelk::Vec2 BACKGROUNDGRID_OFFSET{0, -20};
constexpr const char* codeLayer = "Tiles";
constexpr const char* codeTileset = "ID";

const TiledMap::Layer& findCodes(const TiledMap& roads) {
    static const TiledMap::Layer none;
    const auto found = std::find_if(roads.layers.begin(), roads.layers.end(),
                                    [](const TiledMap::Layer& layer) { return layer.name == codeLayer; });
    return found != roads.layers.end() ? *found : none;
}

/// The first tile of the tileset that spells the codes.
int findFirstCode(const TiledMap& roads) {
    const auto found =
        std::find_if(roads.tilesets.begin(), roads.tilesets.end(),
                     [](const TiledMap::Tileset& tileset) { return tileset.name == codeTileset; });
    return found != roads.tilesets.end() ? found->firstId : 1;
}

bool fits(int ground, int own) {
    return (ground == TILE::Open && own == TILE::OpenSidewalk) ||
           (ground == TILE::Street && own == TILE::OpenStreet) ||
           (ground <= TILE::Selected && own <= TILE::Selected);
}

/// A block of two by two street cells around a cell, all as steps from that cell.
struct Block {
    std::array<Cell, 4> cells;
    Cell anchor;
};
constexpr std::array<Block, 4> DIAMOND_CELLS = {{
    {{{{-1, 1}, {0, 1}, {-1, 0}, {0, 0}}}, {0, 0}},
    {{{{0, 0}, {1, 0}, {0, -1}, {1, -1}}}, {1, -1}},
    {{{{-1, 0}, {0, 0}, {-1, -1}, {0, -1}}}, {0, -1}},
    {{{{0, 1}, {1, 1}, {0, 0}, {1, 0}}}, {1, 0}},
}};

int keyOf(Cell cell) { return cell.y * 1000 + cell.x; }

bool isStand(const quarlo::MapObject& object) {
    const StructureRecord* record = tables().structures.find(object.getId());
    return record && record->stand;
}

}  // namespace

StructureMap::StructureMap(const MapSettings& settings, TiledMap roads)
    : Map(findCodes(roads).width, 2 * findCodes(roads).height, CELL_SIZE, TILE::None),
      _cornerGrid(std::make_shared<pelk::TileGrid>(getGeometry().columns(), getGeometry().rows(), CELL_SIZE)),
      _peepPathfinder(*this),
      _friendPeepPathfinder(*this),
      _coloringLayer(quarlo::renderService().createLayer()) {
    readCodes(roads);
    initBackground(std::move(roads), settings.roads.substr(0, settings.roads.find_last_of('/') + 1));
    getBackground().getMainProp().setLoc(BACKGROUNDGRID_OFFSET);
    initGridTexture(settings.gridTexture, GRIDTEXTURE_TILES);

    const auto isWalkable = [this](Cell cell) { return canWalkOn(cell); };
    _peepPathfinder.setFilterFunc(isWalkable);
    _peepPathfinder.setEarlyCutoffFunc(
        [](Cell cell) { return !getMapController().getFunMap().hasFun(cell); });
    _friendPeepPathfinder.setFilterFunc(isWalkable);
}

StructureMap::~StructureMap() = default;

void StructureMap::readCodes(const TiledMap& roads) {
    const TiledMap::Layer& codes = findCodes(roads);
    const int firstCode = findFirstCode(roads);
    // Rows of the file run to the lower left, its columns to the lower right.
    const int middle = (codes.height + 1) / 2;
    for (std::size_t i = 0; i < codes.tiles.size(); ++i) {
        const int column = static_cast<int>(i) % codes.width, row = static_cast<int>(i) / codes.width;
        const Cell cell{column + middle - codes.height, middle + codes.height - 1 - row};
        const int tile = codes.tiles[i];
        setObjectGridValue(cell, tile == 0 ? 0 : tile - firstCode + 1, Lasting::forever);
    }
}

// Placement

bool StructureMap::canPlaceObject(const quarlo::MapObject& object, Cell anchor) const {
    if (!Map::canPlaceObject(object, anchor)) return false;
    const std::vector<int>& wanted = object.getCells();
    if (!wanted.empty() && isStand(object) && _cornerGridIndexes.contains(keyOf(anchor))) return false;
    bool allFit = true;
    std::size_t place = 0;
    quarlo::forEachCell(anchor, object.getCellSize(), [&](Cell cell) {
        if (place < wanted.size()) allFit = allFit && fits(getShownValue(cell), wanted[place++]);
    });
    return allFit;
}

void StructureMap::markPossibleLocations(const StructureRecord& kind) {
    showInOverlay(kind.stand && kind.type != StructureType::banner ? _cornerGrid : nullptr);
}

void StructureMap::fadeInGrid() {
    const FunMap& funMap = getMapController().getFunMap();
    for (const Cell cell : getMapController().getSidewalkLocations()) {
        if (!funMap.hasFun(cell)) {
            setObjectGridValue(cell, TILE::Busy);
        } else if (getShownValue(cell) == TILE::Busy) {
            setObjectGridValue(cell, TILE::Open);
        }
        showToStands(cell);
    }
    Map::fadeInGrid();
}

void StructureMap::showToStands(Cell cell) {
    const int code = getShownValue(cell);
    const bool isRefused = code == TILE::Open && _cornerGridIndexes.contains(keyOf(cell));
    const auto tile = MapGeometry::getCellToGridCoords(cell);
    _cornerGrid->set(tile.x, tile.y, isRefused ? TILE::Street : code);
}

/// Stands line a straight street: at a corner and inside a block they would look lost.
bool StructureMap::refusesStands(Cell cell) const {
    int streets = 0;
    for (const Cell neighbor : getNeighbors(cell, Corners::with)) {
        const int code = getOriginalObjectGridValue(neighbor);
        if (code == TILE::Street || code == TILE::OpenSidewalk || code == TILE::ZebraStrip) ++streets;
    }
    return streets != 1 && streets != 3;
}

void StructureMap::initGrid() {
    Map::initGrid();
    const FunMap& funMap = getMapController().getFunMap();
    for (int index = 0; index < getGeometry().cellCount(); ++index) {
        const Cell cell = getGeometry().getCellFromObjectMapIndex(index);
        if (getShownValue(cell) == TILE::Open && funMap.hasFun(cell) && refusesStands(cell))
            _cornerGridIndexes.insert(keyOf(cell));
        showToStands(cell);
    }
}

bool StructureMap::hasCellPriority(Cell cell) const {
    // The ground's own code: what stands there now may be sold, and then somebody walks there.
    switch (getOriginalObjectGridValue(cell)) {
        case TILE::Open:
        case TILE::Street:
        case TILE::ZebraStrip:
            return true;
        default:
            return false;
    }
}

// Streets

bool StructureMap::canWalkOn(Cell cell) const {
    constexpr int safeWalkingTiles[] = {TILE::Open, TILE::OpenSidewalk, TILE::ZebraStrip, TILE::Busy};
    return pelk::contains(safeWalkingTiles, getObjectGridValue(cell).value_or(TILE::None));
}

bool StructureMap::isStreet(Cell cell) const {
    return pelk::contains(tables().map.streets, getShownValue(cell));
}

bool StructureMap::isDrivable(Cell anchor, quarlo::Footprint size) const {
    bool isStreet = true;
    quarlo::forEachCell(anchor, size, [&](Cell cell) {
        const int code = getObjectGridValue(cell).value_or(TILE::None);
        isStreet = isStreet && pelk::contains(tables().map.streets, code);
    });
    return isStreet;
}

std::optional<Cell> StructureMap::getAnchorPos(Cell cell) const {
    if (!isStreet(cell)) return std::nullopt;
    for (const Block& block : DIAMOND_CELLS) {
        if (std::all_of(block.cells.begin(), block.cells.end(),
                        [&](Cell step) { return isStreet(cell + step); })) {
            return cell + block.anchor;
        }
    }
    return std::nullopt;
}

// What the camera sees

void StructureMap::showColoring() {
    _funIndicationShader = std::make_unique<FunIndicationShader>(*this);
    _funIndicationShader->start();
}

void StructureMap::enableObjectCulling() {
    _visibleObjects.clear();
    for (const auto& object : getMapObjects()) object->setVisible(false);
    const auto lookAgain = [this](const auto&) { _view.reset(); };
    setMapObjectAddCallback(this, lookAgain);
    setMapObjectRemovalCallback(this, lookAgain);
    _view.reset();
    _culling = quarlo::GameLoop([this](double) { cull(); });
}

void StructureMap::cull() {
    const pelk::Rect& seen = quarlo::cameraController().getState().getRenderBounds();
    // The screen's corners lie half its width and half its height away, in cells on either axis.
    const int reach = static_cast<int>(
        std::ceil((seen.width() / CELL_SIZE.width + seen.height() / CELL_SIZE.height) / 2) + 1);
    const View view{getGeometry().getCellPosFromWorld(seen.center()), reach};
    if (_view == view) return;
    _view = view;
    for (const auto& object : getMapObjects()) object->onCameraMove(seen);
    _found.clear();
    visitCloseObjects(view.center, {reach, reach}, [this](const auto& object) { _found.push_back(object); });
    std::sort(_found.begin(), _found.end());

    // Both lists are sorted, so that one walk tells who came and who left.
    auto old = _visibleObjects.begin();
    for (const auto& object : _found) {
        while (old != _visibleObjects.end() && *old < object) (*old++)->setVisible(false);
        if (old != _visibleObjects.end() && *old == object) {
            ++old;
        } else {
            object->setVisible(true);
        }
    }
    while (old != _visibleObjects.end()) (*old++)->setVisible(false);
    std::swap(_visibleObjects, _found);
}

}  // namespace vandrel
