#pragma once

#include "atelier/sound/Score.h"
#include "atelier/sound/Wave.h"

#include <nlohmann/json_fwd.hpp>

namespace atelier {

/// Plays a recipe of art/sound: its score, in its room, at its loudness.
[[nodiscard]] Wave renderSound(const nlohmann::json& recipe, const Band& band);

}  // namespace atelier
