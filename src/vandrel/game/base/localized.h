#pragma once

#include "quarlo/localization/Localization.h"
#include "vandrel/config/reading/GameText.h"

namespace vandrel {

/// A text of the tables in the player's language.
[[nodiscard]] inline quarlo::LocalizedString localized(const GameText& text) {
    return quarlo::tr(text.key, text.english);
}

}  // namespace vandrel
