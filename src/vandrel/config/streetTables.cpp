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

void readRotations(TableRow& row, quarlo::MapObjectDescription& object) {
    auto& rotations = object.variations.emplace_back();
    row.require("rotations", rotations);
    if (rotations.empty()) row.refuse("rotations", "need an entry");
}

}  // namespace

static void readFields(TableRow& row, SpeedBoost& boost) {
    row.require({{"amount", boost.amount}, {"duration", boost.duration}});
}
static void readFields(TableRow& row, FunBoost& boost) {
    row.require({{"amount", boost.amount}, {"duration", boost.duration}});
}
static void readFields(TableRow& row, FunBomb& bomb) { row.require("radius", bomb.radius); }
static void readFields(TableRow& row, FreeResources& gift) {
    row.read({{"coins", gift.coins}, {"stamina", gift.stamina}, {"premium", gift.premium}});
}
static bool readValue(const Json& value, AntiSlow& peace) { return readValue(value, peace.duration); }
static bool readValue(const Json& value, ExtraTime& time) { return readValue(value, time.seconds); }

static void readEffect(TableRow& row, PowerupRecord& record) {
    int effects = 0;
    const auto readIfNamed = [&](const char* field, auto effect) {
        if (!row.has(field)) return;
        ++effects;
        row.read(field, effect);
        record.effect = effect;
    };
    readIfNamed("speed_boost", SpeedBoost{});
    readIfNamed("fun_boost", FunBoost{});
    readIfNamed("anti_slow", AntiSlow{});
    readIfNamed("time", ExtraTime{});
    readIfNamed("fun_bomb", FunBomb{});
    readIfNamed("resources", FreeResources{});
    if (effects != 1) row.refuse("", "needs exactly one effect");
}

static void readFields(TableRow& row, PowerupRecord& record) {
    row.require({{"color", record.color}, {"icon", record.icon}, {"text", record.text}});
    row.read({{"display_duration", record.displayDuration}, {"particles", record.particles}});
    readEffect(row, record);
    record.variations = pictureOnStreet(record.icon, {150, 130});
}

static void readFields(TableRow& row, KeyRecord& record) {
    row.require("texture", record.texture);
    record.variations = pictureOnStreet(record.texture, {149, 131});
}

static void readFields(TableRow& row, quarlo::MapObjectDescription& object) {
    row.require("vertical_size", object.verticalSize);
    readRotations(row, object);
}

static void readFields(TableRow& row, RoadworksSettings& roadworks) {
    row.require({{"level_gate", roadworks.levelGate},
                 {"max_roadworks", roadworks.maxRoadworks},
                 {"roadwork_chance", roadworks.roadworkChance},
                 {"min_appear_time", roadworks.minAppearTime},
                 {"player_level_multiplier", roadworks.playerLevelMultiplier},
                 {"building_level_multiplier", roadworks.buildingLevelMultiplier},
                 {"removal_cost", roadworks.removalCost},
                 {"removal_cost_player_level_multiplier", roadworks.removalCostPlayerLevelMultiplier},
                 {"animations", roadworks.animations},
                 {"rig", roadworks.rig}});
}

static void readFields(TableRow& row, ProtesterSettings& protesters) {
    row.require({{"level_gate", protesters.levelGate},
                 {"base_protester_amount", protesters.baseProtesterAmount},
                 {"protesters_per_level", protesters.protestersPerLevel},
                 {"spawnDelayMin", protesters.spawnDelayMin},
                 {"spawnDelayMax", protesters.spawnDelayMax},
                 {"minHealth", protesters.minHealth},
                 {"maxHealth", protesters.maxHealth},
                 {"generic_size", protesters.genericSize},
                 {"vertical_size", protesters.verticalSize}});
    readRotations(row, protesters);
}

static void readFields(TableRow& row, MovingProtesterSettings& protesters) {
    row.require("speed", protesters.speed);
    readFields(row, protesters.look);
}

static void readFields(TableRow& row, RoadblockDescription& block) {
    row.read({{"generic_size", block.genericSize}, {"no_offset", block.noOffset}});
    readRotations(row, block);
}

static void readFields(TableRow& row, MissionObjects& objects) {
    row.require({{"star", objects.star},
                 {"color_key", objects.colorKey},
                 {"parade_structure_marker", objects.structureMarker},
                 {"roadblock", objects.roadblock},
                 {"color_block", objects.colorBlock},
                 {"color_block_colors", objects.colors}});
}

Catalogue<PowerupRecord> loadPowerups(TableFolder& tables) {
    return tables.readCatalogue<PowerupRecord>("powerups.json");
}

Catalogue<KeyRecord> loadKeys(TableFolder& tables) { return tables.readCatalogue<KeyRecord>("keys.json"); }

RoadworksSettings loadRoadworks(TableFolder& tables) {
    return tables.readSettings<RoadworksSettings>("roadworks.json");
}

ProtesterSettings loadProtesters(TableFolder& tables) {
    return tables.readSettings<ProtesterSettings>("protesters.json");
}

MovingProtesterSettings loadMovingProtesters(TableFolder& tables) {
    return tables.readSettings<MovingProtesterSettings>("moving_protesters.json");
}

MissionObjects loadMissionObjects(TableFolder& tables) {
    return tables.readSettings<MissionObjects>("mission_objects.json");
}

}  // namespace vandrel
