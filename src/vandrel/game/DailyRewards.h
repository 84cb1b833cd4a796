#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/online/ServerListener.h"
#include "vandrel/game/player/Player.h"

#include <optional>

namespace vandrel {

/// Offers each day's prize by the server's clock: when the player comes, and when midnight passes meanwhile.
class DailyRewards : public Updated, public quarlo::EventHandler {
public:
    DailyRewards();

    void update(double seconds) override;
    void handleEvent(const quarlo::Event& event) override;

private:
    std::optional<Player::Day> _today;
    ServerListener _server;
};

}  // namespace vandrel
