#include "vandrel/ui/hud/book/storyMission.h"

#include "pelk/base/findValue.h"
#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "vandrel/config/book.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/missions/BookMissionController.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger logger("vandrel.ui.hud.book.storyMission");

}  // namespace

std::optional<BookMission> missionOf(const Chapter* chapter) {
    if (!chapter || chapter->mission.empty()) return std::nullopt;
    std::optional<double> version;
    if (!quarlo::system().isDesktopPlatform()) {
        version = pelk::asNumber(quarlo::system().getAppVersionCode(), pelk::NumericText::accept).value_or(0);
    }
    const BookMissionRecord* record = chooseBookMission(tables().bookMissions, chapter->mission, version);
    if (!record) logger.error("Mission not found:", chapter->mission);
    return record ? readBookMission(record->data) : std::nullopt;
}

std::vector<Need> needsOf(const Chapter& chapter) {
    const std::optional<BookMission> mission = missionOf(&chapter);
    if (!mission) return {};
    std::vector<Need> needs;
    if (!mission->requiredBuildingPositions.empty() || !mission->markedBuildings.empty())
        needs.push_back({.missing = static_cast<int>(missingBuildings(*mission).size())});

    std::vector<std::string> owned;
    for (const auto& item : sectionInventory().getItems()) owned.push_back(item->getId());
    const std::map<std::string, int> missing = missingFloats(*mission, owned).missing;
    for (const auto& [floatId, count] : mission->requiredSections)
        needs.push_back({.floatId = floatId, .missing = pelk::findValue(missing, floatId).value_or(0)});
    return needs;
}

std::size_t countMissingHouses(const Chapter* chapter) {
    const std::optional<BookMission> mission = missionOf(chapter);
    return mission ? missingBuildings(*mission).size() : 0;
}

}  // namespace vandrel
