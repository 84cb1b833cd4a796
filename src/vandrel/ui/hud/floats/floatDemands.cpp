#include "vandrel/ui/hud/floats/floatDemands.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/Screens.h"
#include "vandrel/game/base/localized.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"

#include <string>
#include <vector>

namespace vandrel {
namespace {

using quarlo::format, quarlo::tr;

MissingFloats missingInLineUp(const BookMission& mission) {
    std::vector<std::string> ids;
    for (const auto& item : sectionInventory().getFlotillaOrder()) ids.push_back(item->getId());
    return missingFloats(mission, ids);
}

std::string listOf(const std::map<std::string, int>& floats) {
    std::string list;
    for (const auto& [id, count] : floats) {
        const FloatRecord* record = tables().floats.find(id);
        list += (list.empty() ? "" : ", ") + std::to_string(count) + "x " +
                (record ? localized(record->name).get() : id);
    }
    return list;
}

}  // namespace

bool checkMeetsFloatsRequirements(const BookMission& mission) { return missingInLineUp(mission).isMet(); }

std::string getObjectiveRequirementsString(const BookMission& mission, Demands demands) {
    const MissingFloats missing = missingInLineUp(mission);
    const bool isAll = demands == Demands::all;
    std::string text;
    if (mission.numMinSections > 0 && (isAll || missing.atLeast)) {
        text += format(tr("BOOK_MINIMUM_SECTIONS", "Minimum sections: ${min_sections}"),
                       {{"min_sections", mission.numMinSections}})
                    .get() +
                "\n";
    }
    if (mission.numMaxSections < BookMission().numMaxSections && (isAll || missing.atMost)) {
        text += format(tr("BOOK_MAXIMUM_SECTIONS", "Maximum sections: ${max_sections}"),
                       {{"max_sections", mission.numMaxSections}})
                    .get() +
                "\n";
    }
    if (!mission.requiredSections.empty() && (isAll || !missing.missing.empty())) {
        text += format(tr("BOOK_REQUIRED_SECTIONS", "Required sections: ${sections}"),
                       {{"sections", listOf(mission.requiredSections)}})
                    .get() +
                "\n";
    }
    return text.empty() ? tr("BOOK_NO_REQUIREMENTS", "No requirements").get() : text;
}

void tellDemands(const BookMission& mission) {
    screens().showMessage(
        {.title = tr("PARADE_BOOK_MISSION_MISSING_FLOATS_REQUIREMENTS_POPUP_TITLE", "Requirements not met"),
         .text = format(tr("PARADE_BOOK_MISSION_MISSING_FLOATS_REQUIREMENTS_POPUP_DESC",
                           "Cannot start mission because some requirements are not met:\n\n${requirements}"),
                        {{"requirements", getObjectiveRequirementsString(mission, Demands::unmet)}}),
         .buttons = {{.title = tr("PARADE_BOOK_MISSION_MISSING_FLOATS_REQUIREMENTS_POPUP_OK", "Got it!")}}});
}

}  // namespace vandrel
