#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/ui/base/Screen.h"

#include <memory>
#include <string>

namespace vandrel {

// Opens the screens about clubs, which know each other only by these functions.

void openClubList();
/// The owner can manage the club there, others can join or leave it.
void openClub(const std::string& clubId);
/// Does nothing for a club that the player isn't in.
void openClubChat(const std::string& clubId);
/// Leads the player through three steps and the placing of a billboard to a new club.
void foundClub();
/// The player joins by placing the club's billboard.
void joinClub(const std::string& clubId, int billboardStyle);
/// `friendName`: who has sent the invitation.
std::shared_ptr<Screen> showInvitation(const ClubInvitation& invitation, const std::string& friendName);

}  // namespace vandrel
