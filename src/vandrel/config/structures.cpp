#include "vandrel/config/structures.h"

#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"
#include "vandrel/config/reading/tableReferences.h"
#include "vandrel/config/recordNumbers.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

const char* nameOf(StructureType type) {
    switch (type) {
        case StructureType::building:
            return "building";
        case StructureType::venue:
            return "venue";
        case StructureType::improvement:
            return "improvement";
        case StructureType::banner:
            return "banner";
        case StructureType::foundation:
            return "foundation";
        case StructureType::billboard:
            return "billboard";
        case StructureType::structure:
            return "structure";
        case StructureType::plot:
            return "plot";
    }
    return nullptr;  // beyond the last one
}

const std::vector<StructureType>& structureTypes() {
    static const std::vector<StructureType> all = [] {
        std::vector<StructureType> types;
        for (int i = 0; nameOf(static_cast<StructureType>(i)); ++i) {
            types.push_back(static_cast<StructureType>(i));
        }
        return types;
    }();
    return all;
}

std::optional<StructureType> structureTypeOf(std::string_view name) {
    const auto found = std::ranges::find(structureTypes(), name, nameOf);
    return found == structureTypes().end() ? std::nullopt : std::optional(*found);
}

static bool readValue(const Json& value, StructureType& target) {
    const auto type = value.is_string() ? structureTypeOf(value.get<std::string>()) : std::nullopt;
    target = type.value_or(target);
    return type.has_value();
}

static void readFields(TableRow& row, InfoText& info) {
    row.require({{"link", info.link}, {"texts", info.texts}});
}

static void readFields(TableRow& row, ColorVariants& colors) {
    row.require({{"saturation", colors.saturation}, {"lightness", colors.lightness}});
    if (colors.saturation.empty() || colors.lightness.empty())
        row.refuse("saturation", "and lightness need entries");
}

static void readFields(TableRow& row, Entrance& door) {
    row.require({{"cell", door.cell}, {"dir", door.dir}});
    row.read("offset", door.offset);
}

namespace {

constexpr int levels = 3;

// clang-format off
constexpr RecordNumber<StructureRecord> structureNumberList[] = {
    {"vertical_size", "vertical_size", &StructureRecord::verticalSize},
    {"price", "price", &StructureRecord::price},
    {"min_level", "min_level", &StructureRecord::minLevel},
    {"level", "level", &StructureRecord::level},
    {"", "build_time", &StructureRecord::buildTime, {.isServers = true}},
    {"roadworks_time", "", &StructureRecord::roadworksTime},
    {"", "fun_from", &StructureRecord::funStart},
    {"fun_max", "fun_to", &StructureRecord::funCapacity},
    {"fun_circle_scale", "fun_circle_scale", &StructureRecord::funCircleScale, {.isReach = true}},
    {"fun_radius", "fun_radius", &StructureRecord::funRadius, {.isReach = true}},
    {"fun_improvement", "fun_improvement", &StructureRecord::funImprovement},
    {"flotilla_improvement_bonus", "flotilla_improvement_bonus", &StructureRecord::flotillaImprovementBonus},
    {"coins_per_minute", "", &StructureRecord::coinsPerMinute},
    {"max_coins", "", &StructureRecord::maxCoins},
    {"influence_radius", "influence_radius", &StructureRecord::influenceRadius, {.isReach = true}},
    {"influence_power", "influence_power", &StructureRecord::influencePower},
};
// clang-format on

/// What several structures share: the doors of a footprint, the looks of what spans a street.
struct SharedParts {
    std::map<std::string, std::vector<Entrance>> doors;
    std::map<std::string, std::vector<quarlo::MapObjectRotation>> streetLooks;
};

std::string nameKey(const StructureRecord& record) {
    using enum StructureType;
    const bool isDecoration = record.type == improvement || record.type == banner || record.type == billboard;
    return inCapitals(std::string(isDecoration ? "decor" : nameOf(record.type)) + "_" + record.id + "_name");
}

void readTexts(TableRow& row, StructureRecord& record) {
    row.requireText("name", nameKey(record), record.name);
    row.requireText("description", inCapitals(record.id) + "_DESC", record.description);
    row.read("infotext", record.infotext);
}

void readSwitches(TableRow& row, StructureRecord& record) {
    row.read({{"can_collect", record.canCollect},
              {"ignore_visual_decay", record.ignoreVisualDecay},
              {"auto_rotate", record.autoRotate},
              {"stand", record.stand},
              {"not_selectable", record.notSelectable},
              {"not_for_sale", record.notForSale}});
}

/// Dresses the layers that are skeletons. A layer's skin may be written with a placeholder, such as
/// "front_${skin}", which the structure's own skin replaces.
void setSkin(quarlo::MapObjectRotation& rotation, const std::string& skin) {
    static const std::string placeholder = "${skin}";
    for (quarlo::LayerDescription& layer : rotation.look.layers) {
        auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind);
        if (!skeleton) continue;
        const std::size_t place = skeleton->skin.find(placeholder);
        if (place != std::string::npos) skeleton->skin.replace(place, placeholder.size(), skin);
    }
}

/// All levels of a house stand in one skeleton.
void showLevel(StructureRecord& record, int level) {
    for (auto& rotations : record.variations) {
        for (quarlo::LayerDescription& layer : rotations.front().look.layers) {
            auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind);
            if (skeleton) skeleton->animations = {{"idle", "level_" + std::to_string(level) + "_idle"}};
        }
    }
}

void readStreetLook(TableRow& row, const SharedParts& shared, StructureRecord& record) {
    std::string look, skin;
    row.require({{"look", look}, {"skin", skin}});
    const auto found = shared.streetLooks.find(look);
    if (found == shared.streetLooks.end() || found->second.empty()) {
        return row.refuse("look", "is unknown: " + look);
    }

    auto& rotations = record.variations.emplace_back(found->second);
    for (quarlo::MapObjectRotation& rotation : rotations) setSkin(rotation, skin);
}

void readOwnLook(TableRow& row, StructureRecord& record) {
    quarlo::MapObjectRotation rotation;
    readFields(row, rotation);

    std::vector<std::string> skins;
    row.read("skins", skins);
    if (skins.empty()) record.variations.push_back({rotation});
    for (const std::string& skin : skins) {
        auto& rotations = record.variations.emplace_back(1, rotation);
        setSkin(rotations.front(), skin);
    }
    if (record.stand) {
        // A stall faces the street on its other side by being mirrored.
        rotation.look.scale = {-1, 1};
        record.variations.front().push_back(rotation);
    }
}

void readEntrances(TableRow& row, const SharedParts& shared, StructureRecord& record) {
    if (!row.has("entrances") || record.variations.empty()) return;
    std::string doors;
    row.require("entrances", doors);
    const auto found = shared.doors.find(doors);
    if (found == shared.doors.end()) return row.refuse("entrances", "are unknown: " + doors);

    record.entrances = found->second;
    const quarlo::Footprint size = record.variations.front().front().size;
    const bool leadOut = std::ranges::all_of(record.entrances, [&](const Entrance& door) {
        return size.contains(door.cell) && !size.contains(door.cell + door.dir);
    });
    if (!leadOut) row.refuse("entrances", "must stand on the edge of the footprint and lead out of it");
}

void readStructure(TableRow& row, const SharedParts& shared, StructureRecord& record) {
    record.id = row.id();
    row.require("type", record.type);
    if (row.has("fun_max")) record.funStart = 0;
    row.readNumbers(structureNumbers(), record);
    row.read("upgrades", record.upgrades);
    readSwitches(row, record);
    row.read("colors", record.colors);
    // Nothing builds a plot: it has neither look nor name.
    if (record.type == StructureType::plot) return;

    readTexts(row, record);
    if (row.has("variations") || row.has("rotations")) {
        readRotations(row, record);
    } else if (row.has("look")) {
        readStreetLook(row, shared, record);
    } else {
        readOwnLook(row, record);
    }
    readEntrances(row, shared, record);
}

struct LoadedStructures {
    Catalogue<StructureRecord> structures;
    std::map<std::string, std::string> files;  ///< the table's file by the structure's id

    void add(StructureRecord record, TableRow& row) {
        if (!row.finish()) return;
        files.emplace(record.id, row.file());
        if (!structures.add(std::move(record))) row.refuse("", "stands in the tables twice");
    }
};

std::string idAtLevel(const std::string& family, int level) { return family + "_" + std::to_string(level); }

void readFamilies(TableFolder& tables, const std::string& file, const SharedParts& shared,
                  LoadedStructures& loaded) {
    const Json families = tables.read(file);
    for (const auto& [family, fields] : families.items()) {
        for (int level = 1; level <= levels; ++level) {
            TableRow row(fields, file, idAtLevel(family, level), tables.report(), level);
            StructureRecord record;
            record.level = level;
            readStructure(row, shared, record);

            if (level < levels) record.upgrades = {idAtLevel(family, level + 1)};
            row.read("tech", record.tech);
            for (std::string& otherLook : record.tech) otherLook = idAtLevel(otherLook, level);
            showLevel(record, level);
            loaded.add(std::move(record), row);
        }
    }
}

/// Reads a file whose members are lists, such as the doors of each kind of footprint.
template <typename Part>
std::map<std::string, std::vector<Part>> readSharedParts(TableFolder& tables, const std::string& file) {
    std::map<std::string, std::vector<Part>> parts;
    const Json content = tables.read(file);
    TableRow row(content, file, "", tables.report());
    for (const auto& [name, unused] : content.items()) row.read(name, parts[name]);
    return parts;
}

}  // namespace

std::span<const RecordNumber<StructureRecord>> structureNumbers() { return structureNumberList; }

Catalogue<StructureRecord> loadStructures(TableFolder& tables) {
    const SharedParts shared = {
        .doors = readSharedParts<Entrance>(tables, "structures/doors.json"),
        .streetLooks = readSharedParts<quarlo::MapObjectRotation>(tables, "structures/street_looks.json")};
    LoadedStructures loaded;
    for (const char* file :
         {"structures/residences.json", "structures/shops.json", "structures/venues.json"}) {
        readFamilies(tables, file, shared, loaded);
    }
    for (const char* file :
         {"structures/decorations.json", "structures/banners.json", "structures/special.json"}) {
        tables.readRows(file, [&](TableRow& row) {
            StructureRecord record;
            readStructure(row, shared, record);
            loaded.add(std::move(record), row);
        });
    }

    for (StructureRecord& record : loaded.structures) {
        const std::string& file = loaded.files[record.id];
        keepKnownIds(record.upgrades, loaded.structures, file, record.id, "upgrades", tables.report());
        keepKnownIds(record.tech, loaded.structures, file, record.id, "tech", tables.report());
    }
    return std::move(loaded.structures);
}

}  // namespace vandrel
