#include "vandrel/config/map.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {
namespace {

/// An arrow for a parade that comes from one side and leaves to another.
struct RouteTurn {
    int from = 0, to = 0;
    std::string skin;
    bool flipX = false;
};

void readFields(TableRow& row, RouteTurn& turn) {
    row.require({{"from", turn.from}, {"to", turn.to}, {"skin", turn.skin}});
    row.read("flip_x", turn.flipX);
}

/// As the table has them: one arrow for all turns, which differ by its skin.
struct IndicatorTable {
    quarlo::DrawableDescription start, arrow;
    std::vector<RouteTurn> turns;
};

void readFields(TableRow& row, IndicatorTable& indicators) {
    row.require({{"start", indicators.start}, {"arrow", indicators.arrow}, {"turns", indicators.turns}});
}

void readDesignIndicators(TableRow& row, DesignIndicators& indicators) {
    IndicatorTable table;
    std::vector<int> sides;  // of the drawn tiles, for each direction; both count from 1
    row.require({{"design_indicators", table}, {"new_to_old_dir", sides}});
    const auto directionTo = [&](int side) {
        const auto found = std::ranges::find(sides, side);
        if (found == sides.end()) row.refuse("design_indicators", "lead to no side " + std::to_string(side));
        return static_cast<int>(found - sides.begin()) + 1;
    };

    indicators.start = table.start;
    for (const RouteTurn& turn : table.turns) {
        quarlo::DrawableDescription& arrow =
            indicators.arrows[{directionTo(turn.from), directionTo(turn.to)}] = table.arrow;
        for (quarlo::LayerDescription& layer : arrow.layers) {
            auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind);
            if (!skeleton) continue;
            skeleton->skin = turn.skin;
            skeleton->flipX = turn.flipX;
        }
    }
}

}  // namespace

static void readFields(TableRow& row, ChatSquareBench& bench) {
    row.require({{"pos", bench.pos}, {"animations", bench.animations}});
}

static void readFields(TableRow& row, MapSettings& map) {
    row.require({{"grid_texture", map.gridTexture},
                 {"roads", map.roads},
                 {"streets", map.streets},
                 {"sidewalks", map.sidewalks},
                 {"biggest_structure_size", map.biggestStructureSize},
                 {"grey_buildings", map.greyBuildings},
                 {"mayors_house", map.mayorsHouse},
                 {"friend_walk_space", map.friendWalkSpace},
                 {"chat_square_button_position", map.chatSquareButtonPosition},
                 {"chat_square_objects", map.chatSquareObjects}});
    readDesignIndicators(row, map.designIndicators);
}

MapSettings loadMapSettings(TableFolder& tables) { return tables.readSettings<MapSettings>("map.json"); }

}  // namespace vandrel
