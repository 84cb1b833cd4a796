#pragma once

#include "quarlo/achievements/Achievement.h"
#include "vandrel/ui/notifications/BannerNotification.h"

namespace vandrel {

/// "quest completed!"
class AchievementNotification : public BannerNotification {
public:
    explicit AchievementNotification(const quarlo::AchievementLevel& level,
                                     NotificationController* handler = nullptr);
};

}  // namespace vandrel
