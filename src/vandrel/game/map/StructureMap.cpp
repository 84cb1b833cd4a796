#include "vandrel/game/map/StructureMap.h"

#include <algorithm>

namespace vandrel {
namespace {

using quarlo::Cell;
using quarlo::TiledMap;

constexpr pelk::Size cellSize{184, 124};
constexpr int gridTextureTiles = 9;
/// The drawn roads lie a little below the cells, so that houses stand on their pavement.
constexpr pelk::Vec2 backgroundOffset{0, -20};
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

}  // namespace

StructureMap::StructureMap(const MapSettings& settings, TiledMap roads)
    : Map(findCodes(roads).width, 2 * findCodes(roads).height, cellSize) {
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
    initBackground(std::move(roads), settings.roads.substr(0, settings.roads.find_last_of('/') + 1));
    getBackground().getMainProp().setLoc(backgroundOffset);
    initGridTexture(settings.gridTexture, gridTextureTiles);
}

bool StructureMap::canPlaceObject(const quarlo::MapObject& object, Cell anchor) const {
    if (!Map::canPlaceObject(object, anchor)) return false;
    const std::vector<int>& wanted = object.getCells();
    bool fits = true;
    std::size_t place = 0;
    quarlo::forEachCell(anchor, object.getCellSize(), [&](Cell cell) {
        if (place >= wanted.size()) return;
        const int code = getShownValue(cell), own = wanted[place++];
        fits = fits && ((code == TILE::Open && own == TILE::OpenSidewalk) ||
                        (code == TILE::Street && own == TILE::OpenStreet) ||
                        (code <= TILE::Selected && own <= TILE::Selected));
    });
    return fits;
}

bool StructureMap::hasCellPriority(Cell cell) const {
    switch (getShownValue(cell)) {
        case TILE::Open:
        case TILE::Street:
        case TILE::OpenStreet:
        case TILE::OpenSidewalk:
        case TILE::ZebraStrip:
            return true;
        default:
            return false;
    }
}

}  // namespace vandrel
