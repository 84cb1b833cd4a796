#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"

#include <string>

namespace vandrel {

/// The fun that parades leave in friends' cities. It travels when the own city is saved again.
class ParadeGifts : public quarlo::EventHandler {
public:
    ParadeGifts();

    /// Takes along what the friend's city on the map got.
    void collect();
    /// The fun reaches the houses that stand where it fell. Anybody may have written it.
    void unwrap(const std::string& senderId, const pelk::Json& content);

    /// One has come.
    void handleEvent(const quarlo::Event& event) override;
};

[[nodiscard]] ParadeGifts& paradeGifts();

}  // namespace vandrel
