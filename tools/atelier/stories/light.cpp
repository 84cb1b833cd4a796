/*
 * Paints skies and weather, and changes the light on what a picture already holds. Clouds, rays,
 * stars, fog and rain are built from the brush's own fills and strokes, while glow, wash and drain
 * go down to its cairo context for blending modes. These three work on the pixels painted so far,
 * so a scene calls them after what they should change and before what must keep its colours. No
 * state is kept here between calls.
 */
#include "atelier/stories/light.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace atelier::stories {

namespace {

// Paints everything with an operator of the drawing library, which the brush lacks.
void paintOver(Brush& brush, cairo_operator_t mode, Colour colour) {
    cairo_t* context = brush.pen().context();
    cairo_save(context);
    cairo_set_operator(context, mode);
    cairo_set_source_rgba(context, colour.r, colour.g, colour.b, colour.a);
    cairo_paint(context);
    cairo_restore(context);
}

}  // namespace

void drawSky(Brush& brush, const Light& light) {
    blend(brush, box(-20, -20, 460, 517), light.top, light.low);
}

void drawPuff(Brush& brush, double x, double y, double scale, Colour colour) {
    struct Ball {
        double x, y, radius;
    };
    for (const Ball& ball : {Ball{-22, 2, 16}, Ball{0, -8, 22}, Ball{24, 1, 15}, Ball{4, 6, 18}})
        brush.fill(disc(x + ball.x * scale, y + ball.y * scale, ball.radius * scale), colour);
}

void drawRays(Brush& brush, Spot from, Colour colour) {
    // A ray starts every pi/7, about 25.7 degrees, and is pi/8 or 22.5 wide, which leaves a gap of
    // 3.2. The length of 700 exceeds the frame's diagonal of about 636, so from a spot inside the
    // frame the ends stay out of sight.
    constexpr double halfWidth = pi / 16, length = 700;
    const auto end = [&](double angle) { return from + Spot{std::cos(angle), std::sin(angle)} * length; };
    for (int i = 0; i < 14; ++i) {
        const double angle = i * pi / 7;
        brush.fill({from, end(angle - halfWidth), end(angle + halfWidth)}, colour);
    }
}

void drawStars(Brush& brush, unsigned seed) {
    for (unsigned i = 0; i < 34; ++i) {
        const double x = scatter(seed + i * 3) * frame.width, y = scatter(seed + i * 7 + 90) * 260;
        brush.fill(disc(x, y, 0.9 + 1.6 * scatter(i + seed)), fade(snow, 0.8));
    }
}

void drawMoon(Brush& brush, double x, double y, double radius) {
    glow(brush, x, y, radius * 3, fade(sun, 0.6));
    brush.fill(disc(x, y, radius), hex(0xFFEFB8));
    brush.fill(disc(x - radius * 0.3, y - radius * 0.2, radius * 0.2), fade(sand, 0.8));
    brush.fill(disc(x + radius * 0.35, y + radius * 0.3, radius * 0.28), fade(sand, 0.8));
}

void drawFog(Brush& brush, double y, double opacity) {
    const Colour colour = fade(fog.low, opacity);
    for (int i = 0; i < 7; ++i) drawPuff(brush, i * 74 - 10, y + 12 * (i % 2), 2.1, colour);
    brush.fill(box(-10, y + 30, 440, 477), colour);
}

void drawRain(Brush& brush) {
    for (int i = 0; i < 34; ++i) {
        const Spot drop{i * 67 % 420 + 5.0, i * 113 % 440 + 0.0};
        brush.stroke({drop, drop + Spot{-5, 18}}, fade(glass, 0.6), 2.4);
    }
}

void blend(Brush& brush, const Shape& shape, Colour top, Colour foot) {
    // y grows downwards, so the smallest y is the highest point. An empty shape has no point to
    // dereference, so callers must pass at least one.
    const auto [highest, lowest] =
        std::minmax_element(shape.begin(), shape.end(), [](Spot a, Spot b) { return a.y < b.y; });
    const Spot from = *highest, to = *lowest;
    brush.inside(shape, [&] {
        brush.pen()
            .rect(-100, from.y - 1, 700, to.y - from.y + 2)
            .gradient({0, from.y}, {0, to.y}, top, foot);
    });
}

void glow(Brush& brush, double x, double y, double radius, Colour colour) {
    cairo_t* context = brush.pen().context();
    cairo_pattern_t* light = cairo_pattern_create_radial(x, y, 0, x, y, radius);
    // Opacity falls with the square of what is left of the way: a colour of opacity 0.6 gets 0.6,
    // 0.294, 0.0735 and 0. Ending at 0 matters, because cairo continues the last stop beyond the
    // radius and cairo_paint covers the whole clip.
    for (const double way : {0.0, 0.3, 0.65, 1.0}) {
        const double opacity = colour.a * (1 - way) * (1 - way);
        cairo_pattern_add_color_stop_rgba(light, way, colour.r, colour.g, colour.b, opacity);
    }
    cairo_save(context);
    cairo_set_operator(context, CAIRO_OPERATOR_SCREEN);
    cairo_set_source(context, light);
    cairo_paint(context);
    cairo_restore(context);
    cairo_pattern_destroy(light);
}

void wash(Brush& brush, Colour colour) { paintOver(brush, CAIRO_OPERATOR_MULTIPLY, colour); }

void drain(Brush& brush, const Shape& shape) {
    brush.inside(shape, [&] {
        // Saturation mode keeps the hue and lightness below and takes the grey's lack of
        // saturation, at 0.92 so that a trace of colour stays. The road tint follows, as it would
        // be greyed too if it came first.
        paintOver(brush, CAIRO_OPERATOR_HSL_SATURATION, fade(hex(0x888888), 0.92));
        paintOver(brush, CAIRO_OPERATOR_OVER, fade(road, 0.2));
    });
}

}  // namespace atelier::stories
