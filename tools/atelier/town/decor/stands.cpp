/*
 * Builds stalls that carry their goods on the roof, and a photo booth. stand finds the drawing for
 * the goods by name, makes stall and goods separate pictures, and puts the goods on a bone near
 * the canopy's top, so that they can swing and stretch while the stall keeps still. photoBooth
 * likewise lays a burst of light over its painted camera, and its animation only changes the
 * colour of that light. Solid parts are measured in cells, the small things on top of them in
 * drawing units.
 */
#include "atelier/town/decor/stands.h"

#include "atelier/bake/cycle.h"
#include "atelier/draw/Solid.h"
#include "atelier/recipes/words.h"
#include "atelier/town/bits/Plants.h"
#include "atelier/town/bits/Roof.h"
#include "atelier/town/landmarks/shapes.h"

#include <cmath>
#include <map>

namespace atelier {
namespace {

constexpr Rect standRoom{-160, -330, 320, 420};

// Goods stand on the pen's origin, in drawing units.
void drawBalloons(Pen& pen) {
    constexpr int count = 7;
    for (int i = 0; i < count; ++i) {
        // A fan around straight up, 0.34 radians apart, with short and long strings by turns. The
        // middle one, i = 3, gets -pi / 2 and reach 92 and hangs at 0, -92; the first is 62 away
        // and 1.02 radians to the left.
        const double angle = -pi / 2 + (i - (count - 1) / 2.0) * 0.34, reach = i % 2 ? 92 : 62;
        const double x = reach * std::cos(angle), y = reach * std::sin(angle);
        pen.curve({0, 0}, {0, -30}, {x, y + 34}, {x, y + 16}).stroke(fade(snow, 0.9), 1.6);
        // Steps of three mix the colours, and the remainder keeps the index inside the table.
        const Colour colour = confetti[(i * 3 + 1) % std::size(confetti)];
        pen.poly({{x, y + 16}, {x - 4, y + 22}, {x + 4, y + 22}}).fill(dark(colour));
        pen.oval(x, y, 15.5, 18.5).gradient({x - 16, y - 16}, {x + 16, y + 16}, lit(colour), dark(colour));
        pen.at(x - 6, y - 7, 1, -34, [&] { pen.oval(0, 0, 5, 3).fill(fade(snow, 0.7)); });
    }
}

void drawCandy(Pen& pen) {
    for (const double side : {-1.0, 1.0}) {
        pen.poly({{side * 24, -34}, {side * 54, -56}, {side * 48, -34}, {side * 54, -12}}, 5)
            .solid(magenta, 0, 4);
    }
    // Painted after the wrapper so that the disc, with its radius of 29, covers the inner ends at
    // 24.
    pen.disc(0, -34, 29).solid(pink, 0, 5).inside([&] {
        for (int i = 0; i < 6; ++i) {
            const double angle = i * pi / 3;
            // Each ray turns by 0.9 radians on its way out, which makes the swirl. It ends at 34,
            // past the edge of the disc, where it is clipped.
            pen.curve({0, -34}, {14 * std::cos(angle), -34 + 14 * std::sin(angle)},
                      {30 * std::cos(angle + 0.5), -34 + 30 * std::sin(angle + 0.5)},
                      {34 * std::cos(angle + 0.9), -34 + 34 * std::sin(angle + 0.9)})
                .stroke(snow, 7);
        }
    });
}

void drawCocktail(Pen& pen) {
    pen.rect(-3, -34, 6, 32).rect(-18, -6, 36, 7, 3).fill(glass);
    pen.poly({{-34, -76}, {34, -76}, {4, -30}, {-4, -30}}, 4).solid(mix(glass, snow, 0.4), 0, 3);
    // The drink is smaller than the bowl on all sides, so that a rim of glass stays in sight.
    pen.poly({{-27, -68}, {27, -68}, {3, -34}, {-3, -34}}, 3).blend(tangerine, cherry);
    pen.lines({{10, -44}, {30, -104}}).stroke(magenta, 5);
    pen.disc(-31, -78, 14).solid(sun, 0, 3);
    pen.disc(-31, -78, 8).fill(mix(sun, snow, 0.6));
    pen.disc(6, -72, 7).solid(cherry, 0, 2);
}

void drawCupcake(Pen& pen) {
    pen.poly({{-27, -34}, {27, -34}, {19, 0}, {-19, 0}}, 3).solid(teal, 0, 4);
    // The pleats are 10.5 apart at the top and 7.5 at the bottom, to follow the narrowing cup.
    for (int i = -2; i <= 2; ++i) pen.lines({{i * 10.5, -32}, {i * 7.5, -3}}).stroke(dark(teal), 3);
    struct Swirl {
        double y, width;
    };
    // From the widest swirl up to the narrowest, each painted over the one below.
    for (const auto& [y, width] : {Swirl{-38, 34}, Swirl{-53, 26}, Swirl{-67, 17}})
        pen.oval(0, y, width, 13).solid(pink, 0, 5);
    pen.disc(0, -82, 9).solid(cherry, 0, 3);
    for (int i = 0; i < 7; ++i) {
        pen.rect(-24 + i * 7.6, -44 - i % 3 * 11, 6, 3.4, 1.5).fill(i % 2 ? sun : sky);
    }
}

void drawFroyo(Pen& pen) {
    pen.poly({{-28, -36}, {28, -36}, {20, 0}, {-20, 0}}, 4).solid(lime, 0, 4);
    pen.rect(-26, -26, 52, 9).fill(snow);
    // Each layer is 12 higher and 7 narrower than the last, 31, 24, 17 and 10, and the odd ones
    // shift by 3 so that the pile looks soft.
    for (int i = 0; i < 4; ++i)
        pen.oval(i % 2 * 3, -42 - i * 12, 31 - i * 7, 11).solid(i % 2 ? snow : mix(snow, lilac, 0.5), 0, 5);
    pen.poly({{-6, -84}, {6, -98}, {8, -82}}, 4).fill(snow);
    pen.disc(-17, -54, 6).disc(14, -66, 5).fill(magenta);
    pen.disc(19, -46, 6).fill(blue);
    pen.lines({{22, -56}, {38, -94}}).stroke(pink, 5.5);
}

void drawNewspaper(Pen& pen) {
    pen.at(0, -6, 1, -7, [&] {
        pen.rect(-39, -62, 78, 62, 4).solid(cream, 0, 4);
        pen.rect(-32, -55, 64, 9, 2).fill(ink);
        pen.rect(-32, -40, 29, 25, 2).fill(sky);
        pen.disc(-17, -28, 7).fill(sun);
        // Lengths of 28, 23 and 18 by turns make it look like ragged text.
        for (int i = 0; i < 5; ++i) pen.rect(3, -40 + i * 6.4, 28 - i % 3 * 5, 3, 1).fill(road);
        pen.rect(-32, -10, 63, 3, 1).fill(road);
    });
}

using Goods = void (*)(Pen&);
Goods goodsNamed(const std::string& name) {
    // Static, so that the table is built on the first call only.
    static const std::map<std::string, Goods> all = {
        {"balloons", drawBalloons}, {"candy", drawCandy}, {"cocktails", drawCocktail},
        {"cupcakes", drawCupcake},  {"froyo", drawFroyo}, {"newspapers", drawNewspaper}};
    return choose(all, name, "stand's goods");
}

// The canopy's height must agree with the highest ring in drawStall, 0.98 + 0.36, because stand
// places the goods by it.
constexpr double counterTop = 0.42, canopyTop = 1.34;

// The stall around the middle of its cell.
void drawStall(Pen& pen, const StandRecipe& recipe) {
    castShadow(pen, {-0.3, -0.3, 0.3, 0.3, 0.1}, 0.12, 0.3);
    pen.outlined(2, [&] {
        const Plan counter{-0.3, -0.3, 0.3, 0.3, 0.08};
        slab(pen, counter, 0, counterTop, recipe.counter);
        for (const Side side : bothSides) {
            Wall wall(pen, side, side == Side::left ? -0.3 : 0.3, -0.3);
            for (const double u : {0.1, 0.36}) wall.rect(u, 0.02, 0.13, 0.36, snow, 0.02);
        }
        slab(pen, grown(counter, 0.04), counterTop, counterTop + 0.06, sun);
        // From the far corner to the near one, and before the canopy, which is painted over them.
        for (const Point corner :
             {Point{-0.26, 0.26}, Point{0.26, 0.26}, Point{-0.26, -0.26}, Point{0.26, -0.26}}) {
            pen.at(project(corner.x, corner.y, counterTop + 0.06),
                   [&] { pen.rect(-2, -50, 4, 50, 1).fill(snow); });
        }
        // The rings climb from 0.98 to 1.34 while their second value falls from 0.1, an overhang,
        // to -0.4. The power makes it fall faster at first: halfway it is already at -0.21, where
        // a straight line would give -0.15.
        loft(pen, {-0.34, -0.34, 0.34, 0.34, 0.2},
             rings(8, [](double t) { return Ring{0.98 + 0.36 * t, 0.1 - 0.5 * std::pow(t, 0.7)}; }),
             stripes(recipe.canopy, snow, 16), 9);
    });
}

}  // namespace

Puppet stand(const std::string& name, const StandRecipe& recipe) {
    const Goods goods = goodsNamed(recipe.goods);
    // Slightly below the tip of the canopy, so that the goods look planted in it.
    const Point top = project(0, 0, canopyTop - 0.06);
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "stall", .attachment = "stall"})
        .add(Bone{.name = "goods", .x = top.x, .y = -top.y})
        .add(Slot{.name = "goods", .bone = "goods", .attachment = "goods"});
    puppet.wear("stall", "stall", {name + "/stall", standRoom, [=](Pen& pen) { drawStall(pen, recipe); }});
    puppet.wear("goods", "goods", {name + "/goods", {-130, -140, 260, 180}, [=](Pen& pen) {
                                       pen.outlined(2, [&] { goods(pen); });
                                   }});
    BoneMoves& moves = puppet.skeleton.animation("level_1_idle").bones["goods"];
    moves.rotate =
        cycle<AngleKey>(3, 0, [](double time, double phase) { return AngleKey{time, 4 * wave(phase)}; });
    // Runs twice during one swing. Width shrinks while height grows, which makes the goods seem
    // soft: at wave 1 they are 0.98 wide and 1.03 tall.
    moves.scale = cycle<PairKey>(3, 0, [](double time, double phase) {
        return PairKey{time, 1 - 0.02 * wave(phase * 2), 1 + 0.03 * wave(phase * 2)};
    });
    return puppet;
}

namespace {

void drawBooth(Pen& pen) {
    castShadow(pen, {-0.38, -0.3, 0.36, 0.3, 0.1}, 0.16, 0.3);
    pen.outlined(2, [&] {
        const Plan plan{-0.4, -0.3, 0.36, 0.3, 0.07};
        slab(pen, plan, 0, 1.18, magenta);
        slab(pen, grown(plan, 0.04), 1.18, 1.3, sun);
        {
            Wall front(pen, Side::left, plan.x0, plan.y0);
            front.rect(0.07, 0.06, 0.34, 0.98, ink, 0.03);
            // Clips the curtain to the doorway from 0.4 up to its top at 0.06 + 0.98 = 1.04. Its
            // strips may overshoot at both ends, and the stool below stays in sight.
            front.pen().rect(0.07, 0.4, 0.34, 0.64, 0.02).inside([&] {
                for (int i = 0; i < 6; ++i)
                    front.rect(0.07 + i * 0.057, 0.36 + 0.02 * (i % 2), 0.058, 0.7, i % 2 ? sky : lit(sky));
            });
            front.rect(0.1, 0.16, 0.28, 0.08, cherry, 0.03);  // the stool
            for (int i = 0; i < 3; ++i) {                     // a strip of prints
                front.rect(0.5, 0.3 + i * 0.24, 0.19, 0.2, snow, 0.015);
                // Takes entries 1, 3 and 5, so confetti needs at least six colours.
                front.rect(0.515, 0.325 + i * 0.24, 0.16, 0.15, confetti[i * 2 + 1]);
                front.oval(0.595, 0.385 + i * 0.24, 0.045, 0.05, peach);
            }
        }
        // In x the booth runs from -0.4 to 0.36, so its middle is at -0.02.
        const Point top = project(-0.02, 0, 1.3);
        pen.at(top.x, top.y, 0.85, 0, [&] {  // a giant camera
            pen.rect(-40, -50, 80, 52, 11).solid(grape, 0, 5);
            pen.rect(-17, -62, 34, 17, 6).solid(dark(grape), 0, 3);
            pen.disc(0, -24, 21).solid(snow, 0, 4);
            pen.disc(0, -24, 14).blend(blue, sky);
            pen.disc(-5, -30, 4).fill(snow);
            // The middle of this lamp is at 28, -41, which the scale of 0.85 turns into 24, -35.
            // photoBooth adds just that to the flash's bone, so the two must be moved together.
            pen.rect(22, -45, 12, 8, 3).fill(sun);
        });
    });
}

}  // namespace

Puppet photoBooth() {
    const Point flash = project(-0.02, 0, 1.3);
    Puppet puppet;
    // The flash slot starts out transparent, so that without the animation no light shows.
    puppet.skeleton.add(Slot{.name = "booth", .attachment = "booth"})
        .add(Bone{.name = "flash", .x = flash.x + 24, .y = -flash.y + 35})
        .add(Slot{.name = "flash", .bone = "flash", .attachment = "flash", .colour = fade({1, 1, 1}, 0)});
    puppet.wear("booth", "booth", {"town/photo_booth", standRoom, drawBooth});
    puppet.wear("flash", "flash", {"town/flash", centredRect(160, 160), [](Pen& pen) {
                                       // The discs add up towards the middle, where five layers of
                                       // 0.22 reach 1 - 0.78^5 = 0.71; towards the rim the light
                                       // thins out.
                                       for (int i = 1; i <= 5; ++i)
                                           pen.disc(0, 0, 9 * i).fill(fade(snow, 0.22));
                                       pen.star(0, 0, 68, 9, 8).fill(fade(snow, 0.9));
                                   }});
    Animation& animation = puppet.skeleton.animation("level_1_idle");
    // Within this function dark is a colour and hides the function of the same name.
    const Colour dark{1, 1, 1, 0}, bright{1, 1, 1, 1};
    // Two flashes, each up in 0.06 and down more slowly. The repeated dark keys hold the pauses:
    // without the one at 2.2 the light would creep up from the very start.
    animation.slots["flash"].colour = {{0, dark},   {2.2, dark},    {2.26, bright}, {2.5, dark},
                                       {2.7, dark}, {2.76, bright}, {3.1, dark},    {4, dark}};
    return puppet;
}

}  // namespace atelier
