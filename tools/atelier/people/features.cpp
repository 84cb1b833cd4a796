/*
 * Draws the eyes, the closed lids and the mouth of a face onto a Brush, in coordinates whose y
 * grows downwards. drawEyes and drawLips get their kind as a plain number and compare it with
 * enums local to each function, so callers must use the same numbering. Later strokes cover
 * earlier ones, which makes the order of the calls part of the picture.
 */
#include "atelier/people/wardrobe.h"

namespace atelier::people {

namespace {

void drawSmilingEye(Brush& brush, double x, double y, Colour colour) {
    brush.stroke(path({{x - 7, y + 3}, {x - 4, y - 3}, {x + 4, y - 3}, {x + 7, y + 3}}), colour, 4);
}

void drawLashes(Brush& brush, double side, double x, double y, Colour colour) {
    // The second lash starts 2 nearer the middle and 3 higher: for the right eye at (16.5, 6) they
    // begin at (22.1, 2.6) and (20.1, -0.4).
    for (const double k : {0.0, 1.0}) {
        brush.stroke(
            {{x + side * (5.6 - k * 2), y - 3.4 - k * 3}, {x + side * (10 - k * 2.6), y - 5.4 - k * 4.4}},
            colour, 2.2);
    }
}

}  // namespace

void drawEyes(Brush& brush, int kind) {
    enum { round = 1, lashed, wide, smiling };
    const Colour dark = moved(irisBase, 12, 0.05, -0.42), glow = moved(irisBase, 0, -0.52, 0.4);
    // Round is the fallback: a kind that matches no test below gets this smaller oval and no
    // extras.
    const double w = kind == wide ? 7.2 : 5.9, h = kind == wide ? 9.2 : 8, y = 6;
    for (const double s : bothSides) {
        const double x = s * 16.5;
        if (kind == smiling) {
            drawSmilingEye(brush, x, y, dark);
            continue;
        }
        const Shape eye = oval(x, y, w, h);
        brush.fill(oval(x + s * 1.2, y + 0.6, w + 1.5, h + 0.9), glow);
        brush.fill(eye, dark);
        brush.inside(eye, [&] {
            brush.fill(oval(x, y + h * 0.72, w * 0.86, h * 0.62), irisBase);
            brush.fill(oval(x, y + h * 0.9, w * 0.6, h * 0.34), bright(bright(irisBase)));
        });
        brush.fill(disc(x - 1.7, y - 3.2, kind == wide ? 2.9 : 2.3), glow);
        brush.fill(disc(x + 2.4, y + 1.4, 1.1), glow);
        if (kind == lashed) drawLashes(brush, s, x, y, dark);
    }
}

void drawLids(Brush& brush) {
    for (const double s : bothSides) {
        const double x = s * 17, y = 6;
        const Shape lid = oval(x, y - 3, 12, 14.5);
        brush.fill(lid, skinBase);
        // The lid has just covered the cheeks with plain skin, so they are drawn again, clipped to
        // the lid.
        brush.inside(lid, [&] { drawCheeks(brush); });
        brush.stroke(path({{x - 7.5, y + 3}, {x - 4, y - 3}, {x + 4, y - 3}, {x + 7.5, y + 3}}),
                     deep(line(skinBase)), 4);
    }
}

void drawLips(Brush& brush, int kind) {
    enum { laugh = 1, smile, kiss, teeth };
    const Colour dark = moved(lipBase, -6, 0.16, -0.36);
    if (kind == smile) brush.stroke(path({{-9, 17.5}, {-4.5, 22}, {4.5, 22}, {9, 17.5}}), dark, 3.4);
    if (kind == kiss)
        brush.solid(smooth({{0, 18.4}, {4, 17}, {7, 20.4}, {0, 25}, {-7, 20.4}, {-4, 17}}), lipBase,
                    {2, {1, 1.4}});
    // Smile and kiss are finished here, and kind 0 draws nothing; only the two open mouths go on.
    if (kind != laugh && kind != teeth) return;
    const Shape mouth =
        smooth({corner(-10, 17), {0, 18.6}, corner(10, 17), {6.6, 26.5}, {0, 29}, {-6.6, 26.5}});
    brush.fill(mouth, dark);
    brush.inside(mouth, [&] {
        if (kind == teeth) brush.fill(box(-12, 14, 24, 8, 2), snow);
        brush.fill(oval(0, 30, 7, 5), bright(lipBase));
    });
    // Comes last so that the edge lies over the teeth and tongue.
    brush.ring(mouth, dark, 2.2);
}

}  // namespace atelier::people
