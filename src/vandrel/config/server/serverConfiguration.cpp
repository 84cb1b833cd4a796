#include "vandrel/config/server/serverConfiguration.h"

#include "pelk/base/contains.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/reading/TableFolder.h"
#include "vandrel/config/recordNumbers.h"

#include <algorithm>
#include <optional>
#include <set>
#include <string>

namespace vandrel {
namespace {

template <class Record>
void addNumbers(Json& entry, std::span<const RecordNumber<Record>> numbers, const Record& record) {
    for (const RecordNumber<Record>& number : numbers) {
        if (number.forServer.empty() || number.traits.isServers) continue;
        const auto add = [&](auto value) { entry[std::string(number.forServer)] = value; };
        std::visit(
            [&](auto value) {
                if constexpr (requires { *(record.*value); }) {
                    if (record.*value) add(*(record.*value));
                } else {
                    add(record.*value);
                }
            },
            number.value);
    }
}

// Texts stay out: the player reads them in another language.
Json entryOf(const StructureRecord& record) {
    Json entry = {{"id", record.id}, {"type", nameOf(record.type)}, {"upgrades", record.upgrades}};
    addNumbers(entry, structureNumbers(), record);
    return entry;
}

Json entryOf(const FloatRecord& record) {
    Json entry = {{"id", record.id}, {"upgrades", record.upgrades}, {"keys", record.keys}};
    addNumbers(entry, floatNumbers(), record);
    return entry;
}

/// Whether the game reads such a field of the server's rows.
template <class Record>
bool isKnown(std::string_view field, const Json& entry, std::span<const RecordNumber<Record>> numbers) {
    return entry.contains(field) || field == "required_tech" ||
           pelk::contains(numbers, field, &RecordNumber<Record>::forServer);
}

template <typename Record>
void completeRows(Json& rows, const std::string& file, const Catalogue<Record>& catalogue,
                  std::span<const RecordNumber<Record>> numbers, TableReport& report) {
    Json complete = Json::array();
    for (const Json& row : rows) {
        const std::string id = pelk::readText(row, "id").value_or("");
        if (const Record* record = catalogue.find(id)) {
            Json& entry = complete.emplace_back(entryOf(*record));
            for (const auto& [field, value] : row.items()) {
                if (!isKnown(field, entry, numbers))
                    report.push_back({file, id, field, "is no field of this table"});
            }
            entry.update(row);
        } else {
            report.push_back(namesUnknown(id, file, id, "id"));
        }
    }
    rows = std::move(complete);
}

/// Clothes that can be bought must be there to be worn.
void checkClothes(const Json& rows, const DesignerTables& designer, TableReport& report) {
    std::set<std::string> parts;
    for (const auto& [category, list] : designer.allParts) parts.insert(list.begin(), list.end());
    for (const Json& row : rows) {
        const std::string id = pelk::readText(row, "id").value_or("");
        if (!parts.contains(id)) report.push_back(namesUnknown(id, "server/designer_parts.json", id, "id"));
    }
}

}  // namespace

Json composeServerConfiguration(const std::filesystem::path& folder, const GameTables& tables,
                                TableReport& report) {
    TableFolder files(folder, report);
    Json configuration = Json::object();
    for (const std::string& file : files.filesIn("")) {
        configuration[file.substr(0, file.find('.'))] = files.read(file);
    }
    completeRows(configuration["buildings"], "server/buildings.json", tables.structures, structureNumbers(),
                 report);
    completeRows(configuration["flotilla"], "server/flotilla.json", tables.floats, floatNumbers(), report);
    checkClothes(configuration["designer_parts"], tables.designer, report);
    keepCauses(report);
    return configuration;
}

}  // namespace vandrel
