/*
 * Paints windows, doors, flowers, awnings and decay onto the walls of buildings, in layers from
 * back to front, so the order of the calls decides what covers what. Measures are in cells.
 * Variety comes from scatter() with a seed instead of chance, so a house looks the same each time
 * it is drawn. Windows go through a short-lived class that shares pane, dress and seed between its
 * steps; the rest are plain functions.
 */
#include "atelier/town/bits/Facade.h"

#include <cmath>

namespace atelier {
namespace {

// Holds references to the wall and the dress, so it must not outlive the call to drawWindow() that
// creates it.
class Window {
public:
    Window(Wall& wall, WindowShape shape, Rect pane, const WindowDress& dress, unsigned seed)
        : _wall(wall), _pen(wall.pen()), _shape(shape), _pane(pane), _dress(dress), _seed(seed) {}

    void draw() {
        const bool isShop = _shape == WindowShape::shop;
        if (_dress.hasShutters && !isShop) drawShutters();
        // The frame is a filled shape 0.045 larger than the pane on each side. The pane is painted
        // over it later with opening(0), and the rim that stays visible is the frame.
        opening(0.045).fill(_wall.tone(_dress.isBoarded ? mix(drab, snow, 0.3) : snow));
        // A boarded window ends here, without bars, sill or flowers, but keeps the shutters drawn
        // before.
        if (_dress.isBoarded) return drawBoards();
        drawGlass();
        if (_shape == WindowShape::sash || _shape == WindowShape::arched) drawBars();
        if (_shape != WindowShape::porthole) {
            _wall.rect(_pane.x - 0.07, _pane.y - 0.075, _pane.width + 0.14, 0.05, snow, 0.015);
        }
        if (_dress.hasFlowers && !isShop) drawBox();
    }

private:
    // Lays down the outline of the pane, grown by the given margin, and leaves the filling to the
    // caller. A porthole takes its size from the width alone: 0.4 wide gives radii of 0.2 and
    // 0.22, and the pane's height only sets its middle.
    Pen& opening(double wider) {
        const auto [u, v, width, height] = _pane;
        if (_shape == WindowShape::arched) {
            return _wall.arch(u - wider, v - wider, width + 2 * wider, height + 2 * wider);
        }
        if (_shape == WindowShape::porthole) {
            return _pen.oval(u + width / 2, v + height / 2, width / 2 + wider, width * 0.55 + wider);
        }
        return _pen.rect(u - wider, v - wider, width + 2 * wider, height + 2 * wider, 0.03);
    }

    void drawShutters() {
        // For a pane 0.6 high the shutters measure 0.5 beside an arch, where they stop short of
        // the curve, and 0.62 elsewhere.
        const double height = _pane.height - (_shape == WindowShape::arched ? 0.1 : -0.02);
        // Each shutter is 0.1 wide and stands 0.04 from the pane, on the left from -0.14 to -0.04.
        // The frame, drawn later and 0.045 wide, closes that gap.
        for (const double u : {_pane.x - 0.14, _pane.right() + 0.04}) {
            _wall.rect(u, _pane.y - 0.01, 0.1, height, _dress.accent, 0.015);
            // Slats begin 0.05 above the pane's foot and stop 0.12 short of the shutter's height,
            // so none sticks out at the top.
            for (double v = _pane.y + 0.05; v < _pane.y + height - 0.12; v += 0.07) {
                _wall.rect(u + 0.02, v, 0.06, 0.018, fade(outlineOf(_dress.accent), 0.45));
            }
        }
    }

    // Nobody home: a dark pane behind crossed planks.
    void drawBoards() {
        opening(0).fill(_wall.tone(mix(ink, drab, 0.3)));
        // Some windows stay a bare dark hole. The factors 17 here and 31 for the light keep these
        // choices apart from the one for the curtain, which uses the plain seed.
        if (scatter(_seed * 17) < 0.35) return;
        const auto [u, v, width, height] = _pane;
        // Both planks climb to the right by 0.12 of the height. The lower one goes from 0.16 to
        // 0.36 on the left side and from 0.28 to 0.48 on the right.
        for (const double share : {0.16, 0.56}) {
            _pen.poly({{u - 0.05, v + height * share},
                       {u + width + 0.05, v + height * (share + 0.12)},
                       {u + width + 0.05, v + height * (share + 0.32)},
                       {u - 0.05, v + height * (share + 0.2)}})
                .fill(_wall.tone(mix(wood, drab, 0.6)));
        }
    }

    void drawGlass() {
        const double v = _pane.y, height = _pane.height;
        // Being lit up is only a permission: scatter() still leaves some of the windows dark, so a
        // house does not glow evenly.
        const bool isWarm = _dress.isLitUp && scatter(_seed * 31) > 0.45;
        const Colour top = isWarm ? tangerine : mix(blue, sky, 0.45),
                     foot = isWarm ? mix(sun, snow, 0.45) : glass;
        // The gradient runs from the top of the pane to its foot. All that follows is clipped to
        // the pane, which lets curtain, reflections and shade be drawn without care for its shape.
        opening(0).gradient({0, v + height}, {0, v}, _wall.tone(top), _wall.tone(foot)).inside([&] {
            if (_shape != WindowShape::shop && scatter(_seed) > 0.4) drawCurtain();
            if (!isWarm) drawReflections();
            // the wall's thickness shades the pane
            _wall.rect(_pane.x, v + height - 0.045, _pane.width, 0.05, fade(ink, 0.22));
        });
    }

    // Hangs from the top left corner, covers 55 percent of the upper edge and tapers to the left
    // edge at a quarter of the height.
    void drawCurtain() {
        const auto [u, v, width, height] = _pane;
        _pen.moveTo({u, v + height})
            .lineTo({u + width * 0.55, v + height})
            .curveTo({u + width * 0.35, v + height * 0.6}, {u + width * 0.1, v + height * 0.5},
                     {u, v + height * 0.25})
            .fill(fade(_wall.tone(mix(_dress.accent, snow, 0.45)), 0.9));
    }

    void drawReflections() {
        const auto [u, v, width, height] = _pane;
        for (const auto& [from, broad] : {std::pair{0.1, 0.28}, std::pair{0.52, 0.14}}) {
            // The streaks lean to the right towards the top. In a pane 1 wide the second runs from
            // 0.52 to 0.66 at the foot and from 0.87 to 1.01 above, so it needs the clipping in
            // drawGlass().
            const double left = u + width * from, right = left + width * broad, slant = width * 0.35;
            _pen.poly({{left, v}, {right, v}, {right + slant, v + height}, {left + slant, v + height}})
                .fill(fade(_wall.tone(snow), 0.38));
        }
    }

    void drawBars() {
        _wall.rect(_pane.x + _pane.width / 2 - 0.014, _pane.y, 0.028, _pane.height, snow);
        _wall.rect(_pane.x, _pane.y + _pane.height * 0.52, _pane.width, 0.028, snow);
    }

    void drawBox() {
        // The box hides the middle of the sill behind it, whose ends still show by 0.02 on each
        // side. The flowers are rooted just below the box's upper edge.
        _wall.rect(_pane.x - 0.05, _pane.y - 0.12, _pane.width + 0.1, 0.1, _dress.accent, 0.02);
        drawFlowers(_wall, _pane.x - 0.05, _pane.y - 0.03, _pane.width + 0.1, _seed % 2 ? pink : sun, _seed);
    }

    Wall& _wall;
    Pen& _pen;
    WindowShape _shape;
    Rect _pane;
    const WindowDress& _dress;
    unsigned _seed;
};

}  // namespace

void drawWindow(Wall& wall, WindowShape shape, Rect pane, const WindowDress& dress, unsigned seed) {
    Window(wall, shape, pane, dress, seed).draw();
}

void drawFlowers(Wall& wall, double u, double v, double width, Colour bloom, unsigned seed) {
    // About one plant for every 0.07 but never fewer than three: a width of 0.5 gives 7, a width
    // of 0.1 gives 3. The pitch then spreads them evenly over the whole width.
    const unsigned count = std::max(3, int(width / 0.07));
    const double pitch = width / count;
    for (unsigned i = 0; i < count; ++i) {
        wall.oval(u + (i + 0.5) * pitch, v + 0.02 + 0.03 * scatter(seed + i), 0.05, 0.055,
                  i % 2 ? leaf : mix(leaf, lime, 0.5));
    }
    // A second loop, so that no leaf covers a bloom. Every third bloom, beginning with the first,
    // is white.
    for (unsigned i = 0; i < count; ++i) {
        wall.oval(u + (i + 0.5) * pitch, v + 0.05 + 0.04 * scatter(seed + i * 7), 0.028, 0.032,
                  i % 3 ? bloom : snow);
    }
}

void drawDoor(Wall& wall, const Door& door) {
    // The names are bound by position, so a new order of the fields in Door would swap values here
    // without an error.
    const auto& [u, width, height, colour, trim, hasLanterns] = door;
    // The trim is the same arch, 0.06 wider at the sides and at the top. Both begin at the wall's
    // foot, so no trim runs along the ground.
    wall.arch(u - 0.06, 0, width + 0.12, height + 0.06).fill(wall.tone(trim));
    wall.arch(u, 0, width, height).fill(wall.tone(colour));
    wall.rect(u + width / 2 - 0.01, 0, 0.02, height * 0.66, fade(outlineOf(colour), 0.6));
    wall.arch(u + width * 0.12, height * 0.62, width * 0.76, height * 0.3)
        .fill(wall.tone(mix(trim, sun, 0.4)));
    // The panels cover 0.1 to 0.42 and 0.58 to 0.9 of the width, mirrored about the line between
    // the two leaves.
    for (const double panel : {0.1, 0.58}) {
        wall.rect(u + width * panel, height * 0.14, width * 0.32, height * 0.36, fade(lit(colour), 0.6),
                  0.02);
    }
    wall.oval(u + width * 0.6, height * 0.36, 0.02, 0.024, sun);
    if (!hasLanterns) return;
    for (const double lantern : {u - 0.15, u + width + 0.15}) {
        wall.oval(lantern, height * 0.8, 0.1, 0.12, fade(sun, 0.25));
        wall.oval(lantern, height * 0.8, 0.045, 0.06, mix(sun, snow, 0.5));
    }
}

void drawAwning(Pen& pen, Side side, double x, double y, double z, double length, Colour first, Colour second,
                double depth) {
    // The lowest bit makes the number of stripes odd, so both ends have the first colour: a length
    // of 1.3 gives 6 and then 7. The shortest awning has 5.
    const int count = std::max(4, int(length / 0.2)) | 1;
    // Lets both sides share the drawing below: on the left side the cloth runs along x and leans
    // out towards smaller y, on the other it runs along y and leans out towards larger x.
    const auto at = [&](double along, double out, double up) {
        return side == Side::left ? project(x + along, y - out, z + up) : project(x + out, y + along, z + up);
    };
    // The shadow on the wall comes first, so the cloth hides whatever part of it lies behind.
    pen.poly({at(0, 0.02, -0.32), at(length, 0.02, -0.32), at(length, 0.02, -0.1), at(0, 0.02, -0.1)})
        .fill(fade(ink, 0.22));
    for (int i = 0; i < count; ++i) {
        const double from = length * i / count, to = length * (i + 1) / count;
        const Colour cloth = i % 2 ? second : first;
        const Colour top = side == Side::left ? mix(cloth, lit(cloth), 0.55) : mix(cloth, dark(cloth), 0.12);
        pen.poly({at(from, 0, 0), at(to, 0, 0), at(to, depth, -0.2), at(from, depth, -0.2)}).fill(top);
        // The curve only approaches its control points at -0.33, so a scallop hangs down to about
        // -0.3.
        pen.moveTo(at(from, depth, -0.2))
            .lineTo(at(to, depth, -0.2))
            .curveTo(at(to, depth, -0.33), at(from, depth, -0.33), at(from, depth, -0.2))
            .fill(side == Side::left ? cloth : dark(cloth));
    }
}

void drawDecay(Wall& wall, double length, double height, unsigned seed) {
    // Longer walls get more damage: a length of 3.4 makes 5 spots, where the even ones are cracks
    // and the odd ones bare bricks.
    for (unsigned i = 0; i < 2 + unsigned(length); ++i) {
        // The 0.35 is the margin of 0.1 plus the 0.25 that a group of bricks takes up, so with
        // scatter() between 0 and 1 the bricks end within the wall.
        const double u = 0.1 + (length - 0.35) * scatter(seed + i * 3);
        const double v = 0.1 + (height - 0.3) * scatter(seed * 3 + i);
        if (i % 2) {
            for (int brick = 0; brick < 5; ++brick) {
                wall.rect(u + 0.06 * (brick % 2) + 0.1 * (brick / 3), v + 0.05 * (brick % 3), 0.09, 0.04,
                          mix(wood, drab, 0.55), 0.008);
            }
            continue;
        }
        Points crack;
        // The crack runs down in steps of 0.08, from v + 0.3 to v - 0.02. The sideways swing is
        // multiplied by k, so it starts straight and strays more towards its lower end.
        for (int k = 0; k < 5; ++k)
            crack.push_back({u + 0.05 * k * (scatter(seed + k) - 0.3), v + 0.3 - k * 0.08});
        wall.pen().lines(crack).stroke(fade(ink, 0.6), 0.016);
    }
}

}  // namespace atelier
