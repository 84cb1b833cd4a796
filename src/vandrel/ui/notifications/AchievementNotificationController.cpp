#include "vandrel/ui/notifications/AchievementNotificationController.h"

#include "quarlo/achievements/Achievement.h"
#include "vandrel/ui/UIController.h"
#include "vandrel/ui/notifications/BannerNotification.h"

namespace vandrel {

using quarlo::AchievementLevel;

AchievementNotificationController::AchievementNotificationController() {
    quarlo::events().addEventHandler(*this, {AchievementLevel::LEVELUP_EVENT});
}

void AchievementNotificationController::handleEvent(const std::string&, const quarlo::EventValues& values) {
    const auto level = values[0].object<AchievementLevel>();
    if (level && level->shouldDisplayNotification()) {
        const quarlo::Achievement& quest = level->getQuest();
        BannerNotification::questCompleted(quest.getTitle(), quest.getIcon())->queue();
    }
    hudController().getMainBottomHud().getMainButtonController().refreshAchievementButton();
}

}  // namespace vandrel
