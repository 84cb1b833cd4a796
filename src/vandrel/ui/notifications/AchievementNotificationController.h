#pragma once

#include "quarlo/events/Events.h"

#include <string>
#include <vector>

namespace vandrel {

/// Tells the player when a quest is done, and lets its button call for attention. It also tells of floats
/// that new buildings have unlocked, and of those that have had their last parade.
class AchievementNotificationController : public quarlo::EventHandler {
public:
    AchievementNotificationController();
    void handleEvent(const quarlo::Event& event) override;

private:
    std::vector<std::string> _wornOut;  // in the parade whose result isn't read yet
};

}  // namespace vandrel
