#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <string>

namespace vandrel {

/// A message about a club, with a button to confirm it.
void tellAboutClub(const quarlo::LocalizedString& title, const quarlo::LocalizedString& text);
/// For a player who wants to join a club that has just ended.
void tellClubIsGone();
/// For one who could not join for another reason.
void tellNotJoined();
/// For the owner of a club that has ended because its upkeep was not paid.
void tellUpkeepUnpaid(const std::string& clubName);
/// For a member of a club that has ended. What ran along its billboard is all that is left of it.
void tellClubHasEnded(const std::string& billboardText);

}  // namespace vandrel
