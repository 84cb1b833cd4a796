/*
 * Turns the measures of a Build into outlines and paints the bare figure with them. Torso and head
 * are listed as one half and completed by mirrored. Arms are plotted along the limb and outwards
 * from the shoulder, and Arm::at turns such a place into figure coordinates, so bare arm and
 * sleeve follow the same hang.
 */
#include "atelier/people/body.h"

#include <algorithm>
#include <cmath>

namespace atelier::people {

// Blends chest into waist and waist into hip with a smooth step, which is level at each measured
// height and so leaves no kink. The normal build at y -89 has t = 0.5 and gets 22 - 1.5 * 0.5 =
// 21.25. Above -98 the clamp holds the chest width; from -62 down the hip width applies.
double halfWidth(const Build& build, double y) {
    struct Level {
        double y, halfWidth;
    };
    const Level levels[] = {{-98, build.chest}, {-80, build.waist}, {-62, build.hip}};
    for (int i = 0; i < 2; ++i) {
        const Level &upper = levels[i], &lower = levels[i + 1];
        if (y >= lower.y) continue;
        const double t = std::clamp((y - upper.y) / (lower.y - upper.y), 0.0, 1.0);
        return upper.halfWidth + (lower.halfWidth - upper.halfWidth) * t * t * (3 - 2 * t);
    }
    return build.hip;
}

Shape torso(const Build& build, double ease, double hem, double flare) {
    std::vector<Spot> half{{0, -119}, {12, -120}};
    const double radius = build.cap + ease;
    for (const double degrees : {-62.0, -30.0, 4.0}) {
        const double angle = degrees * pi / 180;
        half.push_back(shoulder + Spot{std::cos(angle), std::sin(angle)} * radius);
    }
    // Side points stop more than 6 above the hem, clear of its corner: a hem of -60 gets -93, -81
    // and -69. Flare grows from nothing at y -100 to its full value at the hem, so hem must not be
    // -100.
    for (double y = -93; y < hem - 6; y += 12) {
        half.push_back({halfWidth(build, y) + ease + flare * (y + 100) / (hem + 100), y});
    }
    half.push_back(corner(halfWidth(build, hem) + ease + flare, hem));
    half.push_back({0, hem + 3 + flare * 0.15});
    return mirrored(half);
}

Shape headShape() {
    return mirrored({{0, -40}, {26, -34}, {40, -14}, {42, 7}, {33, 28}, {15, 38.5}, {0, 40}});
}

Spot Arm::at(double along, double out) const {
    const double angle = build.hang * pi / 180, s = std::sin(angle), c = std::cos(angle);
    return joint() + Spot{_side * (s * along + c * out), c * along - s * out};
}

// The inverse of at: applying the same sine and cosine terms twice cancels them, and so does _side
// as long as it is 1 or -1.
Spot Arm::local(Spot spot) const {
    const double angle = build.hang * pi / 180, s = std::sin(angle), c = std::cos(angle);
    const Spot way{(spot.x - joint().x) * _side, spot.y - joint().y};
    return {s * way.x + c * way.y, c * way.x - s * way.y};
}

Finish Arm::finish() const {
    // The lambda copies the Arm, but the copy still refers to the same Build, which must outlive
    // the Finish. The line starts 3 units before the joint on the outer side and 2.5 past it on
    // the inner side.
    return {lineWidth, {_side > 0 ? 3.4 : 2.4, 0.6}, [arm = *this](Spot spot) {
                const Spot place = arm.local(spot);
                return place.y > 0 ? place.x > -3 : place.x > 2.5;
            }};
}

// The points run from the cap down the outer side, round the cuff and back up the inner side. Here
// length is the parameter, which hides the arm's own 40.
Shape Arm::sleeve(double length, double from, double to, double bulge) const {
    const double r = from - 1.2, middle = (from + to) / 2 + bulge;
    const auto edge = [&](double out) {
        const Spot spot = at(length, out);
        return corner(spot.x, spot.y);
    };
    return smooth({at(-r, 0), at(-r * 0.7, r * 0.72), at(1, from), at(length * 0.5, middle), edge(to),
                   at(length + 1.4, 0), edge(-to), at(length * 0.5, -middle), at(1, -from),
                   at(-r * 0.7, -r * 0.72)});
}

void drawArm(Brush& brush, const Arm& arm) {
    const double cap = arm.build.cap, wrist = cap * 0.68, r = cap - 1.2, w = Arm::length;
    const Shape shape = smooth(
        {arm.at(-r, 0), arm.at(-r * 0.7, r * 0.72), arm.at(1, cap), arm.at(w * 0.55, cap * 0.86),
         arm.at(w - 3, wrist), arm.at(w + 4, wrist + 2.8), arm.at(w + 11.4, wrist), arm.at(w + 14.4, -1),
         arm.at(w + 10.5, -wrist - 0.6), arm.at(w + 7.6, -wrist - 3.4), arm.at(w + 2.6, -wrist - 3.6),
         arm.at(w - 4, -wrist), arm.at(w * 0.5, -cap * 0.86), arm.at(1, -cap), arm.at(-r * 0.7, -r * 0.72)});
    brush.solid(shape, skinBase, arm.finish(), [&] { brush.melt(arm.joint(), cap * 2.4, skinBase); });
    const Shape thumb{arm.at(w + 6.6, -wrist + 0.4), arm.at(w + 9.2, -wrist + 1)};
    brush.stroke(thumb, line(skinBase), 2);
}

void drawLeg(Brush& brush, const Build& build, double side) {
    const double x = side * build.legX, w = build.leg;
    brush.solid(smooth({corner(x - w, -66),
                        corner(x + w, -66),
                        {x + w * 0.92, -34},
                        corner(x + w * 0.8, -6),
                        corner(x - w * 0.8, -6),
                        {x - w * 0.92, -34}}),
                skinBase, {lineWidth, {3, 0.4}});
}

void drawCheeks(Brush& brush) {
    for (const double s : bothSides) brush.fill(oval(s * 27, 17.5, 7, 4.8), fade(blush, 0.42));
}

void drawHead(Brush& brush) {
    // Ears come before the head, which then covers their inner halves: they are centred at 42,
    // where the head is widest, so about 7.6 units stick out.
    for (const double s : bothSides) {
        brush.solid(disc(s * 42, 7, 7.6), skinBase, {lineWidth, {2, 2}});
        brush.fill(disc(s * 42.6, 7.4, 3.4), deep(deep(skinBase)));
    }
    brush.solid(headShape(), skinBase, {lineWidth, {4, 4.4}});
    drawCheeks(brush);
}

}  // namespace atelier::people
