/*
 * Converts between cells, tiles of the staggered grid and points of the world, and tests
 * footprints and circles against them. Both bounds checks rest on the table index of a cell: a
 * cell is inside when it has one. The conversions to and from the world share one layout and must
 * change together.
 */
#include "quarlo/map/MapGeometry.h"

#include <algorithm>
#include <cmath>

namespace quarlo {

bool MapGeometry::isCellInGridBounds(Cell cell) const { return getObjectMapIndexFromCell(cell).has_value(); }

bool MapGeometry::areCellsInGridBounds(Cell anchor, Footprint footprint) const {
    // An empty footprint visits no cell and counts as inside.
    bool inside = true;
    forEachCell(anchor, footprint, [&](Cell cell) { inside = inside && isCellInGridBounds(cell); });
    return inside;
}

pelk::Vec2 MapGeometry::getWorldPosFromCell(Cell cell) const {
    return {(cell.x + cell.y + 1) * _cell.width / 2, (cell.y - cell.x) * _cell.height / 2 + _cell.height / 4};
}

pelk::Vec2 MapGeometry::originOf(Cell cell) const {
    return getWorldPosFromCell(cell) - pelk::Vec2{0, _cell.height / 2};
}

Cell MapGeometry::getCellPosFromWorld(pelk::Vec2 world) const {
    // Undoes `getWorldPosFromCell`: the middle of cell (1, 2) lies at 2 widths and 0.75 heights,
    // which gives floor(1.5) = 1 and floor(2.5) = 2.
    const double x = world.x / _cell.width, y = world.y / _cell.height;
    return {static_cast<int>(std::floor(x - y + 0.25)), static_cast<int>(std::floor(x + y - 0.25))};
}

pelk::Vec2 MapGeometry::getOffsetFromCell(Cell difference) const {
    return {(difference.x + difference.y) * _cell.width / 2,
            (difference.y - difference.x) * _cell.height / 2};
}

pelk::Vec2 MapGeometry::middleOf(Footprint footprint) const {
    return {(footprint.height - footprint.width) * _cell.width / 4,
            (footprint.width + footprint.height) * _cell.height / 4};
}

double MapGeometry::getDistanceToCenter(Cell cell) const {
    const Tile tile = getCellToGridCoords(cell);
    return std::hypot(tile.x + 1 - _columns / 2.0, tile.y + 1 - _rows / 2.0);
}

bool circleReaches(pelk::Vec2 center, double radius, Cell anchor, Footprint footprint) {
    // Clamping gives the nearest point of the rectangle; a centre inside it is its own nearest
    // point, at distance 0.
    const double nearestX =
        std::clamp(center.x, static_cast<double>(anchor.x - footprint.width), anchor.x + 0.0);
    const double nearestY =
        std::clamp(center.y, anchor.y + 0.0, static_cast<double>(anchor.y + footprint.height));
    const double dx = center.x - nearestX, dy = center.y - nearestY;
    return dx * dx + dy * dy < radius * radius;
}

}  // namespace quarlo
