/*
 * Draws the giant food and tableware. Round things are piles of slices or lofted profiles measured
 * in cells, while the pizza and the fish are thick cut-outs with their details painted on the
 * face. Later strokes cover earlier ones, so the order of the calls decides what hides what.
 * drawPizza is drawSpunPizza at rest; the other functions stand alone.
 */
#include "atelier/town/landmarks/food.h"

#include "atelier/town/bits/Plants.h"
#include "atelier/town/landmarks/shapes.h"

#include <cmath>

namespace atelier {
namespace {

constexpr Colour bread = mix(tangerine, sand, 0.35);
constexpr Colour coffee = mix(wood, ink, 0.2);

}  // namespace

// A negative taper widens a slice upwards, so the saucer grows from 0.95 to 1.4. The cup's slices
// follow on from each other: 0.55 + 0.24 = 0.79, and the next one starts at 0.8. The handle is
// drawn before them so that the cup covers its inner end.
void drawCup(Pen& pen, Colour china, Colour) {
    pile(pen, {{0.95, 0, 0.14, -0.45, snow}});
    {
        Wall handle(pen, 0.5, 0.62, 0.62, 1.15);
        pen.oval(0, 0, 0.4, 0.5).stroke(dark(china), 0.24);
    }
    pile(pen, {{0.55, 0.18, 0.45, -0.24, china},
               {0.8, 0.45, 1.05, -0.09, china},
               {0.89, 1.05, 1.2, -0.01, snow},
               {0.92, 1.2, 1.75, -0.03, china}});
    pile(pen, {{0.82, 1.75, 1.76, 0, coffee}, {0.38, 1.76, 1.77, 0, cream}});
}

void drawTeapot(Pen& pen, Colour china, Colour trim) {
    {
        Wall handle(pen, 0.5, 0.6, 0.6, 0.85);
        pen.oval(0, 0, 0.5, 0.5).stroke(dark(trim), 0.2);
    }
    plump(pen, circle(0, 0, 0.95), 0, 0.75, stripes(china, mix(china, snow, 0.45), 16));
    // Both ends of the spout are projected from cells, but the bends between them are set off in
    // picture units. The body is already there, so the spout's root lies over it, and the dark
    // oval at the tip makes the opening.
    const Point foot = project(-0.62, -0.5, 0.55), tip = project(-1.15, -0.85, 1.35);
    pen.curve(foot, {foot.x - 60, foot.y + 8}, {tip.x + 34, tip.y + 34}, tip).tube(china, 30, 0);
    pen.oval(tip.x, tip.y, 15, 9).fill(outlineOf(china));
    pile(pen, {{0.52, 1.4, 1.5, 0.06, trim}});
    ball(pen, 0, 0, 1.48, 0.17, trim);
}

void drawCake(Pen& pen, Colour icing, Colour dough) {
    pile(pen, {{1.15, 0, 0.08, -0.06, snow}});
    const auto tier = [&](double radius, double bottom, double height) {
        // The cherry and icing bands are a little wider than the dough, by 0.02 and 0.03, so that
        // they show on its outside. For the lower tier the cherry band runs from 0.08 + 0.62 * 0.4
        // = 0.328 to about 0.402.
        pile(pen, {{radius, bottom, bottom + height, 0, dough},
                   {radius + 0.02, bottom + height * 0.4, bottom + height * 0.52, 0, cherry},
                   {radius + 0.03, bottom + height * 0.75, bottom + height + 0.05, 0.02, icing}});
        for (unsigned i = 0; i < 13; ++i) {  // icing runs down the side
            // Spreads the drips over the quarter that faces the viewer: the angle runs from just
            // after -90 degrees to just before 0, and i = 6 gives turn 0.5 and -45 degrees.
            const double turn = (i + 0.5) / 13, angle = (turn - 1) * pi / 2;
            Wall wall(pen, turn, radius * 1.03 * std::cos(angle), radius * 1.03 * std::sin(angle),
                      bottom + height);
            wall.rect(-0.07, -0.32 - 0.12 * scatter(i), 0.14, 0.35, icing, 0.07);
        }
    };
    tier(1, 0.08, 0.62);
    // Starts at 0.74, just inside the lower tier's icing, which ends at 0.08 + 0.62 + 0.05 = 0.75,
    // so no gap shows.
    tier(0.68, 0.74, 0.55);
    for (int i = 0; i < 8; ++i) {
        const double angle = i * pi / 4;
        ball(pen, 0.52 * std::cos(angle), 0.52 * std::sin(angle), 1.32, 0.11, snow);
    }
    shinyBall(pen, 0, 0, 1.34, 0.24, cherry);
}

void drawCroissant(Pen& pen, Colour plate, Colour) {
    pile(pen, {{1.2, 0, 0.1, -0.08, snow}, {1.02, 0.1, 0.12, 0, plate}});
    // Fat segments along an arc that opens to the front, the thin ends first.
    for (const int step : {4, -4, 3, -3, 2, -2, 1, -1, 0}) {
        // The radius shrinks from 0.5 in the middle to 0.2 at steps 4 and -4. For the crust a
        // negative odd step counts as odd too, since -3 % 2 is -1 and not zero.
        const double angle = pi * 0.75 + step * 0.42, radius = 0.5 - std::abs(step) * 0.075;
        const Colour crust = step % 2 ? bread : mix(bread, wood, 0.25);
        plump(pen, circle(0.62 * std::cos(angle), 0.62 * std::sin(angle), radius), 0.12, radius * 0.95,
              crust);
    }
}

void drawBurger(Pen& pen, Colour, Colour) {
    pile(pen, {{1.15, 0, 0.1, -0.1, snow},
               {0.9, 0.1, 0.4, -0.04, bread},
               {1, 0.4, 0.5, 0, lime},
               {0.93, 0.5, 0.7, 0, mix(wood, ink, 0.35)},
               {0.97, 0.7, 0.76, 0, sun},
               {0.98, 0.76, 0.86, 0, cherry}});
    // A quarter of an ellipse: at t = 0 the bun has its full radius of 0.95 at height 0.86, at t =
    // 1 it has closed to 0.95 - 0.95 = 0 at height 1.61.
    const auto bun = rings(12, [](double t) {
        return Ring{0.86 + 0.75 * std::sin(t * pi / 2), 0.95 * (std::cos(t * pi / 2) - 1)};
    });
    loft(pen, circle(0, 0, 0.95), bun, bread, 9);
    for (unsigned i = 0; i < 14; ++i) {
        const Point seed = project(scatter(i) - 0.5, scatter(i + 50) - 0.5, 1.45);
        pen.oval(seed.x, seed.y, 7, 4.5).fill(cream);
    }
}

void drawSpunPizza(Pen& pen, Colour topping, Colour, double way) {
    constexpr int slices = 8;  // all alike, so that an eighth of a turn closes the circle
    cutOut(
        pen, {0, 0}, 0, 0.16, bread, [&]() -> Pen& { return pen.disc(0, -108, 106); },
        [&] {
            pen.disc(0, -108, 90).fill(cherry);
            pen.disc(0, -108, 84).fill(mix(sun, cream, 0.35));
            // Whatever goes round must get its place from here. At way 1 slice i stands where
            // slice i + 1 stood at way 0, so a mark placed without it would break the loop.
            const auto at = [&](double slice, double reach) {
                const double angle = (slice + way) * 2 * pi / slices;
                return Point{reach * std::cos(angle), -108 + reach * std::sin(angle)};
            };
            for (int i = 0; i < slices; ++i) {
                pen.lines({{0, -108}, at(i, 88)}).stroke(fade(wood, 0.5), 3.5);
                const Point slice = at(i + 0.5, 59), herb = at(i + 0.36, 33);
                pen.disc(slice.x, slice.y, 15).fill(topping);
                // The highlight keeps its offset to the upper left while the topping goes round,
                // so the light seems to stay in place.
                pen.disc(slice.x - 4, slice.y - 4, 5).fill(lit(topping));
                pen.disc(herb.x, herb.y, 6).fill(leaf);
            }
        });
}

void drawPizza(Pen& pen, Colour topping, Colour none) { drawSpunPizza(pen, topping, none, 0); }

void drawFish(Pen& pen, Colour scales, Colour plate) {
    pile(pen, {{1.15, 0, 0.1, -0.1, snow}, {0.98, 0.1, 0.12, 0, plate}});
    // Makes the path afresh on each call, because cutOut asks for the shape once for each layer
    // and once more for the front.
    const auto body = [&]() -> Pen& {
        return pen.moveTo({-104, -66})
            .curveTo({-70, -150}, {30, -140}, {64, -78})
            .curveTo({80, -110}, {100, -128}, {118, -126})
            .curveTo({104, -90}, {104, -54}, {122, -16})
            .curveTo({100, -16}, {78, -32}, {64, -56})
            .curveTo({26, 4}, {-72, 4}, {-104, -66})
            .close();
    };
    cutOut(pen, {0, 0}, 0.16, 0.24, scales, body, [&] {
        pen.moveTo({-56, -118}).curveTo({-34, -90}, {-34, -46}, {-56, -20}).stroke(outlineOf(scales), 5);
        for (int i = 0; i < 3; ++i) {
            // The middle column has two scales instead of three and sits 11 lower, half the
            // spacing of 22, so the scales interlock.
            for (int k = 0; k < 3 - i % 2; ++k) {
                pen.arc(-14 + i * 24, -86 + k * 22 + i % 2 * 11, 11, 90, 270).stroke(lit(lit(scales)), 4);
            }
        }
        pen.disc(-74, -78, 11).fill(snow);
        pen.disc(-76, -77, 6).fill(ink);
        pen.arc(-94, -58, 12, 10, 80).stroke(outlineOf(scales), 4);
    });
}

void drawCarrot(Pen& pen, Colour root, Colour) {
    // The outer leaves come first and the upright one last, on top. The root is drawn after them
    // and hides their lower ends.
    for (const double turn : {-50.0, 50.0, -25.0, 25.0, 0.0}) {
        const Point top = project(0, 0, 1.95);
        pen.at(top.x, top.y, 1, turn, [&] {
            const Colour green = turn < 0 ? mix(leaf, lime, 0.5) : leaf;
            pen.moveTo({0, 10})
                .curveTo({-34, -40}, {-16, -80}, {0, -96})
                .curveTo({16, -80}, {34, -40}, {0, 10});
            pen.fill(green);
        });
    }
    // The carrot stands on its tip. Its radius is 0.07 at the bottom, swells to 0.6 at t = 0.93
    // and falls to 0.25 at the top; the 0.6 is taken off because a ring tells how far to grow the
    // plan.
    const auto body = rings(20, [](double t) {
        return Ring{2 * t, (t > 0.93 ? 0.6 - (t - 0.93) * 5 : 0.07 + 0.53 * std::pow(t / 0.93, 0.7)) - 0.6};
    });
    loft(
        pen, circle(0, 0, 0.6), body,
        [=](double, double up) { return int(up * 20) % 5 == 2 ? mix(root, dark(root), 0.5) : root; }, 9);
}

}  // namespace atelier
