#pragma once

#include "quarlo/FrameworkTest.h"
#include "vandrel/config/readTables.h"
#include "vandrel/game/Game.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/structures/Building.h"
#include "vandrel/game/map/structures/City.h"
#include "vandrel/game/map/structures/StructureFactory.h"
#include "vandrel/game/map/structures/streetSide.h"
#include "vandrel/game/player/Wallet.h"

#include <memory>
#include <string>
#include <vector>

namespace vandrel {

using quarlo::Cell;

/// A small town without a window: open ground with a street, two cells wide, from the lower left to the upper
/// right. Its cells have x from -20 to 19 and y from 20 to 59; the street lies on x 0 and 1.
class CityTest : public quarlo::FrameworkTest {
protected:
    CityTest() { wallet().addCoins(-wallet().getCoins()); }

    static quarlo::TiledMap makeRoads() {
        constexpr int side = 40;
        quarlo::TiledMap::Layer codes{
            .kind = quarlo::TiledMap::Layer::Kind::tiles, .name = "Tiles", .width = side, .height = side};
        for (int i = 0; i < side * side; ++i) {
            const int x = i % side - side / 2;
            codes.tiles.push_back(x == 0 || x == 1 ? StructureMap::TILE::Street : StructureMap::TILE::Open);
        }
        return {.isometric = true, .width = side, .height = side, .tileSize = {184, 124}, .layers = {codes}};
    }

    /// A kind of structure that no table has.
    StructureRecord& kind(const std::string& id, const std::string& type, quarlo::Footprint size = {2, 2}) {
        StructureRecord record;
        record.id = id;
        record.type = structureTypeOf(type).value();
        record.variations = {{{.size = size}}};
        (void)tablesToChange().structures.add(std::move(record));
        return *tablesToChange().structures.find(id);
    }
    template <class T = Building>
    std::shared_ptr<T> place(const std::string& id, Cell cell) {
        const auto structure = StructureFactory(getMapController().getMap()).create(id);
        city().addMapObject(structure, cell);
        return std::dynamic_pointer_cast<T>(structure);
    }

    Game game{readTables(), makeRoads()};
};

}  // namespace vandrel
