#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/player/people/Profile.h"

#include <memory>

namespace vandrel {

/// Level, name, status, face and mood of a player, for a skeleton that has a card's slots.
void showPlayer(quarlo::RigSettings& card, const Profile& profile);
/// A face that is still being drawn comes later.
void awaitFace(const std::shared_ptr<quarlo::Rig>& card, const FriendRecord& record);

}  // namespace vandrel
