#include "atelier/map/Placement.h"

#include "atelier/draw/City.h"
#include "atelier/draw/Palette.h"
#include "atelier/draw/Solid.h"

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
            pen.poly(arrow, 5).fill(snow).stroke(ink, 4);
        });
    });
}

}  // namespace

std::vector<Picture> placementPictures() {
    std::vector<Picture> pictures = {
        {"map/temp_map/roads/zone_building_grid_bg.png",
         {0, -cellHeight / 2, 9 * cellWidth, cellHeight},
         drawPlacementGrid},
    };
    for (const auto& [name, degrees] :
         {std::pair{"up_right", -45}, {"down_right", 45}, {"down_left", 135}, {"up_left", -135}}) {
        pictures.push_back({"map/arrows/arrow_" + std::string(name) + ".png", centredRect(92, 62),
                            [degrees = degrees](Pen& pen) { drawGroundArrow(pen, degrees); }});
    }
    return pictures;
}

}  // namespace atelier
