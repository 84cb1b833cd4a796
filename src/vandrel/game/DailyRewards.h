#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/online/ServerListener.h"

namespace vandrel {

/// Offers the day's prize after each load of the player's own city: once the server has told the time, and
/// the city is at rest.
class DailyRewards : public Updated, public quarlo::EventHandler {
public:
    DailyRewards();

    void update(double seconds) override;
    /// A city has been loaded.
    void handleEvent(const quarlo::Event& event) override;

private:
    bool _isDue = false;
    ServerListener _server;
};

}  // namespace vandrel
