#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/player/paying.h"

namespace vandrel {

class Structure;

/// Goes on at once, or when the player has bought a builder's time; in another city not at all.
void withBuilder(Then then);

/// Gems for ending its construction now; 0 is free.
[[nodiscard]] int priceOfFinishing(const Structure& structure);
/// Ends a construction, which frees its builder. One that has ended by itself meanwhile costs nothing.
[[nodiscard]] Gems finishForGems(quarlo::Cell cell);

}  // namespace vandrel
