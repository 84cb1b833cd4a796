#include "vandrel/ui/notifications/AchievementNotificationController.h"

#include "quarlo/achievements/Achievement.h"
#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/parade/Parade.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/ui/notifications/BannerNotification.h"
#include "vandrel/ui/notifications/LineNotification.h"

#include <utility>

namespace vandrel {

using quarlo::AchievementLevelDone;

namespace {

void tellInLine(const quarlo::Achievement& quest) {
    constexpr double seconds = 3;
    const auto text =
        quarlo::format(quarlo::LocalizedString("${quest}: ${news}"),
                       {{"quest", quest.getTitle()}, {"news", BannerNotification::questNews()}});
    std::make_shared<LineNotification>(quest.getIcon(), text, seconds)->queue();
}

}  // namespace

AchievementNotificationController::AchievementNotificationController() {
    quarlo::events().addEventHandler(*this, {AchievementLevelDone::name, UnlockedFloat::name,
                                             FloatWornOut::name, GameEvents::SCREEN_FREED});
}

void AchievementNotificationController::handleEvent(const quarlo::Event& event) {
    if (const auto* unlocked = event.as<UnlockedFloat>())
        return BannerNotification::floatUnlocked(unlocked->id)->queue();
    if (const auto* wornOut = event.as<FloatWornOut>()) return _wornOut.push_back(wornOut->id);
    if (event == GameEvents::SCREEN_FREED) {
        if (!_wornOut.empty()) BannerNotification::floatsWornOut(std::exchange(_wornOut, {}))->queue();
        return;
    }
    const auto* done = event.as<AchievementLevelDone>();
    if (done && done->level->shouldDisplayNotification()) {
        const quarlo::Achievement& quest = done->level->getQuest();
        // The banner would lie on the parade's clock.
        if (parade().isRunning()) return tellInLine(quest);
        BannerNotification::questCompleted(quest.getTitle(), quest.getIcon())->queue();
    }
}

}  // namespace vandrel
