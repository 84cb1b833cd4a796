#pragma once

#include "quarlo/map/Cell.h"

#include <array>
#include <optional>

namespace vandrel {

// Ways along the streets: 1 leads to the upper right of the screen, 2 to the lower right, 3 to the lower
// left, 4 to the upper left. Saves and mission files tell them by these numbers.

/// Brings the result of a turn back into 1 to 4: +1 turns right, -1 left, 2 around.
[[nodiscard]] constexpr int wrapDir(int direction) { return ((direction - 1) % 4 + 4) % 4 + 1; }

inline constexpr quarlo::Cell DIR_VECTOR[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
[[nodiscard]] constexpr quarlo::Cell getDirVector(int direction) {
    return DIR_VECTOR[wrapDir(direction) - 1];
}

/// The way from one position to the next; nothing when they don't lie beside each other.
[[nodiscard]] constexpr std::optional<int> directionTo(quarlo::Cell next, quarlo::Cell from) {
    for (int direction = 1; direction <= 4; ++direction) {
        if (from + getDirVector(direction) == next) return direction;
    }
    return std::nullopt;
}

/// The cells that something on a street position covers: streets are two cells wide.
[[nodiscard]] constexpr std::array<quarlo::Cell, 4> blockOf(quarlo::Cell position) {
    return {position, position + quarlo::Cell{0, 1}, position + quarlo::Cell{-1, 0},
            position + quarlo::Cell{-1, 1}};
}

}  // namespace vandrel
