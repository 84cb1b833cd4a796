#include "vandrel/ui/notifications/AchievementNotification.h"

#include "quarlo/localization/Localization.h"

namespace vandrel {

AchievementNotification::AchievementNotification(const quarlo::AchievementLevel& level,
                                                 NotificationController* handler)
    : BannerNotification({.file = "ui/popups/popup_quest_completed_banner.json",
                          .name = level.getQuest().getTitle(),
                          .news = quarlo::tr("QUEST_NOTIFICATION_COMPLETED", "quest completed!"),
                          .icon = level.getQuest().getIcon()},
                         handler) {}

}  // namespace vandrel
