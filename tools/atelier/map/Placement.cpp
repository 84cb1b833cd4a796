#include "atelier/map/Placement.h"

#include "atelier/draw/City.h"
#include "atelier/draw/Palette.h"
#include "atelier/draw/Solid.h"

namespace atelier {
namespace {

/// One tile for each code, shown while a building is being placed. Only where it may stand the ground glows;
/// streets and taken places keep their own colours, so that the town stays the town.
void drawPlacementGrid(Pen& pen) {
    constexpr int codes = 9, open = 1, selected = 2;
    for (int code = 1; code <= codes; ++code) {
        const bool isFree = code == open || code == selected;
        pen.at({(code - 1) * cellWidth, 0}, [&] {
            flat(pen, {0.05, 0.05, 0.95, 0.95, 0.16})
                .fill(isFree ? fade(mix(lime, sun, 0.3), 0.5) : fade(ink, 0.03));
            if (isFree) flat(pen, {0.08, 0.08, 0.92, 0.92, 0.13}).stroke(fade(snow, 0.8), 3.5);
        });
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
