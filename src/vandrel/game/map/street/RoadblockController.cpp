#include "vandrel/game/map/street/RoadblockController.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/street/ParadeVisibilityHandler.h"
#include "vandrel/game/map/street/RoadBlock.h"
#include "vandrel/game/map/streetPosition.h"
#include "vandrel/game/player/currentPlayer.h"

#include <algorithm>
#include <vector>

namespace vandrel {
namespace {

using quarlo::Cell;
using TILE = StructureMap::TILE;

/// Streets that have to stay open for the tutorial although they have no fun yet.
constexpr Cell FTUE_EXCEPTIONS[] = {{-4, 192}, {7, 192}};

constexpr Cell neighbours[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};

int codeAt(const StructureMap& map, Cell cell) {
    return map.getObjectGridValue(cell).value_or(TILE::Blocked);
}

bool isBareStreet(int code) { return code == TILE::Street || code == TILE::ZebraStrip; }

template <class Passes>
bool allOfBlock(Cell position, Passes passes) {
    const auto cells = blockOf(position);
    return std::all_of(cells.begin(), cells.end(), passes);
}

/// Whether all four cells are street, whatever lies on them.
bool isOpen(const StructureMap& map, Cell position) {
    return allOfBlock(position, [&](Cell cell) {
        const int code = codeAt(map, cell);
        return isBareStreet(code) ||
               ((code == TILE::OpenStreet || code == TILE::None) && map.getObjectOnCell(cell));
    });
}

bool isBare(const StructureMap& map, Cell position) {
    return allOfBlock(position, [&](Cell cell) { return isBareStreet(codeAt(map, cell)); });
}

/// Whether all four cells are street, bare or with a street object on it.
bool isRoad(const StructureMap& map, Cell position) {
    return allOfBlock(position, [&](Cell cell) {
        const int code = codeAt(map, cell);
        return isBareStreet(code) || ((code == TILE::OpenStreet || code == TILE::None) &&
                                      std::dynamic_pointer_cast<StreetObject>(map.getObjectOnCell(cell)));
    });
}

/// Walks away from the fun, ring by ring.
class RingSearch {
public:
    explicit RingSearch(const StructureMap& map)
        : _map(map), _visited(static_cast<std::size_t>(map.getGeometry().cellCount())) {}

    void spread(std::vector<Cell>& ring) {
        std::vector<Cell> next;
        for (const Cell cell : ring) visitNeighbours(cell, [&](Cell reached) { next.push_back(reached); });
        ring = std::move(next);
    }
    /// The cell if it is bare, else the nearest bare ones beyond it.
    void pick(Cell cell, std::vector<Cell>& picked) {
        if (isBare(_map, cell)) return picked.push_back(cell);
        std::vector<Cell> beyond = {cell};
        spread(beyond);
        for (const Cell next : beyond) pick(next, picked);
    }

private:
    template <class Reach>
    void visitNeighbours(Cell cell, Reach reach) {
        for (const Cell step : neighbours) {
            const Cell next = cell + step;
            const auto index = _map.getGeometry().getObjectMapIndexFromCell(next);
            if (!index || _visited[static_cast<std::size_t>(*index)] || !isOpen(_map, next)) continue;
            _visited[static_cast<std::size_t>(*index)] = true;
            reach(next);
        }
    }

    const StructureMap& _map;
    std::vector<bool> _visited;  // by cell
};

}  // namespace

void RoadblockController::createRoadblocks() {
    MapController& city = getMapController();
    city.updateFunLocations();
    const std::vector<Cell>& streets = city.getFreeStreetLocations();
    if (streets.empty()) return;

    std::vector<Cell> ring;
    for (const Cell cell : streets) {
        if (city.getFunMap().hasFun(cell)) ring.push_back(cell);
    }
    const double unfun = static_cast<double>(streets.size() - ring.size());
    if (!hasTrigger(PermanentTriggers::CHAT_SQUARE_OPENED)) {
        ring.insert(ring.end(), std::begin(FTUE_EXCEPTIONS), std::end(FTUE_EXCEPTIONS));
    }
    const MiscSettings& misc = tables().misc;
    const double distance = std::max(misc.roadBlockDistance * unfun / static_cast<double>(streets.size()),
                                     misc.roadBlockMinDistance);

    RingSearch search(city.getMap());
    for (int k = 1; k <= distance; ++k) search.spread(ring);
    std::vector<Cell> picked;
    for (const Cell cell : ring) search.pick(cell, picked);
    for (const Cell cell : picked) place(cell);
}

void RoadblockController::place(Cell cell) {
    StructureMap& map = getMapController().getMap();
    const quarlo::Footprint size = tables().missionObjects.roadblock.genericSize;
    if (!map.areCellsFree(cell, size)) return;

    const auto countRoads = [&](Cell from) {
        return map.areCellsFree(from, size)
                   ? std::count_if(std::begin(neighbours), std::end(neighbours),
                                   [&](Cell step) { return isRoad(map, from + step); })
                   : 0;
    };
    // A crossing next to it is closed rather than one of its streets.
    constexpr Cell ways[] = {{0, 0}, {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    const auto crossing = std::find_if(std::begin(ways), std::end(ways),
                                       [&](Cell step) { return countRoads(cell + step) > 2; });
    auto rotation = RoadBlock::Rotation::junction;
    if (crossing != std::end(ways)) {
        cell = cell + *crossing;
    } else {
        const bool alongY = isRoad(map, cell + Cell{0, 1}) || isRoad(map, cell + Cell{0, -1});
        rotation = alongY ? RoadBlock::Rotation::alongY : RoadBlock::Rotation::alongX;
    }

    const auto block = std::make_shared<RoadBlock>(map.getObjectLayer(), map.getColoringLayer(), rotation);
    if (!map.canPlaceObject(*block, cell)) return block->destroy();
    const auto priority = map.getCellPriority(cell);
    block->setPriority(priority ? *priority + 100 : 1000000);
    map.addMapObject(block, cell);
    getMapController().addRoadblock(block);
    getMapController().removeStreetLocation(cell);
    getVisibilityHandler().revealObjectAt(cell, block);
    _roadblocks.push_back(block);
}

void RoadblockController::clearRoadblocks() {
    for (const auto& block : std::exchange(_roadblocks, {})) {
        getMapController().removeRoadblock(block);
        takeOffStreet(block);
    }
}

}  // namespace vandrel
