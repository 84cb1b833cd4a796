#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// Whether it is a body that the game has clothes for.
[[nodiscard]] bool isBody(const std::string& part);
/// Completes the avatar with the first clothes of that gender.
[[nodiscard]] AvatarConfig dressed(AvatarConfig avatar, const std::string& gender);
/// The player's own, complete. Once the gender is known the record has all of it, for friends to see.
AvatarConfig loadAvatar();

}  // namespace vandrel
