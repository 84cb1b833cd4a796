/*
 * Draws stories nine to sixteen and lists them in order at the end. Figures are often covered on
 * purpose: bridge, boat, desk, wagon and hammock are painted after the people they partly hide.
 * Hats that have left their owners are things of their own, shown with a bareheaded figure. The
 * bridge and the boat are separate layers of one scene, with people, an arm and water painted
 * before, between and after them.
 */
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// Barrier, cones, a builder and Mabel Thistlewood, all for one daisy.
void toughJob(Brush& brush) {
    drawSky(brush, evening);
    drawHouses(brush, evening, 250, 84, 0.35, 44);
    drawPavement(brush, 246, Kerb::road, 10);
    put(brush, barrier, 214, 330);
    act(brush, 72, 440, 1.06, mabel(),
        Pose().left(-40, -70).right(40, -96).looking(2, 2).feels(laughing).holds(wateringCan, 54, -95));
    // He gets a bare head because the helmet is in his hands, where it is a thing held like any
    // other.
    act(brush, 354, 440, 1.06, builder(bareHead),
        Pose().left(-12, -76).right(12, -76).looking(-9, 7).holds(hat(helmet), 0, -58, 0.6));
    put(brush, daisy, 214, 428, 1.4);
    for (int i = 0; i < 4; ++i) brush.fill(oval(178.0 + i * 5, 348.0 + i * 12, 3, 5), sky);
    for (int i = 0; i < 5; ++i) put(brush, cone, 50 + i * 80, 474, 0.95);
}

void drawBridge(Brush& brush) {
    // The outline runs along the deck and then back under the arch. The opening is 376 wide at the
    // bottom, from 22 to 398, and its top lies at y = 214, below the deck's 166.
    const Shape arch = smooth({corner(-20, 190),
                               {210, 166},
                               corner(440, 190),
                               corner(440, 500),
                               corner(398, 500),
                               {376, 336},
                               {310, 246},
                               {210, 214},
                               {110, 246},
                               {44, 336},
                               corner(22, 500),
                               corner(-20, 500)});
    brush.solid(arch, coral, {4, {6, -6}});
    brush.rod(path({{-20, 178}, {210, 154}, {440, 178}}), snow, 9);
    const Shape garland = smooth(
        {corner(-20, 186), {90, 214}, corner(204, 182), corner(204, 196), {90, 230}, corner(-20, 204)});
    brush.solid(garland, cherry, {3, {2, 3}});
    // The garland is shaped for the left half, up to x = 204, and mirrored about the frame's
    // middle, where it begins again at 216. Both halves use the same shape, so a change shows on
    // both sides.
    brush.at(frame.width, 0, 1, 0,
             [&] { brush.flipped([&] { brush.solid(garland, cherry, {3, {2, 3}}); }); });
    put(brush, hat(bow), 210, 258, 1.4);
}

void drawBoat(Brush& brush) {
    const Shape hull = smooth(
        {corner(66, 398), {190, 412}, corner(330, 392), {300, 440}, {260, 456}, {130, 456}, {92, 438}});
    brush.solid(hull, wood, {4, {5, 7}});
    brush.stroke(path({{76, 414}, {190, 428}, {318, 410}}), sun, 5);
}

// The mayor searches for the bridge, right beneath it; Nell Pronto points down from the rail.
void aDaysWork(Brush& brush) {
    drawSky(brush, morning);
    brush.fill(disc(300, 262, 54), hex(0xFFF3C0));
    drawHill(brush, {{-30, 330}, {110, 300}, {250, 330}, {450, 296}}, lime);
    drawWater(brush, 340);
    act(brush, 92, 218, 0.62, otto(), Pose().bust().looking(2, 1).leaning(4, 8).feels(amazed));
    act(brush, 206, 212, 0.6, girl(), Pose().bust().looking(0, 12).feels(laughing));
    act(brush, 326, 220, 0.62, helper(), Pose().bust().looking(-8, 10).leaning(-4, -8).feels(laughing));
    drawBridge(brush);
    // The pointing arm is painted by itself after the bridge, since the bridge covers the helper
    // it belongs to. It starts at 304, 162 and hangs down over the rail; move the helper and this
    // arm together.
    const std::vector<Spot> arm{{304, 162}, {290, 180}, {286, 208}};
    const Colour skin = skins[2];
    brush.solid(tube(arm, 9, 7), skin);
    brush.solid(disc(286, 211, 9), skin);
    brush.solid(tube({{286, 213}, {285, 221}, {284, 229}}, 4, 3.4), skin, {2.6, {1, 1}});
    brush.solid(tube(part(arm, 0, 0.5), 11, 10), sun);
    // Mayor, boat and water have to come in this order: the hull covers his lower body, and the
    // water from y = 446 covers the lowest 10 of the hull, which ends at 456, so that it floats.
    act(brush, 184, 490, 1.04, mayor(),
        Pose().bust().right(54, -144).left(-46, -84).looking(12, -2).feels(worried).leaning(4).holds(
            spyglass, 24, -156));
    drawBoat(brush);
    blend(brush, box(-10, 446, 440, 60), mix(sky, blue, 0.72), blue);
    for (const double x : {70.0, 190.0, 300.0}) drawSpeedLine(brush, {x, 458}, {x + 46, 458});
}

// The mayor holds back the minute hand; a pigeon wears his hat.
void rushHour(Brush& brush) {
    drawSky(brush, evening);
    drawPuff(brush, 30, 120, 1.2, fade(snow, 0.6));
    drawHouses(brush, evening, 500, 62, 0.35, 21);
    brush.solid(box(40, -40, 340, 560), lilac, {5, {16, 0}});
    brush.solid(box(14, 424, 392, 26, 8), cream, {4, {3, 5}});
    put(brush, clockFace(138, -58, 112), 196, 224);
    act(brush, 346, 464, 0.94, bareheadedMayor(),
        Pose()
            .left(-54, -196)
            .right(56, -146, Hand::open)
            .leaning(5, 6)
            .stepping({-20, -34}, {34, -22})
            .looking(-7, -5)
            .feels(amazed));
    // The pigeon comes first, then the hat over its head; the mayor above is bareheaded for this
    // reason.
    put(brush, pigeon(), 92, 426, 2.1);
    put(brush, hat(topHat), 112, 340, 0.56, 4);
}

// A star sits on the telescope; the astronomer sees only light.
void shootingStars(Brush& brush) {
    drawSky(brush, night);
    drawStars(brush, 4);
    drawMoon(brush, 56, 112, 30);
    drawHouses(brush, night, 440, 78, 0.45, 12);
    drawFallingStar(brush, 166, 104, 15);
    drawFallingStar(brush, 376, 122, 18);
    drawFallingStar(brush, 236, 84, 10);
    brush.solid({{-20, 430}, {440, 400}, {440, 500}, {-20, 500}}, grape, {4, {0, -8}});
    // The roof rises 30 over a width of 460, and the seams start 2.8 higher for every 42, nearly
    // the same slope. Their tops so keep close to its edge: 428 against 428.7 at the left, 400
    // against 401.3 at the right. Change both together.
    for (int i = 0; i < 11; ++i)
        brush.stroke({{i * 42.0, 428 - i * 2.8}, {i * 42.0 - 12, 500}}, deep(grape), 3);
    act(brush, 78, 440, 1.12, gentleman(),
        Pose().right(52, -122).left(34, -96).looking(13, -3).feels(worried).leaning(4));
    put(brush, telescope, 136, 302);
    // The glow brightens all that is painted so far, telescope and gentleman included. The star
    // then goes over its bright centre, and the girl comes later to stay unlit.
    glow(brush, 268, 186, 150, fade(sun, 0.9));
    brush.solid(star(272, 180, 56, 0.6), sun, {4, {5, 5}});
    put(brush, faceOf(laughing), 270, 186, 1.5);
    act(brush, 354, 446, 0.86, girl(), cheering().looking(-8, -6).holds(basketOfStars, 0, -212, 1.1));
}

// The mayor rests in a hammock; a trombone arrives beside his ear.
void relax(Brush& brush) {
    drawPark(brush, day, 300);
    drawTree(brush, 26, 420, 2.5, leaf, 3);
    drawTree(brush, 404, 420, 2.3, leaf, 7);
    put(brush, hat(topHat), 74, 232, 0.62, -30);
    act(brush, 340, 404, 1.04, musician(),
        Pose().left(-40, -142).right(-20, -130).looking(-12, 0).feels(singing).holds(trombone, -178, -146));
    act(brush, 318, 386, 1.06, bareheadedMayor(),
        Pose().leaning(-78, 4).feels(asleep).left(-8, -80).right(12, -84));
    // Painted last, so that the cloth wraps the mayor, who leans by -78 and so lies almost flat.
    // Its ends at x = 20 and 404 meet the trees at 26 and 404; move them together.
    const Shape hammock = smooth({corner(20, 302),
                                  {90, 384},
                                  {190, 420},
                                  {300, 408},
                                  corner(404, 312),
                                  {330, 426},
                                  {200, 466},
                                  {80, 424}});
    brush.solid(hammock, coral, {4, {5, 8}});
}

// First day back in the office, still in snorkel and swimming ring.
void backToWork(Brush& brush) {
    drawWall(brush, mix(lilac, cream, 0.5));
    put(brush, calendar, 86, 132);
    drawOpening(brush, box(222, 80, 156, 132, 4), day.top, day.low, [&] {
        drawHouses(brush, day, 226, 50, 0.2, 64);
        brush.fill(disc(350, 104, 15), sun);
    });
    drawNote(brush, 248, 144, 1.2, cherry);
    drawNote(brush, 302, 122, 1, grape);
    act(brush, 208, 452, 1.34, clerk(),
        Pose()
            .bust()
            .left(-62, -66)
            .right(62, -66)
            .looking(8, -5)
            .feels(worried)
            .holds(snorkel, 8, -164, 0.86)
            .holds(swimmingRing, 0, -62));
    drawDesk(brush, 388);
    // Nine sheets, 13 apart and 14 high, overlap by 1 and pile up from 366 to 262. The shift goes
    // 0, 4, 8 and starts over, so the sixth lies at 34, 301.
    for (int i = 0; i < 9; ++i)
        brush.solid(box(26 + i % 3 * 4, 366 - i * 13, 84, 14, 3), snow, {2.6, {2, 2}});
    brush.solid(smooth({corner(330, 384), corner(326, 340), corner(370, 340), corner(366, 384)}), teal);
    brush.stroke({{342, 338}, {334, 300}}, sun, 7);
    brush.stroke({{352, 338}, {362, 296}}, cherry, 7);
}

// Three pupils race past with A, B and C; their homework flies away.
void moreAbcs(Brush& brush) {
    drawSky(brush, day);
    drawHouses(brush, day, 270, 74, 0.35, 74);
    drawPavement(brush, 266, Kerb::road, 30);
    const Pose showing =
        Pose().bust().leaning(-10, -6).left(-30, -88).right(56, -168).looking(8).feels(laughing);
    // Adds the letter to the shared pose. The result can be changed further, as the second pupil
    // does with feels, after showing has set laughing.
    const auto holding = [&](char letter, Colour colour) {
        return showing.holds(letterCard(letter, colour), 60, -204, 0.84, 10);
    };
    act(brush, 118, 432, 0.88, boy(), holding('A', cherry));
    act(brush, 230, 432, 0.88, redhead(), holding('B', blue).feels(amazed));
    act(brush, 342, 432, 0.88, girl(), holding('C', leaf));
    put(brush, wagonFront, 238, 470);
    for (int i = 0; i < 4; ++i) drawSpeedLine(brush, {-6, 366.0 + i * 20}, {52.0 - i * 8, 366.0 + i * 20}, 6);
    // The sheets lie at 30, 194, at 62, 136 and at 94, 166, turned by 20, 70 and 120, so they
    // zigzag as if tossed about.
    for (int i = 0; i < 3; ++i)
        put(brush, painted(box(-14, -18, 28, 36, 3), snow), 30 + i * 32, 150 + 44 * ((i + 1) % 2) - i * 14,
            1.1, 20 + i * 50);
}

// Six scoops for the mayor; a carrot feels left out.
void treatYoSelf(Brush& brush) {
    drawWall(brush, pink);
    drawRays(brush, {220, 200}, fade(snow, 0.35));
    brush.solid(box(-10, 404, 440, 100), mint, {4, {0, -8}});
    drawShadow(brush, 168, 452, 70);
    act(brush, 150, 452, 1.16, mayor(),
        Pose().right(50, -96).left(24, -70).looking(9, -8).feels(laughing).leaning(-3).holds(iceCream(6), 64,
                                                                                             -34, 0.86));
    put(brush, carrot, 344, 440, 1.5);
}

}  // namespace

const Scenes scenes09To16{toughJob, aDaysWork,  rushHour, shootingStars,
                          relax,    backToWork, moreAbcs, treatYoSelf};

}  // namespace atelier::stories
