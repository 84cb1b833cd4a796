/*
 * Bakes the town plan into the game's tile map and ground picture, and lists the jobs and preview
 * sheets for it. A TownMap first reduces the plan's cells to tiles that look different and gives
 * each an index. That index is both the tile's number in the JSON and its position in the picture,
 * so the two outputs match only if they come from the same plan and drawing code. The jobs and the
 * map's sheet read their recipes when they run, not when they are listed.
 */
#include "atelier/map/TownMap.h"

#include "atelier/bake/Atlas.h"
#include "atelier/draw/City.h"
#include "atelier/map/Placement.h"
#include "atelier/map/StartCity.h"
#include "atelier/map/StartView.h"
#include "atelier/recipes/readRecipe.h"

#include <nlohmann/json.hpp>

namespace atelier {
namespace {

using OrderedJson = nlohmann::ordered_json;

constexpr int tilesInARow = 22;  // as many tiles as fit beside each other in a page
// Has to equal the number of tiles in the placement grid's picture, which is nine cells wide.
constexpr int codeCount = 9;
constexpr int groundLift = 20;  // the game draws the map 20 units below its cells; this takes it back up
constexpr const char* mapFolder = "map/temp_map/";

TownPlan readPlan(const Art& art) { return TownPlan(readRecipe(art.recipes / "map" / "town.json")); }

/// Calls visit(cell) row by row from the top, as the file lists them.
template <class Visit>
void eachCellOfFile(const TownPlan& plan, Visit visit) {
    // The highest y comes first and x rises within a row. Both layers are filled through this
    // walk, so their entries with the same index belong to the same cell.
    const Cell first = plan.first();
    for (int row = plan.size() - 1; row >= 0; --row) {
        for (int column = 0; column < plan.size(); ++column) visit(Cell{first.x + column, first.y + row});
    }
}

OrderedJson layerOf(const char* name, int size, bool isVisible, int y, OrderedJson data) {
    return {{"name", name}, {"type", "tilelayer"}, {"visible", isVisible}, {"opacity", 1},           {"x", 0},
            {"y", y},       {"width", size},       {"height", size},       {"data", std::move(data)}};
}

Picture tilePicture(const GroundTile& tile) {
    // The origin is the diamond's left corner, at half its height, so the box starts half a cell
    // above it.
    return {"tile", {0, -cellHeight / 2, cellWidth, cellHeight}, [tile](Pen& pen) { drawTile(pen, tile); }};
}

OrderedJson tilesetOf(const char* name, const char* image, int firstId, int columns, int rows) {
    return {{"name", name},
            {"firstgid", firstId},
            {"image", image},
            {"tilewidth", cellWidth},
            {"tileheight", cellHeight},
            {"imagewidth", columns * cellWidth},
            {"imageheight", rows * cellHeight}};
}

}  // namespace

// Keeps a reference to the plan, which has to outlive the map and stay unchanged: toJson works out
// the tiles again and looks them up here.
TownMap::TownMap(const TownPlan& plan) : _plan(plan) {
    // Most tiles look like another one, whatever lies around them.
    std::map<Image, int> pictures;
    const double finestPixels = standardPixels * largeClass.scale;
    eachCellOfFile(plan, [&](Cell cell) {
        const GroundTile tile = tileAt(plan, cell);
        // Drawing is the costly part, so a tile that was met before is not drawn again.
        if (_places.contains(tile)) return;
        // Different tiles can still give equal pixels. The image is then already in the map,
        // nothing is inserted, and the new tile gets the index of the earlier one.
        const auto [picture, isNew] =
            pictures.emplace(render(tilePicture(tile), finestPixels), static_cast<int>(_tiles.size()));
        if (isNew) _tiles.push_back(tile);
        _places.emplace(tile, picture->second);
    });
}

// Rounds up, so that a last row that is partly filled counts: 44 tiles need 2 rows, 45 need 3.
int TownMap::rows() const { return (static_cast<int>(_tiles.size()) + tilesInARow - 1) / tilesInARow; }

std::string TownMap::toJson() const {
    // The ground's tile set takes up whole rows of numbers, even where its last row has gaps. With
    // 45 tiles it holds 1 to 66, and the codes start at 67.
    const int firstCode = tilesInARow * rows() + 1;
    OrderedJson ground = OrderedJson::array(), codes = OrderedJson::array();
    eachCellOfFile(_plan, [&](Cell cell) {
        ground.push_back(1 + _places.at(tileAt(_plan, cell)));
        const int code = codeOf(_plan.at(cell));
        // Code 3 becomes 69 if the codes start at 67; 0 leaves the cell empty.
        codes.push_back(code ? firstCode + code - 1 : 0);
    });
    const int size = _plan.size();
    const OrderedJson file = {
        {"orientation", "isometric"},
        {"width", size},
        {"height", size},
        {"tilewidth", cellWidth},
        {"tileheight", cellHeight},
        {"layers",
         {layerOf("Ground", size, true, groundLift, std::move(ground)),
          layerOf("Tiles", size, false, 0, std::move(codes))}},
        {"tilesets",
         {tilesetOf("Ground", "roads/ground.png", 1, tilesInARow, rows()),
          tilesetOf("ID", "roads/zone_building_grid_bg.png", firstCode, codeCount, 1)}},
    };
    return file.dump() + "\n";
}

Picture TownMap::groundPicture(const std::string& name) const {
    // The picture draws from this map's tiles, so the map has to live until it is drawn.
    return {name, {0, -cellHeight / 2, tilesInARow * cellWidth, rows() * cellHeight}, [this](Pen& pen) {
                for (size_t i = 0; i < _tiles.size(); ++i) {
                    // Tile 23 lands in the second column of the second row; the division has to
                    // stay a whole number for that.
                    const Point place{i % tilesInARow * cellWidth,
                                      static_cast<double>(i / tilesInARow) * cellHeight};
                    pen.rect(place.x, place.y - cellHeight / 2, cellWidth, cellHeight).inside([&] {
                        pen.at(place, [&] { drawTile(pen, _tiles[i]); });
                    });
                }
            }};
}

std::vector<Job> mapJobs(const Art& art) {
    const auto bakeMap = [art](BundleWriter& bundle) {
        // The map refers to the plan and the picture to the map, so both stay in scope until the
        // bundle is written.
        const TownPlan plan = readPlan(art);
        const TownMap map(plan);
        const std::string folder = mapFolder;
        bundle.write(folder + "temp_map_extended_fixed_turn.json", map.toJson());
        bakePicture(bundle, map.groundPicture(folder + "roads/ground.png"));
    };
    const auto bakeCity = [art](BundleWriter& bundle) {
        bundle.write("default/user_data.json",
                     startCityJson(readRecipe(art.recipes / "map" / "start_city.json")));
    };
    const auto bakePlacement = [](BundleWriter& bundle) {
        for (const Picture& picture : placementPictures()) bakePicture(bundle, picture);
    };
    // The list in the middle names the recipes that a job reads; the placement pictures need none.
    return {{"map/placement", {}, bakePlacement},
            {"map/town", {art.recipes / "map" / "town.json"}, bakeMap},
            {"map/start_city", {art.recipes / "map" / "start_city.json"}, bakeCity}};
}

std::vector<Sheet> mapSheets(const Art& art) {
    constexpr double width = 1600, height = 1100, scale = 0.05;
    const auto drawAll = [art](Pen& pen) {
        const TownPlan plan = readPlan(art);
        // At scale 0.05 the sheet spans 32000 by 22000 map units around this cell.
        const Cell middle{0, plan.first().y + plan.size() / 2};
        pen.at(width / 2, height / 2, scale, 0,
               [&] { drawGround(pen, plan, middle, width / scale, height / scale); });
    };
    return {{"map", width, height, drawAll}, startCitySheet(art)};
}

}  // namespace atelier
