#pragma once

#include "game.h"

#include "quarlo/tools/FileHandler.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/Venue.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

// A town with every structure of the catalogue, again and again until so many stand.

/// With the real tables and streets, and nothing on them.
inline std::unique_ptr<vandrel::Game> openGame() {
    vandrel::GameTables tables = prepare();
    const auto roads = quarlo::fileHandler().readJsonFile(tables.map.roads, quarlo::PathType::bundle);
    return std::make_unique<vandrel::Game>(std::move(tables), quarlo::readTiledMap(roads.value()).value());
}

/// Building ground, the nearest to the middle of the town first.
inline std::vector<quarlo::Cell> findGround(const vandrel::StructureMap& map) {
    std::vector<quarlo::Cell> ground;
    for (int index = 0; index < map.getGeometry().cellCount(); ++index) {
        const quarlo::Cell cell = map.getGeometry().getCellFromObjectMapIndex(index);
        if (map.getObjectGridValue(cell) == vandrel::StructureMap::TILE::Open) ground.push_back(cell);
    }
    const quarlo::Cell center = vandrel::tables().misc.centerOfMap;
    const auto distance = [center](quarlo::Cell cell) {
        return std::hypot(cell.x - center.x, cell.y - center.y);
    };
    std::stable_sort(ground.begin(), ground.end(),
                     [&](quarlo::Cell a, quarlo::Cell b) { return distance(a) < distance(b); });
    return ground;
}

inline bool hasRoom(const vandrel::StructureMap& map, quarlo::Cell anchor, const quarlo::MapObject& object) {
    if (!map.canPlaceObject(object, anchor)) return false;
    bool isGround = true;
    // Those with cells of their own may hang over a street, and the map knows where.
    if (object.getCells().empty()) {
        quarlo::forEachCell(anchor, object.getCellSize(), [&](quarlo::Cell cell) {
            isGround = isGround && map.getObjectGridValue(cell) == vandrel::StructureMap::TILE::Open;
        });
    }
    return isGround;
}

inline void fillCity(std::size_t structures) {
    vandrel::StructureMap& map = vandrel::getMapController().getMap();
    const vandrel::StructureFactory factory(map);
    const std::vector<quarlo::Cell> ground = findGround(map);
    const auto& standing = vandrel::city().getMapObjects();
    for (bool grows = true; grows && standing.size() < structures;) {
        grows = false;
        for (const vandrel::StructureRecord& record : vandrel::tables().structures) {
            if (record.type == vandrel::StructureType::plot || record.variations.empty() ||
                standing.size() == structures)
                continue;
            const auto structure = factory.create(record.id);
            const auto spot = std::find_if(ground.begin(), ground.end(),
                                           [&](quarlo::Cell cell) { return hasRoom(map, cell, *structure); });
            if (spot == ground.end()) {
                structure->destroy();
                continue;
            }
            vandrel::city().addMapObject(structure, *spot);
            grows = true;
        }
    }
    map.initGrid();
    map.recalculateZOrder(quarlo::Slicing::off);
}
