#pragma once

#include "quarlo/events/Events.h"

namespace quarlo {
class AchievementLevel;
}

namespace vandrel {

/// Tells the player when a quest is done, and of floats that new buildings have unlocked.
class AchievementNotificationController : public quarlo::EventHandler {
public:
    AchievementNotificationController();
    void handleEvent(const quarlo::Event& event) override;
    /// "quest completed!"
    void showNotification(const quarlo::AchievementLevel& level);
};

}  // namespace vandrel
