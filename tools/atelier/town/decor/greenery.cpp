/*
 * Builds bushes, trees and lamp posts, each as one puppet with a skin for each kind. All three go
 * through swaying, which wraps every drawing in an enlargement that undoes the scale at which the
 * game shows it, and turns the one shared bone in an idle animation. The drawing functions can
 * therefore work in the size seen in the game. Their origin is the foot of the plant or post,
 * which is also the point the bone turns on.
 */
#include "atelier/town/decor/greenery.h"

#include "atelier/bake/cycle.h"
#include "atelier/town/bits/Plants.h"

#include <functional>

namespace atelier {
namespace {

// One box serves all kinds, so it must hold the largest of them after enlargement.
constexpr Rect plantRoom{-220, -420, 440, 480};

struct Kind {
    // Must not be zero, as the drawing is scaled by its inverse: 0.8 gives a picture 1.25 times as
    // large.
    double shownAt;  // the game draws it at this scale
    std::function<void(Pen&)> draw;
};

// One slot whose picture depends on the skin, swaying a little in the wind.
Puppet swaying(const std::string& word, const std::vector<Kind>& kinds, double degrees) {
    Puppet puppet;
    // The attachment keeps one name in all skins, so the skin alone decides the picture and the
    // animation need not know the kind.
    puppet.skeleton.add(Bone{.name = word}).add(Slot{.name = word, .bone = word, .attachment = word});
    for (size_t i = 0; i < kinds.size(); ++i) {
        const std::string skin = word + "_" + std::to_string(i + 1);
        const Kind& kind = kinds[i];
        // The function copies kind, because the callers below pass a temporary list.
        puppet.wear(
            word, word,
            {"town/" + skin, plantRoom,
             [kind](Pen& pen) { pen.scaled(1 / kind.shownAt, 1 / kind.shownAt, [&] { kind.draw(pen); }); }},
            {0, 0}, skin);
    }
    // With 0 degrees, as for the lamp posts, the animation still exists but keeps everything
    // upright.
    puppet.skeleton.animation("level_1_idle").bones[word].rotate = cycle<AngleKey>(
        4, 0, [=](double time, double phase) { return AngleKey{time, degrees * wave(phase)}; });
    return puppet;
}

void drawTopiary(Pen& pen) {
    drawFootShadow(pen, 26);
    pen.outlined(
        1.8,
        [&] {
            pen.poly({{-17, -22}, {17, -22}, {13, 2}, {-13, 2}}, 3).solid(coral, 0, 4);
            pen.rect(-3, -44, 6, 24).fill(wood);
            drawFoliage(pen, 0, -54, 23, leaf, 3);
            drawFoliage(pen, 0, -84, 15, leaf, 5);
        },
        fade(outlineOf(leaf), 0.7), 140);
}

void drawFlowerBed(Pen& pen, Colour first, Colour second) {
    drawFootShadow(pen, 40);
    pen.outlined(
        1.8,
        [&] {
            for (int i = 0; i < 3; ++i) drawFoliage(pen, -26 + i * 26, -15 + i % 2 * 6, 22, leaf, i + 2);
            for (unsigned i = 0; i < 11; ++i) {
                // Eleven flowers spread evenly from -42 to 42. Only their height is scattered, and
                // by i alone, so both beds ask for the same heights.
                const Point at{-42 + i * 8.4, -20 - 14 * scatter(i + 3)};
                pen.disc(at.x, at.y, 6.5).fill(i % 2 ? first : second);
                pen.disc(at.x, at.y, 2.6).fill(sun);
            }
        },
        fade(outlineOf(leaf), 0.7), 140);
}

// The shaft ends at -118, and the heads of all three lamps are placed to meet it there.
void drawPost(Pen& pen, Colour iron) {
    drawFootShadow(pen, 12);
    pen.rect(-8, -10, 16, 12, 4).rect(-2.6, -118, 5.2, 112, 2).fill(iron);
}

void drawGlobe(Pen& pen, double x, double y, double radius) {
    pen.disc(x, y, radius).fill(mix(sun, snow, 0.55));
    pen.disc(x - radius * 0.3, y - radius * 0.3, radius * 0.4).fill(snow);
}

void drawTwinLamp(Pen& pen) {
    pen.outlined(1.6, [&] {
        drawPost(pen, pine);
        pen.rect(-20, -114, 40, 4, 2).fill(pine);
        // The globes rest on the arm: their lowest point, -124 + 10.5 = -113.5, just dips below
        // its upper edge at -114.
        for (const double x : {-19.0, 19.0}) drawGlobe(pen, x, -124, 10.5);
        pen.oval(0, -124, 4, 5).fill(sun);
        drawFoliage(pen, 0, -92, 13, leaf, 3);
        for (int i = 0; i < 5; ++i) pen.disc(-10 + i * 5, -92 + i % 2 * 6, 3).fill(i % 2 ? pink : magenta);
    });
}

void drawLantern(Pen& pen) {
    pen.outlined(1.6, [&] {
        drawPost(pen, grape);
        pen.poly({{-12, -142}, {12, -142}, {8, -116}, {-8, -116}}, 2)
            .gradient({0, -142}, {0, -116}, sun, mix(sun, snow, 0.7));
        pen.poly({{-15, -142}, {0, -158}, {15, -142}}, 2).rect(-10, -118, 20, 5, 2).fill(grape);
        pen.disc(0, -159, 3.5).fill(sun);
        pen.rect(-22, -94, 20, 24, 2).fill(cherry);
        // The middle of the banner: -22 + 10 and -94 + 12.
        pen.star(-12, -82, 7, 3, 5).fill(sun);
    });
}

void drawCandyLamp(Pen& pen) {
    pen.outlined(1.6, [&] {
        drawPost(pen, snow);
        // Clipping to the shaft lets the slanted stripes stick out at the sides. They are 13
        // apart, and nine of them reach the base: the last starts at -112 + 8 * 13 = -8.
        pen.rect(-2.6, -118, 5.2, 108).inside([&] {
            for (double i = 0; i < 9; ++i)
                pen.poly({{-4, -112 + i * 13}, {4, -118 + i * 13}, {4, -112 + i * 13}, {-4, -106 + i * 13}})
                    .fill(cherry);
        });
        pen.curve({0, -116}, {0, -146}, {30, -146}, {28, -122}).stroke(snow, 5.5);
        drawGlobe(pen, 28, -112, 11);
        // The cap comes last, to cover the top of the globe and the end of the arm.
        pen.poly({{16, -118}, {28, -128}, {40, -118}}, 2).fill(cherry);
    });
}

}  // namespace

Puppet bushes() {
    // Skins are numbered by place in the list. A kind added at the end leaves the others alone;
    // one put in between renumbers all that follow.
    return swaying("bush",
                   {{0.6, [](Pen& pen) { drawBush(pen, 1.15, leaf, 3, pink); }},
                    {0.6, [](Pen& pen) { drawFlowerBed(pen, cherry, snow); }},
                    {0.6, [](Pen& pen) { drawBush(pen, 1.15, mix(leaf, lime, 0.5), 7, sun); }},
                    {0.8, drawTopiary},
                    {0.8, [](Pen& pen) { drawFlowerBed(pen, grape, pink); }}},
                   0.8);
}

Puppet trees() {
    return swaying("tree",
                   {{0.8, [](Pen& pen) { drawTree(pen, 0.95, leaf, 3); }},
                    {0.8, [](Pen& pen) { drawTree(pen, 0.95, pink, 5); }},
                    {0.8, [](Pen& pen) { drawCypress(pen, 1.05, pine); }},
                    {0.8, [](Pen& pen) { drawTree(pen, 0.95, mix(tangerine, sun, 0.4), 8); }},
                    {1, [](Pen& pen) { drawPalm(pen, 1.05); }}},
                   1.2);
}

Puppet lampPosts() {
    return swaying("post", {{0.5, drawTwinLamp}, {0.5, drawLantern}, {0.5, drawCandyLamp}}, 0);
}

}  // namespace atelier
