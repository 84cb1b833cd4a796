#pragma once

#include "atelier/people/cast.h"

namespace atelier::stories {

using namespace people;

// Those who come up in several stories besides the cast.

/// Hat in the wind, on a pigeon, on the desk: the mayor often loses it.
[[nodiscard]] Character bareheadedMayor();
/// Without the coat, but never without the bow.
[[nodiscard]] Character bathingMayor();
[[nodiscard]] Character holidayMayor();
/// The one before: slate hat and silver moustache.
[[nodiscard]] Character oldMayor();
[[nodiscard]] Character oldMayorAsBaby();

[[nodiscard]] Character musician(HatKind hat = bandHat);
[[nodiscard]] Character queen(HatKind hat = crown);
[[nodiscard]] Character baker();
[[nodiscard]] Character fireman();
[[nodiscard]] Character firewoman();
[[nodiscard]] Character grandmother();
[[nodiscard]] Character girl();
[[nodiscard]] Character redhead();
[[nodiscard]] Character boy();
[[nodiscard]] Character conductor();
[[nodiscard]] Character builder(HatKind hat = helmet);
[[nodiscard]] Character sweeper();
[[nodiscard]] Character rival();
[[nodiscard]] Character clerk();
/// The two neighbours who quarrel until they marry.
[[nodiscard]] Character gentleman(Colour coat = teal);
[[nodiscard]] Character lady(Colour dress = magenta);
/// Somebody in a shirt, for crowds and families.
[[nodiscard]] Character cousin(int hair, Colour shirt, HatKind hat = bareHead, int glasses = 0, int skin = 0);
[[nodiscard]] Character tourist(Colour hair, HatKind hat, Colour shirt, int build, int skin);

}  // namespace atelier::stories
