#pragma once

namespace quarlo {

/// A cell of the city map: x grows to the lower right of the screen, y to the upper right.
struct Cell {
    int x = 0, y = 0;

    friend constexpr Cell operator+(Cell a, Cell b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr bool operator==(Cell, Cell) = default;
};

/// How far apart they are for whoever keeps to the streets.
[[nodiscard]] constexpr int stepsBetween(Cell a, Cell b) {
    return (a.x < b.x ? b.x - a.x : a.x - b.x) + (a.y < b.y ? b.y - a.y : a.y - b.y);
}

/// Cells that something covers. From its anchor cell it reaches towards lower x and higher y.
struct Footprint {
    int width = 1, height = 1;

    [[nodiscard]] constexpr bool contains(Cell fromAnchor) const {
        return fromAnchor.x <= 0 && fromAnchor.x > -width && fromAnchor.y >= 0 && fromAnchor.y < height;
    }
    friend constexpr bool operator==(Footprint, Footprint) = default;
};

}  // namespace quarlo
