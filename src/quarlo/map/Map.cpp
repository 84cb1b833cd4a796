/*
 * Keeps a map's cell values, the objects on its cells and their draw order. A value lives in three
 * places: the shown grid, _values that the game asks for, and _groundValues that come back when an
 * object leaves. addMapObject and removeMapObject keep _objectOn, _nearby and _objects in step
 * with the tiles. recalculateZOrder starts a task that ranks cells and objects from a snapshot and
 * gives out priorities after a wait; which cells take part follows from hasCellPriority and is
 * worked out anew once the ground is written.
 */
#include "quarlo/map/Map.h"

#include "pelk/base/contains.h"
#include "quarlo/log/Logger.h"
#include "quarlo/map/DrawOrder.h"
#include "quarlo/system/DeckService.h"
#include "quarlo/system/RenderService.h"

#include <algorithm>
#include <array>
#include <cassert>

namespace quarlo {
namespace {

constinit const Logger mapLog(Map::kClassName);

constexpr double OBJECT_GRID_PRIORITY = 999;
constexpr double overlayFade = 0.5;

// Steps leave room between two neighbours for what moves past them.
constexpr double OBJECT_PRIORITY_INCREMENT = 64;
constexpr double OBJECT_PRIORITY_EXTRA = 200;

// The four sides come first, as getNeighbors takes just the first four without corners.
constexpr std::array<Cell, 8> sidesAndCorners = {
    {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};

}  // namespace

// Members are set up in the order of the header: _geometry first, for the number of cells, and
// _values before _groundValues, its copy, and _objectOn, which takes its size.
Map::Map(int columns, int rows, pelk::Size cell, int fill)
    : _geometry(columns, rows, cell),
      _layer(renderService().createLayer()),
      _background(_layer),
      _shownValues(std::make_shared<pelk::TileGrid>(columns, rows, cell)),
      _values(static_cast<std::size_t>(_geometry.cellCount()), fill),
      _groundValues(_values),
      _objectOn(_values.size()) {
    _shownValues->fill(fill);
    _overlay.setGrid(_shownValues);
    _overlay.setParent(&_origin);
    _overlay.setColor(0, 0, 0, 0);
    _overlay.setPriority(OBJECT_GRID_PRIORITY);
    _layer->insert(_overlay);
}

// The task works on this map's members, so it must not resume once they are gone.
Map::~Map() { _ordering.stop(); }

void Map::initBackground(TiledMap map, const std::string& folder) {
    _background.load(_origin, std::move(map), folder);
    _overlay.setPriority(_background.getOrder() + 1);
}

// Tile values

int Map::getShownValue(Cell cell) const {
    const auto tile = MapGeometry::getCellToGridCoords(cell);
    return _shownValues->get(tile.x, tile.y);
}

std::optional<int> Map::getObjectGridValue(Cell cell) const {
    const auto index = _geometry.getObjectMapIndexFromCell(cell);
    return index ? std::optional(_values[static_cast<std::size_t>(*index)]) : std::nullopt;
}

int Map::getOriginalObjectGridValue(Cell cell) const {
    const auto index = _geometry.getObjectMapIndexFromCell(cell);
    return index ? _groundValues[static_cast<std::size_t>(*index)] : 0;
}

// Leaves _values alone, so getObjectGridValue still gives the old answer. The actions run on each
// write, also when the value stays the same.
void Map::showObjectGridValue(Cell cell, int value) {
    const auto tile = MapGeometry::getCellToGridCoords(cell);
    _shownValues->set(tile.x, tile.y, value);
    for (const auto& action : _afterUpdate) action(cell);
}

void Map::setObjectGridValue(Cell cell, int value, Lasting lasting) {
    const auto index = _geometry.getObjectMapIndexFromCell(cell);
    if (!index) return;
    // Comes first, so the actions see the new shown value but still the former one in
    // getObjectGridValue.
    showObjectGridValue(cell, value);
    _values[static_cast<std::size_t>(*index)] = value;
    if (lasting == Lasting::untilObjectLeaves) return;
    _groundValues[static_cast<std::size_t>(*index)] = value;
    // The setters were chosen by the ground's values; an empty list makes the next run choose
    // again.
    _cellPrioritySetters.clear();
}

std::vector<Map::CellValue> Map::getObjectGridValues(Cell anchor, Footprint footprint) const {
    std::vector<CellValue> values;
    forEachCell(anchor, footprint, [&](Cell cell) { values.push_back({cell, getShownValue(cell)}); });
    return values;
}

void Map::setObjectGridValues(const std::vector<CellValue>& values, Lasting lasting) {
    for (const auto& [cell, value] : values) setObjectGridValue(cell, value, lasting);
}

bool Map::areGridCellsSpecificValues(Cell anchor, Footprint footprint, const std::vector<int>& values) const {
    return std::ranges::all_of(getObjectGridValues(anchor, footprint),
                               [&](const CellValue& shown) { return pelk::contains(values, shown.value); });
}

void Map::convertObjectGridAtCells(const std::vector<Cell>& cells, const std::map<int, int>& conversion,
                                   Lasting lasting) {
    for (const Cell cell : cells) {
        const auto index = _geometry.getObjectMapIndexFromCell(cell);
        if (!index) continue;
        // Each value is looked up once per listed cell: with 1 to 2 and 2 to 3, a 1 becomes 2 and
        // not 3.
        const auto now = conversion.find(_values[static_cast<std::size_t>(*index)]);
        if (now != conversion.end()) setObjectGridValue(cell, now->second);
        // The ground is converted by its own value, as an object may cover it. With 1 to 2, a cell
        // that holds 0 over ground 1 keeps its 0, and gets 2 when the object leaves.
        int& ground = _groundValues[static_cast<std::size_t>(*index)];
        const auto below = conversion.find(ground);
        if (lasting == Lasting::untilObjectLeaves || below == conversion.end()) continue;
        ground = below->second;
        _cellPrioritySetters.clear();
    }
}

// Copies the whole shown grid, thus also what setObjectGrid wrote with Tiles::onlyShow. The
// ground's values stay, and so do the cell priority setters.
void Map::initGrid() {
    for (int index = 0; index < _geometry.cellCount(); ++index) {
        _values[static_cast<std::size_t>(index)] = getShownValue(_geometry.getCellFromObjectMapIndex(index));
    }
}

std::vector<Cell> Map::getNeighbors(Cell cell, Corners corners) {
    std::vector<Cell> neighbors;
    const std::size_t count = corners == Corners::with ? 8 : 4;
    for (std::size_t i = 0; i < count; ++i) neighbors.push_back(cell + sidesAndCorners[i]);
    return neighbors;
}

std::vector<Cell> Map::getNeighbors(Cell cell, Corners corners, const std::vector<int>& tileTypes) const {
    std::vector<Cell> neighbors = getNeighbors(cell, corners);
    std::erase_if(neighbors, [&](Cell neighbor) {
        const auto value = getObjectGridValue(neighbor);
        return !value || !pelk::contains(tileTypes, *value);
    });
    return neighbors;
}

std::vector<Cell> Map::getCellIndices(Cell anchor, Footprint footprint) {
    std::vector<Cell> cells;
    forEachCell(anchor, footprint, [&](Cell cell) { cells.push_back(cell); });
    return cells;
}

void Map::initGridTexture(const std::string& texture, int tiles) {
    auto deck = std::make_shared<pelk::QuadListDeck>();
    deck->setTexture(deckService().getTextureData(texture, Keep::forever).texture);
    for (int i = 0; i < tiles; ++i) {
        // The quad's share of the strip: of 3 tiles, i = 1 spans 1/3 to 2/3 of the width and the
        // whole height.
        const double left = static_cast<double>(i) / tiles, right = static_cast<double>(i + 1) / tiles;
        deck->items.push_back({pelk::Rect::centered(_geometry.getCellSize()),
                               {{{left, 0}, {right, 0}, {right, 1}, {left, 1}}}});
    }
    _overlay.setDeck(std::move(deck));
}

void Map::fadeInGrid() { _overlay.seekColor({1, 1, 1, 1}, overlayFade, pelk::ease::linear); }

void Map::fadeOutGrid() { _overlay.seekColor({0, 0, 0, 0}, overlayFade, pelk::ease::linear); }

// Objects

std::shared_ptr<MapObject> Map::getObjectOnCell(Cell cell) const {
    const auto index = _geometry.getObjectMapIndexFromCell(cell);
    return index ? _objectOn[static_cast<std::size_t>(*index)] : nullptr;
}

// Cells outside of the map count as taken, so a footprint that reaches over the edge does not fit.
bool Map::isCellFree(Cell cell) const { return _geometry.isCellInGridBounds(cell) && !getObjectOnCell(cell); }

bool Map::areCellsFree(Cell anchor, Footprint footprint) const {
    bool free = true;
    forEachCell(anchor, footprint, [&](Cell cell) { free = free && isCellFree(cell); });
    return free;
}

bool Map::canPlaceObject(const MapObject& object, Cell anchor) const {
    return areCellsFree(anchor, object.getCellSize());
}

void Map::setObjectCellPos(MapObject& object, Cell anchor) const {
    object.getProp().setLoc(_geometry.originOf(anchor));
    object.setCellPos(anchor);
}

// The picture's location is the origin of its cell. Half a cell's height moves it to the middle,
// so that the lookup does not start from a border: for a height of 64 it adds 32.
Cell Map::getCellPosFromObjectWorld(const MapObject& object) const {
    return _geometry.getCellPosFromWorld(object.getProp().getLoc() +
                                         pelk::Vec2{0, _geometry.getCellSize().height / 2});
}

void Map::addMapObject(const std::shared_ptr<MapObject>& object, Cell anchor, Tiles tiles) {
    // Only a warning: the object is placed all the same and takes over the cells, and removing the
    // former one then leaves those alone.
    if (!canPlaceObject(*object, anchor)) {
        const auto there = getObjectOnCell(anchor);
        mapLog.warn("Obj id:", object->getId(), "Pos:", anchor.x, anchor.y,
                    "foreign object on pos currently:", there ? there->getId() : "[no object]");
    }
    setObjectCellPos(*object, anchor);
    forEachCell(anchor, object->getCellSize(), [&](Cell cell) {
        if (const auto index = _geometry.getObjectMapIndexFromCell(cell))
            _objectOn[static_cast<std::size_t>(*index)] = object;
    });
    setObjectGrid(*object, std::nullopt, tiles);
    _nearby.insert(anchor, object);
    _objects.push_back(object);
    _orderAgain = true;  // an order that is being made lacks it
    object->setMap(this);
    object->onMapAdd();
    // A copy, because a callback may set or take back callbacks while the loop runs.
    const auto callbacks = _onAdd;
    for (const auto& [owner, callback] : callbacks) callback(object);
}

// The object's cell position must still be the anchor it was added on: its entry in _nearby and
// the cells to clear are found by it.
void Map::removeMapObject(const std::shared_ptr<MapObject>& object) {
    _layer->remove(object->getProp());
    std::erase(_objects, object);
    _nearby.remove(object->getCellPos(), object);
    forEachCell(object->getCellPos(), object->getCellSize(), [&](Cell cell) {
        const auto index = _geometry.getObjectMapIndexFromCell(cell);
        // Another one may have been placed over a part of its ground.
        if (!index || _objectOn[static_cast<std::size_t>(*index)] != object) return;
        _objectOn[static_cast<std::size_t>(*index)] = nullptr;
        setObjectGridValue(cell, getOriginalObjectGridValue(cell));
    });
    const auto callbacks = _onRemoval;
    for (const auto& [owner, callback] : callbacks) callback(object);
    object->onMapRemoval();
    // The map is taken from the object last, so the callbacks and onMapRemoval come while it is
    // still set.
    object->setMap(nullptr);
}

void Map::setObjectGrid(const MapObject& object, std::optional<int> value, Tiles tiles) {
    std::size_t place = 0;
    const std::vector<int>& own = object.getCells();
    forEachCell(object.getCellPos(), object.getCellSize(), [&](Cell cell) {
        // Own values are taken in the order of forEachCell, and 0 once they run out: {2, 3} over
        // four cells gives 2, 3, 0, 0.
        const int tile = value.value_or(place < own.size() ? own[place] : 0);
        ++place;
        if (tiles == Tiles::settle) {
            setObjectGridValue(cell, tile);
        } else {
            showObjectGridValue(cell, tile);
        }
    });
}

// Setting anew replaces the owner's former callback. They are called in the order of the owners'
// addresses, not in that of their setting.
void Map::setMapObjectAddCallback(const void* owner, ObjectCallback callback) {
    _onAdd.erase(owner);
    if (callback) _onAdd[owner] = std::move(callback);
}

void Map::setMapObjectRemovalCallback(const void* owner, ObjectCallback callback) {
    _onRemoval.erase(owner);
    if (callback) _onRemoval[owner] = std::move(callback);
}

// Returns a list of its own, so objects may come and go while the caller walks it.
std::vector<std::shared_ptr<MapObject>> Map::getCloseObjects(Cell center, Footprint half) const {
    std::vector<std::shared_ptr<MapObject>> found;
    visitCloseObjects(center, half,
                      [&](const std::shared_ptr<MapObject>& object) { found.push_back(object); });
    return found;
}

// Draw order

void Map::recalculateZOrder(Slicing slicing) {
    if (_ordering.isRunning()) {
        mapLog.debug("Map recalculateZOrder status is Calculating, Queuing");
        // The further run keeps the slicing of the current one; the argument of this call is
        // dropped.
        _orderAgain = true;
        return;
    }
    mapLog.debug("Map recalculateZOrder status is Idle, Calculating");
    _ordering = pelk::start(keepOrder(slicing));
}

pelk::Task Map::keepOrder(Slicing slicing) {
    do {
        // Cleared before the run and not after it, or a request made meanwhile would be lost.
        _orderAgain = false;
        co_await orderObjects(slicing);
        if (!_orderAgain) break;
        mapLog.debug("Z-order recalculation was queued, requesting recalculation");
        co_await pelk::nextFrame();
    } while (_orderAgain);
}

void Map::initCellPrioritySetters() {
    _cellPrioritySetters.clear();
    for (int index = _geometry.cellCount(); index-- > 0;) {
        if (const Cell cell = _geometry.getCellFromObjectMapIndex(index); hasCellPriority(cell))
            _cellPrioritySetters.emplace_back(*this, cell);
    }
}

// With the ground's order at 10, rank 1 gives 10 + 200 + 64 = 274 and rank 2 gives 338.
double Map::priorityOf(int rank) const {
    return _background.getOrder() + OBJECT_PRIORITY_EXTRA + rank * OBJECT_PRIORITY_INCREMENT;
}

pelk::Task Map::orderObjects(Slicing slicing) {
    yieldHelper().start(slicing);
    if (_cellPrioritySetters.empty()) initCellPrioritySetters();
    std::vector<Cell> cells;
    cells.reserve(_cellPrioritySetters.size());
    for (const CellPrioritySetter& setter : _cellPrioritySetters) cells.push_back(setter.getCell());
    // Objects may come, go and be destroyed between the frames.
    const std::vector<std::shared_ptr<MapObject>> objects = _objects;
    std::vector<DrawOrder::Object> standing;
    standing.reserve(objects.size());
    for (const auto& object : objects) {
        // Place i here is place i in objects, by which objectRanks is read at the end.
        standing.push_back({object->getCellPos(), object->getCellSize(), object->getVerticalSize()});
    }
    const DrawOrder order = findDrawOrder(_geometry, standing, cells);
    co_await yieldHelper().yield(slicing);

    // No wait follows from here on, so cells and objects get the priorities of one run together. A
    // cell that is given no rank above 0 keeps the zero.
    _cellPriorities.assign(order.cellRanks.size(), 0);
    // The ground may have changed meanwhile.
    if (_cellPrioritySetters.empty()) initCellPrioritySetters();
    for (CellPrioritySetter& setter : _cellPrioritySetters) {
        const int rank =
            order.cellRanks[static_cast<std::size_t>(*_geometry.getObjectMapIndexFromCell(setter.getCell()))];
        if (rank > 0) setter.setPriority(priorityOf(rank));
    }
    _highestPriority = priorityOf(order.highestRank + 1);
    for (std::size_t i = 0; i < objects.size(); ++i) {
        // The copied list keeps them alive, but destroy may have been called during the wait.
        if (!objects[i]->isDestroyed()) objects[i]->setPriority(priorityOf(order.objectRanks[i]));
    }
}

std::optional<double> Map::getCellPriority(Cell cell) const {
    // The list is empty before the first run or setCellPriority, so no index may be used on it.
    const auto index = _cellPriorities.empty() ? std::nullopt : _geometry.getObjectMapIndexFromCell(cell);
    const double priority = index ? _cellPriorities[static_cast<std::size_t>(*index)] : 0;
    return priority > 0 ? std::optional(priority) : std::nullopt;
}

void Map::setCellPriority(Cell cell, double priority) {
    _cellPriorities.resize(static_cast<std::size_t>(_geometry.cellCount()));
    if (const auto index = _geometry.getObjectMapIndexFromCell(cell))
        _cellPriorities[static_cast<std::size_t>(*index)] = priority;
}

}  // namespace quarlo
