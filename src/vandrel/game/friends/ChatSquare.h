#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <map>
#include <memory>
#include <set>
#include <string>

namespace vandrel {

class OpenChatBubble;

/// The place where the player's friends stroll between four benches. It lies abandoned until the tutorial
/// opens it; from then on a tap leads to the friends.
class ChatSquare : public quarlo::EventHandler {
public:
    /// How many friends `updateFriendPeeps` sends to the square at a time.
    static constexpr int MAX_FRIENDS_ON_SQUARE = 20;

    ChatSquare();
    ~ChatSquare() override;

    /// For a city that has just been loaded: it may lack the benches.
    void setup();
    /// Sends friends to the square, as far as the server has named them.
    void updateFriendPeeps();
    /// One who strolls there already changes clothes.
    void makeFriendPeep(const std::string& userId, const FriendManager& friends);
    /// Whether the cell belongs to the square.
    [[nodiscard]] static bool isInBounds(quarlo::Cell cell);

    void handleEvent(const quarlo::Event& event) override;

private:
    void createBenches();
    /// They would stroll there for ever.
    void sendFormerFriendsAway(const std::set<std::string>& friends);

    struct Stroller {
        std::weak_ptr<Peep> peep;
        bool isKnown = false;  ///< and wears what the friend wears
    };
    std::map<std::string, Stroller> _friendPeeps;  ///< by the friend's id
    std::shared_ptr<OpenChatBubble> _bubble;
};

[[nodiscard]] ChatSquare& getChatSquare();

}  // namespace vandrel
