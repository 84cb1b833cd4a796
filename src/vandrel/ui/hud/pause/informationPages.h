#pragma once

#include "quarlo/localization/LocalizedString.h"

namespace vandrel {

// Pages that lie over the settings.

/// Stands on the settings and on the credits.
[[nodiscard]] quarlo::LocalizedString copyrightNotice();
/// Who made the game. A tap anywhere closes it.
void openCredits();
/// What the game knows of its player, in short.
void openPrivacySummary();
/// In the device's browser; without one, or without an address, nothing happens.
void openTermsOfService();

}  // namespace vandrel
