/*
 * Lists the pictures for an opening, each with its file name, the rectangle it fills and a
 * function that paints it. Round pictures share one radial gradient painter, and those that lie on
 * the ground are squeezed upright by one factor. Their rectangles come from the same radius
 * constants as the painting, so a changed radius moves both.
 */
#include "atelier/works/Celebration.h"

#include "atelier/people/Passer.h"

#include <cairo.h>

#include <cmath>
#include <initializer_list>
#include <string>

namespace atelier {
namespace {

void drawScrap(Pen& pen) {
    pen.moveTo({-62, -30}).curveTo({-20, -56}, {30, -20}, {66, -38}).curveTo({50, -6}, {70, 22}, {52, 44});
    pen.curveTo({10, 30}, {-20, 60}, {-58, 36}).curveTo({-40, 10}, {-72, -6}, {-62, -30}).close();
    pen.solid(pink, 4, 7);
    for (const Point dot : {Point{-34, -12}, {4, -22}, {38, -8}, {-18, 20}, {22, 18}})
        pen.disc(dot.x, dot.y, 7).fill(fade(snow, 0.85));
}

void drawCurl(Pen& pen) { pen.curve({-70, 8}, {-30, -50}, {24, 52}, {70, -10}).tube(teal, 17, 4); }

struct Stop {
    double at;
    Colour colour;
};
/// Fills a round area from its middle to its rim.
void glow(Pen& pen, double radius, std::initializer_list<Stop> stops) {
    cairo_pattern_t* pattern = cairo_pattern_create_radial(0, 0, 0, 0, 0, radius);
    for (const auto& [at, colour] : stops)
        cairo_pattern_add_color_stop_rgba(pattern, at, colour.r, colour.g, colour.b, colour.a);
    cairo_set_source(pen.context(), pattern);
    // Paints everything within the clip, not just the circle. A cairo gradient repeats its last
    // colour beyond the rim, so the last stop has to be fully faded or the corners fill up.
    cairo_paint(pen.context());
    cairo_pattern_destroy(pattern);
}

constexpr double lightRadius = 214;
constexpr double raysReach = 560;  // three cells, so that they dazzle nobody

void drawRays(Pen& pen) {
    // The rays are collected in a group first, so that one mask can fade them all together.
    cairo_push_group(pen.context());
    constexpr int count = 28;
    for (int i = 0; i < count; ++i) {
        // Each wedge is 2 * pi / 28 wide, so neighbours meet edge to edge, and an even count lets
        // the two colours alternate all the way round. At 900 the outer edges lie beyond the
        // picture's corners, which are about 792 away.
        const double angle = 2 * pi * i / count + 0.1, half = pi / count, far = 900;
        pen.poly({{0, 0},
                  {far * std::cos(angle - half), far * std::sin(angle - half)},
                  {far * std::cos(angle + half), far * std::sin(angle + half)}})
            .fill(i % 2 ? mix(sun, snow, 0.4) : snow);
    }
    cairo_pop_group_to_source(pen.context());
    // Only the alpha of a mask counts: full up to 250, then falling to nothing at raysReach, the
    // edge of the picture.
    cairo_pattern_t* reach = cairo_pattern_create_radial(0, 0, 250, 0, 0, raysReach);
    cairo_pattern_add_color_stop_rgba(reach, 0, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(reach, 1, 0, 0, 0, 0);
    cairo_mask(pen.context(), reach);
    cairo_pattern_destroy(reach);
    glow(pen, 380, {{0.26, snow}, {1, fade(snow, 0)}});
}

// Circles on the ground are as flat as the glow around places with fun.
constexpr double rimRadius = 500, flatness = 338.0 / 428;

void drawRim(Pen& pen) {
    pen.scaled(1, flatness, [&] {
        glow(pen, rimRadius,
             {{0.6, fade(snow, 0)}, {0.84, fade(snow, 0.75)}, {0.9, fade(snow, 0.95)}, {1, fade(snow, 0)}});
    });
}

/// White, for the game's map of where the town is grey: full up to a share of its radius.
void drawLight(Pen& pen, double fullUpTo) {
    const Colour white{1, 1, 1};
    pen.scaled(1, flatness, [&] {
        // With fullUpTo at 0.5 the white is full to 107, half at 160.5 and gone at 214.
        glow(pen, lightRadius,
             {{fullUpTo, white}, {(1 + fullUpTo) / 2, fade(white, 0.5)}, {1, fade(white, 0)}});
    });
}

}  // namespace

std::vector<Picture> celebrationPictures() {
    const auto named = [](const std::string& name) { return "particles/opening/" + name + ".png"; };
    // The squeezed half heights: 214 * 338 / 428 = 169, so a light is 428 wide and 338 high.
    const double rimHeight = rimRadius * flatness, lightHeight = lightRadius * flatness;
    const Rect light{-lightRadius, -lightHeight, 2 * lightRadius, 2 * lightHeight};
    std::vector<Picture> pictures = {
        {named("scrap"), {-80, -65, 160, 130}, drawScrap},
        {named("curl"), {-85, -45, 170, 90}, drawCurl},
        {named("rays"), {-raysReach, -raysReach, 2 * raysReach, 2 * raysReach}, drawRays},
        {named("rim"), {-rimRadius, -rimHeight, 2 * rimRadius, 2 * rimHeight}, drawRim},
        {named("pale"), light, [](Pen& pen) { drawLight(pen, 0.5); }},
        {named("colour"), light, [](Pen& pen) { drawLight(pen, 0.8); }},
    };
    for (const unsigned who : {3U, 8U, 13U, 18U, 23U}) {
        // Six pictures are in the list by now, so the numbers run from 1 to 5. Another picture
        // added above would shift them, unless the 5 changes too.
        const auto number = std::to_string(pictures.size() - 5);
        pictures.push_back({named("neighbour_" + number), {-40, -110, 80, 120}, [who](Pen& pen) {
                                drawPasser(pen, people::dressed(people::passerBy(who)),
                                           {.arms = people::Walk::Arms::up});
                            }});
    }
    return pictures;
}

}  // namespace atelier
