#include "atelier/ui/pieces/settings.h"

#include "atelier/ui/pieces/decoration.h"
#include "atelier/ui/scenery.h"

#include <cmath>
#include <map>
#include <stdexcept>

namespace atelier {

namespace {

constexpr Colour walls[] = {teal, sun, pink, sky, coral, mint, lilac, tangerine},
                 roofs[] = {cherry, grape, teal, coral, blue};

void drawHouses(Pen& p, const StoryStage& stage, TownHouse::Look look = TownHouse::Look::merry) {
    constexpr int count = 4;
    const double width = stage.box.width / count;
    for (int i = 0; i < count; ++i) {
        const unsigned roll = stage.seed + static_cast<unsigned>(i) * 5;
        const TownHouse house{walls[(stage.seed + static_cast<unsigned>(i) * 3) % 8], roofs[roll % 5],
                              static_cast<Roof>(roll % 3), look};
        drawTownHouse(p, {stage.box.x + i * width + 4, stage.ground}, width - 9, 110 + 50 * scatter(roll),
                      house);
    }
}

void drawRoad(Pen& p, const StoryStage& stage, Colour asphalt = road) {
    const Rect& box = stage.box;
    p.rect(box.x, stage.ground, box.width, 16).fill(mix(sand, asphalt, asphalt.r < 0.5 ? 0.6 : 0));
    p.rect(box.x, stage.ground + 16, box.width, box.bottom() - stage.ground).fill(asphalt);
    for (double x = box.x - 20; x < box.right(); x += 96)
        p.rect(x, stage.path + 40, 52, 7, 3.5).fill(lit(asphalt));
}

void drawFlags(Pen& p, const StoryStage& stage) {
    drawBunting(p, {stage.box.x - 6, stage.ground - 178}, {stage.box.right() + 6, stage.ground - 186}, 26, 17,
                static_cast<int>(stage.seed % 8));
}

void drawStreetSetting(Pen& p, const StoryStage& stage) {
    drawHouses(p, stage);
    drawRoad(p, stage);
    drawFlags(p, stage);
}

void drawRoundTree(Pen& p, Point foot, double height, Colour leaves) {
    p.rect(foot.x - height * 0.05, foot.y - height * 0.5, height * 0.1, height * 0.5, 3).solid(wood, 2.5, 2);
    const double crown = height * 0.3, y = foot.y - height * 0.68;
    p.disc(foot.x, y, crown).solid(leaves, 3, 6);
    p.disc(foot.x - crown * 0.3, y - crown * 0.3, crown * 0.4).fill(lit(leaves));
}

// A bandstand on a lawn, with a pond in front.
void drawPark(Pen& p, const StoryStage& stage) {
    const Rect& box = stage.box;
    const double ground = stage.ground, middle = box.centre().x;
    for (int i = 0; i < 3; ++i) {
        p.oval(box.x + box.width * (0.1 + 0.42 * i), ground + 18, box.width * 0.36, 74 + 16 * (i % 2))
            .fill(i % 2 ? mix(leaf, grass, 0.45) : mix(leaf, grass, 0.65));
    }
    const Colour crowns[] = {leaf, pink, mix(leaf, lime, 0.5), tangerine};
    for (int i = 0; i < 6; ++i) {
        const double x = box.x + box.width * (0.06 + 0.176 * i);
        if (std::abs(x - middle) < 64) continue;
        const unsigned roll = stage.seed + static_cast<unsigned>(i);
        drawRoundTree(p, {x, ground + 6}, 122 + 44 * scatter(roll * 3), crowns[(roll + roll / 3) % 4]);
    }
    const Colour roof = roofs[stage.seed % 5];
    p.rect(middle - 70, ground - 12, 140, 22, 4).solid(snow, 3, 3);
    for (int i = 0; i < 4; ++i) p.rect(middle - 63 + i * 39.5, ground - 96, 8, 86, 2).solid(snow, 2.5, 2);
    p.moveTo({middle - 84, ground - 92})
        .curveTo({middle - 60, ground - 138}, {middle - 20, ground - 146}, {middle, ground - 176})
        .curveTo({middle + 20, ground - 146}, {middle + 60, ground - 138}, {middle + 84, ground - 92})
        .close()
        .solid(roof, 3, 6);
    p.disc(middle, ground - 178, 7).solid(sun, 3, 2);

    p.rect(box.x, ground + 8, box.width, box.bottom() - ground).fill(grass);
    p.oval(middle, stage.path + 34, box.width * 0.62, 62).fill(mix(sand, cream, 0.3));
    p.oval(box.right() - 46, ground + 26, 64, 13).solid(sky, 3, 3);
    for (unsigned i = 0; i < 16; ++i) {
        const Point at{box.x + box.width * scatter(stage.seed + i * 7), ground + 16 + 22 * scatter(i * 3)};
        p.disc(at.x, at.y, 3.4).fill(i % 3 ? snow : pink);
    }
    drawFlags(p, stage);
}

void drawBoat(Pen& p, Point at, double size, Colour hull, Colour sail) {
    p.at(at.x, at.y, size, 0, [&] {
        p.rect(-2, -84, 4, 78, 2).fill(wood);
        p.poly({{5, -82}, {46, -16}, {5, -16}}, 3).solid(sail, 2.5, 4);
        p.poly({{-5, -70}, {-5, -16}, {-34, -16}}, 3).solid(snow, 2.5, 4);
        p.poly({{-48, -10}, {52, -10}, {36, 12}, {-32, 12}}, 6).solid(hull, 3, 4);
    });
}

// Boats and a lighthouse behind the quay.
void drawHarbour(Pen& p, const StoryStage& stage) {
    const Rect& box = stage.box;
    const double shore = stage.ground - 58;
    p.rect(box.x, shore, box.width, 80).blend(mix(sky, blue, 0.25), mix(blue, sky, 0.35));
    for (unsigned i = 0; i < 22; ++i) {
        const double x = box.x + box.width * scatter(i * 5 + stage.seed), y = shore + 8 + 48 * scatter(i * 3);
        p.rect(x, y, 20, 3, 1.5).fill(fade(snow, 0.6));
    }
    const bool isLeft = stage.seed % 2;
    const double tower = isLeft ? box.x + 62 : box.right() - 62;
    p.oval(tower, shore + 6, 74, 20).solid(mix(road, sand, 0.5), 3, 5);
    for (int i = 0; i < 5; ++i) {
        const double low = 24.0 - i * 2, high = 22.0 - i * 2, y = shore - i * 28;
        p.poly({{tower - low, y}, {tower + low, y}, {tower + high, y - 28}, {tower - high, y - 28}}, 1)
            .solid(i % 2 ? snow : cherry, 2, 3);
    }
    p.rect(tower - 20, shore - 146, 40, 8, 3).solid(snow, 2.5, 2);
    p.rect(tower - 11, shore - 168, 22, 24, 3).solid(sun, 2.5, 3);
    p.poly({{tower - 18, shore - 166}, {tower, shore - 190}, {tower + 18, shore - 166}}, 3)
        .solid(cherry, 2.5, 3);
    const double away = isLeft ? 1 : -1;
    drawBoat(p, {tower + away * 118, shore + 18}, 0.85, roofs[stage.seed % 5], walls[(stage.seed + 3) % 8]);
    drawBoat(p, {tower + away * 232, shore + 32}, 1.15, walls[(stage.seed + 1) % 8], sun);

    p.rect(box.x, stage.ground, box.width, box.bottom() - stage.ground).fill(mix(wood, sand, 0.55));
    for (double y = stage.ground + 20; y < box.bottom(); y += 22)
        p.rect(box.x, y, box.width, 2.6).fill(fade(outlineOf(wood), 0.35));
    p.rect(box.x, stage.ground, box.width, 9).fill(mix(wood, sand, 0.25));
    for (const double x : {0.07, 0.35, 0.65, 0.93}) {
        const double post = box.x + box.width * x;
        p.rect(post - 9, stage.ground - 20, 18, 30, 6).solid(wood, 3, 3);
    }
    drawFlags(p, stage);
}

// The street after sunset: lit windows, a moon and fireworks.
void drawNight(Pen& p, const StoryStage& stage) {
    const Rect& box = stage.box;
    const Colour dusk = mix(ink, blue, 0.25);
    p.rect(box.x, box.y, box.width, stage.ground - box.y + 4).blend(dusk, mix(grape, pink, 0.25));
    for (unsigned i = 0; i < 40; ++i) {
        const double size = 1.5 + 2 * scatter(i);
        p.disc(box.x + box.width * scatter(i * 7 + stage.seed), box.y + box.height * 0.6 * scatter(i * 3 + 1),
               size)
            .fill(fade(snow, 0.85));
    }
    const double moon = box.x + box.width * (stage.seed % 2 ? 0.2 : 0.8);
    p.disc(moon, box.y + box.height * 0.36, 62).fill(fade(sun, 0.16));
    p.disc(moon, box.y + box.height * 0.36, 40).solid(mix(sun, snow, 0.6), 0, 5);
    for (const Point at : {Point{-12, -8}, Point{12, 12}})
        p.disc(moon + at.x, box.y + box.height * 0.36 + at.y, 6).fill(fade(tangerine, 0.25));
    for (unsigned i = 0; i < 2; ++i) {
        const Point burst{box.x + box.width * (stage.seed % 2 ? 0.56 + 0.28 * i : 0.18 + 0.28 * i),
                          box.y + box.height * (0.42 - 0.06 * i)};
        for (int k = 0; k < 12; ++k) {
            const double angle = k * pi / 6;
            const Point way{std::cos(angle), std::sin(angle)};
            p.lines({burst + way * 14, burst + way * 38}).stroke(festival[(stage.seed + i * 3) % 8], 4);
            p.disc(burst.x + way.x * 45, burst.y + way.y * 45, 3.6).fill(sun);
        }
    }
    drawHouses(p, stage, TownHouse::Look::night);
    drawRoad(p, stage, mix(road, ink, 0.62));
    p.oval(box.centre().x, stage.path + 26, box.width * 0.42, 34).fill(fade(sun, 0.18));
    drawFlags(p, stage);
}

void drawTownhallSquare(Pen& p, const StoryStage& stage) {
    const Rect& box = stage.box;
    const double ground = stage.ground, middle = box.centre().x;
    const Colour wall = stage.seed % 2 ? cream : mix(peach, cream, 0.4),
                 roof = stage.seed % 3 ? cherry : teal;
    drawFlags(p, stage);  // behind the tower, so that one can read its clock
    for (const double side : {-1.0, 1.0}) {
        const double x = middle + side * 104;
        p.poly({{x - 74, ground - 96}, {x, ground - 142}, {x + 74, ground - 96}}, 4).solid(roof, 3, 5);
        p.rect(x - 66, ground - 98, 132, 102, 4).solid(wall, 3, 4);
        for (int i = 0; i < 6; ++i) {
            const double left = x - 50 + i % 3 * 38, top = ground - 84.0 + i / 3 * 44;
            p.rect(left, top, 22, 30, 11).solid(i % 2 ? glass : sun, 2.5, 3);
        }
    }
    p.rect(middle - 42, ground - 196, 84, 200, 4).solid(mix(wall, snow, 0.4), 3, 5);
    p.poly({{middle - 52, ground - 192}, {middle, ground - 248}, {middle + 52, ground - 192}}, 4)
        .solid(roof, 3, 6);
    p.rect(middle - 2, ground - 280, 4, 38, 2).fill(snow);
    p.poly({{middle + 2, ground - 280}, {middle + 34, ground - 270}, {middle + 2, ground - 260}}, 2)
        .solid(sun, 2, 2);
    p.disc(middle, ground - 158, 25).solid(snow, 4, 3);
    p.lines({{middle, ground - 174}, {middle, ground - 158}, {middle + 11, ground - 152}}).stroke(ink, 4);
    for (int i = 0; i < 3; ++i) {
        p.rect(middle - 62 - i * 10, ground - 8 + i * 7, 124 + i * 20, 9, 2).solid(snow, 2, 2);
    }
    p.rect(box.x, ground + 12, box.width, box.bottom() - ground).fill(mix(sand, cream, 0.35));
    for (int row = 0; row < 10; ++row) {
        for (int i = 0; i < 9; ++i) {
            if ((row + i) % 2) continue;
            const double y = ground + 12 + row * 22, width = box.width / 8;
            p.rect(box.x + i * width - width / 2, y, width, 22).fill(fade(peach, 0.4));
        }
    }
    p.poly({{middle - 26, ground + 12},
            {middle + 26, ground + 12},
            {middle + 92, box.bottom()},
            {middle - 92, box.bottom()}})
        .fill(cherry);
}

}  // namespace

void drawSetting(Pen& pen, const std::string& place, const StoryStage& stage) {
    static const std::map<std::string, void (*)(Pen&, const StoryStage&)> settings = {
        {"street", drawStreetSetting},
        {"park", drawPark},
        {"harbour", drawHarbour},
        {"night", drawNight},
        {"townhall", drawTownhallSquare}};
    const auto found = settings.find(place);
    if (found == settings.end()) throw std::runtime_error("no story takes place at \"" + place + "\"");
    found->second(pen, stage);
}

}  // namespace atelier
