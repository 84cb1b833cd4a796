#pragma once

#include "pelk/base/WhileAlive.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/notices.h"

#include <string>
#include <vector>

namespace vandrel {

/// Tells players who have left what waits for them in their city. Whoever comes back finds no old notices.
class ReengagementController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.ReengagementController";

    ReengagementController();

    /// When the game stops.
    void scheduleReengagements();
    /// When it goes on.
    void withdraw();

    void handleEvent(const quarlo::Event& event) override;

private:
    /// So that friends can invite a player who isn't in the game.
    void registerForPush();
    [[nodiscard]] std::vector<Notice> noticesOfOwnCity() const;

    /// What the own city had to tell when the player left it.
    std::vector<Notice> _leftAtHome;
    double _leftAt = 0;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] ReengagementController& getReengagementController();

}  // namespace vandrel
