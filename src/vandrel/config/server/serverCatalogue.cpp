#include "vandrel/config/server/serverCatalogue.h"

#include "quarlo/base/strings.h"
#include "quarlo/log/Logger.h"
#include "vandrel/config/GameTables.h"
#include "vandrel/config/floats.h"
#include "vandrel/config/reading/tableValues.h"
#include "vandrel/config/recordNumbers.h"
#include "vandrel/config/server/ServerRow.h"

#include <algorithm>
#include <string_view>

namespace vandrel {
namespace {

constinit const quarlo::Logger serverCatalogueLog("vandrel.config.server.serverCatalogue");

/// What the server leaves out is as in a new record.
template <class Record>
void mergeNumbers(ServerRow& row, std::span<const RecordNumber<Record>> numbers, Record& record) {
    static const Record fresh;
    for (const RecordNumber<Record>& number : numbers) {
        if (number.forServer.empty()) continue;
        const Record& whenMissing = number.traits.isServers ? record : fresh;
        const NumberRange range = number.traits.isReach ? NumberRange{.most = longestSide} : NumberRange{};
        std::visit(
            [&](auto value) { row.number(number.forServer, record.*value, whenMissing.*value, range); },
            number.value);
    }
}

void mergeStructure(ServerRow& row, StructureRecord& record, const GameTables& tables) {
    std::string type = nameOf(record.type);
    row.text("type", type);
    row.text("name", record.name);
    row.text("description", record.description);
    mergeNumbers(row, structureNumbers(), record);
    row.ids("upgrades", record.upgrades, tables.structures);
    if (row.fields().contains("tech")) row.ids("tech", record.tech, tables.structures);
    if (!row.apply()) return;

    // Without its kind a venue would come back as something that earns nothing.
    record.type = structureTypeOf(quarlo::toLower(type)).value_or(record.type);
}

void mergeFloat(ServerRow& row, FloatRecord& record, const GameTables& tables) {
    row.text("name", record.name);
    row.text("description", record.description);
    mergeNumbers(row, floatNumbers(), record);
    row.ids("keys", record.keys, tables.keys);
    row.ids("upgrades", record.upgrades, tables.floats);
    row.ids("required_tech", record.requiredTech, tables.structures);
    (void)row.apply();
}

/// Each float belongs to the tab that sells its family.
void sortIntoCategories(GameTables& tables) {
    for (const auto& [tab, ids] : tables.shops.flotillaShop) {
        for (const std::string& sold : ids) {
            for (const std::string& id : floatFamily(tables.floats, sold)) {
                if (FloatRecord* record = tables.floats.find(id)) record->category = tab;
            }
        }
    }
}

}  // namespace

void mergeStructures(const pelk::Json& configuration, GameTables& tables) {
    forEachRow(configuration, "buildings", [&](ServerRow& row) {
        if (StructureRecord* record = tables.structures.find(row.id())) {
            mergeStructure(row, *record, tables);
        } else {
            serverCatalogueLog.error("No structure with id", row.id(), "available in local config");
        }
    });
}

void mergeFloats(const pelk::Json& configuration, GameTables& tables) {
    forEachRow(configuration, "flotilla", [&](ServerRow& row) {
        if (FloatRecord* record = tables.floats.find(row.id())) {
            mergeFloat(row, *record, tables);
        } else {
            serverCatalogueLog.error("No float with id", row.id(), "available in local config");
        }
    });
    sortIntoCategories(tables);
}

}  // namespace vandrel
