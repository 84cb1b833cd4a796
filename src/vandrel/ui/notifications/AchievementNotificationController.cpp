#include "vandrel/ui/notifications/AchievementNotificationController.h"

#include "vandrel/game/player/TechTree.h"
#include "vandrel/ui/notifications/AchievementNotification.h"
#include "vandrel/ui/notifications/FloatUnlockNotification.h"

#include <memory>

namespace vandrel {

using quarlo::AchievementLevelDone;

AchievementNotificationController::AchievementNotificationController() {
    quarlo::events().addEventHandler(*this, {AchievementLevelDone::name, UnlockedFloat::name});
}

void AchievementNotificationController::handleEvent(const quarlo::Event& event) {
    if (const auto* unlocked = event.as<UnlockedFloat>())
        return std::make_shared<FloatUnlockNotification>(unlocked->id)->queue();
    const auto* done = event.as<AchievementLevelDone>();
    if (done && done->level->shouldDisplayNotification()) showNotification(*done->level);
}

void AchievementNotificationController::showNotification(const quarlo::AchievementLevel& level) {
    std::make_shared<AchievementNotification>(level)->queue();
}

}  // namespace vandrel
