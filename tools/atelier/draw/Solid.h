#pragma once

#include "atelier/draw/City.h"
#include "atelier/draw/Pen.h"

#include <functional>
#include <type_traits>
#include <vector>

namespace atelier {

/// A rectangle with round corners on the ground, in cells. Equal sides and a full radius make a circle.
struct Plan {
    double x0, y0, x1, y1;
    double radius = 0.08;

    [[nodiscard]] constexpr double width() const { return x1 - x0; }
    [[nodiscard]] constexpr double depth() const { return y1 - y0; }
    [[nodiscard]] constexpr Point centre() const { return {(x0 + x1) / 2, (y0 + y1) / 2}; }
};

constexpr Plan circle(double x, double y, double radius) {
    return {x - radius, y - radius, x + radius, y + radius, radius};
}
constexpr Plan grown(Plan plan, double by) {
    return {plan.x0 - by, plan.y0 - by, plan.x1 + by, plan.y1 + by, std::max(0.0, plan.radius + by)};
}

/// A point on the edge of a plan, with the direction that it faces.
struct EdgePoint {
    double x, y, facingX, facingY;
};
/// The edge, starting at the right and running over the back, the left and the front.
[[nodiscard]] std::vector<EdgePoint> edgeOf(Plan plan, double grow, int stepsPerCorner);

/// A height of a solid, and how far its plan swells there.
struct Ring {
    double z, grow;
};
/// count + 1 rings, made from t = 0 at the foot to t = 1 at the top.
[[nodiscard]] std::vector<Ring> rings(int count, const std::function<Ring(double t)>& at);

/// What a solid is painted with: one colour, or one for each place around and up it, both from 0 to 1.
class Coat {
public:
    Coat(Colour colour) : _at([colour](double, double) { return colour; }) {}
    template <class Function>
        requires std::is_invocable_r_v<Colour, Function, double, double>
    Coat(Function at) : _at(std::move(at)) {}

    [[nodiscard]] Colour at(double around, double up) const { return _at(around, up); }

private:
    std::function<Colour(double, double)> _at;
};
[[nodiscard]] Coat stripes(Colour first, Colour second, int count);
/// Rows of tiles, every second one a little deeper.
[[nodiscard]] Coat tiles(Colour colour, int rows);

/// The light rule for any direction: what looks up is lit, left walls are middle, right walls dark.
[[nodiscard]] Colour shade(Colour colour, double facingX, double facingY, double facingUp);

enum class Top { closed, open };

/// The one solid that everything is made of: a plan pulled up through rings. Walls, towers, domes, cones,
/// balloons and cakes are all lofts. More steps make rounder corners than the size alone asks for.
void loft(Pen& pen, Plan plan, const std::vector<Ring>& profile, const Coat& coat, int steps = 6,
          Top top = Top::closed);
/// An upright block with a fine edge where its top catches the sun.
void slab(Pen& pen, Plan plan, double bottom, double top, Colour colour);
/// A plump shape on any plan; on a circle it is a ball.
void plump(Pen& pen, Plan plan, double bottom, double halfHeight, const Coat& coat);
void ball(Pen& pen, double x, double y, double bottom, double radius, const Coat& coat);
/// A ball with a glint, like a balloon or a boiled sweet.
void shinyBall(Pen& pen, double x, double y, double bottom, double radius, const Coat& coat);
/// The plan as a flat shape at a height, ready to be painted.
Pen& flat(Pen& pen, Plan plan, double z = 0, int steps = 8);
/// A soft shadow on the ground, falling to the lower right.
void castShadow(Pen& pen, Plan plan, double reach = 0.22, double opacity = 0.26, double z = 0);

/// Drawing on a wall as if one stood in front of it: u runs to the right, v up, both in cells. For as long as
/// this lives, the pen draws on the wall.
class Wall {
public:
    Wall(Pen& pen, Side side, double x, double y, double z = 0)
        : Wall(pen, side == Side::left ? 0.0 : 1.0, x, y, z) {}
    /// Turn is 0 for a left wall, 1 for a right one, and between them on a round tower.
    Wall(Pen& pen, double turn, double x, double y, double z);
    ~Wall();
    Wall(const Wall&) = delete;
    Wall& operator=(const Wall&) = delete;

    /// The colour as it looks in this wall's light.
    [[nodiscard]] Colour tone(Colour colour) const { return mix(colour, dark(colour), _turn * 0.8); }
    void oval(double u, double v, double radiusU, double radiusV, Colour colour);
    void rect(double u, double v, double width, double height, Colour colour, double radius = 0);
    /// A shape with a round head, ready to be painted.
    Pen& arch(double u, double v, double width, double height);
    Pen& pen() { return _pen; }

private:
    Pen& _pen;
    double _turn;
};

}  // namespace atelier
