/*
 * Paints food in local coordinates, working from the parts behind to those in front: sticks and
 * leaves first, then bodies, then toppings. The carrot and the marshmallow borrow the shared
 * worried face, placed and scaled last so that it lies on top.
 */
#include "atelier/people/body.h"
#include "atelier/stories/things.h"

#include <cmath>

namespace atelier::stories {

void candyfloss(Brush& brush) {
    brush.solid({{-3, 0}, {3, 0}, {1.6, 44}, {-1.6, 44}}, snow, {2.8, {2, 0}});
    brush.joined({disc(-24, -26, 15), disc(-4, -38, 20), disc(20, -32, 16), disc(4, -22, 15)}, pink);
    brush.stroke(path({{-14, -36}, {-4, -46}, {8, -40}, {2, -30}}), bright(bright(pink)), 4);
}

void pie(Brush& brush) {
    brush.solid(smooth({corner(-32, -4), corner(32, -4), corner(22, 14), corner(-22, 14)}), snow);
    brush.solid(smooth({corner(-30, -4), {-20, -22}, {0, -27}, {20, -22}, corner(30, -4)}), sand);
    brush.stroke({{-12, -18}, {12, -8}}, wood, 4);
    brush.stroke({{12, -18}, {-12, -8}}, wood, 4);
}

void cupcake(Brush& brush) {
    brush.solid(smooth({corner(-20, -6), corner(20, -6), corner(14, 18), corner(-14, 18)}), teal);
    brush.solid(cloud(0, -14, 26, 16, 7, 0.16), pink);
    brush.solid(disc(0, -32, 7), cherry, {2.6, {1, 1}});
}

void doughnut(Brush& brush) {
    brush.solid(disc(0, 0, 27), magenta, {3.4, {4, 4}});
    brush.solid(disc(0, 0, 9), cream, {3, {0, 0}});
    // Nine steps of 40 degrees close the circle, with sprinkles from 15 to 21 out, between the
    // hole's edge at 9 and the rim at 27. Colours alternate by index, so numbers 0 and 8, which
    // are neighbours, are both snow.
    for (int i = 0; i < 9; ++i)
        brush.at(0, 0, 1, i * 40, [&] { brush.fill(box(15, -1.6, 6, 3.2, 1), i % 2 ? sun : snow); });
}

Thing iceCream(int scoops) {
    return [scoops](Brush& brush) {
        constexpr Colour flavours[] = {mint, magenta, cream, sky, tangerine, lilac};
        // The cone stands on its tip at (0, 0). The waffle lines overrun it on purpose, reaching x
        // 82 at the foot, and rely on being the inner drawing of the solid.
        brush.solid(smooth({corner(-27, -84), corner(27, -84), corner(0, 0)}), sand, {3.6, {4, 4}}, [&] {
            for (int i = 0; i < 7; ++i) {
                for (const double side : bothSides)
                    brush.stroke({{side * (i * 14 - 42), -86}, {side * (i * 14 - 2), 4}}, wood, 2);
            }
        });
        // A tall one leans.
        for (int i = 0; i < scoops; ++i) {
            // The sine sways the pile and the last term leans it. Scoop 2 lands near x 12.3, y
            // -168, with radius 27.4; the radius stays above zero for up to 18 scoops.
            const double x = 3 + 6 * std::sin(i * 1.1) + i * 2.2;
            brush.solid(disc(x, -100 - i * 34, 31 - i * 1.8), flavours[i % 6], {3.4, {5, 5}});
        }
        // Sits one step above the last scoop: three scoops put it at (6.6, -198). With none it
        // rests just over the empty cone.
        brush.solid(disc(3 + scoops * 1.2, -96 - scoops * 34, 11), cherry);
    };
}

void carrot(Brush& brush) {
    for (const double x : {-11.0, 0.0, 11.0})
        brush.solid(tube({{x * 0.3, -62}, {x, -78}, {x * 1.7, -90}}, 5, 4), leaf, {2.6, {1, 1}});
    brush.solid(smooth({{-22, -58}, {0, -66}, {22, -58}, {14, -20}, {0, 8}, {-14, -20}}), tangerine,
                {3.2, {4, 4}});
    put(brush, faceOf(worried), 0, -44, 0.95);
}

void banana(Brush& brush) {
    const Shape skin = smooth(
        {corner(-23, -9), {-9, 0}, {9, 0}, corner(20, -14), corner(26, -13), {22, 8}, {2, 19}, {-17, 9}});
    brush.solid(skin, hex(0xFFD83E), {2.4, {2, 3}});
    brush.stroke({{23, -14}, {25, -19}}, brown, 5);
    brush.fill(disc(-22, -7, 2.6), brown);
}

void bananaPeel(Brush& brush) {
    for (const double side : bothSides)
        brush.solid(
            smooth({corner(0, -14), {side * 14, -12}, corner(side * 30, 2), {side * 14, -2}, corner(0, 0)}),
            sun);
    brush.solid(smooth({corner(-5, -20), corner(5, -20), {9, -6}, {0, 4}, {-9, -6}}), sun);
    brush.fill(box(-3, -24, 6, 6, 2), wood);
}

void cocoa(Brush& brush) {
    const Shape handle = oval(46, -44, 20, 22);
    // Two rings on one outline, the wider first, leave 2.5 of the line colour showing on either
    // side. The mug comes later and hides the handle's inner half.
    brush.ring(handle, line(sky), 16);
    brush.ring(handle, sky, 11);
    brush.solid(smooth({corner(-44, -84), corner(44, -84), {42, -20}, {30, -2}, {-30, -2}, {-42, -20}}), sky,
                {3.4, {6, 5}}, [&] { brush.fill(heart(-2, -40, 15), snow); });
    brush.solid(oval(0, -84, 44, 12), wood);
    brush.solid(box(-20, -96, 20, 16, 5), snow, {2.6, {2, 2}});
    brush.solid(box(4, -92, 18, 15, 5), snow, {2.6, {2, 2}});
}

void marshmallow(Brush& brush) {
    brush.solid(box(-28, -26, 56, 50, 14), snow, {3.6, {5, 5}});
    put(brush, faceOf(worried), 0, -4, 1.15);
}

}  // namespace atelier::stories
