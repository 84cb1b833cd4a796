#include "vandrel/config/paradeMissions.h"

#include "vandrel/config/reading/TableFolder.h"

#include <utility>

namespace vandrel {

std::vector<ParadeMissionRecord> loadParadeMissions(TableFolder& tables) {
    std::vector<ParadeMissionRecord> missions;
    tables.readRows("parade_missions.json", [&](TableRow& row) {
        ParadeMissionRecord mission{.missionFile = row.id() + ".json"};
        row.read({{"coins", mission.coins}, {"gems", mission.gems}, {"min_level", mission.minLevel}});
        const bool isGood = row.finish();

        const std::string file = "parade_missions/" + mission.missionFile;
        const Json places = tables.read(file);
        TableRow plan(places, file, "", tables.report());
        plan.require("buildings", mission.buildings);
        plan.read("protesters", mission.protesters);
        if (plan.finish() && isGood) missions.push_back(std::move(mission));
    });
    return missions;
}

}  // namespace vandrel
