#include "vandrel/ui/hud/book/storyMission.h"

#include "quarlo/device/System.h"
#include "quarlo/log/Logger.h"
#include "vandrel/config/book.h"
#include "vandrel/game/base/tables.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger storyMissionLog("vandrel.ui.hud.book.storyMission");

}  // namespace

std::optional<BookMission> missionOf(const Chapter* chapter) {
    if (!chapter || chapter->mission.empty()) return std::nullopt;
    std::optional<double> version;
    if (!quarlo::system().isDesktopPlatform()) {
        version = pelk::asNumber(quarlo::system().getAppVersionCode(), pelk::NumericText::accept).value_or(0);
    }
    const BookMissionRecord* record = chooseBookMission(tables().bookMissions, chapter->mission, version);
    if (!record) storyMissionLog.error("Mission not found:", chapter->mission);
    return record ? readBookMission(record->data) : std::nullopt;
}

}  // namespace vandrel
