#include "vandrel/config/streetTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

#include <utility>

namespace vandrel {

namespace {

constexpr int kOpenStreet = 4;

/// A picture that lies on one cell of the street.
std::vector<std::vector<quarlo::MapObjectRotation>> pictureOnStreet(const std::string& texture,
                                                                    pelk::Size size) {
    quarlo::LayerDescription layer{.offset = {0, 50},
                                   .kind = quarlo::ImageLayer{.texture = texture, .size = size}};
    return {{{.size = {1, 1}, .cells = {kOpenStreet}, .look = {.layers = {std::move(layer)}}}}};
}

void readEffect(TableRow& row, PowerupRecord& record) {
    int effects = 0;
    const auto choose = [&](const char* field, auto effect, auto readFields) {
        if (!row.has(field)) return;
        ++effects;
        readFields(effect);
        record.effect = effect;
    };
    const auto readBoost = [&](const char* field, auto& boost) {
        row.readPart(field, [&](TableRow& part) {
            part.require("amount", boost.amount);
            part.require("duration", boost.duration);
        });
    };
    choose("speed_boost", SpeedBoost{}, [&](SpeedBoost& boost) { readBoost("speed_boost", boost); });
    choose("fun_boost", FunBoost{}, [&](FunBoost& boost) { readBoost("fun_boost", boost); });
    choose("anti_slow", AntiSlow{}, [&](AntiSlow& peace) { row.require("anti_slow", peace.duration); });
    choose("time", ExtraTime{}, [&](ExtraTime& time) { row.require("time", time.seconds); });
    choose("fun_bomb", FunBomb{}, [&](FunBomb& bomb) {
        row.readPart("fun_bomb", [&](TableRow& part) { part.require("radius", bomb.radius); });
    });
    choose("resources", FreeResources{}, [&](FreeResources& gift) {
        row.readPart("resources", [&](TableRow& part) {
            part.read("coins", gift.coins);
            part.read("stamina", gift.stamina);
            part.read("premium", gift.premium);
        });
    });
    if (effects != 1) row.refuse("", "needs exactly one effect");
}

void readRotations(TableRow& row, quarlo::MapObjectDescription& object) {
    auto& rotations = object.variations.emplace_back();
    row.readRows("rotations", [&](TableRow& entry) { readRotation(entry, rotations.emplace_back()); });
    if (rotations.empty()) row.refuse("rotations", "need an entry");
}

void readRoadblock(TableRow& row, RoadblockDescription& block) {
    row.read("generic_size", block.genericSize);
    row.read("no_offset", block.noOffset);
    readRotations(row, block);
}

}  // namespace

Catalogue<PowerupRecord> loadPowerups(TableFolder& tables) {
    Catalogue<PowerupRecord> powerups;
    tables.readRows("powerups.json", [&](TableRow& row) {
        PowerupRecord record;
        record.id = row.id();
        row.require("color", record.color);
        row.require("icon", record.icon);
        row.require("text", record.text);
        row.read("display_duration", record.displayDuration);
        row.read("particles", record.particles);
        readEffect(row, record);
        record.variations = pictureOnStreet(record.icon, {150, 130});
        if (row.finish()) (void)powerups.add(std::move(record));
    });
    return powerups;
}

Catalogue<KeyRecord> loadKeys(TableFolder& tables) {
    Catalogue<KeyRecord> keys;
    tables.readRows("keys.json", [&](TableRow& row) {
        KeyRecord record;
        record.id = row.id();
        row.require("texture", record.texture);
        record.variations = pictureOnStreet(record.texture, {149, 131});
        if (row.finish()) (void)keys.add(std::move(record));
    });
    return keys;
}

RoadworksSettings loadRoadworks(TableFolder& tables) {
    RoadworksSettings roadworks;
    tables.readSettings("roadworks.json", [&](TableRow& row) {
        row.require("level_gate", roadworks.levelGate);
        row.require("max_roadworks", roadworks.maxRoadworks);
        row.require("roadwork_chance", roadworks.roadworkChance);
        row.require("min_appear_time", roadworks.minAppearTime);
        row.require("player_level_multiplier", roadworks.playerLevelMultiplier);
        row.require("building_level_multiplier", roadworks.buildingLevelMultiplier);
        row.require("removal_cost", roadworks.removalCost);
        row.require("removal_cost_player_level_multiplier", roadworks.removalCostPlayerLevelMultiplier);
        row.require("animations", roadworks.animations);
        row.readPart("rig", [&](TableRow& part) {
            part.require("vertical_size", roadworks.rig.verticalSize);
            readRotations(part, roadworks.rig);
        });
    });
    return roadworks;
}

ProtesterSettings loadProtesters(TableFolder& tables) {
    ProtesterSettings protesters;
    tables.readSettings("protesters.json", [&](TableRow& row) {
        row.require("level_gate", protesters.levelGate);
        row.require("base_protester_amount", protesters.baseProtesterAmount);
        row.require("protesters_per_level", protesters.protestersPerLevel);
        row.require("spawnDelayMin", protesters.spawnDelayMin);
        row.require("spawnDelayMax", protesters.spawnDelayMax);
        row.require("minHealth", protesters.minHealth);
        row.require("maxHealth", protesters.maxHealth);
        row.require("generic_size", protesters.genericSize);
        row.require("vertical_size", protesters.verticalSize);
        readRotations(row, protesters);
    });
    return protesters;
}

MovingProtesterSettings loadMovingProtesters(TableFolder& tables) {
    MovingProtesterSettings protesters;
    tables.readSettings("moving_protesters.json", [&](TableRow& row) {
        row.require("speed", protesters.speed);
        readDrawable(row, protesters.look);
    });
    return protesters;
}

MissionObjects loadMissionObjects(TableFolder& tables) {
    MissionObjects objects;
    tables.readSettings("mission_objects.json", [&](TableRow& row) {
        const auto readLook = [](quarlo::DrawableDescription& look) {
            return [&look](TableRow& part) { readDrawable(part, look); };
        };
        row.readPart("star", readLook(objects.star));
        row.readPart("color_key", readLook(objects.colorKey));
        row.readPart("parade_structure_marker", readLook(objects.structureMarker));
        row.readPart("roadblock", [&](TableRow& part) { readRoadblock(part, objects.roadblock); });
        row.readPart("color_block", [&](TableRow& part) { readRoadblock(part, objects.colorBlock); });
        row.require("color_block_colors", objects.colors);
    });
    return objects;
}

}  // namespace vandrel
