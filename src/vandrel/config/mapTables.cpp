#include "vandrel/config/mapTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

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

void readRouteIndicators(TableRow& row, MapSettings& map) {
    quarlo::DrawableDescription arrow;
    std::vector<RouteTurn> turns;
    row.require({{"route_start", map.routeStart}, {"route_indicator", arrow}, {"route_turns", turns}});

    for (const RouteTurn& turn : turns) {
        quarlo::DrawableDescription& indicator = map.routeIndicators[{turn.from, turn.to}] = arrow;
        for (quarlo::LayerDescription& layer : indicator.layers) {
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
                 {"new_to_old_dir", map.newToOldDir},
                 {"biggest_structure_size", map.biggestStructureSize},
                 {"grey_buildings", map.greyBuildings},
                 {"mayors_house", map.mayorsHouse},
                 {"billboard", map.billboard},
                 {"friend_walk_space", map.friendWalkSpace},
                 {"chat_square_button_position", map.chatSquareButtonPosition},
                 {"chat_square_objects", map.chatSquareObjects}});
    readRouteIndicators(row, map);
}

static void readFields(TableRow& row, MapOverlays& overlays) {
    row.require({{"fun_circle", overlays.funCircle},
                 {"ftue_finger", overlays.ftueFinger},
                 {"coin_bubble", overlays.coinBubble},
                 {"coin_bubble_show_percentage", overlays.coinBubbleShowPercentage},
                 {"decay_bubble", overlays.decayBubble},
                 {"building_complete", overlays.buildingComplete},
                 {"upgrade_bubble", overlays.upgradeBubble},
                 {"parade_mission_bubble", overlays.paradeMissionBubble},
                 {"chat_bubble", overlays.chatBubble},
                 {"friend_bubble", overlays.friendBubble},
                 {"friend_parade_bubble", overlays.friendParadeBubble},
                 {"fun_bomb_fx_below", overlays.funBombFxBelow},
                 {"fun_bomb_fx_above", overlays.funBombFxAbove},
                 {"collection_text", overlays.collectionText},
                 {"arrow_pointer", overlays.arrowPointer},
                 {"arrow_pointer_fun_circle_scale", overlays.arrowPointerFunCircleScale},
                 {"building_arrows", overlays.buildingArrows}});
}

static void readFields(TableRow& row, AtlasFile& file) {
    row.require({{"atlas", file.atlas}, {"cache", file.cache}});
}

static void readFields(TableRow& row, AssetPack& pack) {
    row.require({{"min_level", pack.minLevel}, {"pack", pack.pack}});
}

static void readFields(TableRow& row, PlaceholderRig& placeholder) {
    row.require({{"bundle", placeholder.skeleton}, {"atlas", placeholder.atlas}});
}

static void readFields(TableRow& row, AssetTables& assets) {
    row.require({{"loading_atlas", assets.loadingAtlas},
                 {"atlases", assets.atlases},
                 {"texture_caches", assets.textureCaches},
                 {"fonts", assets.fonts},
                 {"rig_download_placeholder", assets.placeholder},
                 {"dlpacks", assets.packs}});
}

MapSettings loadMapSettings(TableFolder& tables) { return tables.readSettings<MapSettings>("map.json"); }

MapOverlays loadOverlays(TableFolder& tables) {
    auto overlays = tables.readSettings<MapOverlays>("overlays.json");
    tables.readRows("particles.json", [&](TableRow& row) {
        quarlo::DrawableDescription effect;
        readFields(row, effect);
        if (row.finish()) overlays.particles[row.id()] = std::move(effect);
    });
    return overlays;
}

AssetTables loadAssets(TableFolder& tables) { return tables.readSettings<AssetTables>("assets.json"); }

}  // namespace vandrel
