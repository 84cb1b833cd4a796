/*
 * Paints eight more story pictures, again from back to front on the brush each function is given.
 * Two of them lean on helpers: the spelling picture deals numbered cards into heaps behind and
 * before the mayor, and the memories picture hands two small drawings to photograph(), which
 * frames them. Strings, hands, pegs and perches are joined only by matching coordinates, so moving
 * one end means moving the other. The list at the end is the way out of the unnamed namespace.
 */
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

#include <cmath>
#include <string_view>

namespace atelier::stories {

namespace {

// Blindfolded, the mayor swings the wrong way; the piñata giggles.
void fiesta(Brush& brush) {
    drawSky(brush, evening);
    drawHill(brush, {{-30, 330}, {150, 300}, {450, 340}}, lime);
    drawHill(brush, {{-30, 390}, {250, 380}, {450, 396}}, grass);
    drawBunting(brush, {-20, 116}, {290, 40}, 36, 22);
    brush.solid(tube({{430, 420}, {404, 260}, {416, 20}}, 26, 20), wood, {4, {6, 0}});
    brush.solid(tube({{420, 60}, {350, 30}, {286, 34}}, 14, 7), wood, {4, {3, 4}});
    drawHedge(brush, cloud(400, -6, 110, 50, 10, 0.16), leaf);
    // The rope hangs from the branch at x 304, the same x as the piñata, which is painted next and
    // covers the rope's lower end.
    brush.stroke({{304, 36}, {304, 90}}, line(wood), 6);
    put(brush, pinata, 304, 172);
    drawShadow(brush, 176, 456, 60);
    // Both hands reach to the left, and the bat at -46, -100 lies between them; the three belong
    // together.
    act(brush, 176, 452, 1.14, mayor(),
        Pose()
            .left(-58, -112)
            .right(-40, -98)
            .leaning(-9, 4)
            .looking(-8)
            .feels(laughing)
            .holds(blindfold, 0, -154)
            .holds(bat, -46, -100, 1, 12));
    act(brush, 356, 462, 0.9, girl(), Pose().left(-10, -128).right(10, -128).feels(laughing).looking(-9));
}

constexpr std::string_view ordered = "CARNIVAL";

// Letters repeat after 8 cards and colours after 7, so the same pair returns only after 56: card 8
// is a C like card 0, but blue instead of cherry. The number must not be negative, or the colour
// would be read from before the array.
void drawCard(Brush& brush, int number, double x, double y, double degrees) {
    constexpr Colour colours[] = {cherry, blue, leaf, magenta, tangerine, grape, teal};
    put(brush, letterCard(ordered[static_cast<size_t>(number) % ordered.size()], colours[number % 7]), x, y,
        0.92, degrees);
}

// A heap of cards, highest in the middle.
void drawHeap(Brush& brush, int first, int last, double foot, double rise) {
    // The last card is left out, so heaps dealt as 0 to 12 and 12 to 34 share no card and no seed.
    for (int i = first; i < last; ++i) {
        const auto seed = static_cast<unsigned>(i);
        const double x = 14 + 392 * scatter(seed * 7 + 2);
        // The bracket is 1 at the middle, x 210, and shrinks towards the sides, and y grows
        // downwards: with a rise of 90 a card at x 210 is lifted by 90, one at x 14 by only 6. The
        // scatter keeps the slope from looking ruled.
        drawCard(brush, i, x, foot - rise * (1 - std::abs(x - 210) / 210) + 20 * scatter(seed),
                 90 * scatter(seed * 3) - 45);
    }
}

// The printer sent more letters; the mayor stands in them up to his chest.
void spellItOutAgain(Brush& brush) {
    drawStreet(brush, day, 326, 92, 124);
    // The heap is dealt in two parts with the mayor between them: twelve cards behind him,
    // twenty-two in front to bury his lower half.
    drawHeap(brush, 0, 12, 380, 90);
    act(brush, 206, 470, 1.3, mayor(),
        Pose().bust().left(-60, -170, Hand::open).right(60, -160, Hand::open).feels(worried).looking(0, 4));
    drawHeap(brush, 12, 34, 448, 70);
    // Four loose cards, A, R, N and I, fly in an arc: the outer two at y 128, the inner two at
    // 106, turning from 30 degrees to -42.
    for (int i = 0; i < 4; ++i) drawCard(brush, i + 1, 44 + i * 111, i % 3 ? 106 : 128, 30 - i * 24);
}

// Arrows everywhere; one of three innocent pigeons holds a spanner.
void oneWayOrAnother(Brush& brush) {
    drawPark(brush, day, 430);
    brush.solid(box(254, 126, 22, 340, 6), wood, {4, {4, 0}});
    // All arms start at x 265, the middle of the post, and flipped ones point left. The pigeons
    // perch by number: the cherry arm ends near x 367 and 18 higher than it starts, the teal one
    // near x 180. A new length or angle leaves a bird in the air.
    put(brush, signpostArm(104, cherry), 265, 162, 1, -10);
    put(brush, flipped(signpostArm(86, teal)), 265, 206, 1, 8);
    put(brush, signpostArm(96, sun), 265, 250, 1, 22);
    put(brush, flipped(signpostArm(76, leaf)), 265, 296, 1, -18);
    put(brush, signpostArm(100, pink), 265, 342, 1, -4);
    put(brush, pigeon(), 262, 130, 1.5);
    put(brush, pigeon(lilac), 352, 131, 1.35);
    put(brush, pigeon(snow), 180, 180, 1.3);
    // Pigeons look to the right, so the spanner at x 222 is in front of the snow-coloured one at x
    // 180.
    put(brush, spanner, 222, 142, 0.95, 74);
    drawNote(brush, 316, 84, 0.9);
    act(brush, 96, 468, 1.06, mayor(), Pose().right(50, -88).left(-56, -158).looking(10, -7).feels(worried));
}

// The rival's balloon carries him off; the mayor takes him for a walk on a string.
void hitTheStreets(Brush& brush) {
    drawPark(brush, morning, 400);

    drawTree(brush, 392, 424, 0.9, pink, 4);
    // The string starts in the mayor's right hand: 134 + 54 * 1.14 is about 196, and 462 - 146 *
    // 1.14 about 296. The balloon's string below ends in the rival's raised hand in the same way,
    // near 336, 155.
    brush.stroke(path({{196, 296}, {236, 326}, {296, 296}}), ink, 3);
    drawBalloon(brush, 344, 102, 1.3, cherry, {334, 158});
    act(brush, 298, 308, 0.92, rival(),
        Pose()
            .right(42, -166)
            .left(-56, -128, Hand::open)
            .stepping({-8, -8}, {24, -22})
            .feels(amazed)
            .looking(-6, 6)
            .leaning(4));
    put(brush, flipped(dog), 320, 466, 1.4);
    drawShadow(brush, 134, 464, 56);
    act(brush, 134, 462, 1.14, mayor(),
        walking().right(54, -146).left(-46, -78).looking(6).feels(laughing).leaning(-4));
}

// Grandmother opens; only dust, notes and a hat in the air remain.
void doorToDoor(Brush& brush) {
    drawWall(brush, mix(coral, peach, 0.55), Bricks::some);
    // The opening stays empty because grandmother stands at y 436, in front of it. Painted inside,
    // she would lose her feet to the pavement, which comes later and starts at 420.
    drawOpening(brush, box(186, 76, 182, 354, 6), hex(0x7A4E9E), hex(0xFFC27A), [] {});
    drawPavement(brush, 420);
    drawShadow(brush, 276, 438, 60);
    act(brush, 276, 436, 1.28, grandmother(),
        Pose().right(50, -96).left(-50, -150).looking(-10, 2).feels(amazed).holds(kettle, 62, -72));
    // The open door is hinged on the left edge of the opening, from y 76 to 430. Its free edge is
    // taller, 62 to 452, and so seems nearer.
    brush.solid(smooth({corner(180, 76), corner(186, 430), corner(148, 452), corner(142, 62)}), teal,
                {4, {4, 0}});
    drawPuff(brush, 90, 420, 1.5, cream);
    drawPuff(brush, 34, 440, 1.3, cream);
    drawPuff(brush, 136, 446, 0.9, cream);
    // The lines get shorter downwards, ending at x 84, 72 and 60. The .0 is needed: braces refuse
    // to turn a computed int into a double.
    for (int i = 0; i < 3; ++i) drawSpeedLine(brush, {8, 330.0 + i * 22}, {84.0 - i * 12, 330.0 + i * 22}, 6);
    put(brush, hat(bandHat), 84, 250, 0.95, -18);
    drawSpeedLine(brush, {36, 262}, {104, 276}, 5);
    drawNote(brush, 40, 130, 1.3, grape);
    drawNote(brush, 104, 96);
}

// Takes only a brush, so it can be passed on as a Thing. It is drawn around x 0 and below y 0,
// since a photograph hangs from its origin.
void babyPicture(Brush& brush) {
    brush.solid(oval(0, 172, 80, 44), lilac);
    act(brush, 0, 214, 0.9, oldMayorAsBaby(), Pose().bust().left(-36, -84).right(36, -84));
}

// Another subject for a photograph, with the same origin at the peg.
void firstParade(Brush& brush) {
    drawHouses(brush, day, 130, 50, 0.2, 3);
    brush.fill(box(-90, 126, 200, 60), road);
    put(brush, snailFloat, -4, 152, 0.78);
}

// The old mayor had hat and moustache as a baby; the new one stares.
void ahMemories(Brush& brush) {
    drawWall(brush, mix(sand, peach, 0.4));
    drawRays(brush, {210, 180}, fade(cream, 0.5));
    // The cord passes through about y 76 at x 114 and y 74 at x 306, where the photographs hang.
    brush.stroke(path({{-10, 66}, {210, 84}, {430, 62}}), ink, 3.4);
    put(brush, photograph(babyPicture), 114, 76, 0.86, -5);
    put(brush, photograph(firstParade), 306, 75, 0.86, 6);
    act(brush, 122, 516, 1.06, oldMayor(),
        Pose().left(-22, -116).right(34, -66).looking(4, -6).feels(laughing).holds(handkerchief, -20, -120));
    act(brush, 300, 516, 1.06, mayor(), Pose().left(-54, -140).right(34, -66).looking(-8, -5).feels(amazed));
}

// The ballot box is locked; the dog has the key.
void electionDay(Brush& brush) {
    drawHall(brush, mix(peach, cream, 0.35));
    drawBunting(brush, {-20, 76}, {440, 70}, 46, 24);
    act(brush, 126, 426, 1.2, mayor(),
        Pose().left(-30, -96).right(48, -92).leaning(7, 4).looking(6, 7).feels(worried));
    put(brush, ballotBox, 152, 458);
    put(brush, flipped(dog), 318, 462, 1.9);
    // The key hangs at the muzzle of the flipped dog, which faces left; its place fits the dog's
    // scale of 1.9 only.
    put(brush, flipped(key), 219, 394, 1.18);
}

// From behind: the mayor faces a cheering town under fireworks, the whole cast in it.
void finale(Brush& brush) {
    drawSky(brush, night);
    drawStars(brush, 8);
    drawFirework(brush, 110, 84, 62, pink);
    drawFirework(brush, 310, 66, 74, sun);
    drawFirework(brush, 214, 130, 46, teal);
    drawHouses(brush, night, 260, 70, 0.3, 95);
    const Character crowd[3][7] = {
        {boy(), hush(Temper::cheered), builder(), baker(), flora(), tut(Temper::cheered), fireman()},
        {grandmother(), kofi(), mabel(), musician(), lady(), otto(), firewoman()},
        {sweeper(), juniper(), gentleman(), redhead(), helper(), girl(), nimbus(Temper::cheered)}};
    for (int row = 0; row < 3; ++row) {
        // The middle row is shifted left by 36, half a step, so its faces appear in the gaps of
        // the others. Rows go from far to near, at y 372, 416 and 460 with scales 0.56, 0.65 and
        // 0.74.
        for (int i = 0; i < 7; ++i)
            act(brush, i * 72 - row % 2 * 36 + 18, 372 + row * 44, 0.56 + row * 0.09, crowd[row][i],
                cheering().bust().looking(0, -4));
    }
    // The boards begin at y 416 and come after the crowd, so they hide its lower part and give the
    // mayor a floor; he must follow them.
    brush.solid(box(-20, 416, 460, 100), wood, {5, {0, 8}});
    drawCurtains(brush);
    glow(brush, 210, 300, 260, fade(sun, 0.5));
    drawShadow(brush, 210, 466, 70);
    act(brush, 210, 464, 1.08, mayor(),
        Pose().fromBehind().right(62, -164, Hand::open).left(-62, -150, Hand::open));
    drawConfetti(brush, 3, 60, 380);
}

}  // namespace

// As in the other list, position alone tells the pictures apart.
const Scenes scenes33To40{fiesta,     spellItOutAgain, oneWayOrAnother, hitTheStreets,
                          doorToDoor, ahMemories,      electionDay,     finale};

}  // namespace atelier::stories
