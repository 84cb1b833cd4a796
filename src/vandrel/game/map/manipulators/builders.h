#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/player/paying.h"

namespace vandrel {

/// Goes on at once, or when the player has bought a builder's time; in another city not at all.
void withBuilder(Then then);

/// Ends a construction, which frees its builder. One that has ended by itself meanwhile costs nothing.
[[nodiscard]] Gems finishForGems(quarlo::Cell cell);

}  // namespace vandrel
