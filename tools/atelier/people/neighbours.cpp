/*
 * Defines the neighbours as characters and gathers them, posed and each paired with a colour, into
 * one list. Each character function returns plain data, the build, the colours and the features,
 * plus a costume of pointers to the drawing functions above it. Those functions paint in layers
 * from back to front, so a later shape often hides the edge of an earlier one. What a neighbour
 * carries is drawn around its own origin, and neighbours() passes it to the pose with a place near
 * the hand. Otto's tuba is the exception: it belongs to his costume.
 */
#include "atelier/people/cast.h"

#include "atelier/people/hair.h"
#include "atelier/people/wardrobe.h"

#include <cmath>

namespace atelier::people {

namespace {

// --- what they carry, drawn around the grip

void drawCake(Brush& brush) {  // a slice on its plate
    brush.solid(oval(0, 4, 25, 6), snow, {2.8, {1, 2}});
    // The filling runs from -22 to 22 while the slice ends at -18 and 19, so it relies on solid to
    // keep what the callback paints inside the outline. The lolly, the skirt and the hat band
    // below do the same.
    brush.solid({{-18, -16}, {19, -10}, {19, 2}, {-18, 2}}, sand, {2.8, {2, 2}},
                [&] { brush.fill(box(-22, -9, 44, 4), magenta); });
    brush.solid(smooth({corner(-18, -16), {-14, -24}, {0, -20}, corner(19, -10), {4, -12}}), pink,
                {2.8, {2, 2}});
    brush.solid(disc(-9, -26, 5), cherry, {2.6, {1, 1}});
}

void drawJunipersBrush(Brush& brush) {  // 100 long, its tip up
    brush.solid(
        smooth({corner(-3, 44), {-4.6, 10}, corner(-4, -16), corner(4, -16), {4.6, 10}, corner(3, 44)}),
        tangerine, {2.8, {2, 0}});
    // The metal band covers the end of the handle at y = -16, and the bristles start at its upper
    // edge, -28.
    brush.solid(box(-5.4, -28, 10.8, 14, 2), silver, {2.6, {1.6, 0}});
    brush.solid(smooth({corner(-5, -28), {-9, -40}, corner(2, -58), {9, -40}, corner(5, -28)}), magenta,
                {2.8, {2, 2}});
}

void drawLolly(Brush& brush) {
    // The stick goes first, because the ice reaches down to y = 4 and hides its upper end.
    brush.solid(box(-3, 0, 6, 22, 3), sand, {2.6, {1, 0}});
    brush.solid(smooth({corner(-12, 4), {-12, -24}, {0, -38}, {12, -24}, corner(12, 4)}), sun,
                {2.8, {2.4, 2.4}}, [&] {
                    // Only the top and bottom bands are painted. The yellow base colour shows
                    // between them, from y = -19 to -7, as it does on the vest in kofiBody.
                    brush.fill(box(-20, -44, 40, 25), cherry);
                    brush.fill(box(-20, -7, 40, 14), teal);
                });
}

void drawBook(Brush& brush) {
    brush.solid(box(-17, -22, 34, 44, 4), magenta, {2.8, {2, 3}});
    brush.fill(box(11, -19, 4, 38, 1), snow);
    brush.solid(heart(-2, -2, 8), sun, {2.4, {1, 1}});
}

void drawRoundGlasses(Brush& brush, Spot middle, double apart, double radius, Colour rim) {
    for (const double s : bothSides) {
        const Shape lens = disc(middle.x + s * apart, middle.y, radius);
        brush.fill(lens, fade(glass, 0.4));
        // The narrow rim lies on a wider dark ring, so 1.3 of the dark shows on either side of it.
        brush.ring(lens, line(rim), 4.8);
        brush.ring(lens, rim, 2.2);
    }
}

// Bumps around a square, with a notch between each two.
std::vector<Spot> blockOfCurls() {
    // The outline runs from the left temple over the top to the right one. Points wrapped in
    // corner are sharp and the others round, which gives round bumps with sharp notches.
    std::vector<Spot> curls{{-44, -10}, corner(-43, -20)};
    Spot last = curls.back();
    for (const Spot bump : {Spot{-50, -27},
                            {-52, -42},
                            {-49, -56},
                            {-38, -65},
                            {-23, -68},
                            {-8, -70},
                            {8, -70},
                            {23, -68},
                            {38, -65},
                            {49, -56},
                            {52, -42},
                            {50, -27}}) {
        // The pull towards x = 0 below does nothing near the middle of the head, so notches on top
        // are pushed 3 downwards instead.
        const double down = std::abs(bump.x) < 40 ? 3 : 0;
        // Skips the first bump, which has only the two starting points before it. The factor 0.46
        // in place of 0.5 moves a notch inwards: between {-50, -27} and {-52, -42} it lands at x =
        // -46.92 instead of -51, and between {-8, -70} and {8, -70} at {0, -67}.
        if (curls.size() > 2)
            curls.push_back(corner((last.x + bump.x) * 0.46, (last.y + bump.y) * 0.5 + down));
        curls.push_back(bump);
        last = bump;
    }
    // Mirrors the two starting points in reverse order, so the outline ends level with where it
    // began.
    curls.insert(curls.end(), {corner(43, -20), {44, -10}});
    return curls;
}

// --- Flora, a cupcake

void floraBody(Brush& brush, const Pose&) {
    // The index must equal .build in flora(), since the skirt and bodice take their measurements
    // from it. The other body functions pair with their characters in the same way.
    const Build& b = builds[2];
    const double w = b.hip + 1.2, out = w + 20;
    brush.solid(
        smooth({corner(-b.waist, -80), corner(b.waist, -80), corner(out, -34), {0, -27}, corner(-out, -34)}),
        magenta, {lineWidth, {5, 3}}, [&] {
            // Draws six stripes, each followed by a gap of the same width. They fan out from 7
            // wide at the top to 11.6 at the bottom, along with the skirt: the first covers -35 to
            // -28 above and -58 to -46.4 below. They start above the skirt and end below it, so no
            // stripe stops short.
            for (double x = -5; x <= 5; x += 2)
                brush.fill({{x * 7, -82}, {(x + 1) * 7, -82}, {(x + 1) * 11.6, -20}, {x * 11.6, -20}},
                           pale(magenta));
        });
    brush.solid(torso(b, 1.4, -74), mint);
    // The frosting lies over the waist, where the skirt and the bodice meet, and so has to follow
    // both.
    brush.solid(cloud(0, -75, b.waist + 11, 8, 15, 0.14), snow);
    brush.solid(heart(0, -95, 9), magenta, {2.4, {1.6, 1.6}});
}

void floraHead(Brush& brush, const Pose&) {
    // The swirls shrink as they rise, and each covers the top of the one below. The skull cap
    // comes later and overlaps the lowest.
    brush.solid(oval(0, -47, 28, 15), pink);
    brush.solid(oval(2, -61, 20, 12), pink);
    brush.solid(oval(0, -73, 12, 9), pink);
    brush.stroke(path({{3, -86}, {5, -94}, {12, -98}}), line(leaf), 3);
    // Drawn after the stalk, whose foot at {3, -86} lies inside the cherry and is hidden.
    brush.solid(disc(2, -84, 7), cherry, {2.8, {2, 2}});
    brush.fill(disc(0, -86, 1.8), snow);
    brush.solid(skullCap(roundFringe, 1), pink);
    brush.stroke(path({{-28, -26}, {-19, -34}, {-6, -38}}), bright(bright(pink)), 4);
    for (const Spot s : {Spot{-14, -49}, {12, -45}, {-6, -63}, {16, -62}, {24, -29}, {4, -35}})
        brush.at(s.x, s.y, 1, s.x * 9,
                 [&] { brush.fill(box(-3.4, -1.4, 6.8, 2.8, 1.4), s.x > 0 ? sun : teal); });
}

// --- Juniper, a paint brush

void juniperBody(Brush& brush, const Pose&) {
    const Build& b = builds[0];
    brush.solid(torso(b, 3, -32, 7), snow, {lineWidth, {5, 4}}, [&] {
        // Height picks the colour: -84 is magenta, -64 is yellow and -48 is teal. Moving a blot
        // across -80 or -60 recolours it.
        for (const Spot s : {Spot{-12, -84}, {12, -64}, {-6, -48}})
            brush.fill(cloud(s.x, s.y, 7.4, 6.4, 5, 0.2), s.y < -80 ? magenta : s.y < -60 ? sun : teal);
        brush.fill(disc(4, -92, 3), sky);
        brush.fill(disc(-16, -60, 2.6), tangerine);
    });
}

void juniperNeck(Brush& brush, const Pose&) {
    brush.solid(smooth({{-22, -120}, {0, -114}, {22, -120}, {23, -110}, {0, -102}, {-23, -110}}), tangerine,
                {lineWidth, {2, 3}});
}

void juniperHead(Brush& brush, const Pose&) {
    // The tips are corners and the valleys between them are smooth, the reverse of blockOfCurls.
    const Shape spikes = hairCap(spikyFringe, {{-46, -10},
                                               corner(-60, -30),
                                               {-42, -34},
                                               corner(-52, -60),
                                               {-27, -50},
                                               corner(-22, -80),
                                               {-4, -56},
                                               corner(14, -88),
                                               {21, -55},
                                               corner(46, -70),
                                               {41, -40},
                                               corner(62, -36),
                                               {46, -12}});
    brush.solid(spikes, magenta, {lineWidth, {5, 5}}, [&] {
        // The blue patch reaches up to about y = -58, so only what sticks out beyond it stays
        // magenta, such as the spike at {14, -88}. This gives her hair the look of a brush dipped
        // in paint.
        const Shape dry = cloud(0, -8, 54, 50, 11, 0.1);
        brush.solid(dry, blue, {3, {4, 4}});
        brush.stroke(path({{-28, -32}, {-19, -41}, {-6, -45}}), bright(bright(blue)), 4);
    });
}

// --- Kofi, an ice lolly

void kofiBody(Brush& brush, const Pose&) {
    const Build& b = builds[1];
    // Bare skin goes down first and the vest over it, so skins[4] has to agree with .skin in
    // kofi().
    brush.solid(torso(b, 0, -58), skins[4]);
    const double w = b.chest + 1;
    // Half an outline, from the centre of the neckline to the centre of the hem; mirrored supplies
    // the other side. halfWidth gives the body's width at each height, so the vest keeps just
    // outside it.
    brush.solid(mirrored({{0, -110},
                          {7, -111},
                          corner(10, -120),
                          corner(17, -118),
                          {15, -106},
                          corner(w, -95),
                          {halfWidth(b, -82) + 1.4, -82},
                          corner(halfWidth(b, -58) + 1.6, -58),
                          {0, -55}}),
                sun, {}, [&] {
                    brush.fill(box(-40, -130, 80, 38), cherry);
                    brush.fill(box(-40, -74, 80, 30), teal);
                });
}

void kofiHead(Brush& brush, const Pose&) {
    brush.solid(hairCap(blockFringe, blockOfCurls()), black);
    for (const double x : {22.0, 31.0})
        brush.stroke({{x + 6, -18}, {x, -29}, {x + 7, -40}}, deep(deep(black)), 3);
    for (const Spot s : {Spot{-28, -34}, {-10, -42}, {8, -34}, {-16, -28}, {6, -50}, {-28, -48}}) {
        brush.stroke(path({s + Spot{-4, 2}, s + Spot{0, -2}, s + Spot{4, 2}}), deep(deep(black)), 2.4);
    }
}

// --- Mabel, a well kept garden

void mabelBehindHead(Brush& brush, const Pose&) {
    // The far side of the hat brim, in a darker shade. The near side is painted in mabelHead, so
    // the two need to keep about the same width, 74 here and 75 there.
    brush.solid(oval(0, -16, 74, 16), deep(sand));
    brush.solid(cloud(0, 10, 50, 36, 11, 0.14, 0.2), silver);
}

void mabelBody(Brush& brush, const Pose&) {
    const Build& b = builds[0];
    brush.solid(torso(b, 2, -18, 19), leaf, {lineWidth, {5, 4}}, [&] {
        for (const Spot s : {Spot{12, -66}, {-12, -52}, {17, -43}, {-1, -36}, {-20, -33}}) {
            // Five petals, 1.2566 radians or 72 degrees apart, at 4 from the middle. With a radius
            // of 3 they overlap, and the yellow disc drawn last closes the hole they leave.
            // Flowers right of x = 0 are pink, the others white.
            for (int i = 0; i < 5; i++)
                brush.fill(disc(s.x + 4 * std::cos(i * 1.2566), s.y + 4 * std::sin(i * 1.2566), 3),
                           s.x > 0 ? pink : snow);
            brush.fill(disc(s.x, s.y, 2.4), sun);
        }
    });
    // This hedge covers the lower edge of the dress.
    brush.solid(cloud(0, -19, b.hip + 21, 7, 15, 0.16), bright(leaf));
}

void mabelNeck(Brush& brush, const Pose&) { brush.solid(cloud(0, -112, 24, 8, 11, 0.14), snow); }

void mabelHead(Brush& brush, const Pose&) {
    belowHat(brush, [&] { brush.solid(skullCap(curlyFringe, 1), silver); });
    drawRoundGlasses(brush, {0, 6}, 17, 14.5, coral);
    brush.solid(smooth({corner(-42, -14), {-40, -46}, {-20, -62}, {20, -62}, {40, -46}, corner(42, -14)}),
                sand, {}, [&] { brush.fill(box(-50, -36, 100, 14), magenta); });
    // The brim covers the foot of the crown and part of its band: at the middle its upper edge is
    // at -29, so of the band, -36 to -22, only the top 7 stay visible.
    brush.solid(smooth({corner(-75, -19),
                        {-42, -27},
                        {0, -29},
                        {42, -27},
                        corner(75, -19),
                        {62, -7},
                        {34, -9},
                        {0, -12},
                        {-34, -9},
                        {-62, -7}}),
                sand);
    // Must follow the crown, or the hat would hide this pair, which rests on it above the brim.
    drawRoundGlasses(brush, {4, -43}, 11, 8.6, sky);  // her other ones
}

// --- Otto, a tuba

// The bell of his tuba rises behind his shoulder.
void ottoBehindBody(Brush& brush, const Pose&) {
    brush.solid(smooth({corner(30, -96),
                        {34, -140},
                        corner(16, -190),
                        {52, -198},
                        corner(92, -186),
                        {68, -140},
                        corner(58, -96)}),
                sun, {lineWidth, {5, 4}});
    // The opening spans x = 15 to 93 and so covers both upper corners of the bell, at 16 and 92.
    // The dark inside, shifted by 2 each way, makes it look hollow.
    brush.solid(oval(54, -189, 39, 11), deep(sun), {3, {0, 0}});
    brush.fill(oval(56, -187, 24, 6), fade(line(sun), 0.6));
}

void ottoBody(Brush& brush, const Pose&) {
    const Build& b = builds[2];
    brush.solid(torso(b, 2, -54, 3), blue);
    for (const double s : bothSides) brush.solid(oval(s * 25, -113, 12, 5.6), sun, {2.6, {1.4, 1.4}});
}

void ottoNeck(Brush& brush, const Pose&) {
    // The coil of the tuba has the neck slot to itself, so ottoWithoutTuba can leave it out while
    // ottoBody serves both versions.
    brush.solid(tube({{-30, -104}, {-46, -80}, {-30, -56}, {0, -50}, {32, -58}, {46, -84}}, 7, 13), sun,
                {lineWidth, {3.4, 3.6}});
    for (const double x : {-15.0, -3.0, 9.0}) {
        brush.solid(box(x - 4, -78, 8, 22, 3), snow, {2.4, {1, 1}});
        brush.solid(disc(x, -80, 5), sun, {2.4, {1, 1}});
    }
}

void ottoHead(Brush& brush, const Pose&) {
    brush.solid(skullCap(roundFringe, 1), blond);
    drawBobbleHat(brush, cherry, pink);
}

}  // namespace

Character flora() {
    return {.name = "Flora Finkel",
            .build = 2,
            .skin = 1,
            .hair = pink,
            .cloth = mint,
            .legs = magenta,
            .shoes = cherry,
            .iris = green,
            .sleeve = 0.4,
            .trouser = 0,
            .features = lashes,
            .costume = {.body = floraBody, .head = floraHead}};
}

Character juniper() {
    return {.name = "Juniper Vale",
            .build = 0,
            .skin = 2,
            .hair = blue,
            .cloth = snow,
            .legs = tangerine,
            .shoes = sky,
            .iris = green,
            .features = brows,
            .costume = {.body = juniperBody, .neck = juniperNeck, .head = juniperHead}};
}

Character kofi() {
    return {.name = "Kofi Sprint",
            .build = 1,
            .skin = 4,
            .hair = black,
            .cloth = cherry,
            .legs = cherry,
            .shoes = snow,
            .sleeve = 0,
            .trouser = 0.5,
            .features = brows,
            .costume = {.body = kofiBody, .head = kofiHead}};
}

Character mabel() {
    return {
        .name = "Mabel Thistlewood",
        .build = 0,
        .skin = 1,
        .hair = silver,
        .cloth = leaf,
        .legs = leaf,
        .shoes = cherry,
        .iris = blue,
        .trouser = 0,
        .costume = {.behindHead = mabelBehindHead, .body = mabelBody, .neck = mabelNeck, .head = mabelHead}};
}

Character otto() {
    // Starts from the version without the tuba and adds only the two tuba layers, so a change to
    // his colours or face there reaches both.
    Character who = ottoWithoutTuba();
    who.costume.behindBody = ottoBehindBody;
    who.costume.neck = ottoNeck;
    return who;
}

Character ottoWithoutTuba() {
    return {.name = "Otto Brumm",
            .build = 2,
            .skin = 0,
            .hair = blond,
            .cloth = blue,
            .legs = denim,
            .shoes = cherry,
            .iris = blue,
            .features = brows | moustache,
            .costume = {.body = ottoBody, .head = ottoHead}};
}

std::vector<Actor> neighbours() {
    // Hands and carried things are given as separate positions, so they must be moved together:
    // the cake at {52, -104} sits 6 right of and 12 above the hand at {46, -92}. Mabel's book goes
    // with her left hand instead, and Otto holds nothing.
    return {
        {flora(), Pose().left(-42, -66).right(46, -92).leaning(0, -4).holds(drawCake, 52, -104), mint},
        {juniper(),
         Pose()
             .left(-24, -58)
             .right(40, -84)
             .leaning(0, 5)
             .feels({Eyes::open, Mouth::grin})
             .holds(drawJunipersBrush, 44, -94, 1, 16),
         sun},
        {kofi(),
         Pose()
             .left(-42, -82)
             .right(46, -98)
             .stepping({-34, -24}, {24, -6})
             .leaning(7)
             .feels({Eyes::open, Mouth::laugh, 0, 2})
             .holds(drawLolly, 50, -112, 1, 14),
         sky},
        {mabel(),
         Pose()
             .left(-18, -70)
             .right(34, -62)
             .leaning(0, 3)
             .feels({Eyes::open, Mouth::content})
             .holds(drawBook, -20, -78, 1, -10),
         pink},
        {otto(),
         Pose().left(-18, -84).right(46, -66).leaning(0, -7).feels({Eyes::laughing, Mouth::smile, 0, 2}),
         lilac},
    };
}

}  // namespace atelier::people
