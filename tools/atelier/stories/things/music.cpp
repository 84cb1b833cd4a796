/*
 * Paints a note and the band's instruments from tubes, rods and smooth outlines. Where a bell or
 * drumhead closes an open end it is painted after the part it closes, and moving one of the two
 * means moving the other.
 */
#include "atelier/people/body.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

void drawNote(Brush& brush, double x, double y, double scale, Colour colour) {
    brush.at(x, y, scale, 10, [&] {
        // The first pass paints the whole note in snow, 5 wider, and the second paints it in its
        // colour, leaving a pale edge of 2.5. The halves added to the heads keep that margin the
        // same: 8.9 against 6.4. Finishing one part at a time would lay snow over coloured parts.
        for (const double edge : {5.0, 0.0}) {
            const Colour tone = edge > 0 ? snow : colour;
            brush.stroke({{5, 0}, {5, -26}, {22, -30}, {22, -4}}, tone, 4 + edge);
            brush.stroke({{5, -24}, {22, -28}}, tone, 7 + edge);
            brush.fill(oval(0, 0, 6.4 + edge / 2, 5 + edge / 2), tone);
            brush.fill(oval(17, -4, 6.4 + edge / 2, 5 + edge / 2), tone);
        }
    });
}

void tuba(Brush& brush) {
    const auto drawPipe = [&](const std::vector<Spot>& way, double from, double to) {
        brush.solid(tube(way, from, to), sun, {3.2, {3, 3}});
    };
    drawPipe({{-26, -60}, {-40, -66}, {-46, -78}}, 4, 4);
    brush.solid(oval(-48, -81, 7, 5), sand, {2.6, {1, 1}});
    // The main pipe widens from 8 to 15 and stops at (18, -90), behind the bell, whose foot at y
    // -78 hides the open end.
    drawPipe({{-24, -80}, {-30, -30}, {-8, -10}, {20, -22}, {24, -62}, {18, -90}}, 8, 15);
    drawPipe({{-4, -74}, {-8, -40}, {6, -34}, {8, -70}}, 6, 6);
    for (const double valve : {-16.0, -4.0, 8.0})
        brush.solid(box(valve - 4, -84, 8, 20, 3), snow, {2.2, {1, 1}});
    const Shape bell = smooth({corner(2, -78),
                               {-5, -112},
                               corner(-26, -142),
                               {17, -150},
                               corner(60, -142),
                               {39, -112},
                               corner(34, -78)});
    brush.solid(bell, sun, {3.2, {4, 3}});
    // Runs from x -26 to 60, exactly between the bell's two upper corners.
    brush.solid(oval(17, -142, 43, 8), deep(sun), {2.8, {0, 0}});
}

void trombone(Brush& brush) {
    // The slide starts at x 20, inside the bell, which ends at 40 and covers the join.
    brush.rod({{20, 0}, {150, 0}, {150, 20}, {50, 20}}, sun, 4.6);
    const Shape bell =
        smooth({corner(-8, -32), {8, -12}, corner(40, -5), corner(40, 5), {8, 12}, corner(-8, 32)});
    brush.solid(bell, sun);
    brush.solid(oval(-8, 0, 8, 32), deep(sun), {2.8, {0, 0}});
}

void drum(Brush& brush) {
    const Shape barrel = smooth({corner(-34, -22), corner(34, -22), {34, 10}, {0, 18}, {-34, 10}});
    brush.solid(barrel, cherry, {}, [&] {
        brush.stroke({{-34, -18}, {-20, 14}, {-4, -14}, {10, 16}, {24, -14}, {34, 12}}, sun, 4);
    });
    brush.solid(oval(0, -22, 35, 10), snow);
}

void drumsticks(Brush& brush) {
    for (const double side : bothSides) brush.rod({{side * 58, -134}, {side * 16, -88}}, wood, 4);
}

}  // namespace atelier::stories
