#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/clubs/Club.h"
#include "vandrel/game/friends/ClubInvitation.h"
#include "vandrel/ui/base/Screen.h"

#include <memory>
#include <string>

namespace vandrel {

// The ways between the screens about clubs.

void openClubList();
/// For its owner to manage, for others to join or leave.
void openClub(const std::string& clubId);
/// Only members talk there.
void openClubChat(const std::string& clubId);
/// In three steps, and by placing its billboard.
void foundClub();
/// By placing its billboard, in the style that it has as far as it is known.
void joinClub(const std::string& clubId, int billboardStyle);
/// `friendName`: who has sent the invitation.
std::shared_ptr<Screen> showInvitation(const ClubInvitation& invitation, const std::string& friendName);

[[nodiscard]] quarlo::LocalizedString membersOf(const Club& club);

}  // namespace vandrel
