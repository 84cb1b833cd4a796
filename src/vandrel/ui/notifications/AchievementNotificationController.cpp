#include "vandrel/ui/notifications/AchievementNotificationController.h"

#include "quarlo/achievements/Achievement.h"
#include "vandrel/game/player/TechTree.h"
#include "vandrel/ui/notifications/BannerNotification.h"

namespace vandrel {

using quarlo::AchievementLevelDone;

AchievementNotificationController::AchievementNotificationController() {
    quarlo::events().addEventHandler(*this, {AchievementLevelDone::name, UnlockedFloat::name});
}

void AchievementNotificationController::handleEvent(const quarlo::Event& event) {
    if (const auto* unlocked = event.as<UnlockedFloat>())
        return BannerNotification::floatUnlocked(unlocked->id)->queue();
    const auto* done = event.as<AchievementLevelDone>();
    if (done && done->level->shouldDisplayNotification()) showNotification(*done->level);
}

void AchievementNotificationController::showNotification(const quarlo::AchievementLevel& level) {
    const quarlo::Achievement& quest = level.getQuest();
    BannerNotification::questCompleted(quest.getTitle(), quest.getIcon())->queue();
}

}  // namespace vandrel
