// Things that one owns, uses or wins.
#include "atelier/ui/Icon.h"

#include <cmath>

namespace atelier {

namespace {

void coin(Pen& p, const Tints&) {
    // The darker disc reaches down to y = 46 and the face just to 38, so 8 units of rim show
    // below, while at the top the face hides the rim.
    p.disc(0, 3, 43).solid(mix(sun, tangerine, 0.7), 5, 4);
    p.disc(0, -3, 41).solid(sun, 0, 5);
    p.disc(0, -3, 29).fill(mix(sun, tangerine, 0.45));
    p.star(0, -2, 24, 12, 5, 5).fill(lit(lit(sun)));
}

void gem(Pen& p, const Tints&) {
    const Points body{{-27, -36}, {27, -36}, {46, -9}, {0, 42}, {-46, -9}};
    // The facets reach past the body, to 50 at the sides and -40 at the top, so that no grape gap
    // is left along the edge. Drawing them inside the body cuts off the rest.
    p.poly(body, 6).fill(grape).inside([&] {
        p.poly({{-50, -9}, {-20, -9}, {0, 50}}).fill(mix(grape, lilac, 0.45));
        p.poly({{20, -9}, {50, -9}, {0, 50}}).fill(dark(grape));
        p.poly({{-50, -9}, {-20, -9}, {-28, -40}, {-50, -40}}).fill(lit(lilac));
        p.poly({{-20, -9}, {-28, -40}, {0, -40}}).fill(lilac);
        p.poly({{-20, -9}, {20, -9}, {0, -40}}).fill(lit(lit(lilac)));
        p.poly({{20, -9}, {28, -40}, {0, -40}}).fill(mix(grape, lilac, 0.6));
        p.poly({{20, -9}, {28, -40}, {50, -40}, {50, -9}}).fill(mix(grape, lilac, 0.15));
    });
    // The outline has to follow the facets, which would otherwise paint over its inner half.
    p.poly(body, 6).stroke(outlineOf(grape), 5);
}

void star(Pen& p, const Tints& t) { p.star(0, 4, 48, 24, 5, 9).solid(t.at(0, sun), 5, 6); }

void heart(Pen& p, const Tints& t) {
    // The path begins at the lower tip, climbs the left side to the notch at (0, -22) and returns
    // down the right. The control points mirror one another, so change them in pairs.
    p.moveTo({0, 42}).curveTo({-70, -4}, {-42, -52}, {0, -22}).curveTo({42, -52}, {70, -4}, {0, 42}).close();
    p.solid(t.at(0, cherry), 5, 6);
}

void lock(Pen& p, const Tints&) {
    // 180 to 360 degrees passes 270, which is up, so the shackle arches from y = -14 to a top of
    // -32.
    p.arc(0, -14, 18, 180, 360).tube(road, 10);
    p.rect(-33, -12, 66, 52, 13).solid(sun, 5, 6);
    p.disc(0, 10, 8).fill(outlineOf(sun));
    p.poly({{-4, 10}, {4, 10}, {7, 28}, {-7, 28}}, 2).fill(outlineOf(sun));
}

void hammer(Pen& p, const Tints&) {
    // The parts are laid out for an upright hammer and turned together about (3, 3), so edit them
    // as if it stood straight. The grip and the head follow the handle because they cover its
    // ends.
    p.at(3, 3, 1, 42, [&] {
        p.rect(-7.5, -18, 15, 66, 7).solid(wood, 5, 4);
        p.rect(-8, 22, 16, 26, 7).solid(cherry, 5, 4);
        p.poly({{-30, -44}, {14, -44}, {38, -30}, {36, -24}, {12, -18}, {-30, -18}}, 6).solid(glass, 5, 6);
        p.rect(-38, -48, 16, 34, 6).solid(sky, 5, 5);
    });
}

void helmet(Pen& p, const Tints& t) {
    const Colour shell = t.at(0, sun);
    p.poly({{-36, 18}, {-36, -6}, {-22, -34}, {22, -34}, {36, -6}, {36, 18}}, 22).solid(shell, 5, 6);
    p.rect(-9, -38, 18, 52, 8).solid(lit(shell), 5, 4);
    // The brim spans y = 12 to 29 and comes last, so it hides the lower edges of the shell, at 18,
    // and of the ridge, at 14.
    p.rect(-48, 12, 96, 17, 8.5).solid(t.at(1, tangerine), 5, 4);
}

void bolt(Pen& p, const Tints& t) {
    p.poly({{10, -48}, {-34, 8}, {-7, 10}, {-14, 48}, {34, -12}, {7, -14}}, 5)
        .solid(t.at(0, tangerine), 5, 6);
}

void clock(Pen& p, const Tints& t) {
    const Colour rim = t.at(0, coral);
    p.disc(0, 0, 43).solid(rim, 5, 5);
    p.disc(0, 0, 30).fill(snow).stroke(outlineOf(rim), 4);
    // Both hands are one bent line whose corner is the centre of the dial, so they meet without a
    // seam.
    p.lines({{0, -17}, {0, 0}, {13, 9}}).stroke(ink, 7);
}

void sound(Pen& p, const Tints&) {
    p.poly({{-44, -16}, {-26, -16}, {-2, -38}, {-2, 38}, {-26, 16}, {-44, 16}}, 6).solid(sky, 5, 5);
    // Both waves open to the right, as 0 degrees points that way, and share the centre (0, 0), so
    // the gap between them stays even.
    p.arc(0, 0, 19, -45, 45).tube(sun, 7, 4);
    p.arc(0, 0, 37, -45, 45).tube(sun, 7, 4);
}

void music(Pen& p, const Tints& t) {
    const Colour colour = t.at(0, magenta);
    // One line makes the left stem, the upper beam and the right stem. The heads come last, 10 to
    // the left of the stems' lower ends, to cover those ends.
    p.lines({{-16, 28}, {-16, -30}, {30, -40}, {30, 18}}).tube(colour, 9);
    p.lines({{-16, -22}, {30, -32}}).tube(colour, 12);
    p.oval(-26, 30, 16, 12).solid(colour, 5, 4);
    p.oval(20, 20, 16, 12).solid(colour, 5, 4);
}

void crown(Pen& p, const Tints&) {
    p.poly({{-36, 34}, {-46, -22}, {-20, 0}, {0, -38}, {20, 0}, {46, -22}, {36, 34}}, 6).solid(sun, 5, 6);
    p.rect(-36, 20, 72, 16, 6).solid(cherry, 5, 3);
    // The first tip names its type because bare pairs alone could not tell the compiler what the
    // list holds.
    for (const Point tip : {Point{-44, -24}, {0, -38}, {44, -24}})
        p.disc(tip.x, tip.y, 6.5).solid(teal, 4, 2);
}

void hat(Pen& p, const Tints& t) {
    const Colour felt = t.at(0, grape);
    p.poly({{-25, 22}, {-30, -40}, {30, -40}, {25, 22}}, 7).solid(felt, 5, 6);
    // At y = 4 the felt is about 26.5 wide on either side, so a band of 27 just covers it. The
    // brim starts at 18, where the band ends, and is drawn over that edge.
    p.rect(-27, 4, 54, 14).fill(sun).stroke(outlineOf(felt), 4);
    p.rect(-46, 18, 92, 15, 7.5).solid(felt, 5, 4);
}

void battery(Pen& p, const Tints&) {
    // The cap reaches down to -32 but the body starts at -38, so its lower 6 units disappear
    // behind the body and no gap can show.
    p.rect(-12, -48, 24, 16, 5).solid(road, 5, 3);
    p.rect(-28, -38, 56, 84, 10).solid(leaf, 5, 5);
    p.rect(-26, -10, 52, 12).fill(snow);
    p.poly({{4, -8}, {-14, 16}, {-2, 16}, {-6, 38}, {14, 10}, {2, 10}}, 3).fill(sun);
}

void fire(Pen& p, const Tints&) {
    // The outer flame runs clockwise from its tip and is painted before the path of the inner one
    // begins, since the two have different colours and the inner must lie on top.
    p.moveTo({0, -48})
        .curveTo({6, -20}, {38, -12}, {36, 16})
        .curveTo({34, 40}, {16, 46}, {0, 46})
        .curveTo({-18, 46}, {-36, 38}, {-36, 14})
        .curveTo({-36, -4}, {-24, -10}, {-20, -24})
        .curveTo({-12, -16}, {-10, -12}, {-8, -8})
        .curveTo({2, -20}, {0, -36}, {0, -48})
        .close();
    p.solid(tangerine, 5, 6);
    p.moveTo({2, 0})
        .curveTo({8, 12}, {20, 16}, {18, 28})
        .curveTo({16, 40}, {-16, 40}, {-18, 26})
        .curveTo({-20, 14}, {-4, 14}, {2, 0})
        .close();
    p.fill(sun);
}

void apple(Pen& p, const Tints&) {
    // The stalk and the leaf come before the fruit, so that the fruit covers the stalk's foot,
    // which sits next to the dent at (0, -20).
    p.curve({2, -20}, {2, -34}, {8, -42}, {14, -46}).tube(wood, 7, 4);
    p.oval(24, -34, 15, 8).solid(leaf, 4, 3);
    p.moveTo({0, -20})
        .curveTo({16, -32}, {44, -24}, {42, 6})
        .curveTo({40, 34}, {18, 50}, {0, 40})
        .curveTo({-18, 50}, {-40, 34}, {-42, 6})
        .curveTo({-44, -24}, {-16, -32}, {0, -20})
        .close();
    p.solid(cherry, 5, 7);
}

// A key whose bow carries the sign of its kind.
template <void (*emblem)(Pen&, const Tints&)>
void keyWith(Pen& p, const Tints& t) {
    const Colour metal = t.at(0, sun);
    // The shaft and its teeth are drawn lying flat and then turned by 35 degrees. The bow stays
    // outside this block, so that its emblem remains upright.
    p.at(0, 0, 1, 35, [&] {
        p.lines({{4, 0}, {44, 0}}).tube(metal, 11);
        p.lines({{28, 0}, {28, 15}}).tube(metal, 9);
        p.lines({{42, 0}, {42, 17}}).tube(metal, 9);
        // This stroke has no outline of its own and wipes away the edges that the teeth have drawn
        // across the shaft.
        p.lines({{4, 0}, {44, 0}}).stroke(metal, 10);
    });
    // The bow sits on the line of the turned shaft: 17 * tan(35) is about 12. If the angle
    // changes, this centre has to move with it, here and in the two lines below.
    p.disc(-17, -12, 28).solid(metal, 5, 5);
    p.disc(-17, -12, 21).fill(snow).stroke(fade(outlineOf(metal), 0.6), 2);
    // At 0.34 a crown 46 wide to each side shrinks to about 16 and fits the window of 21. Fresh
    // tints keep the key's colour from the emblem, which falls back on its own.
    p.at(-17, -12, 0.34, 0, [&] { emblem(p, Tints()); });
}

void key(Pen& p, const Tints& t) {
    const Colour metal = t.at(0, sun);
    p.at(0, 0, 1, 40, [&] {
        p.lines({{-4, 0}, {42, 0}}).tube(metal, 11);
        p.lines({{24, 0}, {24, 15}}).tube(metal, 10);
        p.lines({{40, 0}, {40, 18}}).tube(metal, 10);
        p.disc(-22, 0, 15).tube(metal, 14);
        // The ring's band ends at -22 + 15 + 7 = 0, so the stroke that hides the seams of the
        // teeth starts there and leaves the ring whole.
        p.lines({{0, 0}, {42, 0}}).stroke(metal, 10);
    });
}

void gift(Pen& p, const Tints& t) {
    const Colour box = t.at(0, pink), band = t.at(1, teal);
    p.rect(-36, -8, 72, 52, 7).solid(box, 5, 5);
    p.rect(-9, -8, 18, 52).fill(band).stroke(outlineOf(band), 3);
    // The loops of the bow end at y = -24 and -22, and the lid starts at -22. Drawn after them,
    // the lid covers their lower edge and makes them seem tied on top.
    for (const double s : {-1.0, 1.0}) {
        p.poly({{0, -24}, {s * 12, -46}, {s * 34, -40}, {s * 26, -22}}, 10).solid(band, 5, 4);
    }
    // The lid is 7 wider than the box on either side, and the band is drawn again on it because
    // the lid has just covered the first one.
    p.rect(-43, -22, 86, 20, 7).solid(lit(box), 5, 4);
    p.rect(-10, -22, 20, 20, 3).solid(band, 4, 3);
}

// A fun bomb: a round confetti cracker that smiles.
void bomb(Pen& p, const Tints&) {
    // The fuse, then the collar, then the ball: each hides the lower end of what came before it.
    // The star sits at the fuse's free end.
    p.curve({16, -20}, {22, -40}, {34, -42}, {38, -34}).tube(sand, 5, 4);
    p.star(38, -32, 14, 6, 6, 2).solid(sun, 3, 2);
    p.at(14, -20, 1, 35, [&] { p.rect(-12, -9, 24, 16, 4).solid(tangerine, 5, 3); });
    p.disc(-5, 10, 35).solid(grape, 5, 7);
    for (const double x : {-15.0, 7.0}) p.oval(x, 5, 4.5, 6.5).fill(snow);
    p.arc(-4, 13, 13, 20, 160).stroke(snow, 5);
}

void drum(Pen& p, const Tints&) {
    for (const double s : {-1.0, 1.0}) {
        p.at(s * 16, -34, 1, -s * 32, [&] {
            // The left stick covers -30 to 22 and the right one -22 to 30. A rectangle is given by
            // its left edge, so mirroring needs another start and not just a change of sign.
            p.rect(s < 0 ? -30 : -22, -4, 52, 8, 4).solid(sand, 4, 2);
            p.disc(s * 30, 0, 7.5).solid(snow, 4, 2);
        });
    }
    // The zigzag and the band are wider than the drum and are cut at its sides. They cover part of
    // its outline as well, which is why the same rectangle is stroked again afterwards.
    p.rect(-38, -14, 76, 54, 15).solid(cherry, 5, 6).inside([&] {
        p.lines({{-44, -2}, {-26, 34}, {-8, -2}, {10, 34}, {28, -2}, {46, 34}}).stroke(snow, 5);
        p.rect(-50, 27, 100, 20).fill(sun).stroke(outlineOf(sun), 4);
    });
    p.rect(-38, -14, 76, 54, 15).stroke(outlineOf(cherry), 5);
    p.oval(0, -12, 40, 15).solid(sun, 5, 3);
    p.oval(0, -13, 31, 9).fill(snow);
}

void tasks(Pen& p, const Tints&) {
    p.rect(-33, -38, 66, 82, 9).solid(snow, 5, 4);
    p.rect(-17, -47, 34, 17, 7).solid(tangerine, 5, 4);
    for (int i = 0; i < 3; ++i) {
        // The rows lie at y = -16, 5 and 26. The first two have a tick and a lilac line, the last
        // an empty box and a sand one.
        const double y = -16 + i * 21;
        p.rect(-2, y - 3.5, 24, 7, 3.5).fill(i < 2 ? lilac : sand);
        if (i < 2) p.lines({{-23, y}, {-18, y + 5}, {-10, y - 6}}).stroke(leaf, 6);
        if (i == 2) p.rect(-23, y - 6, 12, 12, 4).stroke(road, 4);
    }
}

void book(Pen& p, const Tints&) {
    // The pages have the size of the cover but lie 4 further right and 6 lower, so they peek out
    // at those two sides.
    p.rect(-34, -40, 72, 86, 8).solid(snow, 5, 4);
    p.rect(-38, -46, 72, 86, 8).solid(magenta, 5, 6);
    p.rect(-38, -46, 14, 86, 6).fill(dark(magenta));
    p.star(6, -6, 22, 11, 5, 5).solid(sun, 4, 3);
}

// The magazine's cover before anybody is printed on it.
void cover(Pen& p, const Tints&) {
    p.rect(-37, -42, 78, 90, 7).solid(snow, 4, 4);
    p.rect(-41, -48, 78, 90, 7).solid(magenta, 4, 5);
    p.rect(-41, -48, 11, 90, 5).fill(dark(magenta));
}

void trophy(Pen& p, const Tints&) {
    // The left handle runs from 60 to 300 degrees through 180 and the right from -120 to 120
    // through 0, so both bulge outwards. The cup, drawn next, covers their open ends.
    for (const double s : {-1.0, 1.0})
        p.arc(s * 27, -20, 14, s < 0 ? 60 : -120, s < 0 ? 300 : 120).tube(sun, 7, 4);
    p.poly({{-28, -42}, {28, -42}, {24, -4}, {8, 14}, {-8, 14}, {-24, -4}}, 8).solid(sun, 5, 6);
    p.rect(-6, 10, 12, 20).solid(tangerine, 4, 3);
    p.rect(-25, 26, 50, 18, 5).solid(wood, 5, 4);
    p.star(0, -20, 14, 7, 5, 2).fill(snow);
}

void brush(Pen& p, const Tints& t) {
    // The brush is laid out upright with its bristles at the top, then turned by 42 degrees. The
    // metal overlaps the handle below it, and the bristles start at its upper edge.
    p.at(0, 0, 1, 42, [&] {
        p.rect(-7, -2, 14, 50, 7).solid(wood, 5, 4);
        p.rect(-13, -12, 26, 16, 3).solid(road, 5, 3);
        p.poly({{-15, -12}, {-18, -34}, {0, -50}, {18, -34}, {15, -12}}, 8).solid(t.at(0, magenta), 5, 5);
    });
}

void bin(Pen& p, const Tints&) {
    p.poly({{-30, -20}, {30, -20}, {24, 44}, {-24, 44}}, 7).solid(lilac, 5, 5);
    // The factor 0.85 leans the outer grooves inwards, from 11 at the top to 9.35 at the bottom,
    // because the bin narrows as well, from 30 to 24.
    for (const double x : {-11.0, 0.0, 11.0}) p.lines({{x, -6}, {x * 0.85, 30}}).stroke(outlineOf(lilac), 4);
    p.rect(-12, -44, 24, 12, 5).solid(lilac, 5, 3);
    p.rect(-38, -34, 76, 15, 7).solid(lit(lilac), 5, 4);
}

void priceTag(Pen& p, const Tints&) {
    p.at(0, 2, 1, -35, [&] {
        p.poly({{-44, 0}, {-24, -26}, {42, -26}, {42, 26}, {-24, 26}}, 7).solid(sun, 5, 6);
        // The hole is painted in snow and not cut out, so it looks the same on any background.
        p.disc(-24, 0, 6).fill(snow).stroke(outlineOf(sun), 4);
        p.star(12, 0, 17, 8, 5, 3).fill(snow);
    });
}

void envelope(Pen& p, const Tints& t) {
    p.rect(-44, -30, 88, 62, 9).solid(t.at(0, snow), 5, 5);
    p.lines({{-38, -24}, {0, 8}, {38, -24}}).stroke(outlineOf(t.at(0, snow)), 5);
    // The heart's tip lands at 10 + 42 * 0.34, about 24, above the envelope's lower edge at 32.
    // Fresh tints keep it cherry when the paper has another colour.
    p.at(0, 10, 0.34, 0, [&] { heart(p, Tints()); });
}

void glasses(Pen& p, const Tints& t) {
    const Colour rim = t.at(0, cherry);
    // The bar runs behind both lenses, which are drawn over it, so it stays in full view just in
    // the gap of 12 between them.
    p.lines({{-44, -12}, {44, -12}}).tube(rim, 6, 4);
    for (const double s : {-1.0, 1.0})
        p.poly({{s * 6, -14}, {s * 44, -14}, {s * 38, 22}, {s * 14, 22}}, 12).solid(sky, 0, 5).stroke(rim, 8);
}

void shirt(Pen& p, const Tints& t) {
    const Colour cloth = t.at(0, teal);
    p.poly({{-16, -38},
            {16, -38},
            {46, -20},
            {36, 4},
            {25, -2},
            {25, 42},
            {-25, 42},
            {-25, -2},
            {-36, 4},
            {-46, -20}},
           7);
    p.solid(cloth, 5, 6);
    // The arc passes 90 degrees, its lowest point at y = -26, and so draws a collar that hangs
    // below the shoulders' line at -38.
    p.arc(0, -40, 14, 12, 168).stroke(outlineOf(cloth), 5);
    p.rect(-24, 10, 48, 9).fill(fade(snow, 0.85));
}

void billboard(Pen& p, const Tints& t) {
    // The posts start at y = 10, behind a board that reaches down to 18, so their tops never show.
    for (const double x : {-22.0, 22.0}) p.lines({{x, 10}, {x, 44}}).tube(road, 8, 4);
    p.rect(-46, -40, 92, 58, 8).solid(t.at(0, cherry), 5, 5);
    p.rect(-37, -31, 74, 40, 4).fill(snow);
    p.star(0, -10, 18, 9, 5, 3).fill(sun);
}

void note(Pen& p, const Tints&) {
    p.poly({{-46, -36}, {46, -36}, {46, 24}, {2, 24}, {-20, 44}, {-20, 24}, {-46, 24}}, 15).solid(teal, 5, 6);
    for (const double x : {-21.0, 0.0, 21.0}) p.disc(x, -6, 6.5).fill(snow);
}

// The underscore keeps the name apart from the colour sun, which the drawings in this namespace
// use.
void sun_(Pen& p, const Tints&) {
    p.star(0, 0, 49, 33, 12, 3).solid(tangerine, 5, 4);
    p.disc(0, 0, 29).solid(sun, 4, 5);
}

void snail(Pen& p, const Tints&) {
    // Stalks and eyes come before the body, which covers the feet of the stalks at y = 8. The
    // pupils sit 1 to the left of the eyes, the way the snail is heading.
    for (const double x : {-32.0, -20.0}) {
        p.lines({{x, 8}, {x - 6, -20}}).tube(lime, 5, 3);
        p.disc(x - 6, -23, 7).solid(snow, 3, 2);
        p.disc(x - 7, -22, 3).fill(ink);
    }
    p.poly({{-44, 4}, {-18, 4}, {-8, 26}, {48, 38}, {-38, 38}}, 12).solid(lime, 5, 4);
    p.disc(10, 2, 31).solid(magenta, 5, 5);
    // 500 is 140 degrees one turn later, so the spiral's band sweeps 300 degrees and leaves a gap
    // of 60.
    p.arc(10, 2, 19, 200, 500).stroke(sun, 9);
    p.disc(10, 2, 6).fill(sun);
}

}  // namespace

const std::vector<IconRecipe>& thingIcons() {
    // Pictures are asked for by these strings, which need not match the functions: priceTag is
    // "tag" and note is "chat". Battery, fire and apple have no entry of their own and appear just
    // as emblems on keys.
    static const std::vector<IconRecipe> icons{
        {"coin", coin},
        {"gem", gem},
        {"star", star},
        {"heart", heart},
        {"lock", lock},
        {"hammer", hammer},
        {"helmet", helmet},
        {"bolt", bolt},
        {"clock", clock},
        {"sound", sound},
        {"music", music},
        {"crown", crown},
        {"hat", hat},
        {"key", key},
        {"key-crown", keyWith<crown>},
        {"key-hat", keyWith<hat>},
        {"key-battery", keyWith<battery>},
        {"key-fire", keyWith<fire>},
        {"key-apple", keyWith<apple>},
        {"gift", gift},
        {"bomb", bomb},
        {"drum", drum},
        {"tasks", tasks},
        {"book", book},
        {"cover", cover},
        {"trophy", trophy},
        {"brush", brush},
        {"bin", bin},
        {"tag", priceTag},
        {"envelope", envelope},
        {"glasses", glasses},
        {"shirt", shirt},
        {"billboard", billboard},
        {"chat", note},
        {"sunshine", sun_},
        {"snail", snail},
    };
    return icons;
}

}  // namespace atelier
