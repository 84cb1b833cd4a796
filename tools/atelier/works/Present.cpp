/*
 * Draws a box wrapped in dotted cloth, tied with a ribbon and a bow, and lists a picture of it for
 * each plot and height. Lengths are in cells until they are projected onto the picture. Later
 * paint covers earlier paint, so the order is shadow, body, the two walls with dots, folds and
 * ribbon, then the ribbons on top and last the bow.
 */
#include "atelier/works/Present.h"

#include "atelier/draw/Solid.h"

#include <cmath>
#include <string>

namespace atelier {
namespace {

constexpr Colour cloth = pink, ribbon = teal;

void drawDots(Wall& wall, double length, double height, double halfRibbon) {
    for (int column = 0; column * 0.42 < length - 0.3; ++column) {
        for (int row = 0; row * 0.5 < height - 0.7; ++row) {
            // Odd rows shift by half a column. The loop does not allow for that, so the end of the
            // wall is checked again below: on four cells the wall is 3.36 long, and column 7 at
            // 3.24 is dropped because it passes 3.12.
            const double u = 0.3 + column * 0.42 + row % 2 * 0.21, v = 0.34 + row * 0.5;
            const bool isUnderRibbon = std::abs(u - length / 2) < halfRibbon + 0.1;
            if (!isUnderRibbon && u < length - 0.24) wall.oval(u, v, 0.075, 0.085, fade(snow, 0.8));
        }
    }
}

void drawFolds(Wall& wall, double length, double halfRibbon) {
    for (const double u : {0.5, 1.0, 1.62, 2.2, 2.8}) {
        // Leaves out folds that would pass the end of a short wall or start under the ribbon.
        if (u > length - 0.2 || std::abs(u - length / 2) < halfRibbon) continue;
        wall.pen().poly({{u, 0}, {u + 0.05, 0.42}, {u + 0.14, 0}}).fill(fade(wall.tone(dark(cloth)), 0.5));
    }
}

/// The knot is the origin.
void drawBow(Pen& pen) {
    // The side mirrors both the shapes and their tilt. Each tail is drawn before its loop, and the
    // knot after both sides, to hide where they join.
    for (const double side : {-1.0, 1.0}) {
        pen.poly({{0, 4}, {side * 20, 40}, {side * 34, 62}, {side * 24, 62}, {side * 16, 74}, {side * 4, 30}},
                 4)
            .solid(mix(ribbon, dark(ribbon), 0.4), 4, 3);
        pen.at(0, 0, 1, side * -24, [&] {
            pen.moveTo({0, 0}).curveTo({side * 22, -62}, {side * 92, -44}, {side * 74, 4});
            pen.curveTo({side * 60, 34}, {side * 20, 20}, {0, 0}).close().solid(ribbon, 4, 6);
            pen.oval(side * 46, -10, 15, 9).fill(fade(outlineOf(ribbon), 0.55));
        });
    }
    pen.rect(-13, -14, 26, 28, 9).solid(ribbon, 4, 4);
}

}  // namespace

double presentHeight(int verticalSize) { return 0.75 + 0.62 * verticalSize; }

void drawPresent(Pen& pen, int cells, double height) {
    // The length is the plot less 0.32 at both ends, so it has to change together with the box
    // below.
    const double n = cells, middle = n / 2, halfRibbon = 0.1 + n * 0.05, length = n - 0.64;
    const Plan box{0.32, 0.32, n - 0.32, n - 0.32, 0.3};
    // Moves the middle of the plot to the origin, around which presentPictures lays out its
    // rectangles.
    pen.at(project(0, 0) - project(middle, middle), [&] {
        castShadow(pen, box, 0.4, 0.34);
        pen.outlined(2.6, [&] {
            // The first number of each pair climbs from the ground to the top. The order holds
            // only for heights above 1; size 1 already gives 1.37.
            loft(pen, box,
                 {{0, 0.1},
                  {0.12, 0.04},
                  {0.5, 0},
                  {height - 0.5, 0.02},
                  {height - 0.22, -0.02},
                  {height - 0.06, -0.12},
                  {height, -0.26}},
                 cloth, 10);
            for (const Side side : bothSides) {
                Wall wall(pen, side, side == Side::left ? box.x0 : box.x1, box.y0);
                drawDots(wall, length, height, halfRibbon);
                drawFolds(wall, length, halfRibbon);
                const double left = length / 2 - halfRibbon;
                wall.rect(left, -0.02, 2 * halfRibbon, height - 0.06, ribbon);
                wall.rect(left + 0.04, 0, 0.05, height - 0.1, fade(lit(lit(ribbon)), 0.7));
            }
            for (const bool isAcross : {false, true}) {
                // Swaps the two ground axes, so that one outline serves for both ribbons that
                // cross on the top.
                const auto at = [&](double along, double aside) {
                    return isAcross ? project(along, middle + aside, height)
                                    : project(middle + aside, along, height);
                };
                pen.poly({at(box.x0 + 0.2, -halfRibbon), at(box.x1 - 0.2, -halfRibbon),
                          at(box.x1 - 0.2, halfRibbon), at(box.x0 + 0.2, halfRibbon)})
                    .fill(lit(ribbon));
            }
        });
        const Point knot = project(middle, middle, height);
        // The bow grows with the plot: its own size on two cells, twice that on four.
        pen.at(knot.x, knot.y, n / 2, 0, [&] { drawBow(pen); });
    });
}

std::vector<Picture> presentPictures() {
    // The lowest and the highest houses of each plot.
    struct Heights {
        int cells, lowest, highest;
    };
    std::vector<Picture> pictures;
    for (const Heights plot : {Heights{2, 2, 4}, {3, 2, 5}, {4, 3, 7}}) {
        for (int size = plot.lowest; size <= plot.highest; ++size) {
            const double height = presentHeight(size), half = plot.cells * cellWidth / 2;
            // From the middle of the plot up to its far corner, then the height of the present,
            // and 20 to spare for the bow.
            const double top = plot.cells * cellHeight / 2 + height * heightOfOne + 20;
            // The drawing function copies plot and height, because it is called after the loop has
            // moved on.
            pictures.push_back({"buildings/presents/present_" + std::to_string(plot.cells) + "_" +
                                    std::to_string(size) + ".png",
                                {-half, -top, 2 * half, top + plot.cells * cellHeight / 2},
                                [=](Pen& pen) { drawPresent(pen, plot.cells, height); }});
        }
    }
    return pictures;
}

}  // namespace atelier
