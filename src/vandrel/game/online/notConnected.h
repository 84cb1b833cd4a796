#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <optional>

namespace vandrel {

/// Tells the player that there is no connection; nothing happens while there is one. `text` says what can't
/// be done without it. Whether it was told.
bool showNotConnectedPopup(const std::optional<quarlo::LocalizedString>& text = {});

}  // namespace vandrel
