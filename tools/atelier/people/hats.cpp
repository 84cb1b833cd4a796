#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

namespace {

// What caps, helmets and woollen hats have in common.
Shape dome() {
    return smooth(
        {corner(-47, -9), {-47, -30}, {-28, -56}, {0, -62}, {28, -56}, {47, -30}, corner(47, -9), {0, -15}});
}

void drawFlower(Brush& brush) {
    for (int i = 0; i < 5; i++)
        brush.solid(disc(30 + 9 * std::cos(i * 1.2566 - 0.3), -33 + 9 * std::sin(i * 1.2566 - 0.3), 7.4),
                    pink, {2.8, {2, 2}});
    brush.solid(disc(30, -33, 5.6), sun, {2.6, {1.4, 1.4}});
}

void drawMayorsHat(Brush& brush) { drawTopHat(brush, grape, sun); }

void drawMintHat(Brush& brush) { drawBobbleHat(brush, teal, mint); }

void drawCap(Brush& brush) {
    brush.solid(dome(), blue, {lineWidth, {5, 5}}, [&] {
        brush.fill(smooth({corner(-17, -70), {0, -74}, corner(17, -70), {22, -10}, {0, -6}, {-22, -10}}),
                   snow);
    });
    brush.solid(disc(0, -61, 4), sun, {2.6, {1, 1}});
    brush.solid(
        smooth(
            {corner(-36, -17), {0, -24}, corner(36, -17), {44, -5}, {30, 0}, {0, -6}, {-30, 0}, {-44, -5}}),
        blue);
}

void drawCrown(Brush& brush) {
    brush.solid(smooth({corner(-25, -34),
                        corner(-32, -64),
                        corner(-15, -51),
                        corner(0, -71),
                        corner(15, -51),
                        corner(32, -64),
                        corner(25, -34),
                        {0, -30}}),
                sun);
    for (double x : {-32.0, 0.0, 32.0}) brush.solid(disc(x, x == 0 ? -72 : -65, 4.4), cherry, {2.6, {1, 1}});
    brush.solid(oval(0, -42, 4.4, 5), teal, {2.4, {1, 1}});
}

void drawHelmet(Brush& brush) {
    brush.solid(dome(), tangerine, {lineWidth, {5, 5}});
    brush.solid(smooth({corner(-9, -18), {-11, -45}, {-8, -66}, {8, -66}, {11, -45}, corner(9, -18)}), sun);
    brush.solid(smooth({corner(-54, -14),
                        {-30, -21},
                        {0, -24},
                        {30, -21},
                        corner(54, -14),
                        {50, -4},
                        {0, -11},
                        {-50, -4}}),
                tangerine);
}

void drawPartyCone(Brush& brush) {
    brush.solid(smooth({corner(-47, -14),
                        {-25, -54},
                        corner(-3, -98),
                        corner(3, -98),
                        {25, -54},
                        corner(47, -14),
                        {0, -12}}),
                magenta, {}, [&] {
                    for (double y : {-94.0, -70.0, -46.0, -22.0})
                        brush.stroke({{-50, y + 12}, {50, y - 14}}, sun, 8);
                });
    brush.solid(cloud(0, -100, 12, 12, 9, 0.14), snow);
    brush.solid(cloud(0, -15, 52, 9.5, 17, 0.1), snow);
}

void drawBow(Brush& brush) {
    for (double s : {-1.0, 1.0}) {
        brush.solid(smooth({corner(0, -46), {s * 16, -66}, {s * 31, -62}, {s * 31, -36}, {s * 16, -34}}),
                    cherry);
        brush.stroke({{s * 7, -48}, {s * 17, -51}}, line(cherry), 2.4);
    }
    brush.solid(box(-7, -56, 14, 16, 6), cherry, {lineWidth, {2, 2}});
}

void drawSunHat(Brush& brush) {
    brush.solid(smooth({corner(-42, -14), {-40, -46}, {-20, -64}, {20, -64}, {40, -46}, corner(42, -14)}),
                sand, {}, [&] { brush.fill(box(-50, -40, 100, 14, 0), coral); });
    brush.solid(smooth({corner(-70, -18),
                        {-42, -26},
                        {0, -28},
                        {42, -26},
                        corner(70, -18),
                        {60, -7},
                        {34, -9},
                        {0, -12},
                        {-34, -9},
                        {-60, -7}}),
                sand);
}

void drawHeadphones(Brush& brush) {
    brush.stroke(path({{-47, 2}, {-42, -34}, {0, -56}, {42, -34}, {47, 2}}), line(cherry), 10);
    brush.stroke(path({{-47, 2}, {-42, -34}, {0, -56}, {42, -34}, {47, 2}}), cherry, 4.4);
    for (double s : {-1.0, 1.0}) brush.solid(box(s * 48 - 8, -9, 16, 30, 8), cherry);
}

void drawBandHat(Brush& brush) {
    brush.solid(smooth({{-5, -78}, {-14, -92}, {-9, -110}, {5, -115}, {15, -100}, {9, -80}}), snow);
    brush.solid(smooth({corner(-40, -16),
                        {-39, -48},
                        corner(-43, -80),
                        {0, -86},
                        corner(43, -80),
                        {39, -48},
                        corner(40, -16)}),
                cherry, {}, [&] { brush.fill(box(-60, -86, 120, 11, 0), sun); });
    brush.solid(star(0, -52, 13, 0.52), sun, {2.8, {2, 2}});
    brush.solid(smooth({corner(-43, -19), {0, -26}, corner(43, -19), {38, -5}, {0, -8}, {-38, -5}}), ink);
}

void drawBeret(Brush& brush) {
    brush.stroke({{6, -62}, {10, -72}}, line(coral), 6);
    brush.solid(smooth({corner(-44, -14),
                        {-58, -34},
                        {-34, -58},
                        {10, -66},
                        {50, -52},
                        {58, -30},
                        corner(43, -13),
                        {0, -20}}),
                coral, {lineWidth, {5, 6}});
}

struct Hat {
    void (*draw)(Brush&);
    bool showsCrown = false;  // of the hair; the others replace it
};
constexpr std::array<Hat, hatCount> hats{{{drawFlower, true},
                                          {drawMayorsHat},
                                          {drawMintHat},
                                          {drawCap},
                                          {drawCrown, true},
                                          {drawHelmet},
                                          {drawPartyCone},
                                          {drawBow, true},
                                          {drawSunHat},
                                          {drawHeadphones, true},
                                          {drawBandHat},
                                          {drawBeret}}};

}  // namespace

void drawTopHat(Brush& brush, Colour felt, Colour band) {
    brush.solid(smooth({corner(-42, -14),
                        {-38, -46},
                        corner(-44, -88),
                        {0, -93},
                        corner(44, -88),
                        {38, -46},
                        corner(42, -14)}),
                felt, {}, [&] { brush.fill(box(-60, -44, 120, 16, 0), band); });
    brush.solid(smooth({corner(-63, -28),
                        {-42, -21},
                        {0, -18},
                        {42, -21},
                        corner(63, -28),
                        {60, -16},
                        {36, -9},
                        {0, -7},
                        {-36, -9},
                        {-60, -16}}),
                felt);
}

void drawBobbleHat(Brush& brush, Colour wool, Colour rim) {
    brush.solid(cloud(0, -68, 15, 14, 9, 0.14), snow);
    brush.solid(dome(), wool, {lineWidth, {5, 5}}, [&] {
        for (double x = -60; x < 60; x += 12) brush.stroke({{x * 0.4, -66}, {x, -8}}, deep(wool), 2);
    });
    brush.solid(smooth({corner(-49, -23),
                        {0, -30},
                        corner(49, -23),
                        {51, -12},
                        corner(48, -5),
                        {0, -11},
                        corner(-48, -5),
                        {-51, -12}}),
                rim);
}

bool showsCrown(int hat) { return hat == 0 || hats[static_cast<size_t>(hat - 1)].showsCrown; }

void drawHat(Brush& brush, int kind) {
    if (kind > 0) hats[static_cast<size_t>(kind - 1)].draw(brush);
}

void drawHatBack(Brush& brush, int kind) {
    if (kind == sunHat) brush.solid(oval(0, -15, 69, 15), deep(sand));
}

}  // namespace atelier::people
