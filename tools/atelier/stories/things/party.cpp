/*
 * Paints flowers, toys and party decorations. Round arrangements place their parts by angle,
 * either as points from the helper below or by turning the brush, and then cover the inner ends
 * with a centre. The pieces with a place in their arguments work in the caller's coordinates,
 * while the rest are drawn about their own origin.
 */
#include "atelier/stories/things.h"

#include <cmath>

namespace atelier::stories {

namespace {

constexpr Colour papers[] = {cherry, sun, teal, pink, grape, tangerine};

// The angle is in radians, while the brush is turned in degrees. As y grows downwards, -pi / 2
// points straight up.
Spot around(double angle, double radius) { return {radius * std::cos(angle), radius * std::sin(angle)}; }

}  // namespace

Thing geranium(Colour colour) {
    return [colour](Brush& brush) {
        brush.solid(cloud(0, -10, 34, 20, 8, 0.2), leaf);
        for (const Spot bloom : {Spot{-22, -22}, Spot{0, -36}, Spot{22, -22}, Spot{-4, -14}}) {
            brush.solid(cloud(bloom.x, bloom.y, 14, 13, 6, 0.2), colour, {2.6, {3, 3}});
            brush.fill(disc(bloom.x - 2, bloom.y - 2, 3.6), bright(bright(colour)));
        }
    };
}

Thing flowerPot(Colour colour) {
    return [colour](Brush& brush) {
        brush.solid(smooth({corner(-26, -48), corner(26, -48), corner(18, 0), corner(-18, 0)}), coral);
        brush.solid(box(-30, -58, 60, 14, 5), coral);
        // Comes last so that the leaves, which reach about y -50, hang over the pot's rim at -58.
        put(brush, geranium(colour), 0, -60);
    };
}

void daisy(Brush& brush) {
    brush.solid(oval(0, 0, 40, 12), brown);
    brush.rod(path({{0, -2}, {-4, -30}, {0, -60}}), leaf, 5);
    brush.solid(smooth({corner(-2, -18), {14, -34}, corner(30, -34), {20, -20}}), leaf);
    for (int i = 0; i < 8; ++i) {
        const Spot petal = around(i * pi / 4, 19);
        // Eight petals, 45 degrees apart, ring the point (0, -72). They reach inwards to 9, where
        // the centre of radius 14 hides their ends.
        brush.solid(disc(petal.x, petal.y - 72, 10), snow, {2.6, {2, 2}});
    }
    brush.solid(disc(0, -72, 14), sun);
    put(brush, faceOf(laughing), 0, -74, 0.7);
}

void bouquet(Brush& brush) {
    brush.solid(cloud(0, 0, 22, 18, 7, 0.2), pink);
    brush.solid(disc(-6, -4, 6), sun, {2, {1, 1}});
}

Thing pompom(Colour colour) {
    return [colour](Brush& brush) { brush.solid(cloud(0, 0, 29, 28, 13, 0.2), colour, {3, {5, 5}}); };
}

void drawBalloon(Brush& brush, double x, double y, double scale, Colour colour, Spot hand) {
    // The string runs to the hand in the caller's coordinates, so the knot is scaled here by hand
    // to meet the one drawn at local y 40. The middle is pushed down for slack: a balloon at (100,
    // 100) with scale 1 and a hand at (100, 300) gives a knot at (100, 140) and a bend through
    // (106, 220).
    const Spot knot{x, y + 40 * scale}, slack = (Spot{x, y} + hand) * 0.5 + Spot{6, 20};
    brush.stroke(path({knot, slack, hand}), ink, 2);
    brush.at(x, y, scale, 0, [&] {
        const Shape skin = smooth(
            {corner(0, 38), {24, 16}, {31, -10}, {18, -33}, {0, -39}, {-18, -33}, {-31, -10}, {-24, 16}});
        brush.solid(skin, colour, {3, {7, 7}});
        brush.solid({{-5, 44}, {0, 36}, {5, 44}}, colour, {2, {0, 0}});
        brush.fill(oval(-12, -14, 5, 10), fade(snow, 0.75));
    });
}

void pinata(Brush& brush) {
    constexpr Colour colours[] = {cherry, sun, teal, magenta, blue, tangerine, grape};
    for (int i = 0; i < 7; ++i) {
        const double angle = -pi / 2 + i * 2 * pi / 7;
        const Spot tip = around(angle, 104);
        // The ray's base lies at radius 50, so the body of radius 55 has to be painted afterwards
        // to hide it.
        brush.solid({around(angle - 0.36, 50), tip, around(angle + 0.36, 50)}, colours[i], {3.4, {4, 4}});
        for (int tassel = -2; tassel < 3; ++tassel)
            brush.stroke({tip, tip + Spot{tassel * 5.0, 20}}, colours[(i + 3) % 7], 3);
    }
    brush.solid(disc(0, 0, 55), pink, {4, {6, 6}});
    put(brush, faceOf(laughing), -4, -6, 2.1);
}

void drawBunting(Brush& brush, Spot from, Spot to, double sag, double size) {
    const Shape cord = path({from, (from + to) * 0.5 + Spot{0, sag}, to});
    brush.stroke(cord, ink, 1.8);
    // Flags hang from every second point and skip both ends of the cord. Adding 1 to the index,
    // not subtracting from the size, keeps an empty cord from wrapping round.
    for (size_t i = 1; i + 1 < cord.size(); i += 2) {
        const Spot at = cord[i];
        brush.solid({at + Spot{-size * 0.42, 0}, at + Spot{size * 0.42, 0}, at + Spot{0, size}},
                    papers[i / 2 % 6], {1.8, {1.5, 1}});
    }
}

void drawConfetti(Brush& brush, unsigned seed, int count, double lowest) {
    // The count must not be negative, because the cast would make it huge. The turn depends on the
    // index alone, while the position also depends on the seed.
    for (unsigned i = 0; i < static_cast<unsigned>(count); ++i) {
        const double x = scatter(seed + i * 3) * frame.width, y = scatter(seed + i * 5 + 1) * lowest;
        brush.at(x, y, 1, 360 * scatter(i),
                 [&] { brush.fill(box(-4, -2, 8, 4, 1), i % 7 == 6 ? snow : papers[i % 6]); });
    }
}

void drawFirework(Brush& brush, double x, double y, double radius, Colour colour) {
    glow(brush, x, y, radius * 1.5, fade(colour, 0.7));
    for (int i = 0; i < 14; ++i) {
        brush.at(x, y, 1, i * 360 / 14.0, [&] {
            brush.stroke({{radius * 0.3, 0}, {radius * 0.85, 0}}, bright(colour), 3);
            brush.fill(disc(radius, 0, 2.8), snow);
        });
    }
}

void drawFallingStar(Brush& brush, double x, double y, double radius) {
    brush.at(x, y, 1, -55,
             [&] { brush.fill({{0, -radius * 0.7}, {radius * 6, 0}, {0, radius * 0.7}}, fade(sun, 0.4)); });
    brush.solid(star(x, y, radius, 0.52), sun, {2.8, {2, 2}});
}

void basketOfStars(Brush& brush) {
    for (int i = 0; i < 4; ++i)
        brush.solid(star(-27 + i * 18, -10 - i % 2 * 8, 17, 0.55), sun, {2.8, {2, 2}});
    brush.solid(smooth({corner(-44, -8), corner(44, -8), {30, 22}, {-30, 22}}), wood);
}

}  // namespace atelier::stories
