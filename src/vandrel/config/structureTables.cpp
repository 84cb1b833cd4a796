#include "vandrel/config/structureTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/drawableTables.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace vandrel {

namespace {

constexpr int kLevels = 3;

/// What several structures share: the doors of a footprint, the looks of what spans a street.
struct SharedParts {
    std::map<std::string, std::vector<Entrance>> doors;
    std::map<std::string, std::vector<quarlo::MapObjectRotation>> streetLooks;
};

std::string inCapitals(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::toupper(c); });
    return text;
}

std::string nameKey(const StructureRecord& record) {
    const bool isDecoration =
        record.type == "improvement" || record.type == "banner" || record.type == "billboard";
    return inCapitals((isDecoration ? "decor" : record.type) + "_" + record.id + "_name");
}

void readTexts(TableRow& row, StructureRecord& record) {
    row.requireText("name", nameKey(record), record.name);
    row.requireText("description", inCapitals(record.id) + "_DESC", record.description);

    row.readPart("infotext", [&](TableRow& part) {
        InfoText& info = record.infotext.emplace();
        part.require("link", info.link);
        part.require("texts", info.texts);
    });
}

void readNumbers(TableRow& row, StructureRecord& record) {
    row.read("price", record.price);
    row.read("min_level", record.minLevel);
    row.read("level", record.level);
    row.read("upgrades", record.upgrades);
    row.require("vertical_size", record.verticalSize);

    if (row.has("fun_max")) record.funStart = 0;
    row.read("fun_max", record.funCapacity);
    row.read("fun_circle_scale", record.funCircleScale);
    row.read("fun_radius", record.funRadius);
    row.read("fun_improvement", record.funImprovement);
    row.read("flotilla_improvement_bonus", record.flotillaImprovementBonus);

    row.read("coins_per_minute", record.coinsPerMinute);
    row.read("max_coins", record.maxCoins);
    row.read("influence_radius", record.influenceRadius);
    row.read("influence_power", record.influencePower);
}

void readSwitches(TableRow& row, StructureRecord& record) {
    row.read("can_collect", record.canCollect);
    row.read("ignore_visual_decay", record.ignoreVisualDecay);
    row.read("auto_rotate", record.autoRotate);
    row.read("stand", record.stand);
    row.read("not_selectable", record.notSelectable);
    row.read("not_for_sale", record.notForSale);
}

void readColors(TableRow& row, StructureRecord& record) {
    if (!row.has("saturation") && !row.has("lightness")) return;
    ColorVariants& colors = record.colors.emplace();
    row.require("saturation", colors.saturation);
    row.require("lightness", colors.lightness);
    if (colors.saturation.empty() || colors.lightness.empty())
        row.refuse("saturation", "and lightness need entries");
}

/// What is drawn by skeletons gets its skin: each layer its own variant of it where its skin has a
/// placeholder.
void setSkin(quarlo::MapObjectRotation& rotation, const std::string& skin) {
    static const std::string kPlaceholder = "${skin}";
    for (quarlo::LayerDescription& layer : rotation.look.layers) {
        auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&layer.kind);
        if (!skeleton) continue;
        const std::size_t place = skeleton->skin.find(kPlaceholder);
        if (place != std::string::npos) skeleton->skin.replace(place, kPlaceholder.size(), skin);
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
    row.require("look", look);
    row.require("skin", skin);
    const auto found = shared.streetLooks.find(look);
    if (found == shared.streetLooks.end() || found->second.empty()) {
        return row.refuse("look", "is unknown: " + look);
    }

    auto& rotations = record.variations.emplace_back(found->second);
    for (quarlo::MapObjectRotation& rotation : rotations) setSkin(rotation, skin);
}

void readOwnLook(TableRow& row, StructureRecord& record) {
    quarlo::MapObjectRotation rotation;
    readRotation(row, rotation);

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
    if (!row.has("doors") || record.variations.empty()) return;
    std::string doors;
    row.require("doors", doors);
    const auto found = shared.doors.find(doors);
    if (found == shared.doors.end()) return row.refuse("doors", "are unknown: " + doors);

    record.entrances = found->second;
    const quarlo::Footprint size = record.variations.front().front().size;
    const bool leadOut = std::ranges::all_of(record.entrances, [&](const Entrance& door) {
        return size.contains(door.cell) && !size.contains(door.cell + door.dir);
    });
    if (!leadOut) row.refuse("doors", "must stand on the edge of the footprint and lead out of it");
}

void readStructure(TableRow& row, const SharedParts& shared, StructureRecord& record) {
    record.id = row.id();
    row.require("type", record.type);
    readNumbers(row, record);
    readSwitches(row, record);
    readColors(row, record);
    // Nothing builds a plot: it has neither look nor name.
    if (record.type == "plot") return;

    readTexts(row, record);
    if (row.has("look")) {
        readStreetLook(row, shared, record);
    } else {
        readOwnLook(row, record);
    }
    readEntrances(row, shared, record);
}

void add(Catalogue<StructureRecord>& structures, StructureRecord record, TableRow& row) {
    if (row.finish() && !structures.add(std::move(record))) row.refuse("", "stands in the tables twice");
}

std::string idAtLevel(const std::string& family, int level) { return family + "_" + std::to_string(level); }

void readFamilies(TableFolder& tables, const std::string& file, const SharedParts& shared,
                  Catalogue<StructureRecord>& structures) {
    const Json families = tables.read(file);
    for (const auto& [family, fields] : families.items()) {
        for (int level = 1; level <= kLevels; ++level) {
            TableRow row(fields, file, idAtLevel(family, level), tables.report(), level);
            StructureRecord record;
            record.level = level;
            readStructure(row, shared, record);

            if (level < kLevels) record.upgrades = {idAtLevel(family, level + 1)};
            row.read("looks", record.tech);
            for (std::string& otherLook : record.tech) otherLook = idAtLevel(otherLook, level);
            showLevel(record, level);
            add(structures, std::move(record), row);
        }
    }
}

SharedParts readSharedParts(TableFolder& tables) {
    SharedParts shared;
    const auto readEach = [&](const std::string& file, auto readEntry) {
        const Json content = tables.read(file);
        TableRow sets(content, file, "", tables.report());
        for (const auto& [name, unused] : content.items()) {
            sets.readRows(name, [&](TableRow& entry) { readEntry(name, entry); });
        }
    };
    readEach("structures/doors.json", [&](const std::string& name, TableRow& entry) {
        Entrance& door = shared.doors[name].emplace_back();
        entry.require("cell", door.cell);
        entry.require("dir", door.dir);
        entry.read("offset", door.offset);
    });
    readEach("structures/street_looks.json", [&](const std::string& name, TableRow& entry) {
        readRotation(entry, shared.streetLooks[name].emplace_back());
    });
    return shared;
}

}  // namespace

Catalogue<StructureRecord> loadStructures(TableFolder& tables) {
    const SharedParts shared = readSharedParts(tables);
    Catalogue<StructureRecord> structures;

    for (const char* file :
         {"structures/residences.json", "structures/shops.json", "structures/venues.json"}) {
        readFamilies(tables, file, shared, structures);
    }
    for (const char* file :
         {"structures/decorations.json", "structures/banners.json", "structures/special.json"}) {
        tables.readRows(file, [&](TableRow& row) {
            StructureRecord record;
            readStructure(row, shared, record);
            add(structures, std::move(record), row);
        });
    }
    return structures;
}

}  // namespace vandrel
