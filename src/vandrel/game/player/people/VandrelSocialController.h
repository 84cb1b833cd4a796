#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/outside/Social.h"
#include "quarlo/events/Events.h"

#include <set>

namespace vandrel {

/// Tells the player's record and the game server who the player is on the device's social networks. It hears
/// of each login; buttons use `ui/networks.h`.
class VandrelSocialController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.player.VandrelSocialController";

    VandrelSocialController();

    /// Tells the server what it has missed while there was no connection.
    void introduceAgain();

private:
    void handleEvent(const quarlo::Event& event) override;
    void writeDown(pelk::SocialNetwork network);
    void introduce(pelk::SocialNetwork network);
    void reportFriends(pelk::SocialNetwork network);

    /// Networks of which the server knows the player and the friends.
    std::set<pelk::SocialNetwork> _introduced;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] VandrelSocialController& socialController();

}  // namespace vandrel
