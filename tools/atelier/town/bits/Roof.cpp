/*
 * Paints roofs from filled polygons and lofted rings and tells the caller how high the result
 * reaches. drawRoof hands the ridged kinds to GableDrawing and sets the others on a thin trim
 * slab, which raises their base by 0.1. GableDrawing works in roof coordinates (along the ridge,
 * across it, up) and turns them into screen points in one place, so both ridge directions share
 * the same code. Later shapes cover earlier ones, so the order of the painting calls decides what
 * stays visible.
 */
#include "atelier/town/bits/Roof.h"

#include <cmath>

namespace atelier {
namespace {

constexpr int tileRows = 8;

class GableDrawing {
public:
    // Keeps a reference to the gable, so the drawing must not outlive it; drawGable builds, uses
    // and drops it within one expression.
    GableDrawing(Pen& pen, const Gable& gable)
        : _pen(pen),
          _gable(gable),
          _length(gable.runsAlongX ? gable.plan.width() : gable.plan.depth()),
          _width(gable.runsAlongX ? gable.plan.depth() : gable.plan.width()) {}

    // Works from back to front: the far slope, the end wall over it, the near slope, and last the
    // boards that cover the ends of the tiles.
    void draw() {
        slope(2, 1);
        endWall();
        slope(0, 1);
        verge();
    }

private:
    // With the ridge along x, both distances count up from x0 and y0. Otherwise they count down
    // from y1 and x1, so across 0 stays the near eave and along _length stays the visible end
    // wall.
    Point place(double along, double across, double up) const {
        const Plan& plan = _gable.plan;
        return _gable.runsAlongX ? project(plan.x0 + along, plan.y0 + across, _gable.z + up)
                                 : project(plan.x1 - across, plan.y1 - along, _gable.z + up);
    }

    // The roof line in section: t is 0 at the near eave, 1 at the ridge and 2 at the far eave.
    Point section(double t) const {
        // The far half mirrors the near one: t 1.5 folds to side 0.5. A straight roof of width 2
        // and overhang 0.13 has across -0.13 at t 0, 0.435 at t 0.5 and 1 at the ridge. A vault
        // follows a quarter ellipse instead.
        const double side = t > 1 ? 2 - t : t;
        const double inwards = _gable.isVaulted ? 1 - std::cos(side * pi / 2) : side;
        const double up = _gable.isVaulted ? std::sin(side * pi / 2) : side;
        const double across = -_gable.overhang + (_width / 2 + _gable.overhang) * inwards;
        return {t > 1 ? _width - across : across,
                (_gable.isVaulted ? 0.02 : -0.12) + (_gable.height + 0.12) * up};
    }
    Point rib(double along, double t, double drop = 0) const {
        const Point at = section(t);
        return place(along, at.x, at.y - drop);
    }

    void slope(double from, double to) {
        const double overhang = _gable.overhang;
        for (int i = 0; i < tileRows; ++i) {
            const double low = from + (to - from) * i / tileRows,
                         high = from + (to - from) * (i + 1) / tileRows;
            const double middle = (low + high) / 2;
            // Up and side form a vector of length 1 for the way the row faces: up 0.45 gives side
            // 0.89. A vault needs a new one for each row, a straight slope keeps the same.
            const double up = _gable.isVaulted ? std::sin(std::min(middle, 2 - middle) * pi / 2) : 0.45;
            const double side = std::sqrt(1 - up * up) * (middle > 1 ? -1 : 1);
            const Colour tile = i % 2 ? _gable.colour : mix(_gable.colour, dark(_gable.colour), 0.2);
            _pen.poly({rib(-overhang, low), rib(_length + overhang, low), rib(_length + overhang, high),
                       rib(-overhang, high)})
                .fill(shade(tile, _gable.runsAlongX ? 0 : side, _gable.runsAlongX ? -side : 0, up));
        }
    }

    void endWall() {
        Points outline;
        // Clamping to the wall's width cuts off the overhang, and 0.04 less height keeps the wall
        // from showing above the tiles.
        for (int i = 0; i <= 16; ++i) {
            const Point at = section(i / 8.0);
            outline.push_back(place(_length, std::clamp(at.x, 0.0, _width), std::max(0.0, at.y - 0.04)));
        }
        outline.push_back(place(_length, _width, 0));
        outline.push_back(place(_length, 0, 0));
        _pen.poly(outline).fill(_gable.runsAlongX ? dark(_gable.wall) : _gable.wall);

        const Plan& plan = _gable.plan;
        const Point middle = plan.centre();
        Wall wall(_pen, _gable.runsAlongX ? Side::right : Side::left, _gable.runsAlongX ? plan.x1 : middle.x,
                  _gable.runsAlongX ? middle.y : plan.y0, _gable.z);
        // Low gables shrink the round window: height 0.4 gives 0.08, and from 0.6 on it stays at
        // 0.12.
        const double radius = std::min(0.12, _gable.height * 0.2);
        wall.oval(0, _gable.height * 0.42, radius, radius * 1.1, snow);
        wall.oval(0, _gable.height * 0.42, radius * 0.66, radius * 0.73, blue);
    }

    // The white board along the roof's edges.
    void verge() {
        const double overhang = _gable.overhang;
        Points board;
        // Out along the roof line and back 0.1 lower, which closes the strip without crossing
        // itself.
        for (int i = 0; i <= 16; ++i) board.push_back(rib(_length + overhang, i / 8.0));
        for (int i = 16; i >= 0; --i) board.push_back(rib(_length + overhang, i / 8.0, 0.1));
        _pen.poly(board).fill(_gable.runsAlongX ? mix(snow, dark(snow), 0.5) : snow);
        _pen.poly({rib(-overhang, 0), rib(_length + overhang, 0), rib(_length + overhang, 0, 0.08),
                   rib(-overhang, 0, 0.08)})
            .fill(_gable.runsAlongX ? snow : dark(snow));
    }

    Pen& _pen;
    const Gable& _gable;
    double _length, _width;
};

void drawSheds(Pen& pen, Plan plan, double z, const Roof& roof) {
    // A width of 2 gives 2.78, rounded to 3 teeth of 0.67 each.
    const int count = std::max(2, int(std::lround(plan.width() / 0.72)));
    const double length = plan.width() / count;
    // Low x comes first, so that the nearer tooth is painted over the glass of the one behind it.
    for (int i = 0; i < count; ++i) {
        const double low = plan.x0 + i * length, high = low + length;
        const auto at = [&](double x, double y, double up) { return project(x, y, z + up); };
        for (int row = 0; row < tileRows; ++row) {
            const double from = double(row) / tileRows, to = double(row + 1) / tileRows;
            const Colour tile = row % 2 ? roof.colour : mix(roof.colour, dark(roof.colour), 0.2);
            pen.poly({at(low + length * from, plan.y0, roof.height * from),
                      at(low + length * to, plan.y0, roof.height * to),
                      at(low + length * to, plan.y1, roof.height * to),
                      at(low + length * from, plan.y1, roof.height * from)})
                .fill(lit(tile));
        }
        pen.poly({at(low, plan.y0, 0), at(high, plan.y0, 0), at(high, plan.y0, roof.height)}).fill(roof.wall);
        pen.lines({at(low, plan.y0, 0), at(high, plan.y0, roof.height)}).stroke(roof.trim, 6);
        pen.poly({at(high, plan.y0, 0), at(high, plan.y1, 0), at(high, plan.y1, roof.height),
                  at(high, plan.y0, roof.height)})
            .fill(mix(roof.trim, dark(roof.trim), 0.7));
        Wall glazing(pen, Side::right, high, plan.y0, z);
        // A depth of 1.8 gives 4 panes of 0.45, with 0.08 left free between them.
        const int panes = std::max(2, int(plan.depth() / 0.4));
        for (int pane = 0; pane < panes; ++pane) {
            const double width = plan.depth() / panes;
            glazing.rect(pane * width + 0.05, 0.07, width - 0.08, roof.height - 0.14, mix(sky, glass, 0.6),
                         0.02);
        }
    }
}

}  // namespace

void drawGable(Pen& pen, const Gable& gable) { GableDrawing(pen, gable).draw(); }

double drawRoof(Pen& pen, Plan plan, double z, const Roof& roof) {
    const RoofShape shape = roof.shape;
    const double height = roof.height;
    const Colour colour = roof.colour, wall = roof.wall, trim = roof.trim;
    if (shape == RoofShape::gable || shape == RoofShape::vault) {
        drawGable(pen, {.plan = plan,
                        .z = z,
                        .height = height,
                        .colour = colour,
                        .wall = wall,
                        .isVaulted = shape == RoofShape::vault,
                        .runsAlongX = plan.width() >= plan.depth()});
        return z + height;
    }

    slab(pen, grown(plan, 0.09), z, z + 0.1, trim);
    // The ring functions below copy z, so it has to be raised before they are made.
    z += 0.1;
    const double half = std::min(plan.width(), plan.depth()) / 2;
    // The plan shrinks from a little overhang to its middle while t climbs to the tip.
    const auto pointed = [&](int count, double bend) {
        // A bend under 1 pulls the sides in early and makes them hollow: with half 1 and bend
        // 0.62, the plan has shrunk by 0.62 at t 0.5, where a straight side would give 0.45.
        return rings(count,
                     [=](double t) { return Ring{z + height * t, 0.1 - (half + 0.1) * std::pow(t, bend)}; });
    };
    switch (shape) {
        case RoofShape::flat: {
            loft(pen, grown(plan, 0.03), {{z, 0}, {z + 0.16, 0}}, wall);
            const Plan floor = grown(plan, -0.07);
            // The first fill is the inner face of the parapet; the floor lies 0.12 lower inside
            // it. The roof's height plays no part here.
            flat(pen, floor, z + 0.16).fill(mix(colour, dark(colour), 0.5)).inside([&] {
                flat(pen, floor, z + 0.04).fill(lit(colour));
            });
            return z + 0.05;
        }
        case RoofShape::mansard:
            // These insets are fixed and don't scale with the plan. The roof ends 0.24 inside it,
            // and the white slab juts out 0.04 beyond that.
            loft(pen, plan,
                 rings(8, [=](double t) { return Ring{z + height * t, 0.06 - 0.3 * std::pow(t, 0.6)}; }),
                 tiles(colour, 8));
            slab(pen, grown(plan, -0.2), z + height, z + height + 0.07, snow);
            flat(pen, grown(plan, -0.27), z + height + 0.07).fill(mix(sand, peach, 0.5));
            return z + height + 0.07;
        case RoofShape::hip:
            // Stops at 0.8 of half, so a plan whose shorter side is 2 still measures 0.4 there at
            // the top.
            loft(pen, plan,
                 rings(10,
                       [=](double t) {
                           return Ring{z + height * t,
                                       0.1 - (half * 0.8 + 0.1) * (1 - std::pow(1 - t, 1.15))};
                       }),
                 tiles(colour, 10));
            break;
        case RoofShape::dome:
            loft(pen, plan,
                 rings(16,
                       [=](double t) {
                           return Ring{z + height * std::sin(t * pi / 2), half * (std::cos(t * pi / 2) - 1)};
                       }),
                 stripes(colour, mix(colour, lit(colour), 0.5), 18), 9);
            break;
        case RoofShape::cone:
            loft(pen, plan, pointed(14, 0.8), tiles(colour, 14), 9);
            break;
        case RoofShape::tent:
            loft(pen, plan, pointed(14, 0.62), stripes(colour, snow, 20), 9);
            break;
        case RoofShape::sheds:
            drawSheds(pen, plan, z, roof);
            break;
        // Both have returned above; they stand here to keep the switch complete.
        case RoofShape::gable:
        case RoofShape::vault:
            break;
    }
    return z + height;
}

void drawFinial(Pen& pen, double x, double y, double z, double radius, Colour colour) {
    ball(pen, x, y, z - 0.02, radius, colour);
}

}  // namespace atelier
