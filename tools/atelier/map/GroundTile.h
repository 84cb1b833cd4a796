#pragma once

#include "atelier/bake/Image.h"
#include "atelier/map/TownPlan.h"

#include <array>

namespace atelier {

/// How a cell's ground looks: cells with equal tiles share one picture.
struct GroundTile {
    std::array<Ground, 9> around;  // the cell in the middle and its neighbours, y by y, x by x
    int variety;                   // tufts, daisies and lighter squares, so that large lawns don't repeat

    friend auto operator<=>(const GroundTile&, const GroundTile&) = default;
};

[[nodiscard]] GroundTile tileAt(const TownPlan& plan, Cell cell);

/// Draws the tile's diamond; its left corner is the origin.
void drawTile(Pen& pen, const GroundTile& tile);

/// Draws the ground around a cell, which lies on the pen's origin, as far as the width and height reach.
void drawGround(Pen& pen, const TownPlan& plan, Cell middle, double width, double height);

}  // namespace atelier
