#include "vandrel/config/mapTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

#include <string>
#include <utility>

namespace vandrel {
namespace {

void readRouteIndicators(TableRow& row, MapSettings& map) {
    row.readPart("route_start", [&](TableRow& part) { readDrawable(part, map.routeStart); });

    quarlo::DrawableDescription arrow;
    row.readPart("route_indicator", [&](TableRow& part) { readDrawable(part, arrow); });
    row.readRows("route_turns", [&](TableRow& turn) {
        int from = 0, to = 0;
        turn.require("from", from);
        turn.require("to", to);
        std::string skin;
        bool flip = false;
        turn.require("skin", skin);
        turn.read("flip_x", flip);

        quarlo::DrawableDescription& indicator = map.routeIndicators[{from, to}] = arrow;
        for (quarlo::LayerDescription& layer : indicator.layers) {
            auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind);
            if (!skeleton) continue;
            skeleton->skin = skin;
            skeleton->flipX = flip;
        }
    });
}

void readAtlases(TableRow& row, const char* field, std::vector<AtlasFile>& atlases) {
    row.readRows(field, [&](TableRow& entry) {
        AtlasFile& file = atlases.emplace_back();
        entry.require("atlas", file.atlas);
        entry.require("cache", file.cache);
    });
}

}  // namespace

MapSettings loadMapSettings(TableFolder& tables) {
    MapSettings map;
    tables.readSettings("map.json", [&](TableRow& row) {
        row.require("grid_texture", map.gridTexture);
        row.require("roads", map.roads);
        row.require("streets", map.streets);
        row.require("sidewalks", map.sidewalks);
        row.require("new_to_old_dir", map.newToOldDir);
        readRouteIndicators(row, map);

        row.require("biggest_structure_size", map.biggestStructureSize);
        row.require("grey_buildings", map.greyBuildings);
        row.require("mayors_house", map.mayorsHouse);
        row.require("billboard", map.billboard);

        row.require("friend_walk_space", map.friendWalkSpace);
        row.require("chat_square_button_position", map.chatSquareButtonPosition);
        row.readRows("chat_square_objects", [&](TableRow& entry) {
            ChatSquareBench& bench = map.chatSquareObjects.emplace_back();
            entry.require("pos", bench.pos);
            entry.require("animations", bench.animations);
        });
    });
    return map;
}

MapOverlays loadOverlays(TableFolder& tables) {
    MapOverlays overlays;
    const std::pair<const char*, quarlo::DrawableDescription*> drawables[] = {
        {"fun_circle", &overlays.funCircle},
        {"ftue_finger", &overlays.ftueFinger},
        {"coin_bubble", &overlays.coinBubble},
        {"decay_bubble", &overlays.decayBubble},
        {"building_complete", &overlays.buildingComplete},
        {"upgrade_bubble", &overlays.upgradeBubble},
        {"parade_mission_bubble", &overlays.paradeMissionBubble},
        {"chat_bubble", &overlays.chatBubble},
        {"friend_bubble", &overlays.friendBubble},
        {"friend_parade_bubble", &overlays.friendParadeBubble},
        {"fun_bomb_fx_below", &overlays.funBombFxBelow},
        {"fun_bomb_fx_above", &overlays.funBombFxAbove},
        {"collection_text", &overlays.collectionText}};

    tables.readSettings("overlays.json", [&](TableRow& row) {
        for (const auto& [field, drawable] : drawables) {
            if (!row.has(field)) row.refuse(field, "is missing");
            row.readPart(field, [&](TableRow& part) { readDrawable(part, *drawable); });
        }
        row.require("coin_bubble_show_percentage", overlays.coinBubbleShowPercentage);
        row.readEntries("arrow_pointer", [&](const std::string& name, TableRow& entry) {
            readDrawable(entry, overlays.arrowPointer[name]);
        });
        row.require("arrow_pointer_fun_circle_scale", overlays.arrowPointerFunCircleScale);
        row.readRows("building_arrows",
                     [&](TableRow& entry) { readDrawable(entry, overlays.buildingArrows.emplace_back()); });
    });
    tables.readRows("particles.json", [&](TableRow& row) {
        quarlo::DrawableDescription effect;
        readDrawable(row, effect);
        if (row.finish()) overlays.particles[row.id()] = std::move(effect);
    });
    return overlays;
}

AssetTables loadAssets(TableFolder& tables) {
    AssetTables assets;
    tables.readSettings("assets.json", [&](TableRow& row) {
        readAtlases(row, "loading_atlas", assets.loadingAtlas);
        readAtlases(row, "atlases", assets.atlases);
        row.require("texture_caches", assets.textureCaches);
        row.require("fonts", assets.fonts);
        row.readPart("rig_download_placeholder", [&](TableRow& part) {
            part.require("bundle", assets.placeholderSkeleton);
            part.require("atlas", assets.placeholderAtlas);
        });
        row.readEntries("dlpacks", [&](const std::string& id, TableRow& entry) {
            AssetPack pack{.id = id};
            entry.require("min_level", pack.minLevel);
            entry.require("pack", pack.pack);
            (void)assets.packs.add(std::move(pack));
        });
    });
    return assets;
}

}  // namespace vandrel
