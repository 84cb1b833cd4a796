/*
 * Draws hats on a head, chosen by a number that indexes a table of drawing functions, with 0 for
 * none. Each table entry also tells whether the crown of the hair stays visible, which showsCrown
 * passes on so that the right layer of hair can be drawn. Many hats begin with the same dome or
 * hood and add their own parts, and what is painted before it appears tucked behind, what comes
 * after lies on top. The top hat and the bobble hat take colours and can be drawn directly; small
 * wrappers fix their colours for the table.
 */
#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

namespace {

// What caps, helmets and woollen hats have in common.
Shape dome() {
    // The lower edge rises from y -9 at the sides to -15 in the middle, so it arches over the
    // brow. Trims and peaks in this file are placed to fit it, so a change here moves a whole
    // family of hats.
    return smooth(
        {corner(-47, -9), {-47, -30}, {-28, -56}, {0, -62}, {28, -56}, {47, -30}, corner(47, -9), {0, -15}});
}

// What ears, horns, feelers and leaves are fixed to.
void drawHood(Brush& brush, Colour cloth) { brush.solid(dome(), cloth, {lineWidth, {5, 5}}); }

void drawFlower(Brush& brush) {
    // Petals sit a fifth of a turn apart on a circle of radius 9 around (30, -33). The -0.3 tilts
    // the flower, putting the first petal at about (38.6, -35.7).
    for (int i = 0; i < 5; i++)
        brush.solid(disc(30 + 9 * std::cos(i * 1.2566 - 0.3), -33 + 9 * std::sin(i * 1.2566 - 0.3), 7.4),
                    pink, {2.8, {2, 2}});
    brush.solid(disc(30, -33, 5.6), sun, {2.6, {1.4, 1.4}});
}

// The table stores functions that take only a brush, so the colours are fixed here.
void drawMayorsHat(Brush& brush) { drawTopHat(brush, grape, sun); }

void drawMintHat(Brush& brush) { drawBobbleHat(brush, teal, mint); }

void drawCap(Brush& brush) {
    brush.solid(dome(), blue, {lineWidth, {5, 5}}, [&] {
        // The front panel starts at y -74, above the top of the dome at -62, so that it fills the
        // dome right up to its edge.
        brush.fill(smooth({corner(-17, -70), {0, -74}, corner(17, -70), {22, -10}, {0, -6}, {-22, -10}}),
                   snow);
    });
    brush.solid(disc(0, -61, 4), sun, {2.6, {1, 1}});
    // The peak comes after the dome and hides the middle of its lower edge.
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
    // Places a ball on each point of the crown, 1 above its corner: -72 for the middle one and -65
    // for the outer two. Comparing with 0 is exact because x comes straight from the list.
    for (double x : {-32.0, 0.0, 32.0}) brush.solid(disc(x, x == 0 ? -72 : -65, 4.4), cherry, {2.6, {1, 1}});
    brush.solid(oval(0, -42, 4.4, 5), teal, {2.4, {1, 1}});
}

void drawHelmet(Brush& brush) {
    brush.solid(dome(), tangerine, {lineWidth, {5, 5}});
    // The ridge ends at y -18, behind the brim that is painted next.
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
                    // Slanted stripes that climb 26 from left to right: for y -46 one goes from
                    // (-50, -34) to (50, -60). They are longer than the cone is wide, so they
                    // reach both of its sides.
                    for (double y : {-94.0, -70.0, -46.0, -22.0})
                        brush.stroke({{-50, y + 12}, {50, y - 14}}, sun, 8);
                });
    brush.solid(cloud(0, -100, 12, 12, 9, 0.14), snow);
    // The fluffy trim follows the lower edge at about y -14 and covers it, as the bobble above
    // covers the blunt tip at -98.
    brush.solid(cloud(0, -15, 52, 9.5, 17, 0.1), snow);
}

void drawBow(Brush& brush) {
    for (double s : {-1.0, 1.0}) {
        // Both loops start from the same corner at (0, -46); the knot is painted last, over y -56
        // to -40, and hides where they meet.
        brush.solid(smooth({corner(0, -46), {s * 16, -66}, {s * 31, -62}, {s * 31, -36}, {s * 16, -34}}),
                    cherry);
        brush.stroke({{s * 7, -48}, {s * 17, -51}}, line(cherry), 2.4);
    }
    brush.solid(box(-7, -56, 14, 16, 6), cherry, {lineWidth, {2, 2}});
}

void drawSunHat(Brush& brush) {
    brush.solid(smooth({corner(-42, -14), {-40, -46}, {-20, -64}, {20, -64}, {40, -46}, corner(42, -14)}),
                sand, {}, [&] { brush.fill(box(-50, -40, 100, 14, 0), coral); });
    // The front of the brim, reaching 70 to each side. Its rear part is painted separately by
    // drawHatBack, so the two have to keep the same width and height.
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
    // The same path is stroked twice, first wide and dark, then narrow and red, which leaves an
    // outline of 2.8 on either side. Both lists of spots must stay equal.
    brush.stroke(path({{-47, 2}, {-42, -34}, {0, -56}, {42, -34}, {47, 2}}), line(cherry), 10);
    brush.stroke(path({{-47, 2}, {-42, -34}, {0, -56}, {42, -34}, {47, 2}}), cherry, 4.4);
    // The cups go from 40 to 56 on each side and cover the ends of the band at 47.
    for (double s : {-1.0, 1.0}) brush.solid(box(s * 48 - 8, -9, 16, 30, 8), cherry);
}

void drawBandHat(Brush& brush) {
    // The plume ends at y -78, a little below the top edge of the hat, which is painted over its
    // foot.
    brush.solid(smooth({{-5, -78}, {-14, -92}, {-9, -110}, {5, -115}, {15, -100}, {9, -80}}), snow);
    brush.solid(smooth({corner(-40, -16),
                        {-39, -48},
                        corner(-43, -80),
                        {0, -86},
                        corner(43, -80),
                        {39, -48},
                        corner(40, -16)}),
                cherry, {}, [&] { brush.fill(box(-60, -86, 120, 11, 0), sun); });
    // Badge and peak come after the hat because they lie on its front.
    brush.solid(star(0, -52, 13, 0.52), sun, {2.8, {2, 2}});
    brush.solid(smooth({corner(-43, -19), {0, -26}, corner(43, -19), {38, -5}, {0, -8}, {-38, -5}}), ink);
}

void drawBeret(Brush& brush) {
    // The stalk starts at y -62, inside the beret, so that painting the beret next hides its lower
    // end.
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

void drawCooksHat(Brush& brush) {
    brush.solid(cloud(0, -70, 46, 27, 7, 0.13, 0.3), snow, {lineWidth, {5, 5}});
    brush.solid(
        smooth({corner(-41, -48), {0, -54}, corner(41, -48), corner(43, -13), {0, -20}, corner(-43, -13)}),
        snow, {}, [&] {
            // Pleats stay between y -46 and -20, within the upright band, which itself covers the
            // underside of the puffy top.
            for (double x : {-24.0, -8.0, 8.0, 24.0}) brush.stroke({{x, -46}, {x, -20}}, deep(snow), 2);
        });
}

void drawWreath(Brush& brush) {
    drawHood(brush, mint);
    brush.stroke(path({{-45, -18}, {-24, -36}, {0, -41}, {24, -36}, {45, -18}}), line(leaf), 7);
    constexpr std::array<Colour, 5> blossoms{pink, sun, snow, coral, lilac};
    for (size_t i = 0; i < blossoms.size(); ++i) {
        // A parabola that follows the twig: the middle blossom is at y -41, the next two at -35.8
        // and the outer ones at -20.2. If the twig is bent differently, the factor 0.013 has to
        // follow.
        const double x = -40 + 20 * static_cast<double>(i), y = -41 + x * x * 0.013;
        // Passing x as the last argument gives each blossom a different turn, so that they do not
        // look stamped.
        brush.solid(cloud(x, y, 10, 10, 5, 0.2, x), blossoms[i], {2.8, {2, 2}});
        // Blossom 1 is itself yellow, so its middle has to be orange to stand out.
        brush.solid(disc(x, y, 3.6), i == 1 ? tangerine : sun, {2, {1, 1}});
    }
}

void drawCatEars(Brush& brush) {
    drawHood(brush, ink);
    for (const double s : bothSides) {
        // Unlike the bunny's, these ears come after the hood and stand in front of it; the pink
        // inner triangle lies within the black one.
        brush.solid(smooth({corner(s * 14, -50), corner(s * 36, -82), corner(s * 42, -32)}), ink);
        brush.fill(smooth({corner(s * 22, -51), corner(s * 34, -70), corner(s * 37, -42)}), pink);
    }
}

void drawPropellerCap(Brush& brush) {
    brush.solid(dome(), sun, {lineWidth, {5, 5}}, [&] {
        // Red and blue fill the two sides and leave a yellow wedge between them that widens from
        // the top, (0, -66), to 52 across at y -8.
        brush.fill(smooth({corner(0, -66), {-24, -40}, corner(-26, -8), corner(-60, -8), corner(-60, -66)}),
                   cherry);
        brush.fill(smooth({corner(0, -66), {24, -40}, corner(26, -8), corner(60, -8), corner(60, -66)}),
                   blue);
    });
    brush.stroke({{0, -62}, {0, -78}}, line(road), 5);
    // Both blades begin at the corner (0, -78), on the end of the stem; the white hub is painted
    // last to cover that joint.
    for (const double s : bothSides)
        brush.solid(smooth({corner(0, -78), {s * 17, -90}, {s * 34, -82}, {s * 18, -74}}),
                    s > 0 ? teal : magenta, {2.8, {2, 2}});
    brush.solid(disc(0, -79, 4.4), snow, {2.6, {1, 1}});
}

void drawPiratesHat(Brush& brush) {
    brush.solid(smooth({corner(-66, -18),
                        {-52, -44},
                        {-30, -68},
                        {0, -80},
                        {30, -68},
                        {52, -44},
                        corner(66, -18),
                        {34, -13},
                        {0, -19},
                        {-34, -13}}),
                ink, {lineWidth, {5, 5}});
    // The trim keeps just above the lower edge, which has its middle at y -19 where the trim is at
    // -25.
    brush.stroke(path({{-60, -21}, {-34, -19}, {0, -25}, {34, -19}, {60, -21}}), sun, 4.4);
    brush.solid(heart(0, -48, 12), magenta, {2.8, {2, 2}});
}

void drawWizardsHat(Brush& brush) {
    brush.solid(smooth({corner(-40, -16),
                        {-26, -58},
                        {-10, -92},
                        corner(22, -102),
                        {16, -84},
                        {30, -52},
                        corner(40, -16),
                        {0, -12}}),
                blue, {lineWidth, {5, 5}}, [&] {
                    // The stars belong to the cone's own detail and come before the brim, which
                    // may therefore overlap its foot.
                    brush.fill(star(-8, -44, 10), sun);
                    brush.fill(star(12, -66, 6), sun);
                    brush.fill(star(1, -92, 5), sun);
                    brush.fill(star(26, -30, 6), sun);
                });
    brush.solid(smooth({corner(-66, -20),
                        {-40, -20},
                        {0, -18},
                        {40, -20},
                        corner(66, -20),
                        {44, -7},
                        {0, -6},
                        {-44, -7}}),
                blue);
}

void drawUnicornHorn(Brush& brush) {
    drawHood(brush, lilac);
    brush.solid(smooth({corner(-11, -50), corner(4, -101), corner(13, -50), {0, -46}}), sun, {}, [&] {
        // Three slanted grooves, drawn from x -14 to 18 and so wider than the horn, which is at
        // most 24 across.
        for (double y : {-58.0, -72.0, -86.0}) brush.stroke({{-14, y + 6}, {18, y - 6}}, deep(sun), 3);
    });
    // Pink tufts on both sides of the horn's foot, added last so that they overlap its base.
    for (const double s : bothSides) brush.solid(cloud(s * 20, -48, 10, 9, 5, 0.18), pink, {2.8, {2, 2}});
}

void drawLaurel(Brush& brush) {
    drawHood(brush, snow);
    for (const double s : bothSides) {
        brush.stroke(path({{s * 46, -6}, {s * 41, -32}, {s * 22, -52}, {s * 5, -57}}), line(sun), 5);
        // Listed for the right side from the temple up to the middle, and mirrored by multiplying
        // x with s. The leaf's shape and its turn use s as well; leaving it out of one of them
        // would break the symmetry.
        constexpr std::array<Spot, 5> stems{{{45, -12}, {42, -27}, {34, -40}, {23, -50}, {11, -55}}};
        for (const Spot stem : stems) {
            // The turn grows with the distance from the temple: 0 for the stem at 45 and -54.4 for
            // the one at 11 on the right, so the leaves bend along the branch.
            brush.at(s * stem.x, stem.y, 1, s * (stem.x - 45) * 1.6, [&] {
                brush.solid(smooth({corner(0, 3), {s * 9, -5}, corner(s * 8, -19), {s * -3, -9}}), sun,
                            {2.6, {1.6, 1.6}});
            });
        }
    }
}

void drawCowboyHat(Brush& brush) {
    // The dent in the crown comes from the middle spot at y -62, which lies lower than its
    // neighbours at -70.
    brush.solid(
        smooth({corner(-38, -16), {-36, -48}, {-24, -70}, {0, -62}, {24, -70}, {36, -48}, corner(38, -16)}),
        wood, {lineWidth, {5, 5}}, [&] { brush.fill(box(-50, -36, 100, 11, 0), sun); });
    // The brim's ends rise to y -36 while its middle stays at -18, which gives the rolled-up
    // sides.
    brush.solid(smooth({{-74, -36},
                        {-56, -26},
                        {-30, -20},
                        {0, -18},
                        {30, -20},
                        {56, -26},
                        {74, -36},
                        {62, -14},
                        {30, -6},
                        {0, -5},
                        {-30, -6},
                        {-62, -14}}),
                wood);
}

void drawBunnyEars(Brush& brush) {
    // Ears first, hood last: the hood covers their lower ends, so they seem to grow from behind
    // it. Multiplying the tilt by s makes them lean apart.
    for (const double s : bothSides) {
        brush.at(s * 20, -50, 1, s * 12, [&] {
            brush.solid(oval(0, -25, 10, 28), snow, {lineWidth, {4, 4}});
            brush.fill(oval(0, -24, 4.6, 19), pink);
        });
    }
    drawHood(brush, snow);
}

void drawFeelers(Brush& brush) {
    drawHood(brush, grape);
    for (const double s : bothSides) {
        brush.stroke(path({{s * 16, -51}, {s * 18, -68}, {s * 30, -78}}), line(grape), 4);
        // The heart's middle lies slightly beyond the end of the feeler at (30, -78), so the heart
        // covers that end.
        brush.solid(heart(s * 33, -86, 12), magenta, {2.8, {2, 2}});
    }
}

void drawCakeHat(Brush& brush) {
    for (const double x : {-18.0, 0.0, 18.0}) {
        // Candles reach down to y -62 and the cake starts at -66, so the cake painted afterwards
        // hides their last 4 units and they look stuck in.
        brush.solid(box(x - 3.4, -84, 6.8, 22, 2), x == 0 ? mint : sky, {2.6, {1, 1}});
        brush.solid(smooth({corner(x, -98), {x + 5, -89}, {x, -84}, {x - 5, -89}}), sun, {2.4, {1, 1}});
    }
    brush.solid(box(-43, -66, 86, 52, 9), pink, {lineWidth, {5, 5}}, [&] {
        brush.fill(box(-60, -34, 120, 8, 0), cream);
        // The icing's bumpy lower edge is what shows on the cake; its upper part lies above the
        // cake's top.
        brush.fill(cloud(0, -68, 50, 14, 9, 0.2), snow);
    });
    brush.solid(oval(0, -12, 56, 7), snow);
}

// Woollen hats that look back.
void drawFaceHat(Brush& brush, Colour wool, double earX, double earY, const Brush::Drawing& ear) {
    // The ear is drawn around its own origin and moved to both sides without being mirrored, so it
    // should be symmetrical. Because the dome follows, the ears stick out from behind it; the
    // callers add the face afterwards.
    for (const double s : bothSides) brush.at(s * earX, earY, 1, 0, ear);
    brush.solid(dome(), wool, {lineWidth, {5, 5}});
}

void drawFrogHat(Brush& brush) {
    drawFaceHat(brush, leaf, 24, -62, [&] {
        // For the frog the ears are its bulging eyes: rim, white and pupil, each smaller than the
        // one before.
        brush.solid(disc(0, 0, 15), leaf);
        brush.fill(disc(0, -1, 9.4), snow);
        brush.fill(disc(0, 0, 5.4), ink);
    });
    brush.stroke(path({{-16, -32}, {0, -26}, {16, -32}}), line(leaf), 3.6);
    for (const double s : bothSides) brush.fill(oval(s * 28, -33, 5.4, 3.6), pink);
}

void drawBearHat(Brush& brush) {
    drawFaceHat(brush, wood, 35, -53, [&] {
        brush.solid(disc(0, 0, 14), wood);
        brush.fill(disc(0, 1, 7.4), peach);
    });
    for (const double s : bothSides) brush.fill(disc(s * 16, -43, 3.8), ink);
    // The muzzle has to come before the nose, which sits on its upper half.
    brush.solid(oval(0, -33, 13, 9), sand, {2.6, {2, 2}});
    brush.fill(oval(0, -36, 4.6, 3.2), ink);
}

// One row of the table below. The flag is false by default because most hats cover the crown, so a
// row names it only when the hair has to stay.
struct Hat {
    void (*draw)(Brush&);
    bool showsCrown = false;  // of the hair; the others replace it
};
// The place in the list is the hat's number minus 1: the flower is 1 and the bear 26. Moving a row
// changes the hats of existing characters. hatCount must equal the number of rows, since a missing
// one would leave an empty function pointer for drawHat to call.
constexpr std::array<Hat, hatCount> hats{
    {{drawFlower, true}, {drawMayorsHat},  {drawMintHat},    {drawCap},         {drawCrown, true},
     {drawHelmet},       {drawPartyCone},  {drawBow, true},  {drawSunHat},      {drawHeadphones, true},
     {drawBandHat},      {drawBeret},      {drawCooksHat},   {drawWreath},      {drawCatEars},
     {drawPropellerCap}, {drawPiratesHat}, {drawWizardsHat}, {drawUnicornHorn}, {drawLaurel},
     {drawCowboyHat},    {drawBunnyEars},  {drawFeelers},    {drawCakeHat},     {drawFrogHat},
     {drawBearHat}}};

}  // namespace

void drawTopHat(Brush& brush, Colour felt, Colour band) {
    // The band fills y -44 to -28 inside the crown, and the brim painted next covers the crown's
    // lower edge below it.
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
    // The bobble reaches below the top of the dome at y -62, so the dome painted next makes it sit
    // behind.
    brush.solid(cloud(0, -68, 15, 14, 9, 0.14), snow);
    brush.solid(dome(), wool, {lineWidth, {5, 5}}, [&] {
        // Ten ribs that spread from the top: the first goes from x -24 down to -60, the last from
        // 19.2 to 48. The rim drawn afterwards covers the lower edge.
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

// A bare head counts as showing the crown. The number is not checked against the table, so it must
// lie between 0 and hatCount.
bool showsCrown(int hat) { return hat == 0 || hats[static_cast<size_t>(hat - 1)].showsCrown; }

void drawHat(Brush& brush, int kind) {
    if (kind > 0) hats[static_cast<size_t>(kind - 1)].draw(brush);
}

void drawHatBack(Brush& brush, int kind) {
    // The sun hat is the one hat with a part behind the head. This oval in a darker shade has to
    // be drawn before the head, and drawHat adds the front afterwards.
    if (kind == sunHat) brush.solid(oval(0, -15, 69, 15), deep(sand));
}

}  // namespace atelier::people
