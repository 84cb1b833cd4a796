#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// One of those for which clothes are cut.
[[nodiscard]] bool isBody(const std::string& part);
/// The avatar with all that it lacks, as players of that gender begin.
[[nodiscard]] AvatarConfig dressed(AvatarConfig avatar, const std::string& gender);
/// The player's own, complete. Once the gender is known the record has all of it, for friends to see.
AvatarConfig loadAvatar();

}  // namespace vandrel
