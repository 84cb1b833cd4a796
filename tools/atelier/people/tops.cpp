/*
 * Draws the tops in separate layers: wings behind the body, the cloth in front, the sleeves, and
 * trims that keep their own colour. A table holds one row of drawing functions for each kind, and
 * the public functions look up the row and call the layer they stand for. Cloth and sleeves take
 * the colour to be tinted, while trims take none. Heights are negative upwards, and later shapes
 * cover earlier ones, so the order of calls within a function matters.
 */
#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

namespace {

// --- in front of the body

void drawPlain(Brush& brush, const Build& b, Colour k) { brush.solid(torso(b, 1.6, -60), k); }

void drawStripes(Brush& brush, const Build& b, Colour k) {
    brush.solid(torso(b, 1.6, -60), k, {}, [&] {
        // The bars are 13 apart and 6.4 high, which leaves gaps of 6.6. They run from -60 to 60,
        // so that they cross the whole torso whatever the build.
        for (double y : {-108.0, -95.0, -82.0, -69.0}) brush.fill(box(-60, y, 120, 6.4), pale(k));
    });
}

// From the bottom layer up: body, hood around the neck, a deeper band at the hem, and the pocket.
// The band takes its width from the build, so it follows the body.
void drawHoodie(Brush& brush, const Build& b, Colour k) {
    const double w = halfWidth(b, -58) + 2;
    brush.solid(torso(b, 3.6, -58), k);
    brush.solid(
        smooth({{-30, -125}, {30, -125}, {33, -115}, {18, -107}, {0, -104}, {-18, -107}, {-33, -115}}), k,
        {2.8, {2, 3}});
    brush.solid(smooth({corner(-w, -64), {0, -60}, corner(w, -64), {w, -57}, {0, -52}, {-w, -57}}), deep(k));
    brush.solid(smooth({corner(-12, -84), corner(12, -84), corner(17, -67), {0, -65}, corner(-17, -67)}), k,
                {2.6, {2, 2}});
}

void drawTunic(Brush& brush, const Build& b, Colour k) {
    // The pale line sags from -42 at the sides to -37 in the middle, just above the hem at -34.
    brush.solid(torso(b, 1.4, -34, 14), k, {lineWidth, {5, 4}},
                [&] { brush.stroke(path({{-60, -42}, {0, -37}, {60, -42}}), pale(k), 5); });
}

void drawBandJacket(Brush& brush, const Build& b, Colour k) { brush.solid(torso(b, 1.8, -56, 3), k); }

void drawTankTop(Brush& brush, const Build& b, Colour k) {
    // Straps: the shoulders stay bare, so the arms melt into them.
    const double w = b.chest + 1;
    // Only the right half is listed, from the middle of the neck down to the middle of the hem, so
    // the first and last points must stay at x = 0.
    brush.solid(mirrored({{0, -112},
                          {7, -113},
                          corner(10, -120),
                          corner(17, -118),
                          {14.5, -106},
                          corner(w, -95),
                          {halfWidth(b, -82) + 1.4, -82},
                          corner(halfWidth(b, -64) + 1.4, -64),
                          {0, -61}}),
                k);
}

void drawQuiltedJacket(Brush& brush, const Build& b, Colour k) {
    brush.solid(torso(b, 2, -62), k);
    brush.solid(box(-21, -124, 42, 14, 7), k);
    // The lowest pad comes first, at -68, then -84 and -100, so that each overlaps the one below.
    // Pads are 18 high and 16 apart, which hides the seam by 2. Each takes its width from the body
    // at its own height.
    for (int i = 2; i >= 0; i--) {
        const double y = -100 + i * 16, w = halfWidth(b, y) + 7;
        brush.solid(
            smooth(
                {{-w + 6, y - 9}, {w - 6, y - 9}, {w + 1, y}, {w - 5, y + 9}, {-w + 5, y + 9}, {-w - 1, y}}),
            k);
    }
    // The fastening comes last, or the pads would cover it.
    brush.stroke({{0, -118}, {0, -60}}, line(k), 2.8);
}

void drawRaincoat(Brush& brush, const Build& b, Colour k) {
    brush.solid(torso(b, 3, -30, 13), k, {lineWidth, {5, 4}});
    brush.stroke({{0, -116}, {0, -28}}, line(k), 2.8);
}

void drawPoncho(Brush& brush, const Build& b, Colour k) { brush.solid(torso(b, 2, -54, 4), k); }

void drawButterfly(Brush& brush, const Build& b, Colour k) {
    brush.solid(torso(b, 1.6, -60), k, {}, [&] {
        // Deepened twice, a coloured cloth loses 0.24 of its value, down to 0 at the least. A
        // nearly grey one stays at deep's fixed tone, which is itself pale enough to be given back
        // unchanged.
        for (double y : {-104.0, -88.0, -72.0}) brush.fill(box(-60, y, 120, 7), deep(deep(k)));
    });
}

// --- what keeps its own colour

void trimShirt(Brush& brush, const Build&) { brush.solid(heart(0, -86, 11), snow, {2.4, {1.6, 1.6}}); }

// The factor s mirrors each cord to the other side; the lower ends stand slightly wider apart than
// the upper ones.
void trimHoodie(Brush& brush, const Build&) {
    for (const double s : bothSides) brush.stroke({{s * 5, -118}, {s * 6, -100}}, snow, 2.8);
}

void trimTunic(Brush& brush, const Build&) {
    for (const double s : bothSides) {
        brush.solid(smooth({corner(0, -113), {s * 9, -119}, {s * 19, -117}, {s * 17, -106}, {s * 7, -103}}),
                    snow, {2.6, {1.6, 1.6}});
    }
}

void trimBandJacket(Brush& brush, const Build& b) {
    for (const double y : {-104.0, -90.0, -76.0}) {
        // A wide dark stroke under a narrow gold one leaves an outline of 1.7 on either side. The
        // buttons follow, so that they cover the cord's ends.
        brush.stroke({{-11, y}, {11, y}}, line(sun), 6.4);
        brush.stroke({{-11, y}, {11, y}}, sun, 3);
        for (const double s : bothSides) brush.solid(disc(s * 11, y, 3.4), sun, {2, {1, 1}});
    }
    // Three wider than the body where the jacket is given 1.8, so the belt stands out a little at
    // the sides.
    const double w = halfWidth(b, -62) + 3;
    brush.solid(box(-w, -66, 2 * w, 8, 2), snow, {2.6, {1, 1}});
}

void trimTankTop(Brush& brush, const Build&) { brush.solid(star(0, -86, 12, 0.52), sun, {2.6, {1.6, 1.6}}); }

void trimRaincoat(Brush& brush, const Build&) {
    // Set 7 to the right, so that the buttons lie beside the fastening that drawRaincoat strokes
    // at x = 0.
    for (const double y : {-98.0, -80.0, -62.0, -44.0}) brush.solid(disc(7, y, 3.3), sun, {2, {1, 1}});
}

void trimPoncho(Brush& brush, const Build& b) {
    // The clip repeats the hem and flare of drawPoncho, -54 and 4; change them together, or the
    // zigzag no longer ends at the cloth's edge.
    brush.inside(torso(b, 0, -54, 4), [&] {
        brush.stroke({{-36, -66}, {-24, -58}, {-12, -66}, {0, -58}, {12, -66}, {24, -58}, {36, -66}}, snow,
                     4);
    });
}

// --- sleeves

double capOf(const Arm& a) { return a.build.cap + 1.6; }
// Sleeves narrow towards the hand: with a cap of 10 the half-width goes from 11.6 at the shoulder
// to 9.6 at the wrist.
double wristOf(const Arm& a) { return a.build.cap * 0.74 + 2.2; }

// The sleeve most cuts share. `from` and `to` are half-widths at the shoulder and at the far end;
// the melting around the joint grows with `from`, so that wider sleeves still run into the top.
void drawTube(Brush& brush, const Arm& a, Colour k, double length, double from, double to, double bulge = 0) {
    brush.solid(a.sleeve(length, from, to, bulge), k, a.finish(),
                [&] { brush.melt(a.joint(), from * 2.3, k); });
}

void sleeveShort(Brush& brush, const Arm& a, Colour k) {
    drawTube(brush, a, k, 17, capOf(a), capOf(a) + 0.6);
}
void sleeveLong(Brush& brush, const Arm& a, Colour k) {
    drawTube(brush, a, k, Arm::length - 4, capOf(a), wristOf(a));
}

void sleeveStriped(Brush& brush, const Arm& a, Colour k) {
    const Shape shape = a.sleeve(Arm::length - 4, capOf(a), wristOf(a));
    // Does drawTube's work itself, because the stripes must be painted after the melting, which
    // would otherwise cover those near the shoulder.
    brush.solid(shape, k, a.finish(), [&] {
        brush.melt(a.joint(), capOf(a) * 2.3, k);
        for (const double t : {13.0, 23.0, 33.0}) brush.stroke({a.at(t, 20), a.at(t, -20)}, pale(k), 5);
    });
}

void sleeveHoodie(Brush& brush, const Arm& a, Colour k) {
    drawTube(brush, a, k, Arm::length - 5, capOf(a) + 2, wristOf(a) + 2, 1.6);
    // The cuff starts 2 before the tube's end, so no gap shows. It is 1.4 narrower than the tube
    // on each side, which makes the cloth look gathered.
    const double from = Arm::length - 7, to = from + 6.5, half = wristOf(a) + 0.6;
    brush.solid({a.at(from, half), a.at(to, half), a.at(to, -half), a.at(from, -half)}, deep(k),
                {2.8, {1.6, 1}});
}

void sleevePuff(Brush& brush, const Arm& a, Colour k) {
    // The puff is centred 6 along the arm and sized by the cap, so it grows with the build.
    const Spot middle = a.at(6, 1);
    brush.solid(cloud(middle.x, middle.y, capOf(a) + 5, capOf(a) + 4, 7, 0.08), k, {lineWidth, {3, 3}});
}

void sleeveQuilted(Brush& brush, const Arm& a, Colour k) {
    // Like the jacket's pads, from the hand upwards: the rings sit at 27, 14 and 1 along the arm,
    // each 14 long, and overlap by 1. The half-width w shrinks by 1.1 a ring, with a cap of 10
    // from 13 to 10.8.
    for (int i = 2; i >= 0; --i) {
        const double t = 1 + i * 13, w = capOf(a) + 1.4 - i * 1.1;
        brush.solid(smooth({a.at(t - 7, w - 3), a.at(t, w + 2), a.at(t + 7, w - 2), a.at(t + 7, 2 - w),
                            a.at(t, -2 - w), a.at(t - 7, 3 - w)}),
                    k, {lineWidth, {2.6, 2.6}});
    }
}

void sleeveRaincoat(Brush& brush, const Arm& a, Colour k) {
    drawTube(brush, a, k, Arm::length - 4, capOf(a) + 1, wristOf(a) + 4);
}
void sleevePoncho(Brush& brush, const Arm& a, Colour k) {
    // Widens by 8 towards the hand, where the other tubes narrow or stay nearly even.
    drawTube(brush, a, k, Arm::length - 9, capOf(a) + 1, capOf(a) + 9);
}

void trimBandSleeve(Brush& brush, const Arm& a) {
    // One more than wristOf, so that the cuff stands out over the long sleeve. It begins 5 before
    // that sleeve's end and reaches 1.5 beyond it.
    const double w = a.build.cap * 0.74 + 3.2, from = Arm::length - 9, to = from + 6.5;
    brush.solid({a.at(from, w), a.at(to, w), a.at(to, -w), a.at(from, -w)}, snow, {2.6, {1.6, 1}});
    const Spot top = a.at(-6, 2);
    // Five strands fan out from 8.4 to 9.2 on either side. Their offsets are added to the spot
    // itself, not measured along the arm, so they keep their direction when the arm moves. The
    // gold ends 0.4 short of its dark outline.
    for (int i = -2; i <= 2; ++i) {
        brush.stroke({top + Spot{i * 4.2, 2}, top + Spot{i * 4.6, 9}}, line(sun), 5);
        brush.stroke({top + Spot{i * 4.2, 2}, top + Spot{i * 4.6, 8.6}}, sun, 2.4);
    }
    // Drawn after the fringe, to cover the strands' upper ends.
    brush.solid(oval(top.x, top.y, a.build.cap + 3.6, 5), sun, {2.6, {1.4, 1.4}});
}

void trimPonchoSleeve(Brush& brush, const Arm& a) {
    brush.stroke({a.at(25, 14), a.at(19, 9), a.at(25, 3), a.at(19, -3), a.at(25, -9), a.at(19, -14)}, snow,
                 4);
}

// The layers of one top. Only `front` is called unasked, so every row must have it; a null in the
// others leaves that layer out.
struct TopCut {
    void (*front)(Brush&, const Build&, Colour);
    void (*sleeve)(Brush&, const Arm&, Colour) = nullptr;
    void (*trim)(Brush&, const Build&) = nullptr;
    void (*sleeveTrim)(Brush&, const Arm&) = nullptr;
};
// The row's place is the kind less 1, so a new top belongs at the end, with topCount raised; a row
// moved elsewhere would change what existing numbers mean. The tank top names its missing sleeve
// because a trim follows.
constexpr std::array<TopCut, topCount> tops{{{drawPlain, sleeveShort, trimShirt},
                                             {drawStripes, sleeveStriped},
                                             {drawHoodie, sleeveHoodie, trimHoodie},
                                             {drawTunic, sleevePuff, trimTunic},
                                             {drawBandJacket, sleeveLong, trimBandJacket, trimBandSleeve},
                                             {drawTankTop, nullptr, trimTankTop},
                                             {drawQuiltedJacket, sleeveQuilted},
                                             {drawRaincoat, sleeveRaincoat, trimRaincoat},
                                             {drawPoncho, sleevePoncho, trimPoncho, trimPonchoSleeve},
                                             {drawButterfly, sleeveLong}}};

// The kind must lie between 1 and topCount. kindAmong lets 0 through as none, so a caller has to
// skip that before asking for a row.
const TopCut& topOf(int kind) { return tops[static_cast<size_t>(kind - 1)]; }

}  // namespace

void drawTop(Brush& brush, int kind, const Build& build, Colour colour) {
    topOf(kind).front(brush, build, colour);
}

// Meant to be drawn before the body, which then hides the wings' roots at 8 from the middle. The
// lower wings come first, so that the upper ones overlap them.
void drawTopBack(Brush& brush, int kind, Colour colour) {
    if (kind != butterfly) return;
    const Finish finish{lineWidth, {4, 4}};
    for (const double s : bothSides) {
        brush.solid(smooth({{s * 8, -84}, {s * 44, -84}, {s * 62, -62}, {s * 48, -36}, {s * 24, -48}}),
                    colour, finish, [&] { brush.fill(disc(s * 46, -60, 7), pale(colour)); });
        brush.solid(
            smooth(
                {{s * 8, -92}, {s * 30, -122}, {s * 60, -138}, {s * 70, -116}, {s * 60, -84}, {s * 30, -78}}),
            colour, finish, [&] {
                brush.fill(disc(s * 60, -114, 9), pale(colour));
                brush.fill(disc(s * 42, -98, 5), pale(colour));
            });
    }
}

void drawSleeve(Brush& brush, int kind, const Arm& arm, Colour colour) {
    if (const auto draw = topOf(kind).sleeve) draw(brush, arm, colour);
}

// Has to follow drawTop, whose cloth would cover the trim.
void drawTopTrim(Brush& brush, int kind, const Build& build) {
    if (const auto draw = topOf(kind).trim) draw(brush, build);
}

void drawSleeveTrim(Brush& brush, int kind, const Arm& arm) {
    if (const auto draw = topOf(kind).sleeveTrim) draw(brush, arm);
}

}  // namespace atelier::people
