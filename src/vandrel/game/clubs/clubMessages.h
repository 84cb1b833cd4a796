#pragma once

#include "quarlo/localization/LocalizedString.h"

namespace vandrel {

/// What the player has to know about a club, to be read and confirmed.
void tellAboutClub(const quarlo::LocalizedString& title, const quarlo::LocalizedString& text);
/// It was there when the player chose to join it.
void tellClubIsGone();

}  // namespace vandrel
