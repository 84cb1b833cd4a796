#pragma once

#include "quarlo/events/Events.h"

namespace vandrel {

/// Tells the player when a quest is done, and lets its button call for attention.
class AchievementNotificationController : public quarlo::EventHandler {
public:
    AchievementNotificationController();
    void handleEvent(const std::string& event, const quarlo::EventValues& values) override;
};

}  // namespace vandrel
