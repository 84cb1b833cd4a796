#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/game/player/people/Profile.h"

namespace vandrel {

/// Level, name, status, face and mood of a player, for a skeleton that has a card's slots.
void showPlayer(quarlo::RigSettings& card, const Profile& profile);

}  // namespace vandrel
