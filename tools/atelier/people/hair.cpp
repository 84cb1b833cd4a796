/*
 * Draws hairdos in layers: hair behind the body, the crown over the head, or just the fringe that
 * shows below a hat. drawHair looks the kind up in a table that pairs a fringe with a crown
 * function and, for some, a back function, and hands them a Hair holding brush and colour. Crown
 * outlines are closed by running over the head from left to right and returning along the fringe,
 * so both lists of spots must keep their direction. Within a crown, parts that should look tucked
 * under the cap are painted before it.
 */
#include "atelier/people/hair.h"

#include "atelier/people/wardrobe.h"

#include <array>
#include <cmath>

namespace atelier::people {

// These run right to left because they continue an outline that has just come down at the right
// temple. A list in the other direction would make the hair cross itself. Most spots are smoothed;
// corner marks the ones that stay sharp, such as the parting at (0, -32).
const Fringe sideFringe{{34, -7}, {24, -17}, {2, -20}, corner(-16, -24), {-27, -14}, {-34, -6}},
    straightFringe{{37, -3}, {31, -10}, {12, -13}, {-12, -13}, {-31, -10}, {-37, -3}},
    highFringe{{34, -10}, {24, -22}, {0, -28}, {-24, -22}, {-34, -10}},
    partedFringe{{33, -7}, {22, -20}, corner(0, -32), {-22, -20}, {-33, -7}},
    spikyFringe{{38, -12},        corner(27, -14),  corner(19, -24),  corner(8, -15), corner(-2, -25),
                corner(-13, -15), corner(-22, -24), corner(-29, -13), {-38, -12}},
    curlyFringe{{36, -6},  {29, -14},        corner(20, -12), {12, -19},       corner(3, -14),
                {-7, -20}, corner(-15, -13), {-24, -17},      corner(-30, -8), {-37, -4}},
    blockFringe{{35, -10}, corner(31, -20), {0, -23}, corner(-31, -20), {-35, -10}},
    roundFringe{{34, -8}, {27, -17}, {8, -26}, corner(-12, -28), {-27, -17}, {-34, -6}};

namespace {

using Spots = std::vector<Spot>;

// The upper half of a cloud, open for the face; its sides run on into the hair behind.
Shape openCloud(const Shape& whole, const Spots& fringe) {
    // Takes spots from the start of the cloud until the first one below y 2, so the cloud has to
    // begin on the left and go over the top. The callers turn it by pi for that; a cloud starting
    // lower down would give no hair at all.
    Shape shape;
    for (const Spot spot : whole) {
        if (spot.y > 2) break;
        shape.push_back(spot);
    }
    // Starts at the right temple, where the kept half of the cloud ends, and leads along the
    // fringe to the left one.
    Spots opening{corner(41, 16), {37.5, 4}};
    opening.insert(opening.end(), fringe.begin(), fringe.end());
    opening.insert(opening.end(), {{-37.5, 4}, corner(-41, 16)});
    const Shape edge = path(opening);
    shape.insert(shape.end(), edge.begin(), edge.end());
    return shape;
}
// False only for spots that are both low and far out: (50, 0) fails both tests, while the temple
// corner (41, 16) passes the second.
bool isOpenLine(Spot spot) { return spot.y < -3 || std::abs(spot.x) < 41.5; }

// Brush and colour for one call of drawHair. It holds the brush by reference, so it must not be
// kept longer than that brush.
struct Hair {
    Brush& brush;
    Colour colour;

    void paint(const Shape& shape, const Finish& finish = {}) const { brush.solid(shape, colour, finish); }
    void strand(const Spots& spots) const { brush.stroke(path(spots), deep(deep(colour)), 2.4); }
    // A short light stroke to the left of the middle; the two numbers shift it to suit the height
    // of the hairdo. With the defaults it runs from (-28, -24) to (-6, -36).
    void shine(double y = -33, double x = -14) const {
        brush.stroke(path({{x - 14, y + 9}, {x - 5, y + 1}, {x + 8, y - 3}}), bright(bright(colour)), 4);
    }
};

// --- behind the body

void drawBobBack(const Hair& hair) {
    // Lists one half only, from the top of the middle line round the right side to its foot.
    hair.paint(mirrored({{0, -40}, {40, -28}, {50, 8}, corner(52, 46), {30, 50}, {0, 46}}));
}

void drawCloudBack(const Hair& hair) { hair.paint(cloud(0, 2, 62, 46, 13, 0.13, 0.1)); }

void drawBraidsBack(const Hair& hair) {
    for (double s : {-1.0, 1.0}) {
        // Four overlapping beads that move outwards and get narrower on the way down: on the right
        // their middles go from (49, 16) to (53.8, 56.5), and the widths from 11.5 to 7.9.
        for (int i = 0; i < 4; i++) hair.paint(oval(s * (49 + i * 1.6), 16 + i * 13.5, 11.5 - i * 1.2, 9.6));
        // The band covers y 63 to 69, and the loose end below starts at exactly 69.
        hair.brush.solid(box(s * 54 - 6, 63, 12, 6, 3), pale(hair.colour), {2.6, {1, 1}});
        hair.paint(smooth({corner(s * 54 - 5, 69),
                           corner(s * 54 + 5, 69),
                           {s * 54 + 7, 78},
                           corner(s * 54 + 1, 84),
                           {s * 54 - 6, 78}}));
    }
}

void drawPonytailBack(const Hair& hair) {
    // Hangs on the right only. Its upper end lies near (31, -43), where drawPonytail puts the
    // band, so the two have to move together.
    hair.paint(smooth({{20, -50},
                       {46, -62},
                       {67, -44},
                       {69, -10},
                       {62, 16},
                       corner(71, 36),
                       {48, 26},
                       {46, -4},
                       {42, -28},
                       {26, -36}}));
    hair.strand({{44, -46}, {58, -30}, {58, 4}, {60, 20}});
}

void drawCurlsBack(const Hair& hair) { hair.paint(cloud(0, 10, 55, 40, 12, 0.14, 0.2)); }

void drawLongBack(const Hair& hair) {
    hair.paint(mirrored(
        {{0, -42}, {42, -28}, {52, 2}, {47, 26}, {57, 50}, {50, 72}, corner(56, 92), {32, 88}, {0, 80}}));
}

// --- the crown

void drawWave(const Hair& hair, const Spots& fringe) {
    hair.paint(
        hairCap(fringe, {{-45, -8}, {-40, -34}, {-22, -50}, {2, -58}, {30, -60}, {49, -46}, {47, -24}}));
    hair.strand({{-16, -24}, {-6, -38}, {14, -46}, {34, -44}});
    hair.shine(-40, -12);
}

void drawBob(const Hair& hair, const Spots& fringe) {
    hair.paint(skullCap(fringe, 2));
    hair.shine(-30);
    hair.strand({{10, -14}, {12, -20}});
    hair.strand({{-12, -14}, {-12, -22}});
}

void drawCloud(const Hair& hair, const Spots& fringe) {
    hair.paint(openCloud(cloud(0, -14, 64, 58, 15, 0.12, pi), fringe), {lineWidth, {5, 5}, isOpenLine});
}

void drawBuns(const Hair& hair, const Spots& fringe) {
    for (double s : {-1.0, 1.0}) {
        // Buns go before the cap, which then covers their lower edges.
        hair.paint(disc(s * 33, -47, 17.5), {lineWidth, {4, 4}});
        hair.strand({{s * 33 - 7, -50}, {s * 33, -55}, {s * 33 + 7, -49}, {s * 33 + 2, -43}});
    }
    hair.paint(skullCap(fringe, 1));
    hair.strand({{0, -28}, {0, -42}});
    hair.shine(-32, -16);
}

void drawParted(const Hair& hair, const Spots& fringe) {
    hair.paint(skullCap(fringe, 2));
    hair.strand({{0, -32}, {0, -44}});
    hair.shine(-30, -18);
}

void drawPonytail(const Hair& hair, const Spots& fringe) {
    hair.paint(skullCap(fringe, 2));
    hair.strand({{-12, -28}, {6, -38}, {26, -40}});
    // Drawn over the cap, since the band sits on top of the hair.
    hair.brush.solid(oval(31, -43, 8, 7), pale(hair.colour), {2.8, {2, 2}});
    hair.shine(-32, -18);
}

void drawSpikes(const Hair& hair, const Spots& fringe) {
    // Sharp tips alternate with smoothed dips, from the left side to the right.
    hair.paint(hairCap(fringe, {{-46, -10},
                                corner(-58, -28),
                                {-42, -32},
                                corner(-46, -54),
                                {-26, -48},
                                corner(-18, -70),
                                {-4, -54},
                                corner(14, -76),
                                {20, -53},
                                corner(42, -62),
                                {40, -38},
                                corner(59, -34),
                                {46, -12}}));
}

void drawFlatTop(const Hair& hair, const Spots& fringe) {
    hair.paint(hairCap(fringe, {{-44, -10},
                                {-45, -32},
                                {-48, -52},
                                {-39, -63},
                                {0, -65},
                                {39, -63},
                                {48, -52},
                                {45, -32},
                                {44, -10}}));
    hair.shine(-48, -20);
}

void drawCurls(const Hair& hair, const Spots& fringe) {
    hair.paint(openCloud(cloud(0, -12, 53, 46, 13, 0.14, pi), fringe), {lineWidth, {4, 4}, isOpenLine});
}

void drawKnot(const Hair& hair, const Spots& fringe) {
    // The knot reaches down to y -40 and its band to -42; the cap painted afterwards hides both
    // lower ends.
    hair.paint(smooth({{-12, -40}, {-20, -58}, {-8, -74}, {12, -74}, {21, -58}, {12, -40}}));
    hair.strand({{-8, -60}, {0, -66}, {10, -62}});
    hair.brush.solid(box(-13, -50, 26, 8, 4), pale(hair.colour), {2.8, {1, 2}});
    hair.paint(skullCap(fringe, 1));
    hair.shine(-32, -18);
}

void drawMushroom(const Hair& hair, const Spots& fringe) {
    hair.paint(hairCap(fringe, {{-53, -2}, {-50, -30}, {-24, -54}, {24, -54}, {50, -30}, {53, -2}}));
    hair.shine(-38, -18);
}

// One hairdo. The fringe is a reference to one of the lists above, so a row must not be given a
// temporary; an empty back means that nothing hangs behind the body.
struct Style {
    const Spots& fringe;
    void (*crown)(const Hair&, const Spots& fringe);
    void (*back)(const Hair&) = nullptr;
};
// The position decides the kind: the first row is kind 1, so inserting or moving a row changes the
// hair of existing characters. Two rows share the parted crown and differ only in the back.
const std::array<Style, hairCount> hairdos{{{sideFringe, drawWave},
                                            {straightFringe, drawBob, drawBobBack},
                                            {highFringe, drawCloud, drawCloudBack},
                                            {highFringe, drawBuns},
                                            {partedFringe, drawParted, drawBraidsBack},
                                            {roundFringe, drawPonytail, drawPonytailBack},
                                            {spikyFringe, drawSpikes},
                                            {blockFringe, drawFlatTop},
                                            {curlyFringe, drawCurls, drawCurlsBack},
                                            {partedFringe, drawParted, drawLongBack},
                                            {roundFringe, drawKnot},
                                            {straightFringe, drawMushroom}}};

constexpr double hatLine = -17;  // hats that hide the crown cover the head from here up

}  // namespace

// Hair from the left temple over the head to the right one, then back along the fringe.
Shape hairCap(const Spots& fringe, const Spots& over) {
    // The first and last spots are both at the inner edge of the temples, (-37.5, 4) and, after
    // the turn on the right, (37.5, 4), so the hair comes down beside the face before the fringe
    // begins.
    Spots spots{{-37.5, 4}, corner(-41, 16)};
    spots.insert(spots.end(), over.begin(), over.end());
    spots.insert(spots.end(), {corner(41, 16), {37.5, 4}});
    spots.insert(spots.end(), fringe.begin(), fringe.end());
    return smooth(spots);
}

Shape skullCap(const Spots& fringe, double grow) {
    // Even with grow 0 the hair stands 2.5 off the base outline: sides at x 44.5 and top at y
    // -43.5. With grow 2 they move to 46.5 and -45.5, while the temples stay where they are.
    const double g = 2.5 + grow;
    return hairCap(fringe, {{-42 - g, -8},
                            {-33 - g * 0.7, -33 - g * 0.5},
                            {0, -41 - g},
                            {33 + g * 0.7, -33 - g * 0.5},
                            {42 + g, -8}});
}

// The window goes from x -80 to 80 and from y -17 to 83.
void belowHat(Brush& brush, const Brush::Drawing& draw) { brush.inside(box(-80, hatLine, 160, 100), draw); }

void drawHair(Brush& brush, int kind, HairLayer layer, Colour colour) {
    if (kind == 0) return;
    // Kinds count from 1 because 0 means no hair. The table is read without a range check, so kind
    // must lie between 0 and hairCount.
    const Style& hairdo = hairdos[static_cast<size_t>(kind - 1)];
    const Hair hair{brush, colour};
    if (layer == HairLayer::crown) hairdo.crown(hair, hairdo.fringe);
    // Uses the closest cap whatever the crown looks like, so buns or spikes cannot stick out
    // around a hat, while the fringe stays the character's own.
    if (layer == HairLayer::fringe) belowHat(brush, [&] { hair.paint(skullCap(hairdo.fringe)); });
    if (layer == HairLayer::back && hairdo.back) hairdo.back(hair);
}

}  // namespace atelier::people
