#pragma once

#include "vandrel/game/Screens.h"

namespace vandrel {

// Go on at once, or when the player has bought what is missing; in another city not at all.

void withCoins(double price, Then then);
void withBuilder(Then then);

}  // namespace vandrel
