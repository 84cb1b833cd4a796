#pragma once

#include "atelier/draw/Solid.h"

namespace atelier {

// What hangs on a wall. Places and sizes are in cells, v counts up from the wall's own foot.

enum class WindowShape { sash, arched, shop, porthole };

struct WindowDress {
    Colour accent = coral;
    bool hasFlowers = false, hasShutters = false, isLitUp = false, isBoarded = false;
};
/// The seed decides on curtains, flowers and who is at home.
void drawWindow(Wall& wall, WindowShape shape, Rect pane, const WindowDress& dress, unsigned seed);

void drawFlowers(Wall& wall, double u, double v, double width, Colour bloom, unsigned seed);

struct Door {
    double u, width, height;
    Colour colour, trim;
    bool hasLanterns = false;
};
void drawDoor(Wall& wall, const Door& door);

/// A striped cloth over a shop front, leaning out from the wall and ending in scallops.
void drawAwning(Pen& pen, Side side, double x, double y, double z, double length, Colour first, Colour second,
                double depth = 0.34);

/// Bare bricks and cracks of a run-down wall.
void drawDecay(Wall& wall, double length, double height, unsigned seed);

}  // namespace atelier
