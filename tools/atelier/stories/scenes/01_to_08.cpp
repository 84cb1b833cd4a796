/*
 * Draws the first eight stories, one function for a picture, gathered in the table at the end. A
 * scene paints in frame units from back to front: a place, the things and people in it, then
 * whatever must lie in front. What is painted later covers what was there, so the order of the
 * lines is the depth of the picture. Positions are written out by hand, so parts that touch have
 * to be moved together.
 */
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// The mayor cuts the ribbon and colour rushes in; the old mayor tiptoes off.
void inaugurationDay(Brush& brush) {
    drawSky(brush, day);
    drawRays(brush, {330, 250}, fade(snow, 0.35));
    drawHouses(brush, day, 318, 112, 0.1, 4);
    drawPavement(brush, 314);
    act(brush, 62, 348, 0.66, oldMayor(),
        walking().leaning(-8).looking(-12).feels(smug).left(-40, -120).right(42, -66).holds(suitcase, 48,
                                                                                            -42));
    // Greys what is painted so far left of a wavy edge at about x = 134 to 172, the old mayor
    // included. Bunting, ribbon and the new mayor come later and so keep their colours, even where
    // the ribbon reaches into the grey.
    drain(brush, smooth({corner(-20, -20),
                         corner(140, -20),
                         {172, 80},
                         {134, 180},
                         {168, 290},
                         {136, 380},
                         corner(170, 500),
                         corner(-20, 500)}));
    drawBunting(brush, {172, 84}, {440, 72}, 34, 22);
    const Shape leftRibbon = smooth({corner(-10, 350),
                                     {60, 362},
                                     {120, 352},
                                     corner(150, 330),
                                     corner(144, 346),
                                     corner(156, 362),
                                     {116, 384},
                                     {60, 394},
                                     corner(-10, 382)});
    const Shape rightRibbon = smooth({corner(430, 346),
                                      {350, 360},
                                      {290, 356},
                                      corner(222, 318),
                                      corner(226, 342),
                                      corner(212, 354),
                                      {290, 390},
                                      {350, 392},
                                      corner(430, 378)});
    brush.solid(leftRibbon, cherry);
    brush.solid(rightRibbon, cherry);
    drawShadow(brush, 300, 464, 60);
    act(brush, 300, 462, 1.2, mayor(),
        Pose().left(-50, -92).right(-24, -74).looking(-9, 2).leaning(3).feels(laughing).holds(scissors, -80,
                                                                                              -92, 1, 4));
}

// The sweeper hugs a star; behind him a magpie helps itself.
void collectTheStars(Brush& brush) {
    drawStreet(brush, morning, 266, 90, 14);
    for (unsigned i = 0; i < 11; ++i)
        brush.solid(star(30 + i * 38.0, 320 + 110 * scatter(i * 3 + 1), 15 + 7 * scatter(i), 0.52), sun,
                    {2.8, {2, 2}});
    put(brush, broom, 216, 402);
    drawShadow(brush, 118, 432, 54);
    act(brush, 118, 430, 1.2, sweeper(),
        Pose().left(12, -66).right(-12, -82).looking(8, 3).feels(laughing).leaning(3, 6).holds(
            painted(star(0, 0, 50, 0.58), sun), 0, -74));
    put(brush, magpie, 296, 462, 2.7);
}

constexpr Face cross{Eyes::open, Mouth::sulk, -9, -3};

// Madam Tut protests, Mr. Hush covers his ears; Little Nimbus already dances.
void mindTheGrumblers(Brush& brush) {
    drawSky(brush, morning);
    drawHouses(brush, morning, 300, 96, 0.35, 24);
    drawPavement(brush, 296, Kerb::road, 90);
    act(brush, 76, 462, 1.02, nimbus(Temper::cheered),
        Pose()
            .stepping({-34, -30}, {14, -5})
            .leaning(-8, -6)
            .left(-58, -146, Hand::open)
            .right(46, -106)
            .feels(laughing)
            .holds(candyfloss, 48, -150));
    act(brush, 198, 462, 1.02, tut(Temper::sulking),
        walking().looking(3).feels(cross).right(50, -100).holds(noMusicSign, 50, -104, 1.1, 8));
    // Mirrored, so that his nightcap hangs away from the others.
    brush.at(322, 462, 1.02, 0, [&] {
        // brush.at has already moved and scaled the drawing, so he is drawn at 0, 0 with scale 1.
        // The flip turns around that origin; with his place given to act instead, he would be
        // thrown to the other side of it.
        brush.flipped([&] {
            act(brush, 0, 0, 1, hush(Temper::sulking), Pose().left(-48, -146).right(48, -146).feels(cross));
        });
    });
    drawNote(brush, 26, 210, 1.2, magenta);
}

// The quarrelling neighbours wave cheek to cheek over a hedge that only one of them trims.
void loveWins(Brush& brush) {
    drawWall(brush, peach, Bricks::some);
    const Shape window = smooth({corner(54, 330),
                                 corner(54, 120),
                                 {104, 48},
                                 {210, 22},
                                 {316, 48},
                                 corner(366, 120),
                                 corner(366, 330)});
    // Both stand at y = 440, well below the window's foot at 330, and the opening cuts them off
    // there. The sill is painted afterwards to cover the frame's lower edge.
    drawOpening(brush, window, hex(0x8E5BB8), hex(0xFFB37A), [&] {
        act(brush, 130, 440, 1.5, gentleman(),
            Pose().bust().left(-46, -160, Hand::open).leaning(3, 4).looking(5).feels(laughing));
        act(brush, 290, 440, 1.5, lady(),
            Pose().bust().right(46, -160, Hand::open).leaning(-3, -4).looking(-5));
    });
    brush.solid(box(26, 322, 368, 24, 8), snow);
    drawHedge(brush, box(-20, 366, 232, 150, 5), leaf);
    drawHedge(brush, cloud(330, 468, 124, 116, 13, 0.26), lime);
    brush.solid(heart(206, 92, 20), cherry);
    brush.solid(heart(92, 112, 11), cherry);
    brush.solid(heart(334, 104, 13), cherry);
}

// An arm that reaches in with a treat: it starts outside the frame and ends at the hand, and skin
// is an index into skins, so it must not be negative. lift is how far the treat sits above the
// hand's centre; -30 hangs the ice cream below it, at 360 for a hand at 330.
struct Offer {
    Spot from, to;
    int skin;
    Colour sleeve;
    Thing treat;
    double scale = 1.5, lift = 24;
};

void drawOffer(Brush& brush, const Offer& offer) {
    const Colour skin = skins[static_cast<size_t>(offer.skin)];
    const std::vector<Spot> way{offer.from, (offer.from + offer.to) * 0.5 + Spot{0, 8}, offer.to};
    brush.solid(tube(way, 17, 14), skin);
    brush.solid(tube(part(way, 0, 0.6), 21, 20), offer.sleeve);
    put(brush, offer.treat, offer.to.x, offer.to.y - offer.lift, offer.scale);
    // The hand comes last, so it closes over the treat. The sleeve before it is wider than the arm
    // and hides the first 0.6 of it.
    brush.solid(disc(offer.to.x, offer.to.y, 16), skin);
}

// Six hands feed the mayor at once.
void giveThemWhatTheyWant(Brush& brush) {
    drawWall(brush, sun);
    drawRays(brush, {210, 270}, fade(snow, 0.4));
    act(brush, 210, 560, 1.7, mayor(),
        Pose().bust().left(-30, -66).right(30, -66).looking(0, 3).feels(amazed));
    drawOffer(brush, {{-20, 150}, {56, 190}, 0, teal, cupcake});
    drawOffer(brush, {{440, 130}, {364, 180}, 4, magenta, doughnut});
    drawOffer(brush, {{-20, 330}, {76, 326}, 3, cherry, pie});
    drawOffer(brush, {{440, 330}, {350, 330}, 1, blue, iceCream(2), 0.85, -30});
    drawOffer(brush, {{90, 500}, {118, 424}, 2, leaf, doughnut});
    drawOffer(brush, {{330, 500}, {306, 426}, 0, coral, cupcake});
}

// Three proud carriers spell NUF; one begins to suspect.
void spellItOut(Brush& brush) {
    drawTent(brush, mix(sun, cream, 0.5), cream, 360);
    // carrying is const and serves as a base, from which the calls below make a pose for each
    // carrier. The U is painted first but stands in the middle; the outer two, 16 lower, come in
    // front of it.
    const Pose carrying = Pose().left(-46, -62).right(46, -62);
    act(brush, 210, 474, 1.26, girl(), carrying.feels(laughing).holds(letterCard('U', blue), 0, -66, 1.1));
    act(brush, 72, 490, 1.26, baker(), carrying.holds(letterCard('N', cherry), 0, -66, 1.1, -6));
    act(brush, 348, 490, 1.26, boy(),
        carrying.feels(worried).looking(-11, 6).holds(letterCard('F', grape), 0, -66, 1.1, 6));
}

// Madam Tut, still cross, jumps with the cheerleaders' pompoms; a first flower opens in her hair.
void whatsThatSpell(Brush& brush) {
    drawPark(brush, day, 300);
    for (int i = 0; i < 4; ++i)
        brush.stroke({{-20, 340.0 + i * 44}, {440, 340.0 + i * 44}}, bright(grass), 12);
    act(brush, 62, 456, 0.92, girl(), Pose().looking(10, -6).feels(amazed));
    act(brush, 362, 456, 0.92, redhead(),
        Pose().looking(-10, -6).feels(laughing).left(-12, -88).right(12, -88));
    // Feet at 400 and a shadow at 458 make the jump; a standing figure such as the sweeper has a
    // distance of 2 between them.
    drawShadow(brush, 212, 458, 50);
    act(brush, 212, 400, 1.24, tut(Temper::sulking),
        Pose().left(-66, -158).right(66, -158).stepping({-58, -26}, {58, -26}).feels(cross));
    put(brush, bouquet, 246, 112, 0.8);
    // The pompoms are laid on by frame coordinates, 88 to either side of her x of 212, and do not
    // follow when her pose or place changes.
    put(brush, pompom(magenta), 124, 196);
    put(brush, pompom(magenta), 300, 196);
}

// Button the dog has the armchair; his party hat blocks the firefighter's view.
void floatsForAll(Brush& brush) {
    drawTent(brush, mix(sky, snow, 0.35), mix(sky, snow, 0.7), 330);
    act(brush, 54, 366, 0.94, baker(), cheering().looking(7, 7));
    act(brush, 158, 366, 0.94, fireman(), Pose().looking(7, 7).feels(worried));
    act(brush, 262, 366, 0.94, girl(), cheering().looking(-7, 7));
    act(brush, 366, 366, 0.94, boy(), cheering().looking(-7, 7));
    brush.solid(box(-10, 306, 440, 12, 4), cherry, {3, {2, 2}});
    put(brush, armchair(grape), 130, 474);
    put(brush, dog, 112, 428, 2.1);
    put(brush, hat(partyCone), 162, 306, 0.72, -6);
    put(brush, flipped(snailFloat), 334, 470, 0.86);
}

}  // namespace

// The index is the story's place in the magazine's order, so moving an entry changes which picture
// belongs to which story. The array holds exactly eight: a ninth would not compile, and a missing
// one would leave a null pointer at the end.
const Scenes scenes01To08{inaugurationDay,      collectTheStars, mindTheGrumblers, loveWins,
                          giveThemWhatTheyWant, spellItOut,      whatsThatSpell,   floatsForAll};

}  // namespace atelier::stories
