#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// Faces as hair, hats and glasses make them, for round frames: pictures by their full paths. A face is drawn
/// when it is first asked for. Until then it is empty; who shows faces hears `FACES_DRAWN`, and asks again.
inline constexpr const char* FACES_DRAWN = "facesDrawn";

/// Nobody's, while nothing is known of the avatar, is empty for good.
[[nodiscard]] std::string faceOf(const AvatarConfig& avatar);
/// The player's own: the picture on their social network, else the face.
[[nodiscard]] std::string ownPortrait();

/// For whoever draws.
struct MissingFace {
    static constexpr const char* name = "missingFace";
    AvatarConfig avatar;  ///< complete
    std::string path;
};

}  // namespace vandrel
