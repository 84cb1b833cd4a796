#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// Portraits of avatars for round frames, as full paths of picture files. A face is drawn when it is first
/// asked for, and the path is empty until then: whoever shows faces listens to `FACES_DRAWN` and asks again.
inline constexpr const char* FACES_DRAWN = "facesDrawn";

/// Always empty for an avatar of which nothing is known.
[[nodiscard]] std::string faceOf(const AvatarConfig& avatar);
/// The player's own: the picture on their social network, else the face.
[[nodiscard]] std::string ownPortrait();

/// Asks the screens' side to draw a face into a file.
struct MissingFace {
    static constexpr const char* name = "missingFace";
    AvatarConfig avatar;  ///< complete
    std::string path;
};

}  // namespace vandrel
