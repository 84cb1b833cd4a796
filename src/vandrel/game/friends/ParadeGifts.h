#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"

#include <string>

namespace vandrel {

/// What the longest line-up gives to one house at most.
[[nodiscard]] double mostFunOfAParade();

/// Parades in a friend's city leave fun there, which is sent to the friend when the player leaves.
class ParadeGifts : public quarlo::EventHandler {
public:
    ParadeGifts();

    /// Sends the fun that the houses of the visited city got to the friend who lives there.
    void collect();
    /// Gives the fun from a note to the houses of the player's own city, and tells the player whose parade it
    /// was. `content` may come from anybody.
    void unwrap(const std::string& senderId, const pelk::Json& content);

    /// A note has come.
    void handleEvent(const quarlo::Event& event) override;
};

[[nodiscard]] ParadeGifts& paradeGifts();

}  // namespace vandrel
