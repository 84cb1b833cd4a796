#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/player/paying.h"

namespace vandrel {

class Structure;

/// Calls `then` at once when a builder is free, or once the player has freed one for gems. If another city
/// has come meanwhile it is never called.
void withBuilder(Then then);

/// Gems for ending the structure's construction now. The first buildings are free, and cost 0.
[[nodiscard]] int getCompletionPremiumPrice(const Structure& structure);
/// Ends the construction on this cell for gems, which frees its builder. If it has ended by itself
/// meanwhile nothing is paid.
[[nodiscard]] Gems finishForGems(quarlo::Cell cell);

}  // namespace vandrel
