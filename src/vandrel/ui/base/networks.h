#pragma once

#include "pelk/outside/Social.h"
#include "quarlo/events/Event.h"

#include <string>

namespace vandrel {

// The device's social networks, as buttons use them. Who logs in or out fires an event with the network's id.

/// The player changed their mind, or the network does not answer.
struct SocialLoginFailed {
    static constexpr const char* name = "social_login_failed";
    std::string network;
    [[nodiscard]] quarlo::EventArgument argument() const { return network; }
};

[[nodiscard]] bool isLoggedIn(pelk::SocialNetwork network);
void logIn(pelk::SocialNetwork network);
/// Without a dialog: who logged in once stays logged in until they log out.
void repeatSavedLogin();
void logOut(pelk::SocialNetwork network);
/// Not on a device without the network that knows them.
[[nodiscard]] bool canInviteFriends();
/// Who is not logged in yet is asked to do that first.
void inviteFriends();
/// Tells the quests of a city that was just loaded who is logged in already.
void repeatLogins();
/// Asks the player to log in first where that is needed.
void shareWithFriends(const pelk::SocialStory& story);
/// The first one that has one.
void showLeaderboard();

}  // namespace vandrel
