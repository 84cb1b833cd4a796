#pragma once

#include "atelier/sound/Wave.h"

namespace atelier {

/// Lets the wave sound in a room: 0 is the open air, 0.3 a concert hall. A loop's echo runs on into its
/// beginning.
void addRoom(Wave& wave, double amount, bool loop);

}  // namespace atelier
