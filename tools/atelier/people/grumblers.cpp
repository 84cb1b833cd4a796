/*
 * Builds three characters in one of two tempers and lines them up as actors with a pose, something
 * to hold and a colour. The temper is turned into colours and shapes when a character is made; its
 * costume keeps them in lambdas that draw later, which is why those capture by value. The number
 * each character gives as its build must match the builds entry its body drawing uses, or the
 * clothes would be cut for another figure. Signs and other props are drawn around their own origin
 * and placed by the pose.
 */
#include "atelier/people/cast.h"
#include "atelier/people/hair.h"
#include "atelier/people/wardrobe.h"

#include <cmath>

namespace atelier::people {

namespace {

// Only cheered picks the last colour; a further temper would fall in with sulking.
Colour choose(Temper temper, Colour sulking, Colour cheered) {
    return temper == Temper::cheered ? cheered : sulking;
}

// Coats, gowns and their buttons all hang alike.
void drawCoat(Brush& brush, const Build& build, double hem, Colour cloth) {
    brush.solid(torso(build, 3, hem, 12), cloth, {lineWidth, {5, 4}});
    // The front seam runs 2 past the hem so that it meets the lower edge of the coat.
    brush.stroke({{0, -108}, {0, hem + 2}}, line(cloth), 2.8);
}

// Heights are y values, so -88 sits above -48; the buttons stand 7.5 to the side of the seam at x
// 0.
void drawButtons(Brush& brush, const std::vector<double>& heights, Colour colour) {
    for (const double y : heights) brush.solid(disc(7.5, y, 3.8), colour, {2, {1, 1}});
}

// --- Mr. Hush in his gown and nightcap, which hangs until he is cheered up

struct Nightwear {
    // Everything about the nightclothes that depends on the temper, worked out once so that gown
    // and cap agree. The flag stands chooses the outline of the cap and the place of its bobble.
    Colour gown, cap, stripe, brim;
    bool stands;
};
Nightwear nightwearIn(Temper temper) {
    if (temper == Temper::cheered) return {sky, blue, snow, snow, true};
    return {greyPale, greyCoat, bright(greyPale), greyPale, false};
}

void drawGown(Brush& brush, const Nightwear& wear) {
    brush.solid(torso(builds[0], 3, -22, 12), wear.gown, {lineWidth, {5, 4}}, [&] {
        // Seven stripes, from x -40 to 38 at the hem. Scaling x by 0.6 at the top makes them fan
        // out with the gown: the outermost left one goes from -24 down to -40.
        for (double x = -40; x < 50; x += 13) brush.stroke({{x * 0.6, -122}, {x, -14}}, wear.stripe, 4);
    });
}

void drawNightcap(Brush& brush, const Nightwear& wear) {
    // These tufts at the sides come first, so the cap and its brim cover their inner parts.
    for (const double s : bothSides) brush.solid(cloud(s * 41, -4, 9, 12, 5, 0.14), greyDark, {2.8, {2, 2}});
    const Shape standing = smooth({corner(46, -14),
                                   {43, -46},
                                   {24, -76},
                                   {10, -104},
                                   corner(-8, -126),
                                   {-14, -98},
                                   {-30, -70},
                                   {-45, -42},
                                   corner(-46, -14),
                                   {0, -24}});
    // Shares the lower corners of the standing cap, so one brim fits both, but bends over to the
    // left and ends in a tip at (-74, 6).
    const Shape hanging = smooth({corner(46, -14),
                                  {40, -46},
                                  {6, -66},
                                  {-36, -64},
                                  {-66, -36},
                                  corner(-74, 6),
                                  {-57, -14},
                                  corner(-46, -14),
                                  {0, -24}});
    brush.solid(wear.stands ? standing : hanging, wear.cap, {lineWidth, {5, 5}}, [&] {
        const Colour stripe = wear.stands ? snow : bright(wear.cap);
        // The stripes lean and draw together towards the top: for x 30 one goes from 27 below to 2
        // above. The range is wide enough for the hanging cap, which reaches out to -74.
        for (double x = -80; x < 90; x += 22) brush.stroke({{x * 0.9, -8}, {x * 0.4 - 10, -120}}, stripe, 6);
    });
    brush.solid(smooth({corner(-48, -24),
                        {0, -33},
                        corner(48, -24),
                        {51, -13},
                        corner(48, -6),
                        {0, -15},
                        corner(-48, -6),
                        {-51, -13}}),
                wear.brim);
    // Must follow the tip corner of the chosen outline, (-8, -126) or (-74, 6), or the bobble
    // would float beside the cap.
    const Spot tip = wear.stands ? Spot{-9, -130} : Spot{-74, 12};
    brush.solid(cloud(tip.x, tip.y, 11, 11, 8, 0.14), snow);
}

// --- Madam Tut below her tower of hair, which flowers when she is cheered up

void drawFlower(Brush& brush, Spot middle, Colour petals) {
    // The step of 1.2566 is a fifth of a full turn in radians, so five petals close the ring.
    for (int i = 0; i < 5; ++i) {
        brush.fill(disc(middle.x + 6 * std::cos(i * 1.2566), middle.y + 6 * std::sin(i * 1.2566), 4.4),
                   petals);
    }
    // Painted after the petals to cover the place where they meet.
    brush.fill(disc(middle.x, middle.y, 3.6), sun);
}

void drawTower(Brush& brush, Colour hair) {
    brush.solid(smooth({corner(-44, -8),
                        {-47, -40},
                        {-37, -80},
                        {-18, -106},
                        {18, -106},
                        {37, -80},
                        {47, -40},
                        corner(44, -8),
                        {30, -22},
                        {0, -29},
                        {-30, -22}}),
                hair, {lineWidth, {6, 5}}, [&] {
                    // Three wavy strands across the tower. They run out to x 52 on both sides,
                    // past its widest points at 47, so that they leave no gap at the edge.
                    for (const double y : {-44.0, -62.0, -80.0}) {
                        brush.stroke(path({{-52, y + 6}, {-20, y - 3}, {20, y + 7}, {52, y - 2}}), deep(hair),
                                     3.4);
                    }
                });
}

void drawHalfMoonGlasses(Brush& brush, Colour rim) {
    for (const double s : bothSides) {
        // The side pieces go from the edge of the head at 41 in to 28, just under the outer corner
        // of the lens at 29, which is drawn over them.
        brush.stroke({{s * 41, 3}, {s * 28, 5}}, line(greyDark), 3.4);
        const Shape lens =
            smooth({corner(s * 17 - 12, 8), corner(s * 17 + 12, 8), {s * 17 + 8, 17}, {s * 17 - 8, 17}});
        brush.fill(lens, fade(glass, 0.4));
        brush.ring(lens, rim, 3);
    }
}

// Paints the tower first, then the flowers that sit on it, and leaves out the glasses when the
// head is seen from behind. Flowers to the right of the middle are white, the others pink.
void drawTutsHead(Brush& brush, Temper temper, bool isFromBehind) {
    drawTower(brush, choose(temper, greyPale, lilac));
    if (temper == Temper::cheered) {
        for (const Spot place : {Spot{-28, -52}, {16, -72}, {-12, -94}, {34, -42}})
            drawFlower(brush, place, place.x > 0 ? snow : pink);
    }
    if (!isFromBehind) drawHalfMoonGlasses(brush, choose(temper, greyDark, cherry));
}

// --- Little Nimbus in his sou'wester

void drawSouwester(Brush& brush, Colour cloth) {
    // The hair goes on first in the same black the character has as hair colour; the hat then
    // covers it down to its own lower edge, so only the spiky fringe shows.
    brush.solid(skullCap(spikyFringe, 1), black);
    brush.solid(smooth({corner(-50, -14),
                        {-42, -44},
                        {0, -58},
                        {42, -44},
                        corner(50, -14),
                        corner(57, 2),
                        {36, -14},
                        {0, -20},
                        {-36, -14},
                        corner(-57, 2)}),
                cloth, {lineWidth, {5, 5}});
}

// Rain cloud and candyfloss share this outline around the origin, so a change here alters both.
void drawPuffs(Brush& brush, Colour colour) {
    brush.joined({disc(-24, 4, 15), disc(-4, -8, 20), disc(20, -2, 16), disc(4, 8, 15)}, colour);
}

void drawRainCloud(Brush& brush) {
    drawPuffs(brush, greyDark);
    // Each spot is the upper end of a drop, and the lower end lies 3 to the left and 9 down: the
    // first one falls from (-24, 28) to (-27, 37).
    for (const Spot drop : {Spot{-24, 28}, {-6, 34}, {12, 28}, {26, 34}})
        brush.stroke({drop, drop + Spot{-3, 9}}, blue, 4);
}

void drawCandyfloss(Brush& brush) {
    // The cone narrows downwards from 10 wide to 3.2. It has to come before the puffs, which reach
    // down to y 23 and so hide its upper edge at 20.
    brush.solid(smooth({corner(-5, 20), corner(5, 20), corner(1.6, 74), corner(-1.6, 74)}), snow,
                {2.8, {2, 0}});
    drawPuffs(brush, pink);
    brush.stroke(path({{-14, -6}, {-4, -16}, {8, -10}, {2, 0}}), bright(bright(pink)), 4);
}

// --- their signs, held by the lower end of the pole

void drawNotes(Brush& brush) {
    for (const Spot head : {Spot{-7, -70}, {9, -73}}) brush.fill(oval(head.x, head.y, 6, 4.6), ink);
    brush.stroke({{-2, -71}, {-2, -92}, {14, -95}, {14, -74}}, ink, 3.6);
}

void drawSmile(Brush& brush) {
    brush.fill(disc(0, -80, 14), sun);
    for (const double s : bothSides) brush.fill(disc(s * 5, -83, 2.4), ink);
    brush.stroke(path({{-6, -77}, {-3, -73}, {3, -73}, {6, -77}}), ink, 2.6);
}

// Draws pole and board, then lets the picture paint on the board. The board goes from y -104 to
// -56 in the moved coordinates, so a picture has to be centred on (0, -80) to sit in its middle.
void drawSign(Brush& brush, const Thing& picture) {
    brush.solid(box(-3, -98, 6, 114, 3), wood, {2.6, {1.6, 0}});
    brush.at(0, -44, 1, 0, [&] {
        brush.solid(box(-25, -104, 50, 48, 8), snow, {3, {3, 3}});
        picture(brush);
    });
}

// Turns a picture into a sign that forbids it. The outer lambda copies what, because the result is
// kept and called after this function has returned; the inner one can use references, as drawSign
// calls it at once.
Thing signAgainst(const Thing& what) {
    return [what](Brush& brush) {
        drawSign(brush, [&](Brush&) {
            what(brush);
            brush.ring(disc(0, -80, 19), cherry, 4.6);
            // The bar ends about 18.4 from the middle, just inside the ring of radius 19, and
            // crosses over the picture because it is drawn after it.
            brush.stroke({{-13, -93}, {13, -67}}, cherry, 4.6);
        });
    };
}

void drawLovingSign(Brush& brush) {
    drawSign(brush, [](Brush& b) { b.solid(heart(0, -81, 15), cherry, {2.6, {2, 2}}); });
}

Pose sulking() { return Pose().left(-34, -64).right(38, -84).feels(grumpy); }
// The sign of side decides both the way the figure leans and which foot is lifted to y -16, so
// neighbours with opposite sides mirror each other.
Pose cheered(double side) {
    const Pose pose = Pose().left(-56, -148, Hand::open).right(38, -92).feels(laughing).leaning(0, 5 * side);
    return side < 0 ? pose.stepping({-20, -16}, {12, -5}) : pose.stepping({-12, -5}, {20, -16});
}

}  // namespace

Character hush(Temper temper) {
    const Nightwear wear = nightwearIn(temper);
    return {.name = "Mr. Hush",
            .build = 0,
            .skin = 0,
            .hair = greyDark,
            .cloth = wear.gown,
            .shoes = choose(temper, greyDark, pink),
            .iris = greyDark,
            .trouser = 0,
            .features = brows,
            .costume = {.body = [=](Brush& brush, const Pose&) { drawGown(brush, wear); },
                        .head = [=](Brush& brush, const Pose&) { drawNightcap(brush, wear); }}};
}

Character tut(Temper temper) {
    const Colour coat = choose(temper, greyCoat, magenta);
    // Coat and temper are copied into the lambda, which outlives this call. The body uses
    // builds[2] to agree with the build given below.
    const auto body = [=](Brush& brush, const Pose&) {
        drawCoat(brush, builds[2], -30, coat);
        drawButtons(brush, {-88, -68, -48}, choose(temper, greyPale, sun));
    };
    const auto collar = [=](Brush& brush, const Pose&) {
        brush.solid(cloud(0, -111, 34, 11, 11, 0.16), choose(temper, greyDark, snow));
    };
    return {.name = "Madam Tut",
            .build = 2,
            .skin = 1,
            .hair = choose(temper, greyPale, lilac),
            .cloth = coat,
            .shoes = choose(temper, greyDark, sun),
            .iris = greyDark,
            .trouser = 0,
            .features = brows,
            .costume = {.body = body, .neck = collar, .head = [=](Brush& brush, const Pose& pose) {
                            // The only costume part here that reads the pose: it needs to know
                            // whether the face is turned away.
                            drawTutsHead(brush, temper, pose.isFromBehind);
                        }}};
}

Character nimbus(Temper temper) {
    const Colour coat = choose(temper, greyCoat, sun);
    const auto body = [=](Brush& brush, const Pose&) {
        // Entry 1 has to stay the same as the build in the returned character; the hem is at y
        // -34, a little higher than the -30 of the other coat.
        drawCoat(brush, builds[1], -34, coat);
        drawButtons(brush, {-94, -74, -54}, choose(temper, greyPale, snow));
    };
    return {
        .name = "Little Nimbus",
        .build = 1,
        .skin = 3,
        .hair = black,
        .cloth = coat,
        .legs = choose(temper, greyDark, blue),
        .shoes = choose(temper, greyDark, cherry),
        .features = brows,
        .costume = {.body = body, .head = [=](Brush& brush, const Pose&) { drawSouwester(brush, coat); }}};
}

// Returns the same three in the same order for both tempers. The signs are raised at the spot
// given to the right hand, (38, -92) cheered and (38, -84) sulking, so a change to a pose must be
// made here too. Only signs take signSize; the candyfloss and the rain cloud do not.
std::vector<Actor> grumblers(Temper temper, double signSize) {
    if (temper == Temper::cheered) {
        return {{hush(temper), cheered(-1).raises(drawLovingSign, 38, -92, signSize, 14), sky},
                {tut(temper), cheered(1).raises(drawLovingSign, 38, -92, signSize, 17), mint},
                {nimbus(temper), cheered(-1).raises(drawCandyfloss, 52, -154), pink}};
    }
    Pose offended = sulking();
    // Overrides the eyes of the grumpy face for this one actor, while the others keep the face set
    // by sulking.
    offended.face.eyes = Eyes::open;
    return {{hush(temper), sulking().raises(signAgainst(drawNotes), 38, -84, signSize, 14), drab},
            {tut(temper), offended.raises(signAgainst(drawSmile), 38, -84, signSize, 17), drab},
            {nimbus(temper), sulking().holds(drawRainCloud, 0, -250), drab}};
}

}  // namespace atelier::people
