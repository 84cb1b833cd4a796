#pragma once

#include <optional>

namespace vandrel {

struct ParadeResult;

// What the makers of the game and the leaderboards learn of a parade.

/// With the chapter of the book that it plays.
void reportParadeStart(std::optional<int> chapter);
void reportParadeEnd(const ParadeResult& result);

}  // namespace vandrel
