/*
 * Paints eight story pictures, one function each, on the brush it is given. A picture is built
 * from back to front: sky or wall, then ground, then people and things, so the order of calls
 * decides what covers what. Places are plain numbers, so things that touch, such as a lantern and
 * the hand below its hook, meet only because their coordinates agree. The functions share no state
 * and leave the unnamed namespace only through the list at the end.
 */
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// A bare leg of the bath tub.
void drawLegOfTub(Brush& brush, Spot hip, Spot knee, Spot heel) {
    const Colour skin = skins[1];
    brush.solid(tube({hip, knee, heel}, 15, 12), skin);
    // The foot is set off from the heel by fixed amounts, 13 to the left and 34 to the right, so
    // the toes point right whichever way the knee bends. It comes after the leg to cover the end
    // of the tube.
    brush.solid(smooth({heel + Spot{-13, -10}, heel + Spot{14, -12}, heel + Spot{34, 0}, heel + Spot{28, 11},
                        heel + Spot{-11, 11}}),
                skin);
}

// The mayor reads in the bath; the bath has feet and follows the drum.
void meTime(Brush& brush) {
    drawSky(brush, day);
    drawHouses(brush, day, 330, 104, 0.35, 71);
    drawPavement(brush, 326, Kerb::road, 60);
    act(brush, 372, 400, 0.8, musician(),
        walking().looking(10).left(-26, -92).right(40, -92).holds(drum, 12, -62, 0.95));
    drawShadow(brush, 180, 460, 110);
    drawLegOfTub(brush, {124, 390}, {98, 420}, {78, 432});
    drawLegOfTub(brush, {204, 390}, {236, 412}, {226, 450});
    // Bather and tub tilt together, the bather first because the tub front has to cover him. The
    // turn is about the corner of the picture and not about the tub, so it also moves them: at y
    // 424 four degrees push the tub some 30 to the right, from x 148 to about 177, which is where
    // the shadow at x 180 expects it.
    brush.at(0, 0, 1, -4, [&] {
        act(brush, 140, 428, 1.22, bathingMayor(),
            Pose().bust().left(-58, -104).right(54, -106).feels(amazed).looking(4, 5).holds(openBook, 66,
                                                                                            -106, 1.15, 12));
        put(brush, tubFront, 148, 424, 1.08);
    });
    for (unsigned i = 0; i < 8; ++i) {
        const double x = 20 + 360 * scatter(i + 2), y = 50 + 160 * scatter(i * 3);
        brush.ring(disc(x, y, 5 + 8 * scatter(i)), fade(snow, 0.9), 3);
    }
    drawNote(brush, 322, 176, 1.4, cherry);
    drawNote(brush, 376, 136, 1.2, grape);
}

// Only hats, lanterns, Nell's hair and one pair of snail's eyes.
void fogOnMainStreet(Brush& brush) {
    drawSky(brush, fog);
    drawHouses(brush, fog, 270, 104, 0.78, 81);
    // Fog covers what is already painted from its height downwards, so people must come before the
    // bank that swallows them: the three at y 404 to 424 before the bank at 300, the mayor before
    // the one at 376, the last two before the one at 456. A figure moved behind its bank would
    // show its whole body.
    drawFog(brush, 262, 0.6);
    act(brush, 250, 404, 0.7, tourist(brown, partyCone, cherry, 1, 0), {});
    act(brush, 398, 410, 0.78, builder(), {});
    act(brush, 322, 424, 0.86, musician(), {});
    for (const double x : {282.0, 364.0}) {
        // A lantern hangs from its spot, so its light is centred below it, and the distance grows
        // with the scale: 30 at scale 0.7 here, 60 at scale 1.3 for the mayor's.
        glow(brush, x, 196, 110, fade(sun, 0.9));
        put(brush, lantern, x, 166, 0.7);
    }
    drawFog(brush, 300, 0.95);
    glow(brush, 66, 280, 260, fade(sun, 0.9));
    act(brush, 162, 516, 1.5, mayor(), Pose().left(-62, -196).looking(-6, -4).feels(amazed));
    put(brush, lantern, 66, 226, 1.3);
    // This smaller glow comes after the lantern, so it shines over lantern and hand and not only
    // behind them.
    glow(brush, 66, 286, 90, fade(sun, 0.6));
    drawFog(brush, 376, 1);
    act(brush, 322, 622, 1.2, helper(), {});
    act(brush, 66, 622, 1.14, sweeper(), {});
    put(brush, snailEyes, 206, 448, 1.3);
    drawFog(brush, 456, 1);
}

// The mayor skates on a peel before a flood of bananas.
void bananas(Brush& brush) {
    drawSky(brush, day);
    drawHouses(brush, day, 270, 76, 0.35, 91);
    drawPavement(brush, 266, Kerb::road, 14);
    put(brush, lorry, 62, 300);
    for (unsigned i = 0; i < 22; ++i) {
        // The remainder sends bananas left, middle and right in turn, and the factor widens the
        // flood as it comes nearer: 14 to the left at i = 0, 54 to the right at i = 20. The 1.0
        // matters because i is unsigned: with a plain 1, a remainder of 0 would wrap round to a
        // huge number.
        const double spread = (i % 3 - 1.0) * (14 + 2 * i);
        // From first to last, y goes from 206 to about 441 and the scale from 1.1 to about 1.8, so
        // the nearer bananas are larger and lie on top.
        put(brush, banana, 76 + spread + 10 * scatter(i), 206 + 11.2 * i, 1.1 + 0.033 * i,
            50 * scatter(i * 3) - 25 + (i % 2) * 180);
    }
    for (int i = 0; i < 4; ++i) put(brush, banana, 196 + 66 * i, 462 - 14 * (i % 2), 1.4, 40 * i - 30);
    drawShadow(brush, 232, 446, 70);
    put(brush, bananaPeel, 242, 442, 1.6);
    put(brush, hat(topHat), 326, 180, 1, 34);
    act(brush, 224, 424, 1.24, bareheadedMayor(),
        Pose()
            .stepping({8, -4}, {70, -62})
            .left(-62, -140, Hand::open)
            .right(64, -134, Hand::open)
            .leaning(-16, 8)
            .feels(amazed)
            .looking(8, 3));
}

// Otto Brumm searches with a lens; the tuba blushes among the geraniums.
void theMissingTuba(Brush& brush) {
    drawWall(brush, mint);
    // The door reaches down to y 350, a little past the pavement's edge at 346, so the pavement
    // painted later leaves no gap under it.
    brush.solid(box(226, -20, 156, 370, 10), teal, {5, {6, 6}});
    brush.solid(box(250, 76, 108, 96, 8), glass, {4, {3, 3}});
    brush.solid(disc(248, 220, 9), sun);
    drawPavement(brush, 346);
    drawShadow(brush, 122, 442, 66);
    act(brush, 122, 440, 1.3, ottoWithoutTuba(),
        Pose().left(-50, -118).right(32, -62).looking(-3, 0).leaning(-5).feels(worried).holds(magnifier, -30,
                                                                                              -154, 1, 16));
    put(brush, flowerPot(pink), 214, 462, 1.05);
    put(brush, flowerPot(coral), 388, 460, 1.15);
    put(brush, tuba, 286, 466, 1.5);
    // Flower and face share x 311, which is 25 to the right of the tuba's origin at its scale of
    // 1.5. They don't follow the tuba by themselves: move or resize it and both need new places.
    put(brush, geranium(cherry), 311, 247, 1.5);
    put(brush, faceOf(worried), 311, 296, 1.5);
    drawNote(brush, 370, 250, 1.2, grape);
}

// The convoy winds behind a gentleman who only wanted to cross.
void convoy(Brush& brush) {
    drawWall(brush, grass);
    const std::vector<Spot> way{{-40, 124}, {190, 108}, {360, 140}, {330, 210},
                                {120, 224}, {50, 300},  {130, 384}, {460, 410}};
    // The same way is painted twice. The cream tube is larger at both ends, 30 and 74 against 25
    // and 66, and so remains visible as an edge along the road.
    brush.fill(tube(way, 30, 74), cream);
    brush.fill(tube(way, 25, 66), road);
    // Trees grow with nearness: 0.5 + 98 / 1500 is about 0.57 for the farthest, 0.69 for the one
    // at y 290.
    for (const Spot tree : {Spot{400, 98}, Spot{390, 290}, Spot{12, 228}})
        drawTree(brush, tree.x, tree.y, 0.5 + tree.y / 1500, tree.x < 100 || tree.x > 380 ? pink : leaf);
    put(brush, snailFloat, 96, 130, 0.5);
    put(brush, cakeFloat, 206, 126, 0.32);
    put(brush, snailFloat, 310, 146, 0.5, 8);
    for (const double x : {300.0, 250.0, 200.0}) act(brush, x, 238, 0.38, musician(), walking());
    act(brush, 130, 262, 0.5, baker(), walking());
    act(brush, 70, 320, 0.6, girl(), cheering());
    for (int i = 0; i < 5; ++i) {
        // The stripes of the crossing fan out towards the viewer: steps of 30 and a width of 18 at
        // the far edge, steps of 36 and a width of 22 at the near one.
        const double far = 196.0 + i * 30, near = 200.0 + i * 36;
        brush.fill({{far, 366}, {far + 18, 366}, {near + 22, 470}, {near, 470}}, fade(snow, 0.9));
    }
    act(brush, 110, 420, 0.8, sweeper(), walking().looking(8));
    act(brush, 270, 462, 1.05, gentleman(),
        walking().looking(0, 2).feels(worried).left(-54, -104, Hand::open).right(54, -104, Hand::open));
}

// The Queen drums in the drummer's hat; he wears the crown.
void majestic(Brush& brush) {
    drawStreet(brush, morning, 286, 104, 104);
    brush.solid(smooth({corner(90, 288), corner(330, 288), corner(440, 500), corner(-20, 500)}), cherry,
                {3, {6, 0}});
    drawBunting(brush, {-20, 76}, {440, 84}, 46, 24);
    act(brush, 322, 456, 1.08, musician(crown),
        Pose().left(-12, -86).right(12, -86).feels(amazed).looking(-11, 3));
    // The drumsticks are drawn around the drummer's feet, hence 0, 0. They fit only these two hand
    // positions, so a change to left or right parts the Queen from her sticks.
    act(brush, 146, 462, 1.24, queen(bandHat),
        Pose()
            .left(-52, -128)
            .right(54, -120)
            .feels(laughing)
            .leaning(-4, 6)
            .holds(drum, 0, -58, 1.15)
            .holds(drumsticks, 0, 0));
    drawNote(brush, 240, 170, 1.3, grape);
    drawNote(brush, 40, 190, 1.1, blue);
}

// The tourists photograph a pigeon.
void tourTheCity(Brush& brush) {
    drawSky(brush, day);
    drawPuff(brush, 50, 60, 1.2);
    drawHouse(brush, {100, 220, 1, cream, coral, Gable::domed}, 300, day, 0.05, 3);
    // The clock sits in the middle of the house, which starts at x 100 and is 220 wide: 100 + 110
    // = 210.
    put(brush, clockFace(22, 60, 0), 210, 134);
    drawPavement(brush, 296);
    brush.solid(box(160, 312, 100, 80, 6), snow, {3.6, {7, 5}});
    glow(brush, 212, 260, 110, fade(snow, 0.8));
    put(brush, pigeon(), 206, 314, 2.4);
    // A hat is placed by the middle of the head, here 26 to the right of the pigeon's feet and 70
    // above them. That holds for scale 2.4 only.
    put(brush, hat(crown), 232, 244, 0.72, 4);
    const Pose filming = Pose().fromBehind().left(-36, -166).right(36, -166);
    act(brush, 48, 540, 1.2, tourist(ginger, beret, sky, 1, 1), filming);
    act(brush, 372, 540, 1.2, tourist(blond, bow, leaf, 0, 0), filming);
    act(brush, 210, 590, 1, tourist(black, cap, magenta, 2, 3), Pose().fromBehind());
    // The cameras belong to the inner hands of the two filming tourists, at about x 91 and 329 and
    // y 341 (540 - 166 * 1.2). They come after the tourists so that camera, finger and flash lie
    // on top.
    for (const double x : {108.0, 312.0}) {
        put(brush, painted(box(-22, -15, 44, 32, 7), road), x, 336);
        // The comparison serves as an index: 1 on the left, 0 on the right, the same numbers that
        // were given to the tourist on that side.
        brush.solid(disc(x, 354, 11), skins[x < 200]);
        glow(brush, x, 312, 60, snow);
        brush.fill(star(x, 312, 24, 0.3, 8), snow);
    }
}

// The wedding under the hedge, half trimmed, half wild, joined by a heart.
void loveWinsAgain(Brush& brush) {
    drawSky(brush, evening);
    glow(brush, 210, 210, 240, fade(sun, 0.7));
    drawHill(brush, {{-30, 380}, {200, 366}, {450, 384}}, grass);
    for (const Shape& bush : {cloud(352, 372, 52, 72, 8, 0.2), cloud(350, 250, 60, 92, 9, 0.2),
                              cloud(290, 112, 100, 66, 11, 0.2)})
        drawHedge(brush, bush, lime);
    const Shape trimmed = smooth({corner(214, 56),
                                  corner(32, 56),
                                  corner(32, 420),
                                  corner(110, 420),
                                  corner(110, 250),
                                  {134, 186},
                                  corner(214, 160)});
    drawHedge(brush, trimmed, leaf);
    // The heart covers the seam where the trimmed arm ends at x 214 and the wild hedge begins, so
    // it has to follow both.
    brush.solid(heart(212, 104, 40), cherry, {4, {5, 5}});
    // The couple's inner hands nearly meet: his at 178 + 34 * 1.06, about 214, hers at 262 - 32 *
    // 1.06, about 228, both at y 369.
    act(brush, 178, 452, 1.06, gentleman(blue),
        Pose().looking(9, 2).right(34, -78).left(-34, -66).feels(laughing));
    act(brush, 262, 452, 1.06, lady(snow),
        Pose().looking(-9, 2).left(-32, -78).right(46, -150).holds(bouquet, 50, -166));
    drawConfetti(brush, 9, 50, 400);
}

}  // namespace

// The entries carry no names, so a picture is known by its position alone; keep the order.
const Scenes scenes25To32{meTime, fogOnMainStreet, bananas,     theMissingTuba,
                          convoy, majestic,        tourTheCity, loveWinsAgain};

}  // namespace atelier::stories
