#pragma once

#include "vandrel/game/player/FriendRecord.h"

#include <string>

namespace vandrel {

/// The avatar with all that it lacks, as players of that gender begin.
[[nodiscard]] AvatarConfig dressed(AvatarConfig avatar, const std::string& gender);
/// The player's own, complete. Once the gender is known the record has all of it, for friends to see.
AvatarConfig loadAvatar();

}  // namespace vandrel
