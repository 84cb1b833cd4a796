// What stands in the streets.
#include "atelier/ui/Icon.h"

namespace atelier {

namespace {

void house(Pen& p, const Tints& t) {
    const Colour wall = t.at(0, sun), roof = t.at(1, cherry);
    // The chimney goes first, so that the roof covers its foot.
    p.rect(18, -40, 13, 26, 3).solid(wall, 5, 3);
    p.rect(-33, -12, 66, 54, 7).solid(wall, 5, 5);
    p.poly({{-48, -4}, {0, -46}, {48, -4}, {40, 6}, {-40, 6}}, 7).solid(roof, 5, 6);
    p.rect(-9, 16, 18, 26, 5).fill(wood).stroke(outlineOf(wood), 4);
    // The windows span -26 to -15 and 15 to 26, the same distance from the door on both sides.
    for (const double x : {-26.0, 15.0}) p.rect(x, 15, 11, 12, 3).fill(glass).stroke(outlineOf(wall), 3);
}

// A drooping, unhappy house.
void gloomyHouse(Pen& p, const Tints&) {
    p.poly({{-32, -8}, {32, -8}, {38, 42}, {-38, 42}}, 8).solid(lit(road), 5, 5);
    p.poly({{-49, 0}, {-30, -22}, {4, -44}, {34, -20}, {49, 2}, {36, 4}, {0, -10}, {-36, 4}}, 8)
        .solid(blue, 5, 6);
    for (const double s : {-1.0, 1.0}) {
        p.oval(s * 14, 12, 5, 7).fill(ink);
        p.lines({{s * 8, 0.0}, {s * 20, 4.0}}).stroke(ink, 4);
    }
    // With y growing down, 215 to 325 degrees is the top of the circle, so the corners of the
    // mouth hang. The smile in drawLips uses 25 to 155 instead.
    p.arc(0, 38, 11, 215, 325).stroke(ink, 5);
    p.poly({{23, 16}, {29, 28}, {17, 28}}, 5).fill(sky);
}

void shop(Pen& p, const Tints& t) {
    const Colour stripe = t.at(0, cherry);
    p.rect(-35, -14, 70, 56, 6).solid(mint, 5, 5);
    p.rect(-26, 8, 24, 20, 4).fill(glass).stroke(outlineOf(mint), 4);
    p.rect(6, 6, 20, 36, 4).fill(wood).stroke(outlineOf(wood), 4);
    // Five strips of 18 run from -45 to 45. Even ones take the tint, so both outer strips are
    // coloured; the board drawn next hides their upper ends.
    for (int i = 0; i < 5; ++i) p.rect(-45 + i * 18, -24, 18, 26, 8).solid(i % 2 ? snow : stripe, 4, 3);
    p.rect(-46, -36, 92, 18, 5).solid(stripe, 5, 4);
}

void tree(Pen& p, const Tints&) {
    p.rect(-7, 8, 14, 38, 5).solid(wood, 5, 4);
    p.disc(-18, 4, 21).solid(leaf, 5, 5);
    p.disc(19, 2, 21).solid(leaf, 5, 5);
    p.disc(0, -20, 27).solid(mix(leaf, lime, 0.4), 5, 6);
    // This disc has no outline of its own and hides the lines where the three crowns meet.
    p.disc(0, 0, 16).fill(mix(leaf, lime, 0.2));
    for (const Point fruit : {Point{-12, -22}, {10, -30}, {12, -4}, {-20, 6}})
        p.disc(fruit.x, fruit.y, 4.5).fill(sun);
}

void flower(Pen& p, const Tints& t) {
    p.curve({0, 10}, {2, 24}, {-2, 36}, {0, 48}).tube(leaf, 7, 4);
    p.oval(14, 32, 14, 7).solid(leaf, 4, 3);
    // Petals turn in steps of 60 degrees about (0, -12). Their inner ends lie 22 - 15 = 7 from
    // that point, so the middle, with radius 12, must come afterwards to cover them.
    for (int i = 0; i < 6; ++i)
        p.at(0, -12, 1, i * 60, [&] { p.oval(0, -22, 12, 15).solid(t.at(0, pink), 4, 4); });
    p.disc(0, -12, 12).solid(sun, 4, 3);
}

void balloon(Pen& p, const Tints& t) {
    const Colour skin = t.at(0, coral);
    p.curve({0, 24}, {-12, 32}, {12, 38}, {0, 48}).stroke(ink, 3.5);
    p.poly({{-8, 31}, {8, 31}, {0, 20}}, 2).solid(skin, 4, 2);
    // Reaches down to -12 + 36 = 24 and so covers the tip of the knot at 20 and the start of the
    // string.
    p.oval(0, -12, 31, 36).solid(skin, 5, 7);
    p.at(-12, -26, 1, -35, [&] { p.oval(0, 0, 9, 5).fill(fade(snow, 0.85)); });
}

void door(Pen& p, const Tints&) {
    p.rect(-30, -44, 56, 88, 8).solid(tangerine, 5, 4);
    p.rect(-20, -34, 36, 78, 4).fill(outlineOf(tangerine));
    // At 0.72 the arrow's tip lies at 22 + 44 * 0.72 = 53.7, well outside the frame, which ends at
    // 26.
    p.at(22, 4, 0.72, 0, [&] {
        p.poly({{-40, -14}, {2, -14}, {2, -38}, {44, 0}, {2, 38}, {2, 14}, {-40, 14}}, 7).solid(snow, 6, 5);
    });
}

void pin(Pen& p, const Tints& t) {
    const Colour body = t.at(0, cherry);
    // The outline starts and ends in the tip at (0, 48), and its two sides mirror each other.
    p.moveTo({0, 48})
        .curveTo({-8, 22}, {-36, 10}, {-36, -14})
        .curveTo({-36, -60}, {36, -60}, {36, -14})
        .curveTo({36, 10}, {8, 22}, {0, 48})
        .close();
    p.solid(body, 5, 6);
    p.disc(0, -14, 15).fill(snow).stroke(outlineOf(body), 4);
}

// A building worth visiting in a parade.
void banner(Pen& p, const Tints& t) {
    p.lines({{-30, -44}, {-30, 46}}).tube(wood, 8, 4);
    p.poly({{-26, -42}, {44, -34}, {26, -14}, {44, 8}, {-26, 6}}, 5).solid(t.at(0, magenta), 5, 6);
    p.star(0, -17, 14, 7, 5, 2).fill(sun);
}

}  // namespace

const std::vector<IconRecipe>& cityIcons() {
    // Built at the first call and kept until the program ends, so the returned reference stays
    // valid. The first entry of each pair is the name of the icon, which need not be that of its
    // function: `door` is listed as "leave". Wardrobe.cpp asks for "flower" by name, so renaming
    // an entry means changing its users too.
    static const std::vector<IconRecipe> icons{
        {"house", house},     {"gloomy", gloomyHouse}, {"shop", shop}, {"tree", tree},     {"flower", flower},
        {"balloon", balloon}, {"leave", door},         {"pin", pin},   {"banner", banner},
    };
    return icons;
}

}  // namespace atelier
