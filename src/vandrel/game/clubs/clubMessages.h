#pragma once

#include "quarlo/localization/LocalizedString.h"

namespace vandrel {

/// A message about a club, with a button to confirm it.
void tellAboutClub(const quarlo::LocalizedString& title, const quarlo::LocalizedString& text);
/// For a player who wants to join a club that has just ended.
void tellClubIsGone();
/// For one who could not join for another reason.
void tellNotJoined();

}  // namespace vandrel
