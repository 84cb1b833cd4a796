#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

/// Tells the player when a quest is done, and lets its button call for attention. It also tells of floats
/// that new buildings have unlocked.
class AchievementNotificationController : public quarlo::EventHandler {
public:
    AchievementNotificationController();
    void handleEvent(const quarlo::Event& event) override;
};

}  // namespace vandrel
