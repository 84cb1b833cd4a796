#pragma once

#include "pelk/base/Json.h"
#include "quarlo/events/Events.h"
#include "quarlo/map/Cell.h"

#include <string>
#include <vector>

namespace vandrel {

/// Another player has led a parade through this city while the player was away.
struct ReceivedParade {
    static constexpr const char* name = "receivedParade";
    std::string senderId;
    struct House {
        std::string id;  ///< of its kind
        double fun = 0;
        quarlo::Cell cell{};
    };
    std::vector<House> houses;  ///< that got fun, the happiest first
};

/// What the longest line-up gives to one house at most.
[[nodiscard]] double mostFunOfAParade();

/// Parades in a friend's city leave fun there, which is sent to the friend when the player leaves.
class ParadeGifts : public quarlo::EventHandler {
public:
    ParadeGifts();

    /// Sends the fun that the houses of the visited city got to the friend who lives there.
    void collect();
    /// Gives the fun from a note to the houses of the player's own city. `content` may come from anybody.
    void unwrap(const std::string& senderId, const pelk::Json& content);

    /// A note has come.
    void handleEvent(const quarlo::Event& event) override;
};

[[nodiscard]] ParadeGifts& paradeGifts();

}  // namespace vandrel
