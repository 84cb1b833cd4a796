#pragma once

#include "atelier/draw/Geometry.h"

#include <vector>

namespace atelier::people {

/// A place that a soft line runs through; at a corner it turns at once.
struct Spot {
    double x, y;
    bool isCorner = false;

    friend constexpr Spot operator+(Spot a, Spot b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Spot operator-(Spot a, Spot b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Spot operator*(Spot a, double k) { return {a.x * k, a.y * k}; }
};
constexpr Spot corner(double x, double y) { return {x, y, true}; }

/// The outline of something, or a line, as many short steps. The y axis points down.
using Shape = std::vector<Spot>;

/// A soft line through all spots, back to the first one.
[[nodiscard]] Shape smooth(const std::vector<Spot>& spots);
/// The same from the first spot to the last.
[[nodiscard]] Shape path(const std::vector<Spot>& spots);
/// The right half from top to bottom, then back up on the left.
[[nodiscard]] Shape mirrored(std::vector<Spot> half);

[[nodiscard]] Shape oval(double x, double y, double radiusX, double radiusY);
[[nodiscard]] inline Shape disc(double x, double y, double radius) { return oval(x, y, radius, radius); }
[[nodiscard]] Shape box(double x, double y, double width, double height, double radius = 0);
/// A ring of bumps: curls, wool, ruffs.
[[nodiscard]] Shape cloud(double x, double y, double radiusX, double radiusY, int bumps, double depth,
                          double turn = 0);
[[nodiscard]] Shape star(double x, double y, double radius, double inner = 0.5, int tips = 5);
[[nodiscard]] Shape heart(double x, double y, double radius);
/// A tapering tube with round ends along a soft line: limbs, locks, hoses, horns.
[[nodiscard]] Shape tube(const std::vector<Spot>& way, double from, double to);

/// The bent way from a joint to a hand or foot; longer than the limb it stretches, as in any cartoon. The
/// side is 1 or -1.
[[nodiscard]] std::vector<Spot> bent(Spot from, Spot to, double length, double side);
/// A piece of such a way, for sleeves, cuffs and trouser legs; from 0 to 1.
[[nodiscard]] std::vector<Spot> part(const std::vector<Spot>& way, double from, double to);

}  // namespace atelier::people
