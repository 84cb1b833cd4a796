#include "atelier/stories/things.h"

#include <cmath>

namespace atelier::stories {

namespace {

void drawWheel(Brush& brush, double x, double y, double radius) {
    brush.solid(disc(x, y, radius), ink, {2.4, {1, 1}});
    brush.solid(disc(x, y, radius * 0.52), sun, {2, {1, 1}});
}

// A tier whose icing drips over its edge.
void drawTier(Brush& brush, double half, double foot, Colour colour) {
    brush.solid(box(-half, foot - 48, 2 * half, 50, 9), colour, {3.4, {5, 4}});
    std::vector<Spot> icing{corner(-half - 3, foot - 44),
                            {-half, foot - 54},
                            {0, foot - 57},
                            {half, foot - 54},
                            corner(half + 3, foot - 44)};
    for (int drop = 0; drop <= 8; ++drop)
        icing.push_back({half - drop * half / 4, foot - (drop % 2 ? 40 : 26)});
    brush.solid(smooth(icing), snow, {2.8, {2, 3}});
}

}  // namespace

void snailFloat(Brush& brush) {
    for (const double x : {-50.0, 50.0}) drawWheel(brush, x, -12, 13);
    brush.solid(box(-84, -38, 168, 20, 8), teal, {3, {2, 3}});
    const Shape body = smooth({{-76, -40},
                               {-40, -52},
                               {30, -50},
                               {46, -84},
                               {66, -92},
                               {78, -74},
                               {70, -44},
                               {40, -36},
                               {-40, -36}});
    brush.solid(body, lime);
    for (const double x : {60.0, 74.0}) {
        brush.stroke({{x, -86}, {x + 4, -108}}, line(lime), 5);
        brush.solid(disc(x + 4, -112, 7), snow, {2.6, {1, 1}});
        brush.fill(disc(x + 5, -112, 3), ink);
    }
    Shape coil;
    for (int i = 0; i < 70; ++i)
        coil.push_back({-8 + i * 0.5 * std::cos(i * 0.2), -84 + i * 0.5 * std::sin(i * 0.2)});
    brush.solid(disc(-8, -84, 44), pink, {3.4, {5, 5}});
    brush.stroke(coil, magenta, 8);
    brush.stroke(path({{62, -62}, {68, -58}, {74, -62}}), line(lime), 3);
}

void cakeFloat(Brush& brush) {
    for (const double x : {-70.0, 70.0}) drawWheel(brush, x, -16, 17);
    brush.solid(box(-100, -46, 200, 22, 9), teal);
    drawTier(brush, 88, -46, pink);
    drawTier(brush, 64, -92, cream);
    drawTier(brush, 40, -138, lilac);
    brush.solid(disc(0, -196, 13), cherry);
    brush.stroke(path({{2, -207}, {6, -220}, {16, -226}}), pine, 3.4);
}

void wagonFront(Brush& brush) {
    for (const double x : {-120.0, 108.0}) drawWheel(brush, x, -30, 30);
    brush.solid(box(-172, -108, 344, 66, 14), teal, {4.4, {6, 7}});
    brush.solid(box(-180, -118, 360, 20, 9), sun, {4, {3, 4}});
    for (int i = 0; i < 6; ++i) brush.solid(disc(-142 + i * 57, -70, 9), i % 2 ? snow : pink, {2.6, {2, 2}});
}

void lorry(Brush& brush) {
    brush.solid(box(-130, -136, 190, 118, 8), teal, {4, {6, 6}});
    brush.fill(box(-20, -126, 72, 100, 4), hex(0x3B2A58));
    drawWheel(brush, 20, -8, 21);
}

void fireEngine(Brush& brush) {
    brush.solid(box(0, -120, 320, 120, 14), cherry, {4, {6, 8}});
    brush.solid(box(0, -60, 320, 12), snow, {2.6, {1, 1}});
    drawWheel(brush, 220, 2, 28);
    for (int rung = 0; rung < 9; ++rung)
        brush.stroke({{16.0 + rung * 18, -104}, {16.0 + rung * 18, -78}}, snow, 5);
    for (const double y : {-104.0, -78.0}) brush.stroke({{8, y}, {166, y}}, snow, 6);
}

void tubFront(Brush& brush) {
    const Shape tub =
        smooth({corner(-112, -96), corner(112, -96), {108, -46}, {78, -6}, {0, 0}, {-78, -6}, {-108, -46}});
    brush.solid(tub, snow, {4, {9, 8}});
    brush.solid(box(-122, -106, 244, 17, 8), snow, {3.6, {3, 4}});
    for (unsigned i = 0; i < 9; ++i) {
        const Shape bubble =
            disc(-96.0 + i * 24 + 5 * scatter(i), -110 - 9 * scatter(i + 4), 15 + 5 * scatter(i * 3));
        brush.solid(bubble, mix(snow, glass, 0.35), {2, {4, 4}});
    }
}

}  // namespace atelier::stories
