/*
 * Draws pieces of landscape for the scenes, from hills and water to trees and hedges. Things are
 * painted from back to front, later ones covering earlier ones, and seeds or counters take the
 * place of chance.
 */
#include "atelier/stories/places.h"

namespace atelier::stories {

// The ridge must run from left to right: the two added corners, right one first, close the slope
// along the bottom.
void drawHill(Brush& brush, const std::vector<Spot>& ridge, Colour colour) {
    Shape slope = path(ridge);
    slope.insert(slope.end(), {{450, 507}, {-30, 507}});
    brush.solid(slope, colour, {2.4, {0, -7}});
}

void drawPark(Brush& brush, const Light& light, double ground) {
    drawSky(brush, light);
    drawPuff(brush, 70, 70, 1.3);
    drawPuff(brush, 350, 96, 1.4);
    drawHill(brush, {{-30, ground}, {200, ground - 20}, {450, ground}}, grass);
}

// The water reaches down to 487, whatever y is.
void drawWater(Brush& brush, double y) { blend(brush, box(-10, y, 440, 487 - y), sky, blue); }

void drawTree(Brush& brush, double x, double y, double scale, Colour leaves, unsigned seed) {
    brush.at(x, y, scale, 0, [&] {
        const Shape trunk =
            smooth({corner(-7, 0), {-4, -30}, corner(-5, -56), corner(5, -56), {4, -30}, corner(8, 0)});
        brush.solid(trunk, wood, {2.6, {3, 0}});
        brush.solid(cloud(0, -84, 44, 42, 10, 0.12, seed), leaves, {3, {9, 9}});
        for (unsigned i = 0; i < 5; ++i) {
            const Spot fruit{-24 + 44 * scatter(seed + i), -106 + 42 * scatter(seed + i * 3)};
            brush.fill(disc(fruit.x, fruit.y, 4 + 3 * scatter(i)), fade(bright(leaves), 0.8));
        }
    });
}

void drawHedge(Brush& brush, const Shape& shape, Colour colour) {
    brush.solid(shape, colour, {4, {8, 8}}, [&] {
        for (unsigned i = 0; i < 120; ++i) {
            // Leaves are spread over the whole frame by their number alone, so hedges share one
            // pattern whatever their shape.
            const double x = scatter(i + 1) * frame.width, y = scatter(i * 3 + 8) * frame.height;
            brush.fill(oval(x, y, 6, 3.4), fade(i % 2 ? bright(colour) : deep(colour), 0.8));
        }
    });
}

}  // namespace atelier::stories
