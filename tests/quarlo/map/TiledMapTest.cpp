/*
 * Turns a diamond of tiles into staggered rows and reads maps from JSON. The first test numbers
 * the tiles, so that the corners can be recognised after the conversion. The second mixes useful
 * values with odd ones that reading has to survive, and ends with input that gives no map at all.
 */
#include "quarlo/map/TiledMap.h"

#include "quarlo/FrameworkTest.h"

#include <numeric>

namespace quarlo {
namespace {

using TiledMapTest = FrameworkTest;

TEST_F(TiledMapTest, SlantedAxesBecomeStaggeredRows) {
    TiledMap map{.isometric = true, .width = 4, .height = 4, .tileSize = {184, 92}};
    TiledMap::Layer& layer = map.layers.emplace_back();
    layer.kind = TiledMap::Layer::Kind::tiles;
    layer.width = layer.height = 4;
    layer.tiles.resize(16);
    std::iota(layer.tiles.begin(), layer.tiles.end(), 1);
    layer.objects.push_back({.place = {0, 0}});

    map.convertToStaggered();
    // Tile x, y comes to row x + y. With four tiles to a row, number 4 (x = 3, y = 0) is in row 3,
    // column 3, at index 3 * 4 + 3 = 15.
    const std::vector<int>& tiles = map.layers[0].tiles;
    EXPECT_EQ(map.layers[0].height, 8);
    EXPECT_EQ(tiles[1], 1) << "the uppermost corner";
    EXPECT_EQ(tiles[15], 4) << "the right one";
    EXPECT_EQ(tiles[12], 13) << "the left one";
    EXPECT_EQ(tiles[25], 16) << "the lowest";
    // Two tile widths, 2 * 184, and nine half heights, 9 * 46.
    EXPECT_EQ(map.layers[0].objects[0].place, (pelk::Vec2{368, 414}));
}

TEST_F(TiledMapTest, ReadsWhatTheGameNeedsAndRefusesTheRest) {
    const auto map = readTiledMap(*pelk::parseJson(R"({
        "orientation": "Isometric", "width": 2, "height": 2, "tilewidth": 184, "tileheight": 124,
        "layers": [{"type": "objectgroup", "visible": true, "draworder": "topdown", "objects": [
                       {"gid": 2147483649, "x": 5, "y": 6, "visible": true}, {"gid": "no", "visible": true}]},
                   {"type": "tilelayer", "width": -3, "height": 1e9, "data": [1, "x", 3]}, 5],
        "tilesets": [{"firstgid": 1, "name": "ID", "image": "a.png", "imagewidth": 368, "imageheight": 124,
                      "tilewidth": 184, "tileheight": 124},
                     {"firstgid": 5, "tiles": {"2": {"image": "tree.png"}}}]})"));
    ASSERT_TRUE(map);
    const TiledMap::Object& mirrored = map->layers[0].objects[0];
    // The number is 2^31 + 1: the highest bit mirrors the tile from left to right, the rest is the
    // id.
    EXPECT_EQ(mirrored.id, 1);
    EXPECT_TRUE(mirrored.flipX);
    EXPECT_FALSE(mirrored.flipY);
    EXPECT_EQ(map->findTileset(2)->name, "ID");
    // The first image holds 368 / 184 = 2 tiles, ids 1 and 2, and the next set begins at 5.
    EXPECT_EQ(map->findTileset(3), nullptr);
    // Images are kept by their number within the set: 7 - 5 = 2.
    EXPECT_EQ(map->findTileset(7)->images.at(2), "tree.png");

    for (const char* bad : {R"({"orientation": "hexagonal", "tilewidth": 1, "tileheight": 1})",
                            R"({"orientation": "staggered"})", "[]"}) {
        EXPECT_FALSE(readTiledMap(*pelk::parseJson(bad))) << bad;
    }
}

}  // namespace
}  // namespace quarlo
