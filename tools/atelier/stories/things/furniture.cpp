/*
 * Paints furniture and street fittings, back to front, so that seats, lids and locks cover the
 * parts they join. The pieces use local coordinates, except that the desk is laid straight onto
 * the brush's current coordinates and takes just its height.
 */
#include "atelier/people/body.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

void drawLampPost(Brush& brush, double x, double y, double scale, bool isLit) {
    brush.at(x, y, scale, 0, [&] {
        brush.solid(box(-4, -190, 8, 190, 3), pine, {2.8, {2, 0}});
        brush.solid(box(-11, -12, 22, 12, 4), pine);
        brush.solid(box(-14, -196, 28, 8, 4), pine);
        brush.solid(smooth({corner(-12, -196), corner(-17, -232), corner(17, -232), corner(12, -196)}),
                    isLit ? sun : cream);
        brush.solid(smooth({corner(-22, -230), {0, -250}, corner(22, -230)}), pine);
    });
    // This is outside the scaled block, so the lamp's centre has to be worked out by hand: 214 is
    // halfway between the glass's foot at 196 and top at 232. At y 400 and scale 0.5 the glow
    // centres on y 293 with radius 55.
    if (isLit) glow(brush, x, y - 214 * scale, 110 * scale, fade(sun, 0.8));
}

Thing armchair(Colour colour) {
    return [colour](Brush& brush) {
        const Shape back = smooth(
            {corner(-72, 0), {-80, -74}, {-60, -134}, {0, -152}, {60, -134}, {80, -74}, corner(72, 0)});
        brush.solid(back, colour, {4, {7, 7}});
        brush.solid(box(-90, -54, 180, 34, 16), magenta, {4, {5, 5}});
    };
}

void drawDesk(Brush& brush, double y) {
    brush.solid(box(-10, y, 440, 130, 4), wood, {4, {4, 6}});
    // The top starts 8 above the given y and ends 14 below it, covering the front's upper edge.
    brush.solid(box(-10, y - 8, 440, 22, 6), bright(wood), {3.4, {3, 3}});
}

void telephone(Brush& brush) {
    brush.solid(smooth({corner(-34, 0), {-20, -26}, {20, -26}, corner(34, 0)}), teal);
    brush.solid(disc(0, -12, 9), snow);
    brush.solid(tube({{-36, -38}, {0, -50}, {36, -38}}, 9, 9), teal);
    for (const double side : bothSides) {
        for (int i = 0; i < 2; ++i) {
            // The second arc lies 11 further out and is 5 longer at both ends, running from y -75
            // to -30 instead of -70 to -35.
            const double out = i * 11;
            const Shape ring = path({{side * (40 + out), -70 - i * 5.0},
                                     {side * (47 + out), -54},
                                     {side * (43 + out), -35 + i * 5.0}});
            brush.stroke(ring, cherry, 4.4);
        }
    }
}

void bench(Brush& brush) {
    for (const double y : {-116.0, -92.0}) brush.solid(box(-125, y, 250, 17, 5), wood, {3.4, {3, 3}});
    for (const double x : {-109.0, 97.0}) brush.solid(box(x, -44, 14, 44, 3), ink);
    brush.solid(box(-137, -64, 274, 20, 6), bright(wood), {3.6, {3, 4}});
}

void ballotBox(Brush& brush) {
    brush.solid(box(-82, -136, 164, 136, 10), blue, {4.4, {8, 8}});
    brush.solid(box(-90, -150, 180, 24, 8), bright(blue), {4, {4, 4}});
    brush.fill(box(-30, -142, 60, 7, 3), ink);
    // The paper ends at y -140, inside the slot that runs from -142 to -135, so it must follow the
    // slot to look half posted.
    brush.solid(box(-18, -172, 36, 32, 3), snow, {3, {2, 2}});
    brush.fill(heart(0, -156, 8), cherry);
    // The padlock
    brush.ring(oval(0, -90, 15, 17), line(sun), 10);
    brush.ring(oval(0, -90, 15, 17), sun, 5);
    brush.solid(box(-26, -88, 52, 46, 9), sun, {3.6, {4, 4}});
    brush.fill(disc(0, -69, 6), ink);
    brush.fill(box(-3, -69, 6, 15, 2), ink);
}

}  // namespace atelier::stories
