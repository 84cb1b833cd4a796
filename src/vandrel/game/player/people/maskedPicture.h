#pragma once

#include "quarlo/rig/SlotPicture.h"
#include "quarlo/shaders/UIMaskShader.h"

#include <optional>
#include <string>

namespace vandrel {

/// A picture cut round, as faces and moods are shown.
[[nodiscard]] inline quarlo::SlotPicture maskedPicture(const std::string& picture) {
    return quarlo::CombinedPictures{.images = {picture, "masks/user_mood_mask.png"},
                                    .shader = quarlo::uiMaskShader().getShader()};
}
/// Nothing without a picture: then the slot shows the one that it was made with.
[[nodiscard]] inline std::optional<quarlo::SlotPicture> maskedPictureIfAny(const std::string& picture) {
    return picture.empty() ? std::nullopt : std::optional(maskedPicture(picture));
}

}  // namespace vandrel
