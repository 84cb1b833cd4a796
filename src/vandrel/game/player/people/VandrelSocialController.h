#pragma once

#include "pelk/base/WhileAlive.h"
#include "pelk/outside/Social.h"
#include "quarlo/events/Events.h"

#include <optional>
#include <set>
#include <string>

namespace vandrel {

/// The player changed their mind, or the network does not answer.
struct LoginFailed {
    static constexpr const char* name = "social_login_failed";
    std::string network;
    [[nodiscard]] quarlo::EventArgument argument() const { return network; }
};

/// Tells the player's record and the game server who the player is on the device's social networks. It hears
/// of each login; buttons use `ui/networks.h`.
class VandrelSocialController : public quarlo::EventHandler {
public:
    static constexpr const char* kClassName = "vandrel.game.player.VandrelSocialController";

    VandrelSocialController();

    static void logIn(pelk::SocialNetwork network, bool withDialog);
    /// Without a dialog: who logged in once stays so until they log out.
    static void repeatSavedLogin();

    struct UserName {
        std::string first, last;
    };
    /// Of the first network whose user has both.
    [[nodiscard]] std::optional<UserName> getUserName() const;

    /// Tells the server what it has missed while there was no connection.
    void sendSocialInfo();

private:
    void handleEvent(const quarlo::Event& event) override;
    void saveSocialInfo(pelk::SocialNetwork network);
    void introduce(pelk::SocialNetwork network);
    void reportFriends(pelk::SocialNetwork network);

    /// Networks of which the server knows the player and the friends.
    std::set<pelk::SocialNetwork> _introduced;
    pelk::WhileAlive _whileAlive;
};

[[nodiscard]] VandrelSocialController& getSocialController();

}  // namespace vandrel
