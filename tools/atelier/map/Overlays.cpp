#include "atelier/map/Overlays.h"

#include "atelier/draw/City.h"
#include "atelier/draw/Palette.h"
#include "atelier/draw/Solid.h"

#include <cairo.h>

#include <functional>

namespace atelier {
namespace {

/// One tile for each code, shown while a building is being placed: where it may stand glows, the rest warns.
void drawPlacementGrid(Pen& pen) {
    const Colour codes[] = {lime, sun, cherry, tangerine, tangerine, cherry, cherry, cherry, fade(drab, 0.8)};
    double x = 0;
    for (const Colour colour : codes) {
        pen.at({x, 0}, [&] {
            flat(pen, {0.04, 0.04, 0.96, 0.96, 0.12}).fill(fade(colour, 0.35));
            flat(pen, {0.07, 0.07, 0.93, 0.93, 0.1}).stroke(fade(colour, 0.85), 4);
        });
        x += cellWidth;
    }
}

/// White, so that the game can tint it; it lies on the ground and points away from the building.
void drawGroundArrow(Pen& pen, double degrees) {
    pen.scaled(1, cellHeight / cellWidth, [&] {
        pen.at(0, 0, 1, degrees, [&] {
            const Points arrow{{-26, -13}, {2, -13}, {2, -30}, {36, 0}, {2, 30}, {2, 13}, {-26, 13}};
            pen.poly(arrow, 5).fill(snow).stroke(fade(ink, 0.35), 3);
        });
    });
}

/// A spot that fades out towards its rim; the core is the share that keeps the full colour.
void drawSoftSpot(Pen& pen, Point middle, double radiusX, double radiusY, Colour colour, double core) {
    pen.at(middle, [&] {
        pen.scaled(radiusX, radiusY, [&] {
            cairo_pattern_t* fading = cairo_pattern_create_radial(0, 0, core, 0, 0, 1);
            constexpr int steps = 8;
            for (int i = 0; i <= steps; ++i) {
                const double t = static_cast<double>(i) / steps, opacity = (1 - t) * (1 - t) * (1 + 2 * t);
                cairo_pattern_add_color_stop_rgba(fading, t, colour.r, colour.g, colour.b,
                                                  colour.a * opacity);
            }
            cairo_set_source(pen.context(), fading);
            cairo_arc(pen.context(), 0, 0, 1, 0, 2 * pi);
            cairo_fill(pen.context());
            cairo_pattern_destroy(fading);
        });
    });
}

constexpr double kTile = 512;  // side of the repeating pictures

/// What leaves a repeating picture on one side comes in on the other.
void drawRepeating(Pen& pen, const std::function<void()>& draw) {
    for (const double x : {-kTile, 0.0, kTile}) {
        for (const double y : {-kTile, 0.0, kTile}) pen.at({x, y}, draw);
    }
}

void drawClouds(Pen& pen) {
    constexpr Point clouds[] = {{90, 110}, {330, 60}, {230, 270}, {440, 330}, {70, 420}};
    drawRepeating(pen, [&] {
        unsigned seed = 1;
        for (const Point cloud : clouds) {
            const double size = 0.8 + 0.5 * scatter(seed);
            for (int puff = 0; puff < 7; ++puff, ++seed) {
                const double x = (puff - 3) * 22 * size, y = (scatter(seed * 5) - 0.5) * 26 * size;
                const double radius = (52 - 8 * std::abs(puff - 3)) * size;
                drawSoftSpot(pen, cloud + Point{x, y}, radius * 1.3, radius, fade(snow, 0.5), 0.2);
            }
        }
    });
}

/// Black greys a wall fully, white leaves it alone: ragged stains of many soft spots.
void drawDirt(Pen& pen) {
    pen.rect(0, 0, kTile, kTile).fill({1, 1, 1});
    drawRepeating(pen, [&] {
        for (unsigned stain = 0; stain < 26; ++stain) {
            const Point middle{scatter(stain * 7 + 1) * kTile, scatter(stain * 13 + 5) * kTile};
            const double reach = 30 + 50 * scatter(stain * 3 + 2);
            for (unsigned spot = 0; spot < 9; ++spot) {
                const unsigned seed = stain * 31 + spot * 5;
                const Point away{(scatter(seed) - 0.5) * 2 * reach, (scatter(seed + 1) - 0.5) * 1.4 * reach};
                const double size = 10 + 24 * scatter(seed + 2);
                drawSoftSpot(pen, middle + away, size, size * 0.8, {0, 0, 0, 0.6}, 0.3);
            }
        }
    });
}

}  // namespace

std::vector<Picture> mapOverlays() {
    std::vector<Picture> pictures = {
        {"map/temp_map/roads/zone_building_grid_bg.png",
         {0, -cellHeight / 2, 9 * cellWidth, cellHeight},
         drawPlacementGrid},
        // The game paints it onto a white mask, where black gives the city its colours back.
        {"fun_circle.png", centredRect(428, 338),
         [](Pen& pen) {
             drawSoftSpot(pen, {0, 0}, 212, 167, {0, 0, 0}, 0.55);
         }},
        // Spread over several screens, so it is drawn four times as large.
        {"ui/c3.png",
         {0, 0, 4 * kTile, 4 * kTile},
         [](Pen& pen) { pen.at(0, 0, 4, 0, [&] { drawClouds(pen); }); }},
        {"masks/decay_mask.png", {0, 0, kTile, kTile}, drawDirt},
    };
    for (const auto& [name, degrees] :
         {std::pair{"up_right", -45}, {"down_right", 45}, {"down_left", 135}, {"up_left", -135}}) {
        pictures.push_back({"map/arrows/arrow_" + std::string(name) + ".png", centredRect(92, 62),
                            [degrees = degrees](Pen& pen) { drawGroundArrow(pen, degrees); }});
    }
    return pictures;
}

}  // namespace atelier
