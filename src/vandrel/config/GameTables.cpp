#include "vandrel/config/GameTables.h"

#include "vandrel/config/TableFolder.h"
#include "vandrel/config/floatTables.h"
#include "vandrel/config/streetTables.h"
#include "vandrel/config/structureTables.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

/// Takes the ids out of a list that its catalogue does not know.
template <typename Record>
void keepKnownIds(std::vector<std::string>& ids, const Catalogue<Record>& catalogue, const std::string& owner,
                  const std::string& field, TableReport& report) {
    std::erase_if(ids, [&](const std::string& id) {
        if (catalogue.contains(id)) return false;
        report.push_back({"", owner, field, "names what does not exist: " + id});
        return true;
    });
}

void keepKnownReferences(GameTables& tables, TableReport& report) {
    for (StructureRecord& structure : tables.structures) {
        keepKnownIds(structure.upgrades, tables.structures, structure.id, "upgrades", report);
        keepKnownIds(structure.tech, tables.structures, structure.id, "looks", report);
    }
    for (FloatRecord& record : tables.floats) {
        keepKnownIds(record.upgrades, tables.floats, record.id, "upgrades", report);
        keepKnownIds(record.keys, tables.keys, record.id, "keys", report);
    }
}

}  // namespace

GameTables loadGameTables(const std::filesystem::path& folder, TableReport& report) {
    TableFolder files(folder, report);
    GameTables tables;
    tables.structures = loadStructures(files);
    tables.floats = loadFloats(files);
    tables.powerups = loadPowerups(files);
    tables.keys = loadKeys(files);
    tables.roadworks = loadRoadworks(files);
    tables.protesters = loadProtesters(files);
    tables.movingProtesters = loadMovingProtesters(files);
    tables.missionObjects = loadMissionObjects(files);

    keepKnownReferences(tables, report);
    return tables;
}

}  // namespace vandrel
