#pragma once

#include "pelk/outside/Social.h"
#include "vandrel/game/player/people/VandrelSocialController.h"

namespace vandrel {

// The device's social networks, as buttons use them. Who logs in or out fires an event with the network's id.

[[nodiscard]] bool isLoggedIn(pelk::SocialNetwork network);
void logIn(pelk::SocialNetwork network);
void logOut(pelk::SocialNetwork network);
/// false on a device without the network that knows the player's friends.
[[nodiscard]] bool canInviteFriends();
/// Who is not logged in yet is asked to do that first.
void inviteFriends();
/// Tells the quests of a city that was just loaded who is logged in already.
void attemptReportLoginEvent();
/// Asks the player to log in first where that is needed. The newest story waits for that, also for a later
/// login.
void share(const pelk::SocialStory& story);
/// Of the first network that has a leaderboard.
void showLeaderboard();

}  // namespace vandrel
