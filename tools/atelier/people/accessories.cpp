/*
 * Draws what a figure wears round the neck, holds in a hand or has before the eyes. Four functions
 * at the end are the way in; each gets a kind as a number and compares it or looks it up in a
 * table, where the first entry stands for the first kind. The order of the tables must therefore
 * match the numbering of the kinds. Neckwear and glasses are drawn in the place where they sit,
 * while held things are drawn round their grip and moved to the fist by drawHeld(). Within a
 * drawing, later parts cover the ends and seams of earlier ones.
 */
#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

namespace {

void drawWoollenScarf(Brush& brush) {
    // The hanging end comes first, so that the wrap round the neck covers its top. Its white band
    // is wider than the end and is meant to be cut at the outline.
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
    // The knot hides the point where both wings meet.
    brush.solid(disc(0, -106, 5), cherry, {2.6, {1, 1}});
}

void drawGarland(Brush& brush) {
    constexpr std::array<Colour, 4> blossoms{pink, sun, coral, lilac};
    constexpr int count = 9;
    for (int i = 0; i < count; ++i) {
        // The blossoms hang on a parabola, from -113 at the shoulders down to -88 in the middle.
        // They are 7 apart with a radius of 7.4, so each overlaps the one before.
        const double x = -28 + 7.0 * i, y = -88 - x * x * 0.032;
        // The index also serves as the turn, so that neighbours don't look like copies; the four
        // colours repeat.
        brush.solid(cloud(x, y, 7.4, 7.4, 5, 0.2, i), blossoms[static_cast<size_t>(i) % blossoms.size()],
                    {2.4, {1.6, 1.6}});
    }
}

void drawChainOfOffice(Brush& brush) {
    const Shape chain = path({{-27, -116}, {-20, -92}, {0, -78}, {20, -92}, {27, -116}});
    // The wide stroke below leaves an edge of 2 on both sides of the narrow one. The medal then
    // covers the lowest point of the chain.
    brush.stroke(chain, line(sun), 8);
    brush.stroke(chain, sun, 4);
    brush.solid(disc(0, -74, 10.6), sun, {2.8, {2, 2}});
    brush.solid(heart(0, -74, 5.4), magenta, {2, {1, 1}});
}

void drawTie(Brush& brush) {
    brush.solid(smooth({corner(-5, -101), corner(5, -101), corner(9, -68), corner(0, -57), corner(-9, -68)}),
                grape, {}, [&] {
                    for (const double y : {-92.0, -80.0, -68.0})
                        brush.stroke({{-14, y + 4}, {14, y - 6}}, sun, 3.4);
                });
    // The knot reaches down to -99 and so covers the upper edge of the tie at -101.
    brush.solid(smooth({corner(-8, -111), corner(8, -111), corner(5, -99), corner(-5, -99)}), grape,
                {2.8, {1, 1}});
}

void drawSash(Brush& brush, const Build& build) {
    // The band is longer than the body is wide and is cut by the torso of this build. That is why
    // the sash needs the build, unlike the necklaces.
    brush.inside(torso(build, 3, -55, 3),
                 [&] { brush.solid({{-33, -122}, {-15, -122}, {38, -64}, {38, -42}}, sun, {3, {2.4, 3}}); });
}

// Holds the kinds that come after mayorsSash, in their order. A new kind needs its function here
// too, or its entry stays null and drawScarf() would call it.
constexpr void (*necklaces[scarfCount - mayorsSash])(Brush&) = {drawGarland, drawChainOfOffice, drawTie};

// --- held by the grip, which is the origin

void drawBalloon(Brush& brush) {
    // The string runs through the origin, where the hand is, with a loose end below. It stops at
    // the lowest spot of the balloon.
    brush.stroke(path({{0, 9}, {0, 0}, {22, -50}, {18, -104}}), line(coral), 2.4);
    brush.solid(smooth({{18, -104}, {33, -124}, {34, -142}, {18, -157}, {2, -142}, {3, -124}}), coral,
                {lineWidth, {5, 5}});
    brush.fill(oval(11, -141, 3.2, 5.6), fade(snow, 0.8));
}

void drawIceCream(Brush& brush) {
    brush.solid(smooth({corner(-10, -14), corner(10, -14), corner(0, 13)}), sand);
    // The scoops go from the bottom up, each covering the top of what is below it; the first hides
    // the rim of the cone.
    brush.solid(disc(0, -20, 11.5), pink);
    brush.solid(disc(1, -34, 9.6), mint);
    brush.solid(disc(2, -45, 3.8), cherry, {2.4, {1, 1}});
}

void drawPennant(Brush& brush) {
    // Two strokes make an outlined stick: 5.6 below 2.4 leaves 1.6 of edge on either side.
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

void drawPinwheel(Brush& brush) {
    brush.rod({{0, 14}, {0, -44}}, wood, 5.6);
    constexpr std::array<Colour, 4> sails{cherry, sun, teal, grape};
    for (size_t i = 0; i < sails.size(); ++i) {
        // One sail is drawn four times, turned by 0, 90, 180 and 270 degrees round the pin, which
        // is set on top afterwards.
        brush.at(0, -46, 1, 90.0 * static_cast<double>(i), [&] {
            brush.solid(smooth({corner(0, 0), corner(0, -25), {13, -22}, corner(16, -10)}), sails[i],
                        {2.8, {2, 2}});
        });
    }
    brush.solid(disc(0, -46, 4), snow, {2.4, {1, 1}});
}

void drawBouquet(Brush& brush) {
    for (const double x : {-9.0, 0.0, 9.0}) brush.stroke({{0, 12}, {x, -24}}, line(leaf), 4);
    brush.solid(cloud(-11, -30, 10, 10, 5, 0.2), pink, {2.8, {2, 2}});
    brush.solid(cloud(11, -30, 10, 10, 5, 0.2), tangerine, {2.8, {2, 2}});
    brush.solid(cloud(0, -42, 10.6, 10.6, 6, 0.2), lilac, {2.8, {2, 2}});
    for (const Spot middle : {Spot{-11, -30}, Spot{11, -30}, Spot{0, -42}})
        brush.solid(disc(middle.x, middle.y, 3.6), sun, {2, {1, 1}});
    // The paper comes last, because it has to cover the stems where they run together.
    brush.solid(smooth({corner(-15, -20), {0, -14}, corner(15, -20), corner(4, 15), corner(-4, 15)}), snow);
}

void drawLantern(Brush& brush) {
    brush.rod({{0, 12}, {0, -54}, {20, -54}}, wood, 5.6);
    brush.stroke({{20, -54}, {20, -46}}, line(cherry), 2.6);
    brush.solid(oval(20, -31, 14, 15), cherry, {lineWidth, {4, 4}}, [&] {
        // The ribs go from 0 to 40, past the body on both sides, so that they reach its outline
        // everywhere.
        for (double y : {-39.0, -31.0, -23.0}) brush.stroke({{0, y}, {40, y}}, sun, 2.6);
    });
    // The cap covers both the end of the string and the top of the body.
    brush.solid(box(13, -49, 14, 5, 2), sun, {2.4, {1, 1}});
}

void drawWand(Brush& brush) {
    brush.rod({{0, 14}, {0, -34}}, grape, 6);
    brush.solid(star(0, -46, 19, 0.52), sun, {lineWidth, {2.6, 2.6}});
}

void drawTrumpet(Brush& brush) {
    brush.rod({{0, 16}, {0, -28}}, sun, 8);
    brush.solid(smooth({corner(-4, -24),
                        {-6, -38},
                        corner(-20, -54),
                        {0, -50},
                        corner(20, -54),
                        {6, -38},
                        corner(4, -24)}),
                sun);
    // The valves begin at 3, inside the tube with its half width of 4, so no gap shows between
    // them.
    for (double y : {-14.0, -6.0, 2.0}) brush.solid(box(3, y, 8, 5, 2), snow, {2.2, {1, 1}});
}

void drawParasol(Brush& brush) {
    brush.rod({{0, 16}, {0, -50}}, wood, 5);
    // The lower edge has corners at -42 and soft spots at -48 in between, which gives three arcs.
    brush.solid(smooth({corner(-42, -42),
                        {-30, -70},
                        {0, -84},
                        {30, -70},
                        corner(42, -42),
                        {28, -48},
                        corner(14, -42),
                        {0, -48},
                        corner(-14, -42),
                        {-28, -48}}),
                pink, {lineWidth, {4, 4}}, [&] {
                    // The white panel meets the corners of the middle arc at -14 and 14. It goes
                    // beyond the canopy above and below, and the outline trims it.
                    brush.fill(
                        smooth({corner(0, -86), {-12, -66}, corner(-14, -40), corner(14, -40), {12, -66}}),
                        snow);
                });
    brush.solid(disc(0, -85, 3.6), sun, {2.4, {1, 1}});
}

void drawTownKey(Brush& brush) {
    brush.rod({{0, 14}, {0, -36}}, sun, 8);
    brush.solid(box(2, 2, 13, 6, 1.4), sun, {2.8, {1.4, 1.4}});
    brush.solid(box(2, -9, 10, 6, 1.4), sun, {2.8, {1.4, 1.4}});
    // Three bumps make the clover shape of the handle.
    brush.solid(cloud(0, -46, 15, 15, 3, 0.16, 0.5), sun, {lineWidth, {2.6, 2.6}});
    brush.solid(heart(0, -46, 6.4), magenta, {2.4, {1, 1}});
}

void drawLollipop(Brush& brush) {
    brush.rod({{0, 16}, {0, -30}}, snow, 5);
    brush.solid(disc(0, -46, 19), magenta, {lineWidth, {3, 3}}, [&] {
        // The spiral starts in the middle and ends about 21 away from it, past the radius of 19,
        // so it runs out at the rim.
        brush.stroke(path({{0, -46},
                           {6, -49},
                           {5, -56},
                           {-5, -57},
                           {-11, -48},
                           {-7, -37},
                           {5, -34},
                           {16, -43},
                           {16, -60}}),
                     snow, 4);
    });
}

void drawMicrophone(Brush& brush) {
    brush.solid(smooth({corner(-7, -26), corner(7, -26), corner(4, 16), corner(-4, 16)}), ink);
    brush.solid(disc(0, -36, 13.4), road, {lineWidth, {3, 3}}, [&] {
        // The sign turns the slant round, so the two passes cross and form the mesh.
        for (const double s : bothSides) {
            for (double x = -24; x <= 24; x += 8)
                brush.stroke({{x - s * 14, -52}, {x + s * 14, -20}}, fade(snow, 0.6), 1.6);
        }
    });
    // The collar hides the seam between handle and head.
    brush.solid(box(-9, -27, 18, 6, 2), sun, {2.6, {1, 1}});
}

void drawHeartBalloon(Brush& brush) {
    brush.stroke(path({{0, 9}, {0, 0}, {20, -50}, {16, -102}}), line(magenta), 2.4);
    // The tip of the heart is at -128 + 27 = -101, just below the end of the string at -102, which
    // it therefore covers.
    brush.solid(heart(16, -128, 27), magenta, {lineWidth, {5, 5}});
    brush.fill(oval(4, -137, 3.6, 5.6), fade(snow, 0.8));
}

void drawMagnifier(Brush& brush) {
    brush.rod({{0, 16}, {0, -26}}, wood, 7);
    brush.fill(disc(0, -43, 16), fade(glass, 0.75));
    brush.stroke({{-8, -40}, {3, -53}}, fade(snow, 0.9), 3.6);
    // The rim comes after the glass and the handle, since it hides the edge of the one and the tip
    // of the other.
    brush.ring(disc(0, -43, 16), line(sun), 7.6);
    brush.ring(disc(0, -43, 16), sun, 3.6);
}

void drawButterflyNet(Brush& brush) {
    brush.rod({{0, 18}, {0, -44}}, wood, 5);
    brush.solid(smooth({corner(-18, -56), corner(18, -56), {20, -36}, {28, -18}, {14, -26}, {-8, -40}}),
                fade(snow, 0.85));
    // The hoop is laid over the open upper edge of the net.
    brush.solid(oval(0, -57, 19, 6), teal, {2.8, {1, 1}});
    brush.solid(heart(16, -36, 7), tangerine, {2.4, {1, 1}});
}

void drawRainbowFlag(Brush& brush) {
    brush.solid(smooth({corner(0, -66),
                        {14, -61},
                        {28, -67},
                        corner(44, -62),
                        corner(44, -30),
                        {28, -35},
                        {14, -29},
                        corner(0, -34)}),
                cherry, {lineWidth, {2, 2}}, [&] {
                    constexpr std::array<Colour, 6> stripes{cherry, tangerine, sun, leaf, blue, grape};
                    for (size_t i = 0; i < stripes.size(); ++i) {
                        // The stripes are 5.6 apart but 6.4 wide, so they overlap a little and the
                        // cherry ground doesn't show between them.
                        const double y = -63.5 + 5.6 * static_cast<double>(i);
                        brush.stroke(path({{-2, y}, {14, y + 4}, {28, y - 2}, {46, y + 3}}), stripes[i], 6.4);
                    }
                });
    // The pole comes last to cover the edge of the cloth at 0.
    brush.rod({{0, 16}, {0, -68}}, wood, 5);
}

void drawTrophy(Brush& brush) {
    // The handles are drawn before the cup, which covers their ends.
    for (const double s : bothSides)
        brush.stroke(path({{s * 11, -42}, {s * 23, -44}, {s * 20, -29}, {s * 8, -24}}), line(sun), 5);
    brush.solid(smooth({corner(-16, -50),
                        corner(16, -50),
                        {14, -30},
                        {4, -18},
                        corner(4, -4),
                        corner(-4, -4),
                        {-4, -18},
                        {-14, -30}}),
                sun);
    brush.solid(star(0, -37, 7), snow, {2.2, {1, 1}});
    brush.solid(box(-12, -6, 24, 11, 3), wood);
}

void drawCupcake(Brush& brush) {
    brush.solid(smooth({corner(-13, -16), corner(13, -16), corner(9, 8), corner(-9, 8)}), sky, {}, [&] {
        // The folds are further apart at the top than at the bottom, as the paper cup narrows. The
        // icing goes over its upper edge afterwards.
        for (const double x : {-7.0, 0.0, 7.0}) brush.stroke({{x * 1.4, -18}, {x, 10}}, deep(sky), 2);
    });
    brush.solid(cloud(0, -23, 16, 9, 7, 0.16), pink);
    brush.solid(cloud(0, -33, 10, 7, 6, 0.16), pink);
    brush.solid(disc(0, -42, 4), cherry, {2.4, {1, 1}});
}

void drawDuck(Brush& brush) {
    brush.solid(smooth({{-20, -12}, corner(-24, -24), {-8, -20}, {8, -20}, {18, -10}, {10, 6}, {-12, 6}}),
                sun);
    brush.solid(disc(9, -28, 11), sun);
    brush.solid(smooth({corner(17, -31), {27, -27}, corner(18, -23)}), tangerine, {2.6, {1, 1}});
    brush.fill(disc(11, -31, 2.6), ink);
}

void drawCandyCane(Brush& brush) {
    const Shape cane = path({{0, 16}, {0, -20}, {0, -40}, {8, -50}, {18, -46}, {19, -35}});
    brush.stroke(cane, line(cherry), 12);
    brush.stroke(cane, snow, 7);
    // Six slanted stripes, from 12 down to -43 in steps of 11, for the straight part. The two
    // strokes after the loop are placed by hand, because the hook bends away from this line.
    for (double y = 12; y > -44; y -= 11) brush.stroke({{-3.6, y}, {3.6, y - 5}}, cherry, 4);
    brush.stroke({{5, -47}, {9, -53}}, cherry, 4);
    brush.stroke({{15, -42}, {22, -45}}, cherry, 4);
}

void drawUkulele(Brush& brush) {
    brush.rod({{0, 4}, {0, -52}}, wood, 7);
    brush.solid(smooth({{0, -24}, {12, -18}, {9, -6}, {17, 8}, {0, 22}, {-17, 8}, {-9, -6}, {-12, -18}}),
                tangerine, {lineWidth, {3, 3}});
    brush.fill(disc(0, -3, 5), ink);
    brush.stroke({{-6, 12}, {6, 12}}, ink, 2.6);
    // The strings must follow the body and the hole that they cross. They run from the bridge up
    // to -54, where the head covers their ends.
    for (const double x : {-1.6, 1.6}) brush.stroke({{x, -54}, {x, 11}}, snow, 1);
    brush.solid(box(-6, -62, 12, 12, 3), wood);
}

void drawMaraca(Brush& brush) {
    brush.rod({{0, 16}, {0, -22}}, wood, 6);
    brush.solid(oval(0, -38, 14, 17), leaf, {lineWidth, {3, 3}}, [&] {
        brush.fill(box(-20, -43, 40, 5), sun);
        brush.fill(box(-20, -36, 40, 5), cherry);
    });
}

void drawTambourine(Brush& brush) {
    brush.solid(disc(0, -20, 22), cherry);
    brush.solid(disc(0, -20, 16), cream, {2.6, {2, 2}});
    for (int i = 0; i < 6; ++i) {
        // 1.0472 is a sixth of a full turn in radians. The jingles sit at 19 from the middle,
        // halfway between the skin at 16 and the rim at 22.
        const double turn = i * 1.0472;
        brush.solid(disc(19 * std::cos(turn), -20 + 19 * std::sin(turn), 4), sun, {2.2, {1, 1}});
    }
}

void drawCamera(Brush& brush) {
    brush.solid(box(-8, -30, 14, 10, 3), ink);
    // The body overlaps the lower part of the viewfinder, which therefore has to come first.
    brush.solid(box(-21, -24, 42, 29, 6), grape);
    brush.solid(disc(0, -9, 10.4), snow, {2.8, {1, 1}});
    brush.solid(disc(0, -9, 6.2), sky, {2.4, {1.6, 1.6}});
    brush.fill(disc(14, -18, 2.6), sun);
}

void drawPopcorn(Brush& brush) {
    // The popcorn is drawn before the tub, so that it seems to sit inside.
    brush.solid(cloud(0, -27, 18, 10, 8, 0.2), cream);
    brush.solid(smooth({corner(-17, -24), corner(17, -24), corner(12, 14), corner(-12, 14)}), snow, {}, [&] {
        for (const double x : {-13.0, 0.0, 13.0}) brush.fill(box(x - 3.4, -30, 6.8, 50), cherry);
    });
}

void drawTeddy(Brush& brush) {
    // Ears, arms and legs come first, so that the trunk and the head cover the places where they
    // join.
    for (const double s : bothSides) {
        brush.solid(disc(s * 10, -42, 5.6), wood, {2.6, {1, 1}});
        brush.solid(oval(s * 13, -10, 5.4, 8), wood, {2.6, {1, 1}});
        brush.solid(disc(s * 8, 10, 6.4), wood, {2.6, {1, 1}});
    }
    brush.solid(oval(0, -4, 13, 15), wood);
    brush.fill(oval(0, -2, 7, 9), sand);
    brush.solid(disc(0, -30, 14), wood);
    brush.fill(oval(0, -25, 6.4, 4.8), sand);
    brush.fill(disc(0, -27, 2), ink);
    for (const double s : bothSides) brush.fill(disc(s * 5, -33, 1.9), ink);
}

void drawFan(Brush& brush) {
    constexpr std::array<Colour, 5> leaves{magenta, tangerine, sun, teal, grape};
    for (size_t i = 0; i < leaves.size(); ++i) {
        // Five leaves from -56 to 56 degrees, 28 apart, turn round a point just below the grip.
        // Each lies over the one before, and the disc at the end covers the pivot.
        brush.at(0, 6, 1, -56 + 28.0 * static_cast<double>(i), [&] {
            brush.solid(smooth({corner(0, 0), {-10, -34}, {0, -48}, {10, -34}}), leaves[i], {2.8, {2, 2}});
        });
    }
    brush.solid(disc(0, 5, 4.4), snow, {2.4, {1, 1}});
}

void drawRocket(Brush& brush) {
    // The flame and then the fins go below the hull, which hides their inner ends.
    brush.solid(smooth({corner(-6, 4), {0, 22}, corner(6, 4)}), tangerine, {2.6, {1, 1}});
    for (const double s : bothSides)
        brush.solid(smooth({corner(s * 8, -14), corner(s * 20, 8), corner(s * 7, 4)}), cherry, {2.8, {2, 2}});
    brush.solid(
        smooth({corner(0, -56), {12, -34}, {11, -8}, corner(7, 6), corner(-7, 6), {-11, -8}, {-12, -34}}),
        snow);
    brush.solid(disc(0, -25, 5.4), sky, {2.6, {1, 1}});
}

void drawSnail(Brush& brush) {
    // The feelers start inside the outline of the neck, so they have to be drawn before the body.
    for (const double x : {17.0, 25.0}) {
        brush.stroke({{19, -12}, {x, -29}}, line(lime), 3.4);
        brush.solid(disc(x, -31, 4), snow, {2.2, {1, 1}});
        brush.fill(disc(x + 0.6, -31, 1.7), ink);
    }
    brush.solid(smooth({corner(-25, 8), {-10, 0}, {10, 0}, {13, -15}, {22, -18}, {27, -8}, {21, 8}}), lime);
    brush.solid(disc(-3, -14, 17), magenta);
    brush.stroke(path({{-3, -14}, {3, -16}, {2, -22}, {-7, -23}, {-12, -14}, {-7, -5}, {3, -5}, {9, -12}}),
                 snow, 3.4);
}

// Things lean out, clear of the arm.
struct Held {
    void (*draw)(Brush&);
    // The angle turns the thing round its grip. The way out is added to the place of the fist and
    // isn't turned, which helps wide things that stay upright, such as the duck with 0 and 20.
    double degrees, out = 0;
};
// Kind 1 is the balloon at index 0, and so on. An entry inserted in the middle shifts all kinds
// after it, and one that is missing at the end has no function to call.
constexpr Held heldThings[heldCount] = {
    {drawBalloon, 0},      {drawIceCream, 36, 6}, {drawPennant, 28},     {drawPaintBrush, 28},
    {drawPinwheel, 28},    {drawBouquet, 32, 4},  {drawLantern, 20},     {drawWand, 32},
    {drawTrumpet, 40},     {drawParasol, 12},     {drawTownKey, 32},     {drawLollipop, 30},
    {drawMicrophone, 34},  {drawHeartBalloon, 0}, {drawMagnifier, 32},   {drawButterflyNet, 22},
    {drawRainbowFlag, 18}, {drawTrophy, 20, 6},   {drawCupcake, 16, 11}, {drawDuck, 0, 20},
    {drawCandyCane, 24},   {drawUkulele, 30, 4},  {drawMaraca, 32},      {drawTambourine, 0, 17},
    {drawCamera, 0, 18},   {drawPopcorn, 8, 13},  {drawTeddy, 8, 15},    {drawFan, 20, 4},
    {drawRocket, 24, 6},   {drawSnail, 0, 20}};

struct Lenses {
    // Makes the outline round the middle of one lens; drawGlasses() calls it with -16.8 and 16.8.
    Shape (*shape)(double x);
    Colour rim, glass;
    bool isShiny;
};
// In the order of the kinds, starting from kind 1. The first pair alone has no shine.
const Lenses lenses[glassesCount] = {
    {[](double x) { return disc(x, 6, 12.6); }, grape, fade(glass, 0.35), false},
    {[](double x) { return heart(x, 6, 14); }, cherry, fade(magenta, 0.82), true},
    {[](double x) { return star(x, 5, 17, 0.58); }, sun, fade(grape, 0.82), true},
    {[](double x) { return box(x - 13.5, -5, 27, 21, 6); }, ink, fade(blue, 0.82), true},
    {[](double x) { return cloud(x, 6, 14.5, 14.5, 6, 0.14); }, pink, fade(sun, 0.7), true},
    {[](double x) { return star(x, 6, 17, 0.74, 4); }, teal, fade(ink, 0.85), true},
    {[](double x) { return cloud(x, 6, 13, 13, 3, 0.12, 0.5); }, leaf, fade(lime, 0.7), true},
    {[](double x) { return oval(x, 6, 14.6, 9); }, ink, fade(cherry, 0.75), true},
    {[](double x) { return star(x, 6, 14.5, 0.9, 6); }, tangerine, fade(sky, 0.6), true}};

}  // namespace

void drawScarf(Brush& brush, int kind, const Build& build) {
    if (kind == woollenScarf) drawWoollenScarf(brush);
    if (kind == ruff) brush.solid(cloud(0, -113, 36, 10, 15, 0.14), snow);
    if (kind == mayorsSash) drawSash(brush, build);
    // The mayor's sash comes with a bow tie, which has to be drawn after the sash to lie on it.
    if (kind == bowTie || kind == mayorsSash) drawBowTie(brush);
    // The first kind after mayorsSash is index 0 of the necklaces, hence the - 1.
    if (kind > mayorsSash) necklaces[kind - mayorsSash - 1](brush);
}

void drawScarfFromBehind(Brush& brush, int kind, const Build& build) {
    // From behind, the sash runs across the other way, and the bow tie isn't seen. Necklaces and
    // ties are left out as well, while scarf and ruff go all round the neck.
    if (kind == mayorsSash) brush.flipped([&] { drawSash(brush, build); });
    if (kind == woollenScarf || kind == ruff) drawScarf(brush, kind, build);
}

void drawHeld(Brush& brush, int kind, const Arm& arm) {
    if (kind == 0) return;
    const Held& thing = heldThings[kind - 1];
    // The grip lies a little beyond the end of the arm, so it moves with the arm.
    const Spot fist = arm.at(Arm::length + 5, 0.5);
    // On whole pixels the pictures for all builds are alike, and the figure's page holds one.
    const auto onPixel = [](double place) { return std::round(place / figurePixel) * figurePixel; };
    // The place is rounded after the way out has been added, so the sum is on the pixel grid. With
    // a pixel of 0.5, for instance, 10.3 would become 10.5.
    brush.at(onPixel(fist.x + thing.out), onPixel(fist.y), 1, thing.degrees, [&] { thing.draw(brush); });
}

void drawGlasses(Brush& brush, int kind) {
    if (kind == 0) return;
    const Lenses& pair = lenses[kind - 1];
    const Colour edge = line(pair.rim);
    // Side pieces and bridge come before the lenses, whose rims then cover their ends.
    for (const double s : bothSides) brush.stroke({{s * 41, 3}, {s * 30, 4}}, edge, 4);
    brush.stroke(path({{-5, 4}, {0, 2}, {5, 4}}), edge, 4);
    for (const double s : bothSides) {
        const double x = s * 16.8;
        const Shape lens = pair.shape(x);
        // Glass, shine and rim go on in this order, so that the shine lies on the glass but not
        // across the rim.
        brush.fill(lens, pair.glass);
        if (pair.isShiny)
            brush.inside(lens, [&] { brush.stroke({{x - 9, 12}, {x + 3, -8}}, fade(snow, 0.6), 3.4); });
        // The wider ring leaves 1.6 of dark edge on either side of the coloured one.
        brush.ring(lens, edge, 6);
        brush.ring(lens, pair.rim, 2.8);
    }
}

}  // namespace atelier::people
