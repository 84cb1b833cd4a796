#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/peeps/Peep.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <map>
#include <memory>
#include <string>

namespace vandrel {

class OpenChatBubble;

/// The place where the player's friends stroll between four benches. It lies abandoned until the tutorial
/// opens it; from then on a tap leads to the friends.
class ChatSquare : public quarlo::EventHandler {
public:
    struct EVENTS {
        /// The player wants to see the friends.
        static constexpr const char* OpenChatSquare = "openChatSquare";
    };
    /// How many friends `updateFriendPeeps` sends to the square at a time.
    static constexpr int MAX_FRIENDS_ON_SQUARE = 20;

    ChatSquare();
    ~ChatSquare() override;

    /// For a city that has just been loaded: it may lack the benches.
    void setup();
    /// Sends friends to the square who don't stroll there yet.
    void updateFriendPeeps();
    void onTouch();

    void handleEvent(const quarlo::Event& event) override;

private:
    struct Figure {
        std::weak_ptr<Peep> peep;
        AvatarConfig avatar;
    };

    void createBenches();
    /// Figures of people who are no friends any more or wear other clothes now.
    void sendOutdatedAway(const FriendManager::Friends& friends);

    std::map<std::string, Figure> _friendPeeps;  ///< by the friend's id
    std::shared_ptr<OpenChatBubble> _bubble;
};

[[nodiscard]] ChatSquare& chatSquare();

}  // namespace vandrel
