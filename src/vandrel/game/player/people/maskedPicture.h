#pragma once

#include "quarlo/rig/SlotPicture.h"
#include "quarlo/shaders/UIMaskShader.h"
#include "vandrel/game/player/people/FriendManager.h"

#include <optional>
#include <string>

namespace vandrel {

/// A picture cut round, as faces and moods are shown.
[[nodiscard]] inline quarlo::CombinedPictures maskedPicture(const std::string& picture) {
    return {.images = {picture, "masks/user_mood_mask.png"}, .shader = quarlo::uiMaskShader().getShader()};
}
/// Somebody's face. Until it is there, or when it can't be had, it is that of people without a picture.
[[nodiscard]] inline quarlo::SlotPicture maskedFace(const std::string& picture) {
    quarlo::CombinedPictures face = maskedPicture(picture);
    face.standIn = FriendManager::DEFAULT_AVATAR;
    return face;
}
/// Nothing without a picture: then the slot shows the one that it was made with.
[[nodiscard]] inline std::optional<quarlo::SlotPicture> maskedFaceIfAny(const std::string& picture) {
    return picture.empty() ? std::nullopt : std::optional(maskedFace(picture));
}

}  // namespace vandrel
