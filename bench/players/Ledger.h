#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/structures/Venue.h"
#include "vandrel/game/player/Wallet.h"

#include <memory>

namespace vandrel {

/// Where a player's coins come from. What they were spent on is the rest.
class Ledger : public quarlo::EventHandler {
public:
    struct Income {
        double venues = 0;   ///< harvested
        double parades = 0;  ///< for fun, and picked up
        double rewards = 0;  ///< stories, levels, quests
        [[nodiscard]] double sum() const { return venues + parades + rewards; }
    };

    Ledger() { quarlo::events().addEventHandler(*this, {ReceivedCoins::name}); }

    [[nodiscard]] const Income& income() const { return _income; }

    void handleEvent(const quarlo::Event& event) override {
        const auto* received = event.as<ReceivedCoins>();
        if (!received) return;
        const bool isVenue = std::dynamic_pointer_cast<Venue>(received->source) != nullptr;
        (isVenue ? _income.venues : received->source ? _income.parades : _income.rewards) += received->amount;
    }

private:
    Income _income;
};

}  // namespace vandrel
