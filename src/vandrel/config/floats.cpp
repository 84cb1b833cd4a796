#include "vandrel/config/floats.h"

#include "pelk/base/contains.h"
#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/reading/drawableTables.h"
#include "vandrel/config/recordNumbers.h"

#include <cctype>
#include <utility>

namespace vandrel {

static bool readValue(const Json& value, SpecialFloat& target) {
    target = SpecialFloat::mayor;
    return value == "mayor";
}

namespace {

constexpr int steps = 3;

// clang-format off
constexpr RecordNumber<FloatRecord> floatNumberList[] = {
    {"", "level", &FloatRecord::level},
    {"price", "price", &FloatRecord::price},
    {"min_level", "min_level", &FloatRecord::minLevel},
    {"item_count", "item_count", &FloatRecord::itemCount},
    {"", "build_time", &FloatRecord::buildTime, {.isServers = true}},
    {"fun_amount", "fun_amount", &FloatRecord::funAmount, {.isRequired = true}},
    {"fun_radius", "fun_radius", &FloatRecord::funRadius, {.isRequired = true, .isReach = true}},
    {"fun_circle_scale", "fun_circle_scale", &FloatRecord::funCircleScale, {.isReach = true}},
};
// clang-format on

std::string stemOf(std::string family) {
    if (family.starts_with('_')) family.erase(0, 1);
    return inCapitals(std::move(family));
}

void readFloat(TableRow& row, const std::string& family, FloatRecord& record) {
    record.id = row.id();
    std::string nameStem = stemOf(family), descriptionStem = nameStem;
    row.read({{"name_stem", nameStem}, {"description_stem", descriptionStem}});
    const std::string step = "_" + std::to_string(record.level);
    row.requireText("name", "FLOT_NAME_" + nameStem + step, record.name);
    row.requireText("description", "FLOT_DESC_" + descriptionStem + step, record.description);

    row.readNumbers(floatNumbers(), record);
    row.read({{"keys", record.keys}, {"special", record.special}, {"not_reward", record.notReward}});
    readFields(row, record.look.layers.emplace_back());
}

void readFamily(const Json& fields, const std::string& file, const std::string& family, TableReport& report,
                Catalogue<FloatRecord>& floats) {
    for (int step = 1; step <= steps; ++step) {
        TableRow row(fields, file, family + "_" + std::to_string(step), report, step);
        FloatRecord record;
        record.level = step;
        readFloat(row, family, record);
        if (step < steps) record.upgrades = {family + "_" + std::to_string(step + 1)};

        if (auto* skeleton = std::get_if<quarlo::SkeletonLayer>(&record.look.layers.front().kind)) {
            const std::string level = "level_" + std::to_string(step);
            skeleton->animations = {{"idle", "shop_" + level},
                                    {"idle_45", level + "_idle_45"},
                                    {"idle_135", level + "_idle_135"}};
        }
        if (row.finish() && !floats.add(std::move(record))) row.refuse("", "stands in the table twice");
    }
}

}  // namespace

std::span<const RecordNumber<FloatRecord>> floatNumbers() { return floatNumberList; }

Catalogue<FloatRecord> loadFloats(TableFolder& tables) {
    static const std::string tableName = "floats.json";
    Catalogue<FloatRecord> floats;
    const Json families = tables.read(tableName);
    for (const auto& [family, fields] : families.items()) {
        if (!pelk::findMember(fields, "special")) {
            readFamily(fields, tableName, family, tables.report(), floats);
            continue;
        }
        TableRow row(fields, tableName, family, tables.report());
        FloatRecord record;
        readFloat(row, family, record);
        if (row.finish() && !floats.add(std::move(record))) row.refuse("", "stands in the table twice");
    }
    return floats;
}

int getFullPrice(const Catalogue<FloatRecord>& floats, std::string_view id) {
    const FloatRecord* record = floats.find(id);
    int price = 0;
    // Each turn goes one level down, so a loop in the server's upgrade lists ends too.
    while (record) {
        price += record->price;
        const FloatRecord* previous = nullptr;
        for (const FloatRecord& candidate : floats) {
            const bool leadsHere = pelk::contains(candidate.upgrades, record->id);
            if (!previous && record->level > 1 && candidate.level == record->level - 1 && leadsHere) {
                previous = &candidate;
            }
        }
        record = previous;
    }
    return price;
}

std::vector<std::string> floatFamily(const Catalogue<FloatRecord>& floats, const std::string& id) {
    std::vector<std::string> family = {id};
    for (std::size_t i = 0; i < family.size(); ++i) {
        const FloatRecord* record = floats.find(family[i]);
        if (!record) continue;
        for (const std::string& upgrade : record->upgrades) {
            if (!pelk::contains(family, upgrade)) family.push_back(upgrade);
        }
    }
    return family;
}

}  // namespace vandrel
