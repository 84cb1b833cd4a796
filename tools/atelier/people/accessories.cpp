#include "atelier/people/wardrobe.h"

namespace atelier::people {

namespace {

void drawWoollenScarf(Brush& brush) {
    brush.solid(
        smooth({corner(7, -112), corner(19, -113), {23, -94}, corner(22, -80), corner(10, -80), {10, -96}}),
        coral, {}, [&] { brush.fill(box(0, -90, 40, 5), snow); });
    brush.solid(smooth({{-27, -119}, {0, -113}, {27, -119}, {28, -109}, {0, -101}, {-28, -109}}), coral,
                {lineWidth, {2, 3}});
}

void drawBowTie(Brush& brush) {
    brush.solid(
        smooth(
            {corner(0, -108), {14, -116}, corner(20, -98), corner(0, -103), corner(-20, -98), {-14, -116}}),
        cherry);
    brush.solid(disc(0, -106, 5), cherry, {2.6, {1, 1}});
}

void drawSash(Brush& brush, const Build& build) {
    brush.inside(torso(build, 3, -55, 3), [&] {
        brush.solid({{-33, -122}, {-15, -122}, {38, -64}, {38, -42}}, sun, {3, {2.4, 3}});
    });
}

// --- held by the grip, which is the origin

void drawBalloon(Brush& brush) {
    brush.stroke(path({{0, 9}, {0, 0}, {22, -50}, {18, -104}}), line(coral), 2.4);
    brush.solid(smooth({{18, -104}, {33, -124}, {34, -142}, {18, -157}, {2, -142}, {3, -124}}), coral,
                {lineWidth, {5, 5}});
    brush.fill(oval(11, -141, 3.2, 5.6), fade(snow, 0.8));
}

void drawIceCream(Brush& brush) {
    brush.solid(smooth({corner(-10, -14), corner(10, -14), corner(0, 13)}), sand);
    brush.solid(disc(0, -20, 11.5), pink);
    brush.solid(disc(1, -34, 9.6), mint);
    brush.solid(disc(2, -45, 3.8), cherry, {2.4, {1, 1}});
}

void drawPennant(Brush& brush) {
    brush.stroke({{0, 14}, {0, -52}}, line(wood), 5.6);
    brush.stroke({{0, 14}, {0, -52}}, wood, 2.4);
    brush.solid(smooth({corner(0, -54), {10, -50}, corner(25, -45), {12, -33}, corner(0, -28)}), sun);
}

void drawPaintBrush(Brush& brush) {
    brush.stroke({{-4, 16}, {7, -24}}, line(wood), 6.4);
    brush.stroke({{-4, 16}, {7, -24}}, wood, 3);
    brush.solid(smooth({corner(2, -24), corner(12, -22), {16, -34}, corner(11, -44), {3, -34}}), teal,
                {2.8, {2, 2}});
}

// Things lean out, clear of the arm.
struct Held {
    void (*draw)(Brush&);
    double degrees, out = 0;
};
constexpr Held heldThings[heldCount] = {
    {drawBalloon, 0}, {drawIceCream, 36, 6}, {drawPennant, 28}, {drawPaintBrush, 28}};

struct Lenses {
    Shape (*shape)(double x);
    Colour rim, glass;
    bool isShiny;
};
const Lenses lenses[glassesCount] = {
    {[](double x) { return disc(x, 6, 12.6); }, grape, fade(glass, 0.35), false},
    {[](double x) { return heart(x, 6, 14); }, cherry, fade(magenta, 0.82), true},
    {[](double x) { return star(x, 5, 17, 0.58); }, sun, fade(grape, 0.82), true}};

}  // namespace

void drawScarf(Brush& brush, int kind, const Build& build) {
    if (kind == woollenScarf) drawWoollenScarf(brush);
    if (kind == ruff) brush.solid(cloud(0, -113, 36, 10, 15, 0.14), snow);
    if (kind == mayorsSash) drawSash(brush, build);
    if (kind == bowTie || kind == mayorsSash) drawBowTie(brush);
}

void drawScarfFromBehind(Brush& brush, int kind, const Build& build) {
    if (kind == mayorsSash) brush.flipped([&] { drawSash(brush, build); });
    if (kind == woollenScarf || kind == ruff) drawScarf(brush, kind, build);
}

void drawHeld(Brush& brush, int kind, const Arm& arm) {
    if (kind == 0) return;
    const Held& thing = heldThings[kind - 1];
    const Spot fist = arm.at(Arm::length + 5, 0.5);
    brush.at(fist.x + thing.out, fist.y, 1, thing.degrees, [&] { thing.draw(brush); });
}

void drawGlasses(Brush& brush, int kind) {
    if (kind == 0) return;
    const Lenses& pair = lenses[kind - 1];
    const Colour edge = line(pair.rim);
    for (const double s : bothSides) brush.stroke({{s * 41, 3}, {s * 30, 4}}, edge, 4);
    brush.stroke(path({{-5, 4}, {0, 2}, {5, 4}}), edge, 4);
    for (const double s : bothSides) {
        const double x = s * 16.8;
        const Shape lens = pair.shape(x);
        brush.fill(lens, pair.glass);
        if (pair.isShiny)
            brush.inside(lens, [&] { brush.stroke({{x - 9, 12}, {x + 3, -8}}, fade(snow, 0.6), 3.4); });
        brush.ring(lens, edge, 6);
        brush.ring(lens, pair.rim, 2.8);
    }
}

}  // namespace atelier::people
