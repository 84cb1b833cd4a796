#pragma once

#include "pelk/base/geometry.h"

#include <cstddef>
#include <vector>

namespace pelk {

class Deck;
class Painter;

/// A grid of numbers laid out as staggered diamonds: odd rows are shifted right by half a cell.
/// Cells count from 0; row 0 is the lowest. Rows lie half a cell apart, the first a quarter above the origin.
class TileGrid {
public:
    TileGrid(int width, int height, Size cell);

    [[nodiscard]] int width() const { return _width; }
    [[nodiscard]] int height() const { return _height; }
    [[nodiscard]] Size cellSize() const { return _cell; }

    /// 0 outside of the grid.
    [[nodiscard]] int get(int x, int y) const;
    /// Ignored outside of the grid.
    void set(int x, int y, int value);
    void fill(int value);

    struct Cell {
        int x = 0, y = 0;
        friend constexpr bool operator==(Cell, Cell) = default;
    };
    /// The middle of a cell, in the grid's own frame.
    [[nodiscard]] Vec2 tileLoc(int x, int y) const;
    /// The cell whose diamond holds the point; it may lie outside of the grid.
    [[nodiscard]] Cell locToTile(Vec2 loc) const;

    /// What the cells cover.
    [[nodiscard]] Rect bounds() const;
    /// Value n shows item n - 1 of the deck in the middle of its cell, 0 shows nothing. Lower rows stand in
    /// front.
    void draw(Painter& painter, const Deck& deck) const;

private:
    [[nodiscard]] bool contains(int x, int y) const;
    [[nodiscard]] std::size_t placeOf(int x, int y) const;

    int _width, _height;
    Size _cell;
    std::vector<int> _values;
};

}  // namespace pelk
