#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/base/Updated.h"
#include "vandrel/game/player/Player.h"

#include <optional>

namespace vandrel {

/// Offers each day's prize once that day has begun by the server's clock and the city is at rest: also after
/// a parade, and to whoever plays over midnight.
class DailyRewards : public Updated, public quarlo::EventHandler {
public:
    DailyRewards();

    void update(double seconds) override;
    /// What was offered in the city before has gone with it.
    void handleEvent(const quarlo::Event& event) override;

private:
    std::optional<Player::Day> _offered;
};

}  // namespace vandrel
