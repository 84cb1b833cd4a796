/*
 * Paints tools, household things and beach gear in local coordinates. Two helpers give thin parts
 * an outline by painting the same strokes twice, wide in the line colour and then narrower in the
 * real one. Bodies usually follow handles and shafts, to hide where they join. Origins differ with
 * use: the lantern hangs from its origin, while the bat starts there at its thin end.
 */
#include "atelier/people/body.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// Wire bent to a ring: handles, rims.
void drawHoop(Brush& brush, const Shape& hoop, Colour colour, double width) {
    // The extra 5 shows as 2.5 on both sides of the band, so the full hoop is wider than the width
    // asked for.
    brush.ring(hoop, line(colour), width + 5);
    brush.ring(hoop, colour, width);
}

// Thin things of several strokes within one edge.
void drawWire(Brush& brush, const std::vector<Shape>& strokes, Colour colour, double width) {
    // The outlines are finished before the first coloured stroke, which leaves crossings open; one
    // loop would draw a line across each join.
    for (const Shape& stroke : strokes) brush.stroke(stroke, line(colour), width + 5);
    for (const Shape& stroke : strokes) brush.stroke(stroke, colour, width);
}

}  // namespace

void scissors(Brush& brush) {
    for (const double side : bothSides) {
        // One half is built twice, with its turn and y values multiplied by the side, so the two
        // mirror each other. Both turn about (0, 0), where the screw is painted last.
        brush.at(0, 0, 1, side * 15, [&] {
            const Shape blade = smooth({corner(8, side * 7), corner(-30, side * 9), corner(-100, side * 1),
                                        corner(-30, side * -5), corner(8, side * -5)});
            brush.solid(blade, snow, {3.2, {2, 3}});
            drawHoop(brush, oval(38, side * -12, 21, 14), teal, 9);
        });
    }
    brush.solid(disc(0, 0, 5), sun, {2.6, {1, 1}});
}

void suitcase(Brush& brush) {
    brush.rod({{-10, -18}, {-10, -28}, {10, -28}, {10, -18}}, wood, 3);
    brush.solid(box(-23, -18, 46, 36, 6), wood);
}

void broom(Brush& brush) {
    brush.rod({{-10, -170}, {10, 0}}, wood, 6);
    brush.solid(smooth({corner(-4, -14), corner(22, -17), corner(46, 30), corner(-10, 36)}), sand);
    // The number is a fraction across the head, which is 26 wide at the top and 56 at the foot, so
    // the lines fan out: 0.75 runs from x 17.5 to 32.
    for (const double bristle : {0.25, 0.5, 0.75})
        brush.stroke({{26 * bristle - 2, -8}, {56 * bristle - 10, 28}}, deep(sand), 2.4);
}

void spyglass(Brush& brush) {
    brush.solid(tube({{0, 0}, {26, 0}, {66, -4}}, 9, 14), sun);
    brush.solid(tube({{64, -4}, {70, -4}}, 16, 16), wood);
}

void telescope(Brush& brush) {
    brush.rod({{70, 122}, {54, -2}, {30, 124}}, wood, 5);
    brush.solid(tube({{0, 0}, {50, -30}, {106, -66}}, 11, 26), teal, {4, {4, 5}});
    brush.solid(tube({{100, -62}, {114, -71}}, 29, 29), sun, {4, {4, 4}});
}

void magnifier(Brush& brush) {
    brush.rod({{0, 24}, {0, 62}}, wood, 7);
    brush.fill(disc(0, 0, 28), snow);
    brush.fill(disc(-3, 2, 15), pupil);
    brush.fill(disc(-8, -4, 5), snow);
    // Comes last because the band has to cover both the edge of the glass and the top of the
    // handle.
    drawHoop(brush, disc(0, 0, 28), sun, 5.4);
}

void spanner(Brush& brush) {
    brush.solid(box(-24, -5, 48, 10, 4), snow, {2.8, {1, 2}});
    for (const double side : bothSides) {
        // The jaws start at 20 and the bar ends at 24, so each covers 4 of it. Multiplying x by
        // the side turns the open mouths outwards.
        const Shape jaw = smooth({corner(side * 20, -8),
                                  {side * 30, -13},
                                  corner(side * 42, -10),
                                  corner(side * 32, -3),
                                  corner(side * 32, 3),
                                  corner(side * 42, 10),
                                  {side * 30, 13},
                                  corner(side * 20, 8)});
        brush.solid(jaw, snow, {2.8, {1, 2}});
    }
}

void wateringCan(Brush& brush) {
    brush.solid(smooth({corner(-18, -17), corner(18, -17), corner(14, 17), corner(-14, 17)}), teal);
    brush.rod({{16, 7}, {40, -15}}, teal, 4);
}

void kettle(Brush& brush) {
    drawHoop(brush, oval(0, -22, 20, 20), teal, 4);
    // Painted over the handle's hoop, so that just the part above the lid shows.
    brush.solid(smooth({corner(-18, -14), corner(18, -14), {27, 14}, {0, 18}, {-27, 14}}), teal);
    brush.solid(smooth({corner(22, 8), {35, -2}, corner(40, -14), corner(31, -16), {24, -6}}), teal);
    drawPuff(brush, 44, -38, 0.55);
}

void fork(Brush& brush) {
    // The shaft, the two outer prongs with their bridge, and the middle prong go in one call, so
    // that they share a single outline.
    drawWire(brush,
             {{{0, 30}, {0, -16}}, {{-10, -42}, {-10, -22}, {10, -22}, {10, -42}}, {{0, -42}, {0, -16}}},
             snow, 4);
}

void lantern(Brush& brush) {
    brush.stroke({{0, 0}, {0, 22}}, line(wood), 5);
    brush.solid(box(-20, 22, 40, 48, 10), hex(0xFFE27A), {3.4, {4, 4}});
    brush.solid(box(-24, 16, 48, 11, 4), cherry);
    brush.solid(box(-24, 66, 48, 11, 4), cherry);
}

void umbrella(Brush& brush) {
    brush.rod({{0, 8}, {0, -90}}, wood, 3);
    const Shape roof = smooth({corner(-78, -74),
                               {-58, -114},
                               {0, -134},
                               {58, -114},
                               corner(78, -74),
                               {52, -82},
                               corner(26, -74),
                               {0, -82},
                               corner(-26, -74),
                               {-52, -82}});
    const Shape panel =
        smooth({corner(0, -136), {-24, -110}, corner(-26, -70), {0, -84}, corner(26, -70), {24, -110}});
    // The panel runs a little past the roof at top and bottom and relies on being its inner
    // drawing, so its own edges need not match the scallops.
    brush.solid(roof, sun, {3.6, {6, 5}}, [&] { brush.fill(panel, bright(bright(sun))); });
}

void key(Brush& brush) {
    drawHoop(brush, disc(0, 0, 13), sun, 8);
    // The shaft starts at y 14, on the ring's band at 13, and the two teeth branch off at 40 and
    // 53.
    drawWire(brush, {{{0, 14}, {0, 54}}, {{0, 40}, {13, 40}}, {{0, 53}, {13, 53}}}, sun, 8);
}

void handkerchief(Brush& brush) {
    brush.solid(smooth({corner(-22, 12), {0, -14}, corner(22, -8), {12, 12}, corner(18, 26), {-2, 22}}),
                snow);
}

void openBook(Brush& brush) {
    brush.solid(box(-29, -40, 58, 44, 4), cherry);
    brush.solid(box(-24, -43, 48, 42, 3), snow, {2, {1, 1}});
    brush.stroke({{0, -42}, {0, -2}}, road, 2.4);
}

void bat(Brush& brush) { brush.solid(tube({{0, 0}, {-76, -56}}, 5, 8), wood); }

void blindfold(Brush& brush) {
    brush.solid(smooth({{-44, -12}, {0, -6}, {44, -12}, {44, 8}, {0, 12}, {-44, 8}}), cherry);
    brush.solid(smooth({corner(40, -4), {62, -16}, corner(74, 2), corner(44, 8)}), cherry);
}

void snorkel(Brush& brush) {
    const Shape mask = box(-42, -19, 84, 38, 17);
    // The glass is faded, so a face painted before it can show through; the rim follows to cover
    // its edge.
    brush.fill(mask, fade(glass, 0.45));
    drawHoop(brush, mask, teal, 4);
    brush.rod(path({{32, 25}, {50, 7}, {46, -57}}), tangerine, 8);
}

void swimmingRing(Brush& brush) {
    brush.solid(oval(0, 0, 62, 25), sun, {4, {4, 6}}, [&] {
        for (int i = -3; i < 4; ++i) {
            // Stripes are spaced 30 apart at the top and 36 at the foot, so they splay outwards
            // from the middle. Stripe 1 runs from x 22 to 37 above and from 27 to 44 below.
            const double top = i * 30.0, foot = i * 36.0;
            brush.fill({{top - 8, -30}, {top + 7, -30}, {foot + 8, 30}, {foot - 9, 30}}, cherry);
        }
    });
}

}  // namespace atelier::stories
