#include "atelier/stories/places.h"

#include <algorithm>

namespace atelier::stories {

namespace {

// Arched; x is its middle, y its sill.
void drawWindow(Brush& brush, Spot sill, double width, double height, const Light& light, double far,
                unsigned seed) {
    const auto [x, y, isCorner] = sill;
    const Shape shape = smooth({corner(x - width / 2, y),
                                corner(x - width / 2, y - height * 0.7),
                                {x, y - height},
                                corner(x + width / 2, y - height * 0.7),
                                corner(x + width / 2, y)});
    const bool isLit = light.isDark && scatter(seed) > 0.35;
    const Colour pane = isLit ? sun : light.isDark ? hex(0x6C6AA8) : glass, bars = mix(snow, light.haze, far);
    brush.ring(shape, bars, width * 0.28);
    brush.fill(shape, mix(pane, light.haze, far));
    brush.stroke({{x, y - height * 0.9}, {x, y}}, bars, width * 0.1);
    brush.stroke({{x - width / 2, y - height * 0.45}, {x + width / 2, y - height * 0.45}}, bars, width * 0.1);
}

Shape roofOf(const House& house, double top) {
    const double x = house.x, w = house.width;
    switch (house.gable) {
        case Gable::pointed:
            return smooth(
                {corner(x - 7, top + 4), corner(x + w / 2, top - w * 0.52), corner(x + w + 7, top + 4)});
        case Gable::flattened:
            return smooth({corner(x - 6, top + 4), corner(x + w * 0.18, top - w * 0.36),
                           corner(x + w * 0.82, top - w * 0.36), corner(x + w + 6, top + 4)});
        case Gable::domed:
            return smooth({corner(x + 2, top + 4),
                           {x + w * 0.08, top - w * 0.3},
                           {x + w / 2, top - w * 0.56},
                           {x + w * 0.92, top - w * 0.3},
                           corner(x + w - 2, top + 4)});
        case Gable::spire:
            return smooth({corner(x - 6, top + 4),
                           {x + w * 0.3, top - w * 0.4},
                           corner(x + w / 2, top - w * 1.05),
                           {x + w * 0.7, top - w * 0.4},
                           corner(x + w + 6, top + 4)});
        case Gable::level:
            break;
    }
    return box(x - 5, top - 7, w + 10, 13, 5);
}

}  // namespace

void drawHouse(Brush& brush, const House& house, double base, const Light& light, double far, unsigned seed) {
    const double storey = house.width * 0.5, height = house.floors * storey + 6, top = base - height;
    const Finish finish{2.6 * (1 - far * 0.6), {4, 2}};
    const auto drawRoof = [&] { brush.solid(roofOf(house, top), mix(house.roof, light.haze, far), finish); };

    const bool isLevel = house.gable == Gable::level;  // such a roof lies before the wall
    if (!isLevel) drawRoof();
    brush.solid(box(house.x, top, house.width, height + 20, 3), mix(house.wall, light.haze, far), finish);
    if (isLevel) drawRoof();
    for (int floor = 0; floor < house.floors; ++floor) {
        for (const double side : {0.27, 0.73}) {
            const unsigned number = seed * 31 + static_cast<unsigned>(floor) * 5 + (side > 0.5 ? 6 : 2);
            drawWindow(brush, {house.x + house.width * side, base - floor * storey - storey * 0.24},
                       house.width * 0.2, storey * 0.56, light, far, number);
        }
    }
}

void drawHouses(Brush& brush, const Light& light, double base, double houseWidth, double far, unsigned seed) {
    constexpr Colour walls[] = {pink, sun, mint, peach, lilac, cream, sky},
                     roofs[] = {coral, teal, grape, blue, magenta, tangerine};
    double x = -houseWidth * 0.4 * scatter(seed);
    for (unsigned i = seed; x < frame.width; ++i) {
        const House house{.x = x,
                          .width = houseWidth * (0.8 + 0.4 * scatter(i * 3 + 1)),
                          .floors = 2 + static_cast<int>(2.4 * scatter(i * 5 + 2)),
                          .wall = walls[i % 7],
                          .roof = roofs[i * 5 % 6],
                          .gable = Gable(static_cast<int>(5 * scatter(i * 7 + 3)) % 5)};
        drawHouse(brush, house, base, light, far, i);
        x += house.width + 2;
    }
}

void drawPavement(Brush& brush, double ground, Kerb kerb, double depth) {
    const double middle = frame.centre().x;
    blend(brush, box(-10, ground, 440, 487 - ground), mix(sand, cream, 0.3), sand);
    for (double x = -100; x < 520; x += 62) {
        const double out = x - middle;
        brush.stroke({{middle + out * 0.9, ground}, {middle + out * 1.8, ground + 190}},
                     fade(deep(sand), 0.4), 1.6);
    }
    if (kerb == Kerb::none) return;
    brush.fill(box(-10, ground + depth, 440, 9), cream);
    blend(brush, box(-10, ground + depth + 8, 440, 477), hex(0x8D85A6), road);
}

void drawStreet(Brush& brush, const Light& light, double ground, double houseWidth, unsigned seed) {
    drawSky(brush, light);
    drawHouses(brush, light, ground + 4, houseWidth, 0.35, seed);
    drawPavement(brush, ground);
}

}  // namespace atelier::stories
