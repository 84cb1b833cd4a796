/*
 * Draws stories seventeen to twenty-four and lists them in order at the end. The stranger and the
 * crystal ball share one hat outline, so that the joke can be recognised, and the lost heart is
 * painted as a layer of its own in the foreground. Windows and the tent's entrance cut off the
 * views behind them. Hands, strings and trails are matched to figures by separate numbers, so a
 * change to a pose or a place needs a look at its partners.
 */
#include "atelier/people/body.h"
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// The outline is centred on x = 0 with the brim's ends at y = 0, so that its origin sits on a head
// wherever it goes. It is used at full size on the lamp post and at 0.68 in the crystal ball.
Shape bowlerHat() {
    return smooth({corner(-46, 0),
                   {-32, -4},
                   {-28, -46},
                   {0, -56},
                   {28, -46},
                   {32, -4},
                   corner(46, 0),
                   {28, 10},
                   {-28, 10}});
}

// A lamp post that somebody gave a hat and a scarf.
void drawStranger(Brush& brush) {
    drawPuff(brush, 130, 90, 1.6, hex(0x5B4F86));
    drawPuff(brush, 290, 70, 1.7, hex(0x5B4F86));
    brush.solid({{276, 100}, {256, 150}, {272, 148}, {256, 194}, {294, 134}, {278, 136}, {294, 100}}, sun,
                {3, {2, 2}});
    drawLampPost(brush, 210, 356, 1.04, true);
    put(brush, painted(bowlerHat(), ink), 210, 104);
    brush.solid(smooth({{190, 162}, {210, 168}, {230, 162}, {234, 176}, {210, 184}, {186, 176}}), cherry);
    brush.solid(smooth({corner(222, 176), corner(238, 174), {248, 212}, corner(242, 238), corner(224, 236)}),
                cherry);
}

void drawCrystalBall(Brush& brush) {
    brush.solid(box(172, 420, 76, 24, 9), sun);
    // The glow comes before the ball, which then covers its bright centre and leaves a halo around
    // the rim: the light reaches 130, the ball 62.
    glow(brush, 210, 370, 130, fade(lilac, 0.7));
    brush.solid(disc(210, 368, 62), mix(glass, lilac, 0.4), {4, {7, 7}});
    brush.fill(box(205, 360, 10, 66, 2), ink);
    brush.fill({{196, 366}, {190, 346}, {230, 346}, {224, 366}}, ink);
    brush.fill({{214, 372}, {236, 382}, {230, 398}, {212, 382}}, ink);
    // At 0.68 the crown's top is 56 * 0.68, about 38, above y = 348, so near 310. The ball begins
    // at 306, which leaves the hat about 4 to spare, and nothing here clips it.
    brush.at(210, 348, 0.68, 0, [&] { brush.fill(bowlerHat(), ink); });
    brush.stroke(path({{166, 354}, {174, 334}, {188, 322}}), snow, 6);
}

// Juniper Vale's crystal ball shows a tall dark stranger, who stands right behind.
void darkOmens(Brush& brush) {
    drawWall(brush, hex(0x6A3FA8));
    drawRays(brush, {210, -60}, fade(magenta, 0.3));
    const Shape entrance =
        smooth({corner(112, 480), {112, 180}, {144, 98}, {210, 68}, {276, 98}, {308, 180}, corner(308, 480)});
    drawOpening(brush, entrance, storm.top, storm.low,
                [&] { brush.at(0, 34, 1, 0, [&] { drawStranger(brush); }); });
    put(brush, hat(topHat), 84, 244, 1.1, -12);
    act(brush, 82, 520, 1.12, bareheadedMayor(),
        Pose().bust().left(-54, -134).right(40, -100).looking(10, 4).feels(amazed).leaning(-4));
    act(brush, 340, 520, 1.12, juniper(),
        Pose().bust().left(-66, -150, Hand::open).right(-20, -96).looking(-9, 3).feels(singing).leaning(-3));
    brush.solid(smooth({corner(-20, 440), {210, 418}, corner(440, 440), corner(440, 500), corner(-20, 500)}),
                teal, {4, {4, 7}});
    drawCrystalBall(brush);
}

// A girl in rain boots conducts three frogs.
void aNewDay(Brush& brush) {
    drawSky(brush, morning);
    drawRays(brush, {300, 150}, fade(snow, 0.4));
    constexpr Colour rainbow[] = {cherry, tangerine, sun, leaf, sky, grape};
    // Rings shrink by 13 and are 14 wide, so neighbours overlap by 1 and no gap shows. Radii go
    // from 250 to 185 around y = 320, and the hill and the pond painted later hide the lower half.
    for (int i = 0; i < 6; ++i)
        brush.ring(disc(190, 320, 250 - i * 13), mix(rainbow[i], morning.haze, 0.35), 14);
    drawHouses(brush, morning, 300, 60, 0.5, 41);
    drawHill(brush, {{-30, 300}, {120, 276}, {300, 290}, {450, 270}}, grass);
    drawTree(brush, 386, 306, 0.9, pink, 5);
    const Shape pond = smooth({{-40, 400}, {60, 350}, {250, 344}, {450, 366}, {470, 520}, {-40, 520}});
    brush.solid(pond, sky, {4, {0, -6}});
    drawShadow(brush, 108, 384, 50);
    act(brush, 104, 380, 1.12, conductor(),
        Pose()
            .right(62, -134)
            .left(-52, -130, Hand::open)
            .looking(12, 3)
            .feels(singing)
            .leaning(5)
            .holds(painted({{0, 0}, {34, -36}}, wood), 58, -132));
    put(brush, frog(Song::singing), 206, 450, 1.5);
    put(brush, frog(Song::resting), 288, 422, 1.5);
    put(brush, frog(Song::singing), 370, 450, 1.5);
    drawNote(brush, 216, 346, 1.2, grape);
    drawNote(brush, 282, 306, 1.4, cherry);
    drawNote(brush, 356, 346, 1.2, blue);
}

// The cousins crowd the windows; the goose has one to herself.
void familyMatters(Brush& brush) {
    drawWall(brush, sky);
    brush.solid(box(18, 20, 384, 500, 4), lilac, {4, {10, 0}});
    brush.solid(box(0, -12, 420, 76, 10), coral, {4, {4, 6}});

    struct Flat {
        int hair;  // of whoever lives there, or of the taller one
        Colour shirt;
        Face mood;
        HatKind hat = bareHead;
        int glasses = 0;
    };
    // Row by row, three to a row. The goose's entry, index 4, shows no cousin of its own, yet its
    // snow shirt is worn by the second cousin in window 1, so it cannot be left blank.
    const Flat flats[9] = {{1, teal, glad},
                           {4, sun, laughing},
                           {7, cherry, amazed},
                           {12, blue, singing},
                           {0, snow, glad},
                           {5, pink, glad, flower},
                           {9, leaf, laughing, bareHead, 1},
                           {6, sky, smug, bow},
                           {2, magenta, glad}};
    constexpr int gooseFlat = 4;
    for (int i = 0; i < 9; ++i) {
        const Flat& flat = flats[i];
        const bool hasGoose = i == gooseFlat;
        // Integer division picks the row and the remainder the column: window 5 gets x = 338 and
        // sill = 326. The goose's sill board runs from 140 to 280, just where its neighbours'
        // boards end and begin, so a larger half would make them overlap.
        const double x = 82 + i % 3 * 128, sill = 187 + i / 3 * 139, half = hasGoose ? 56 : 44;
        const Shape window = smooth({corner(x - half, sill),
                                     corner(x - half, sill - 72),
                                     {x, sill - (hasGoose ? 122 : 108)},
                                     corner(x + half, sill - 72),
                                     corner(x + half, sill)});
        drawOpening(brush, window, hex(0x6B4A9C), hasGoose ? sun : hex(0xC98AC0), [&] {
            const Character taller = cousin(flat.hair, flat.shirt, flat.hat, flat.glasses, i % 4 ? 0 : 1);
            if (hasGoose) {
                put(brush, goose, x - 4, sill + 6, 1.45);
            } else if (i % 2 == 0) {
                // With the goose in window 4, the even ones left are the corners 0, 2, 6 and 8.
                // The formula gives -8 in the left column and 8 in the right, so they look
                // outwards.
                act(brush, x, sill + 76, 0.8, taller,
                    Pose().bust().left(-50, -136).looking(i % 3 * 8 - 8, 4).feels(flat.mood));
            } else {
                // The second cousin is put together from two other entries: in window 3 the hair
                // comes from entry 5 and the shirt from entry 6. With 8 - i and the wrap at 9 the
                // indices stay within the array.
                const Flat& other = flats[8 - i];
                act(brush, x - 22, sill + 62, 0.62, cousin(other.hair, flats[(i + 3) % 9].shirt),
                    Pose().bust().looking(8));
                act(brush, x + 20, sill + 74, 0.64, taller, Pose().bust().looking(-8, 3).feels(flat.mood));
            }
        });
        brush.solid(box(x - half - 14, sill - 2, 2 * half + 28, 13, 5), hasGoose ? sun : snow, {3, {2, 2}});
    }
}

// The cake rolls off, Flora Finkel runs, a boy waits below with a fork.
void halfwayCake(Brush& brush) {
    drawSky(brush, day);
    drawPuff(brush, 180, 92, 1.2);
    drawPuff(brush, 370, 124);
    drawHouses(brush, day, 420, 62, 0.5, 51);
    drawHill(brush, {{-40, 222}, {100, 276}, {240, 350}, {330, 406}, {470, 450}}, grass);
    for (unsigned i = 0; i < 9; ++i) {
        const Shape crumb =
            cloud(8 + i * 15 + 8 * scatter(i), 266 + i * 8 + 12 * scatter(i + 5), 6, 5, 5, 0.2);
        brush.solid(crumb, i % 3 ? sand : pink, {1.8, {1, 1}});
    }
    act(brush, 50, 262, 0.8, flora(),
        running()
            .leaning(22, -10)
            .right(70, -110, Hand::open)
            .left(54, -84, Hand::open)
            .feels(amazed)
            .looking(12, 3));
    // The lines fall 22 over 40, a slope of about 29 degrees, which is also the turn given to the
    // cake float below; both follow the hill.
    for (int i = 0; i < 3; ++i)
        drawSpeedLine(brush, {120.0 + i * 18, 238.0 - i * 36}, {160.0 + i * 18, 260.0 - i * 36}, 5);
    for (int i = 0; i < 4; ++i) drawPuff(brush, 92 + i * 20, 332 + i * 13, 0.4 + 0.1 * i, fade(cream, 0.9));
    put(brush, cakeFloat, 204, 356, 1.06, 29);
    act(brush, 356, 472, 0.8, boy(),
        Pose().right(54, -140).left(-40, -64).looking(-9, -5).feels(laughing).holds(fork, 56, -150, 1.5, 10));
}

// At sunrise the tuba breathes out; its neighbour loses his balance, Kofi Sprint never.
void namaste(Brush& brush) {
    drawSky(brush, morning);
    glow(brush, 170, 210, 260, fade(sun, 0.8));
    brush.fill(disc(170, 200, 104), hex(0xFFF0B0));
    drawPuff(brush, 60, 80, 1.3);
    drawPuff(brush, 340, 60, 1.5);
    drawHill(brush, {{-30, 316}, {130, 286}, {300, 296}, {450, 270}}, lime);
    drawHill(brush, {{-30, 372}, {150, 356}, {450, 372}}, grass);
    drawTree(brush, 24, 330, 1.2, leaf, 2);
    // The base for all three. Kofi keeps it as it is, while the others replace the arms and add to
    // it; it is const, so their calls leave it unchanged for the next.
    const Pose balanced = Pose().stepping({-3, -5}, {2, -42}).left(-5, -90).right(5, -90).feels(asleep);
    act(brush, 58, 446, 1, kofi(), balanced);
    act(brush, 164, 458, 1.08, musician(),
        balanced.left(14, -92).right(44, -70).looking(7, 3).holds(tuba, 44, -46, 1.05, 24));
    act(brush, 302, 452, 1, gentleman(),
        balanced.leaning(27, -6).feels(amazed).left(-62, -140, Hand::open).right(62, -130, Hand::open));
    drawNote(brush, 264, 176, 1.5, grape);
    drawNote(brush, 318, 130, 1.2, cherry);
}

// The hat runs the town; outside, the mayor floats past on balloons.
void takeABreak(Brush& brush) {
    drawWall(brush, hex(0x9BD8C6));
    drawOpening(brush, box(56, 72, 308, 200, 6), day.top, day.low, [&] {
        drawPuff(brush, 100, 90);
        drawPuff(brush, 340, 200, 1.2);
        drawHouses(brush, day, 300, 54, 0.4, 84);
        constexpr Colour balloons[] = {cherry, sun, sky, leaf, magenta};
        // The strings meet at 152, 160, close to the mayor's raised hand: 128 + 38 * 0.66 is about
        // 153 and 272 - 166 * 0.66 about 162. Move or scale him and this point has to follow. Odd
        // balloons float 18 higher.
        for (int i = 0; i < 5; ++i)
            drawBalloon(brush, 96 + i * 26, 112 - i % 2 * 18, 0.64, balloons[i], {152, 160});
        act(brush, 128, 272, 0.66, holidayMayor(),
            Pose()
                .right(38, -166)
                .left(-50, -146, Hand::open)
                .stepping({-20, -16}, {16, -8})
                .leaning(-6)
                .feels(laughing));
    });
    put(brush, armchair(coral), 210, 420, 1.1);
    put(brush, hat(topHat), 210, 368, 1.15);
    drawDesk(brush, 388);
    put(brush, telephone, 346, 376, 1.15, -8);
}

// Two firefighters catch a leaping marshmallow in the jumping sheet.
void emergency(Brush& brush) {
    drawStreet(brush, evening, 326, 96, 61);
    put(brush, fireEngine, 150, 366);
    put(brush, cocoa, 322, 250, 1.6);
    drawPuff(brush, 318, 74, 1, fade(snow, 0.7));
    drawPuff(brush, 346, 32, 0.7, fade(snow, 0.6));
    brush.stroke(path({{272, 112}, {226, 78}, {182, 92}, {168, 132}}), fade(snow, 0.8), 5);
    put(brush, marshmallow, 170, 184, 1.55, -14);
    // The sheet is painted before the firefighters, so that their hands lie over it: at scale 1.16
    // the hands nearer the middle come to 476 - 72 * 1.16, about 392, against the sheet's centre
    // at 390.
    brush.solid(oval(206, 390, 110, 30), snow, {5, {4, 6}});
    brush.fill(oval(206, 390, 62, 16), cherry);
    act(brush, 66, 476, 1.16, fireman(), Pose().right(54, -72).left(30, -58).looking(9, -8).feels(amazed));
    act(brush, 348, 476, 1.16, firewoman(), Pose().left(-54, -72).right(-30, -58).looking(-9, -8));
}

// Legs and shoes go first, so that the heart covers where they begin; the arm and the face go on
// top of it. The arm ends at 278, 348, next to the umbrella's 280, 350 in the scene below, and has
// to move with it.
void drawLostHeart(Brush& brush) {
    for (const double side : bothSides) {
        const double x = 216 + side * 24;
        brush.solid(tube({{216 + side * 20, 388}, {x, 414}, {x, 436}}, 7, 7), cherry);
        brush.solid(oval(216 + side * 29, 442, 15, 9), sun);
    }
    brush.solid(heart(216, 334, 66), cherry, {4.4, {8, 8}});
    brush.solid(tube({{262, 340}, {278, 352}, {278, 348}}, 7, 8), cherry);
    put(brush, faceOf(glad), 216, 324, 2);
}

// The lost heart waits in the rain, on a bench under the lost umbrella.
void iLeftMyHeart(Brush& brush) {
    drawStreet(brush, storm, 316, 92, 94);
    // The wash tints what is there so far, the street alone. Lamp, mayor, rain and heart come
    // afterwards and keep their own colours.
    wash(brush, hex(0xC9BDE6));
    drawLampPost(brush, 372, 400, 1.3, true);
    act(brush, 56, 352, 0.62, mayor(),
        running().right(62, -120, Hand::open).left(-60, -124, Hand::open).feels(amazed).looking(12));
    // Rain falls over street and mayor, but bench, umbrella and heart are painted later and stay
    // free of it.
    drawRain(brush);
    put(brush, bench, 221, 460);
    glow(brush, 216, 330, 150, fade(pink, 0.6));
    put(brush, umbrella, 280, 350, 1.55, -16);
    drawLostHeart(brush);
}

}  // namespace

const Scenes scenes17To24{darkOmens, aNewDay,    familyMatters, halfwayCake,
                          namaste,   takeABreak, emergency,     iLeftMyHeart};

}  // namespace atelier::stories
