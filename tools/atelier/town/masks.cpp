#include "atelier/town/masks.h"

#include <cairo.h>

#include <cmath>

namespace atelier {
namespace {

// An oval whose paint thins out to its rim; full up to the given share of its radius.
void drawSoftOval(Pen& pen, Point centre, double radiusX, double radiusY, Colour colour, double fullUpTo) {
    constexpr int steps = 12;
    pen.at(centre, [&] {
        pen.scaled(radiusX, radiusY, [&] {
            cairo_pattern_t* glow = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
            for (int i = 0; i <= steps; ++i) {
                const double t = double(i) / steps, opacity = 1 - t * t * (3 - 2 * t);
                cairo_pattern_add_color_stop_rgba(glow, fullUpTo + (1 - fullUpTo) * t, colour.r, colour.g,
                                                  colour.b, colour.a * opacity);
            }
            cairo_set_source(pen.context(), glow);
            cairo_paint(pen.context());
            cairo_pattern_destroy(glow);
        });
    });
}

// Draws something near every edge again on the other side, so that copies join without a seam.
void wrapped(Pen& pen, double side, const Pen::Drawing& draw) {
    for (const double x : {-side, 0.0, side}) {
        for (const double y : {-side, 0.0, side}) pen.at(Point{x, y}, draw);
    }
}

// The game draws it on white and takes darkness for fun: full colour in the core, none at the rim.
void drawFunGlow(Pen& pen) { drawSoftOval(pen, {214, 169}, 214, 169, {0, 0, 0}, 0.5); }

constexpr double dirtSide = 256;

// White stays clean, black goes grey: blots, and streaks that rain has left.
void drawDirt(Pen& pen) {
    pen.rect(0, 0, dirtSide, dirtSide).fill({1, 1, 1});
    wrapped(pen, dirtSide, [&] {
        for (unsigned i = 0; i < 46; ++i) {
            const Point at{scatter(i) * dirtSide, scatter(i + 100) * dirtSide};
            const double size = 14 + 34 * scatter(i + 200);
            drawSoftOval(pen, at, size, size * (0.6 + 0.5 * scatter(i + 300)), {0, 0, 0, 0.75}, 0.3);
        }
        for (unsigned i = 0; i < 26; ++i) {
            const Point at{scatter(i + 400) * dirtSide, scatter(i + 500) * dirtSide};
            drawSoftOval(pen, at, 3 + 4 * scatter(i), 26 + 44 * scatter(i + 600), {0, 0, 0, 0.6}, 0.1);
        }
    });
}

constexpr double skySide = 512;

// Plump little clouds, thin enough to see the houses below, and the shade that they leave between them: the
// game draws what lies there in bright greys, and tints them.
void drawClouds(Pen& pen) {
    pen.rect(0, 0, skySide, skySide).fill(fade(ink, 0.34));
    wrapped(pen, skySide, [&] {
        for (unsigned i = 0; i < 9; ++i) {
            const Point at{(i % 3 + 0.2 + 0.6 * scatter(i)) * skySide / 3,
                           (i / 3 + 0.2 + 0.6 * scatter(i + 50)) * skySide / 3};
            const double size = 34 + 24 * scatter(i + 90);
            for (unsigned k = 0; k < 9; ++k) {  // big puffs in the middle, small ones around
                const double angle = k * 2.4 + i, reach = size * (0.25 + 0.14 * k),
                             puff = size * (0.95 - 0.07 * k);
                drawSoftOval(pen, {at.x + reach * std::cos(angle), at.y + 0.45 * reach * std::sin(angle)},
                             puff, puff * 0.7, fade(mix(lilac, snow, 0.6), 0.13), 0.55);
            }
        }
    });
}

}  // namespace

std::vector<Picture> cityMasks() {
    return {{"fun_circle.png", {0, 0, 428, 338}, drawFunGlow},
            {"masks/decay_mask.png", {0, 0, dirtSide, dirtSide}, drawDirt},
            {"ui/c3.png", {0, 0, skySide, skySide}, drawClouds}};
}

}  // namespace atelier
