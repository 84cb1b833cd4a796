#pragma once

#include "pelk/outside/Social.h"

namespace vandrel {

// The device's social networks, as buttons use them. Whoever logs in or out is told by events.

/// On "social_login" and "social_logout": "fb", "gc" or "gp".
[[nodiscard]] const char* networkId(pelk::SocialNetwork network);
[[nodiscard]] bool isLoggedIn(pelk::SocialNetwork network);
void logIn(pelk::SocialNetwork network);
void logOut(pelk::SocialNetwork network);
/// Asks the player to log in first where that is needed.
void shareWithFriends(const pelk::SocialStory& story);
/// The first one that has one.
void showLeaderboard();

}  // namespace vandrel
