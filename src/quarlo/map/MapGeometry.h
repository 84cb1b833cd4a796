#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/map/Cell.h"

#include <optional>

namespace quarlo {

/// Where the cells of a map lie in its world, whose y grows upwards.
///
/// Cells are the game's coordinates; a tile is the same diamond as the staggered grid stores it: columns and
/// rows count from 0, row 0 is the lowest, odd rows are shifted right by half a cell.
class MapGeometry {
public:
    struct Tile {
        int x = 0, y = 0;
        friend constexpr bool operator==(Tile, Tile) = default;
    };

    MapGeometry() = default;
    MapGeometry(int columns, int rows, pelk::Size cell) : _columns(columns), _rows(rows), _cell(cell) {}

    [[nodiscard]] int columns() const { return _columns; }
    [[nodiscard]] int rows() const { return _rows; }
    [[nodiscard]] int cellCount() const { return _columns * _rows; }
    [[nodiscard]] pelk::Size getCellSize() const { return _cell; }

    [[nodiscard]] static constexpr Tile getCellToGridCoords(Cell cell) {
        return {halfOf(cell.x + cell.y), cell.y - cell.x};
    }
    [[nodiscard]] static constexpr Cell getGridToCellCoords(Tile tile) {
        return {tile.x - halfOf(tile.y), tile.x + halfOf(tile.y + 1)};
    }
    [[nodiscard]] bool isCellInGridBounds(Cell cell) const;
    [[nodiscard]] bool areCellsInGridBounds(Cell anchor, Footprint footprint) const;

    /// A number from 0 to `cellCount`, for tables that hold something for every cell. Nothing outside of the
    /// map.
    [[nodiscard]] std::optional<int> getObjectMapIndexFromCell(Cell cell) const {
        const Tile tile = getCellToGridCoords(cell);
        const bool isInside = tile.x >= 0 && tile.x < _columns && tile.y >= 0 && tile.y < _rows;
        return isInside ? std::optional(tile.y * _columns + tile.x) : std::nullopt;
    }
    [[nodiscard]] Cell getCellFromObjectMapIndex(int index) const {
        return getGridToCellCoords({index % _columns, index / _columns});
    }

    /// The middle of the cell's diamond.
    [[nodiscard]] pelk::Vec2 getWorldPosFromCell(Cell cell) const;
    /// The cell's lowest corner: here objects stand that have the cell as their anchor.
    [[nodiscard]] pelk::Vec2 originOf(Cell cell) const;
    /// The cell whose diamond holds the point.
    [[nodiscard]] Cell getCellPosFromWorld(pelk::Vec2 world) const;
    /// How far apart two cells lie that differ by this much.
    [[nodiscard]] pelk::Vec2 getOffsetFromCell(Cell difference) const;
    /// The way from the origin of an object's anchor to the middle of the ground it covers.
    [[nodiscard]] pelk::Vec2 middleOf(Footprint footprint) const;
    /// In steps of the grid.
    [[nodiscard]] double getDistanceToCenter(Cell cell) const;

private:
    /// Rounds towards minus infinity: cells left of the map's middle axis have a negative x.
    static constexpr int halfOf(int value) { return value >> 1; }

    int _columns = 0, _rows = 0;
    pelk::Size _cell;
};

/// Calls `visit(cell)` for every cell that an object on `anchor` covers, in the order of its per-cell values.
template <class Visit>
void forEachCell(Cell anchor, Footprint footprint, Visit visit) {
    for (int x = 0; x < footprint.width; ++x) {
        for (int y = 0; y < footprint.height; ++y) visit(Cell{anchor.x - x, anchor.y + y});
    }
}

/// Whether a circle reaches the ground under a footprint; touching its edge does not count. All in cells.
[[nodiscard]] bool circleReaches(pelk::Vec2 center, double radius, Cell anchor, Footprint footprint);

}  // namespace quarlo
