#pragma once

#include "pelk/outside/Social.h"

namespace vandrel {

// The device's social networks, as buttons use them. Who logs in or out fires an event with the network's id.

[[nodiscard]] bool isLoggedIn(pelk::SocialNetwork network);
void logIn(pelk::SocialNetwork network);
void logOut(pelk::SocialNetwork network);
/// Who is not logged in yet is asked to do that first.
void inviteFriends();
/// Tells the quests of a city that was just loaded who is logged in already.
void repeatLogins();
/// Asks the player to log in first where that is needed.
void shareWithFriends(const pelk::SocialStory& story);
/// The first one that has one.
void showLeaderboard();

}  // namespace vandrel
