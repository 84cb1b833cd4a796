#pragma once

#include "quarlo/rig/SlotPicture.h"
#include "quarlo/shaders/ColorShaders.h"

#include <string>

namespace vandrel {

/// A picture cut round, as faces and moods are shown.
[[nodiscard]] inline quarlo::SlotPicture maskedPicture(const std::string& picture) {
    return quarlo::CombinedPictures{.images = {picture, "masks/user_mood_mask.png"},
                                    .shader = quarlo::colorShaders().mask()};
}

}  // namespace vandrel
