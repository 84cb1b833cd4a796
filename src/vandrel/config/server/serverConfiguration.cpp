#include "vandrel/config/server/serverConfiguration.h"

#include "vandrel/config/GameTables.h"
#include "vandrel/config/reading/TableFolder.h"

#include <optional>
#include <string>

namespace vandrel {
namespace {

// Texts stay out: the player reads them in another language.
Json entryOf(const StructureRecord& record) {
    Json entry = {{"id", record.id},
                  {"type", nameOf(record.type)},
                  {"price", record.price},
                  {"min_level", record.minLevel},
                  {"upgrades", record.upgrades},
                  {"fun_from", record.funStart},
                  {"fun_to", record.funCapacity},
                  {"fun_circle_scale", record.funCircleScale},
                  {"fun_radius", record.funRadius},
                  {"fun_improvement", record.funImprovement},
                  {"influence_radius", record.influenceRadius},
                  {"influence_power", record.influencePower}};
    if (record.level) entry["level"] = *record.level;
    if (record.verticalSize) entry["vertical_size"] = *record.verticalSize;
    if (record.flotillaImprovementBonus) {
        entry["flotilla_improvement_bonus"] = *record.flotillaImprovementBonus;
    }
    return entry;
}

Json entryOf(const FloatRecord& record) {
    Json entry = {{"id", record.id},
                  {"level", record.level},
                  {"price", record.price},
                  {"min_level", record.minLevel},
                  {"upgrades", record.upgrades},
                  {"keys", record.keys},
                  {"fun_amount", record.funAmount},
                  {"fun_radius", record.funRadius},
                  {"fun_circle_scale", record.funCircleScale}};
    if (record.itemCount) entry["item_count"] = *record.itemCount;
    return entry;
}

template <typename Record>
void completeRows(Json& rows, const std::string& file, const Catalogue<Record>& catalogue,
                  TableReport& report) {
    Json complete = Json::array();
    for (const Json& row : rows) {
        const std::string id = pelk::readText(row, "id").value_or("");
        if (const Record* record = catalogue.find(id)) {
            Json& entry = complete.emplace_back(entryOf(*record));
            entry.update(row);
        } else {
            report.push_back({file, id, "id", "names what does not exist"});
        }
    }
    rows = std::move(complete);
}

}  // namespace

Json composeServerConfiguration(const std::filesystem::path& folder, const GameTables& tables,
                                TableReport& report) {
    TableFolder files(folder, report);
    Json configuration = Json::object();
    for (const std::string& file : files.filesIn("")) {
        configuration[file.substr(0, file.find('.'))] = files.read(file);
    }
    completeRows(configuration["buildings"], "buildings.json", tables.structures, report);
    completeRows(configuration["flotilla"], "flotilla.json", tables.floats, report);
    return configuration;
}

}  // namespace vandrel
