/*
 * Draws the giant objects that are not food, from a bed to a top hat. Solid bodies come from
 * slabs, lofts and piles measured in cells; flat figures come from upright boards with 100 units
 * to a cell; small touches such as glints start at a projected point and go on in picture units.
 * Later parts cover earlier ones, so moving a call changes what hides what. Low y and high x lie
 * nearest to the viewer, hence parts with a high y tend to come first. drawRecord is
 * drawSpunRecord at rest.
 */
#include "atelier/town/landmarks/things.h"

#include "atelier/town/bits/Plants.h"
#include "atelier/town/landmarks/shapes.h"

#include <cmath>

namespace atelier {
namespace {

// A pip or a number lies on a side of a cube.
void drawPips(Wall& wall, double size, int count) {
    // Pips sit on a grid of three by three around the middle. With a size of 0.95 their centres
    // lie at about 0.22, 0.475 and 0.73.
    const double step = size * 0.27, middle = size / 2;
    const auto pip = [&](double u, double v) {
        wall.oval(middle + u * step, middle + v * step, 0.07, 0.075, snow);
    };
    // The tests add up: 5 takes the middle, one diagonal and the other diagonal, 1 + 2 + 2. This
    // works for counts from 0 to 5.
    if (count % 2) pip(0, 0);
    if (count > 1) pip(-1, 1), pip(1, -1);
    if (count > 3) pip(1, 1), pip(-1, -1);
}

// Only the top and the two sides towards the viewer get pips. The numbers for the sides are free,
// the top shows a one. Each Wall has its own block, so that it is gone before the next drawing
// starts.
void drawDie(Pen& pen, double x, double y, double z, double size, Colour colour, int left, int right) {
    slab(pen, {x, y, x + size, y + size, 0.12}, z, z + size, colour);
    {
        Wall wall(pen, Side::left, x, y, z);
        drawPips(wall, size, left);
    }
    {
        Wall wall(pen, Side::right, x + size, y, z);
        drawPips(wall, size, right);
    }
    const Point top = project(x + size / 2, y + size / 2, z + size);
    pen.oval(top.x, top.y, 11, 8).fill(snow);
}

}  // namespace

void drawBalls(Pen& pen, Colour first, Colour second) {
    // A table as large as the roof it stands on.
    slab(pen, {-1.55, -1.15, 1.55, 1.15, 0.25}, 0, 0.26, wood);
    // Lies at 0.26, the height of the slab's top, and the six pockets are painted onto it at the
    // same height.
    flat(pen, {-1.36, -0.96, 1.36, 0.96, 0.12}, 0.26).fill(mix(leaf, teal, 0.4));
    for (const double x : {-1.32, 0.0, 1.32}) {
        for (const double y : {-0.92, 0.92}) flat(pen, circle(x, y, 0.17), 0.26).fill(ink);
    }
    // The cue comes before the balls so that they can cover it. The wider dark stroke underneath
    // leaves an edge of (15 - 10) / 2 = 2.5 on both sides.
    const Point tip = project(-0.85, 0.62, 0.36), grip = project(1.2, 0.76, 0.42);
    pen.lines({tip, grip}).stroke(outlineOf(wood), 15).stroke(mix(wood, sand, 0.6), 10);
    // Colours and places belong together by index, so the two lists must keep the same length as
    // the loop. The last pair is the white ball, apart from the others on the left.
    const Colour colours[] = {first, sun, second, cherry, blue, snow};
    const Point places[] = {{0.25, 0.38}, {0.85, 0.38}, {0.55, -0.05},
                            {0.25, -0.5}, {0.85, -0.5}, {-0.8, -0.2}};
    for (int i = 0; i < 6; ++i) {
        const auto [x, y] = places[i];
        shinyBall(pen, x, y, 0.26, 0.3, colours[i]);
        const Point spot = project(x, y, 0.66);
        pen.oval(spot.x + 6, spot.y + 5, 12, 10).fill(snow);
    }
}

void drawBed(Pen& pen, Colour blanket, Colour pillow) {
    const auto board = [&](Plan plan, double bottom, double top, Colour colour) {
        slab(pen, plan, bottom, top, colour);
    };
    // The headboard stands furthest back and is drawn first; the footboard is nearest and comes
    // last, over the end of the blanket.
    board({-1.4, -0.8, -1.25, 0.8, 0.05}, 0, 1.1, wood);
    board({-1.25, -0.8, 1.25, 0.8, 0.05}, 0.15, 0.35, wood);
    board({-1.25, -0.76, 1.25, 0.76, 0.12}, 0.35, 0.58, snow);
    for (const double y : {0.33, -0.33}) {
        plump(pen, {-1.15, y - 0.3, -0.55, y + 0.3, 0.22}, 0.5, 0.15, lit(pillow));
    }
    // Slightly wider than the bed, 0.82 against 0.8, and starting at 0.3, below the mattress, so
    // that it hangs over the sides.
    loft(pen, {-0.35, -0.82, 1.27, 0.82, 0.1}, {{0.3, 0.01}, {0.6, 0.02}, {0.7, -0.04}}, blanket);
    board({1.25, -0.8, 1.37, 0.8, 0.05}, 0, 0.7, wood);
}

void drawBirdcage(Pen& pen, Colour wire, Colour bird) {
    pile(pen, {{0.95, 0, 0.14, 0, wire}, {0.86, 0.14, 0.15, 0, cream}});
    const double straight = 1.15, dome = 0.8;
    // A bar rises straight to 1.15 and then bends inwards in eight steps. At the last step t is pi
    // / 2, the cosine is 0, and the bar ends in the middle at 1.15 + 0.8 = 1.95, where the bars
    // meet.
    const auto bar = [&](double angle, Colour colour) {
        const double x = 0.85 * std::cos(angle), y = 0.85 * std::sin(angle);
        Points line{project(x, y, 0.14), project(x, y, straight)};
        for (int i = 1; i <= 8; ++i) {
            const double t = i * pi / 16;
            line.push_back(project(x * std::cos(t), y * std::cos(t), straight + dome * std::sin(t)));
        }
        pen.lines(line).stroke(outlineOf(colour), 8).stroke(colour, 5);
    };
    // The far bars, from 54 to about 174 degrees, go first and in a darker colour, so that the
    // perch and the bird stand in front of them. The near bars follow after the bird.
    for (int i = 0; i < 6; ++i) bar(pi * 0.3 + i * 0.42, dark(wire));
    pen.lines({project(-0.5, 0, 0.7), project(0.5, 0, 0.7)}).stroke(wood, 7);
    plump(pen, circle(0, 0, 0.34), 0.72, 0.32, bird);
    ball(pen, -0.2, -0.12, 1.15, 0.24, bird);
    const Point head = project(-0.2, -0.12, 1.4);
    pen.poly({{head.x - 28, head.y - 6}, {head.x - 50, head.y + 4}, {head.x - 26, head.y + 10}}, 3)
        .fill(tangerine);
    pen.disc(head.x - 12, head.y - 4, 5).fill(ink);
    // The door to the front stands open.
    for (const int i : {0, 1, 5}) bar(-pi * 0.62 + i * 0.42, wire);
    // Hides the place where the bars come together.
    ball(pen, 0, 0, straight + dome - 0.05, 0.15, wire);
}

void drawBooks(Pen& pen, Colour first, Colour second) {
    const Colour covers[] = {first, second, sun};
    for (int i = 0; i < 3; ++i) {
        // A book is 0.42 high, so the next one starts right on top of it. The shift is 0.14 for
        // the middle book only, which makes it smaller on its four sides.
        const double bottom = i * 0.42, shift = i % 2 * 0.14;
        const Plan cover{-1.15 + shift, -0.8 + shift, 1 - shift, 0.8 - shift, 0.06};
        slab(pen, cover, bottom, bottom + 0.08, covers[i]);
        // The pages are 0.07 smaller all round than the covers, which therefore stick out above
        // and below them.
        slab(pen, grown(cover, -0.07), bottom + 0.08, bottom + 0.34, cream);
        slab(pen, cover, bottom + 0.34, bottom + 0.42, covers[i]);
    }
}

void drawDancer(Pen& pen, Colour dress, Colour hair) {
    // A music-box dancer on one toe; seen from the front, so that she can spin.
    pile(pen, {{0.6, 0, 0.16, 0.04, sun}, {0.5, 0.16, 0.26, 0.05, dress}});
    const Colour skin = peach, shoe = dark(dress);
    const auto limb = [&](const Points& joints, Colour colour) { pen.lines(joints).stroke(colour, 13); };
    // From here on the origin is the top of the pedestal and y runs down, so a body part has a
    // negative y. The legs come first, the tutu hides their upper ends, and the bodice hides the
    // tutu's middle.
    pen.at(project(0, 0, 0.26), [&] {
        limb({{0, -4}, {0, -76}}, skin);
        limb({{0, -78}, {34, -60}, {6, -42}}, skin);
        pen.poly({{-7, -20}, {7, -20}, {3, 2}, {-3, 2}}, 3).fill(shoe);
        pen.disc(8, -43, 8).fill(shoe);
        for (const double side : {-1.0, 1.0}) {
            pen.curve({side * 12, -136}, {side * 62, -150}, {side * 52, -218}, {side * 8, -226})
                .stroke(skin, 11);
        }
        for (int i = 0; i < 3; ++i) {  // the tutu's layers
            const Colour tulle = mix(dress, snow, 0.2 + 0.25 * i);
            // Nine discs make one path that is filled at once. The outer ones hang lower, by 8 at
            // k = 4, and each layer is narrower than the one below: the outermost centre lies at
            // 68, then 60, then 52.
            for (int k = -4; k <= 4; ++k) pen.disc(k * (17 - i * 2), -84 - i * 9 + std::abs(k) * 2, 15 - i);
            pen.fill(tulle);
        }
        pen.poly({{-19, -142}, {19, -142}, {13, -100}, {-13, -100}}, 6).solid(dress, 0, 4);
        limb({{0, -142}, {0, -156}}, skin);
        pen.disc(0, -204, 14).fill(hair);
        // The face covers most of this disc. Hair reaches up to -205 and skin to -198, so a rim of
        // 7 stays visible at the crown; the curves below add the fringe.
        pen.disc(0, -178, 27).fill(hair);
        pen.disc(0, -174, 24).fill(skin);
        pen.moveTo({-25, -176})
            .curveTo({-18, -206}, {18, -206}, {25, -176})
            .curveTo({10, -192}, {-10, -192}, {-25, -176})
            .fill(hair);
        for (const double side : {-1.0, 1.0}) {
            pen.oval(side * 9, -172, 3, 4).fill(ink);
            pen.oval(side * 15, -164, 5, 3.4).fill(fade(coral, 0.5));
        }
        pen.arc(0, -167, 6, 20, 160).stroke(cherry, 2.6);
    });
}

void drawDice(Pen& pen, Colour first, Colour second) {
    // The further die goes first, so the nearer one can cover its corner.
    drawDie(pen, -0.15, 0.05, 0, 0.95, first, 5, 3);
    drawDie(pen, -0.95, -0.85, 0, 0.95, second, 4, 2);
}

void drawDumbbell(Pen& pen, Colour plates, Colour bar) {
    // The centre is 80 above the ground for whatever radius, so the parts share one axis and the
    // large plates just touch the ground.
    const auto disc = [&](double y, double radius, double thickness, Colour colour,
                          const Pen::Drawing& face) {
        cutOut(pen, {0, y}, 0, thickness, colour, [&]() -> Pen& { return pen.disc(0, -80, radius); }, face);
    };
    const auto rim = [&] {
        pen.disc(0, -80, 52).stroke(lit(plates), 8);
        pen.disc(0, -80, 20).fill(bar);
    };
    // From back to front. Since a cut-out gets its thickness towards the back, the bar from -0.5
    // reaches -0.5 + 1.1 = 0.6, where the far large plate begins. Only the nearest plate shows its
    // face, so only that one gets the rim.
    disc(0.85, 60, 0.18, plates, [] {});
    disc(0.6, 80, 0.24, plates, [] {});
    disc(-0.5, 16, 1.1, bar, [] {});
    disc(-0.7, 80, 0.24, plates, [] {});
    disc(-0.9, 62, 0.2, plates, rim);
}

void drawFlowerpot(Pen& pen, Colour pot, Colour bloom) {
    // Narrower at the foot: 0.72 - 0.2 = 0.52, widening to the full 0.72 at the top.
    loft(pen, circle(0, 0, 0.72), {{0, -0.2}, {0.85, 0}}, pot, 9);
    pile(pen, {{0.82, 0.8, 1.05, 0, pot}, {0.7, 1.05, 1.06, 0, mix(wood, ink, 0.3)}});
    const Point soil = project(0, 0, 1.1);
    pen.at(soil, [&] {
        pen.curve({0, 0}, {-14, -40}, {8, -80}, {0, -120}).stroke(leaf, 13);
        for (const double side : {-1.0, 1.0}) {
            // The path stays open across the two statements; the leaf is filled only after the
            // second one has led back to the stalk.
            pen.moveTo({0, -24}).curveTo({side * 30, -80}, {side * 78, -66}, {side * 84, -52});
            pen.curveTo({side * 60, -20}, {side * 20, -8}, {0, -24})
                .fill(side < 0 ? mix(leaf, lime, 0.5) : leaf);
        }
        // Petals 0 to 4 are dark. Their angles run from 0 to 160 degrees, which is the lower half
        // because y points down. The heart comes later and covers the petals' inner edges.
        for (int i = 0; i < 9; ++i) {
            const double angle = i * 2 * pi / 9;
            pen.disc(46 * std::cos(angle), -150 + 42 * std::sin(angle), 25)
                .fill(i * 2 < 9 ? dark(bloom) : bloom);
        }
        pen.disc(0, -150, 34).solid(sun, 0, 5);
        for (const double x : {-11.0, 11.0}) pen.oval(x, -154, 3.5, 5).fill(ink);
        pen.arc(0, -146, 12, 20, 160).stroke(ink, 3.5);
    });
}

void drawGiantTree(Pen& pen, Colour crown, Colour) {
    // The same tree body as the town's plants, drawn 2.1 times as large.
    pen.scaled(2.1, 2.1, [&] { drawTreeBody(pen, crown, 5, Fruit::blossoms); });
}

void drawHat(Pen& pen, Colour felt, Colour band) {
    // The crown goes on without a step: 0.65 - 0.04 = 0.61 is the radius with which the next pile
    // starts.
    pile(pen, {{1.2, 0, 0.1, -0.02, felt}, {0.68, 0.1, 0.42, 0.02, band}, {0.65, 0.42, 0.85, 0.04, felt}});
    pile(pen, {{0.61, 0.85, 1, 0.14, felt}});
    const Point bow = project(0.1, -0.68, 0.3);
    pen.star(bow.x, bow.y, 34, 15, 5, 8).fill(mix(band, snow, 0.6));
    pen.disc(bow.x, bow.y, 9).fill(sun);
}

void drawHeart(Pen& pen, Colour heart, Colour ribbon) {
    const auto shape = [&]() -> Pen& {
        return pen.moveTo({0, 0})
            .curveTo({-170, -100}, {-96, -216}, {0, -146})
            .curveTo({96, -216}, {170, -100}, {0, 0});
    };
    cutOut(pen, {0, 0}, 0, 0.26, heart, shape, [&] {
        pen.poly({{-112, -78},
                  {-78, -84},
                  {78, -62},
                  {112, -72},
                  {98, -52},
                  {112, -30},
                  {78, -26},
                  {-78, -48},
                  {-112, -40},
                  {-98, -58}},
                 4)
            .solid(ribbon, 0, 3);
        // The stars follow the slant of the ribbon: at x = -44 the centre lies at about -62, at x
        // = 44 at about -50.
        for (const double x : {-44.0, 0.0, 44.0})
            pen.star(x, -56 + x * 0.14, 12, 5, 5, 2).fill(outlineOf(heart));
    });
}

void drawLily(Pen& pen, Colour first, Colour second) {
    const Point foot = project(0, 0, 0);
    // A water lily: petals from the back to the front around a golden heart.
    const auto petal = [&](double degrees, double length, Colour colour) {
        pen.at(foot.x, foot.y - 26, 1, degrees, [&] {
            pen.moveTo({0, 12}).curveTo({-46, -30}, {-34, -length}, {0, -length - 34});
            pen.curveTo({34, -length}, {46, -30}, {0, 12}).solid(colour, 0, 5);
        });
    };
    pile(pen, {{1.05, 0, 0.06, 0, second}});
    for (const double turn : {-24.0, 24.0, 0.0}) petal(turn, 92, dark(first));
    for (const double turn : {-64.0, 64.0, -38.0, 38.0}) petal(turn, 78, first);
    for (const double turn : {-18.0, 18.0}) petal(turn, 62, lit(first));
    petal(0, 44, mix(first, snow, 0.6));
}

void drawMeltingFrame(Pen& pen, Colour frame, Colour paint) {
    const auto shape = [&]() -> Pen& { return pen.rect(-112, -184, 224, 184, 16); };
    cutOut(pen, {0, 0}, 0.1, 0.18, frame, shape, [&] {
        // What is drawn in here is clipped to the canvas, so the paint may start beyond its edges.
        pen.rect(-86, -158, 172, 132, 6).fill(snow).inside([&] {
            pen.rect(-90, -160, 180, 76).fill(paint);
            pen.disc(40, -122, 22).fill(sun);
            const Colour runs[] = {paint, magenta, paint, teal, paint};
            // The remainder makes the runs uneven: i * 37 % 50 gives 0, 37, 24, 11 and 48, hence
            // lengths of 30, 67, 54, 41 and 78. They begin at -104, above the lower edge of the
            // sky at -84, so they grow out of it.
            for (int i = 0; i < 5; ++i) pen.rect(-84 + i * 36, -104, 26, 30 + i * 37 % 50, 13).fill(runs[i]);
        });
        // Outside the clipping, so these two drips run over the frame and past its lower edge,
        // which is at y = 0.
        pen.rect(-58, -34, 24, 62, 12).fill(magenta);
        pen.rect(22, -34, 24, 44, 12).fill(teal);
    });
}

void drawMirrorBall(Pen& pen, Colour first, Colour second) {
    pile(pen, {{0.5, 0, 0.16, 0.1, dark(first)}});
    // The colour depends on the tile's column and row alone, so a tile is of one colour. For
    // around and up of 0.5 the tile is column 15, row 9, and the number scattered is 15 * 31 + 9 *
    // 17 = 618.
    const auto mirrors = [=](double around, double up) {
        const unsigned column = unsigned(around * 30), row = unsigned(up * 18);
        const double glint = scatter(column * 31 + row * 17);
        return glint > 0.82 ? snow : glint > 0.4 ? mix(first, snow, 0.35) : glint > 0.2 ? second : first;
    };
    plump(pen, circle(0, 0, 0.95), 0.14, 1.0, mirrors);
    const Point shine = project(-0.25, -0.1, 1.7);
    pen.star(shine.x, shine.y, 38, 7, 4, 2).fill(snow);
}

void drawMoustache(Pen& pen, Colour hair, Colour plate) {
    cutOut(pen, {0, 0}, 0, 0.16, plate, [&]() -> Pen& { return pen.rect(-124, -124, 248, 124, 62); });
    // Only adds to the path; side mirrors it. Both halves are put together before the pen is
    // returned, so that they are filled and outlined as one shape.
    const auto half = [&](double side) {
        pen.moveTo({0, -86}).curveTo({side * 34, -116}, {side * 66, -66}, {side * 106, -86});
        pen.curveTo({side * 100, -22}, {side * 22, -14}, {0, -56}).close();
    };
    // Stands 0.14 in front of the plate and is 0.14 thick, so its back just touches the plate.
    cutOut(pen, {0, -0.14}, 0, 0.14, hair, [&]() -> Pen& {
        half(-1);
        half(1);
        return pen;
    });
}

void drawPolish(Pen& pen, Colour polish, Colour cap) {
    plump(pen, {-0.85, -0.85, 0.85, 0.85, 0.5}, -0.1, 0.72, polish);
    const Point shine = project(-0.5, -0.62, 0.86);
    pen.at(shine.x, shine.y, 1, 24, [&] { pen.oval(0, 0, 12, 30).fill(fade(snow, 0.6)); });
    // The cap starts at 1.36, where the golden collar ends, and narrows from 0.42 to 0.34.
    pile(pen, {{0.46, 1.18, 1.36, 0, sun}, {0.42, 1.36, 2.5, 0.08, cap}});
    const Point glint = project(-0.28, -0.28, 1.95);
    pen.rect(glint.x - 7, glint.y - 34, 9, 68, 4).fill(fade(snow, 0.35));
}

void drawPencil(Pen& pen, Colour paint, Colour trim) {
    const Plan body{-0.42, -0.42, 0.42, 0.42, 0.2};
    // The pencil stands on its rubber, and its sections meet at 0.35, 0.6, 2.1 and 2.62. A change
    // to one height has to be made in the neighbouring section too.
    loft(pen, body, {{0, -0.02}, {0.35, 0}}, pink);
    loft(pen, grown(body, 0.02), {{0.35, 0}, {0.6, 0}}, trim);
    loft(pen, body, {{0.6, 0}, {2.1, 0}},
         [=](double around, double) { return int(around * 12) % 2 ? paint : mix(paint, dark(paint), 0.3); });
    loft(pen, body, {{2.1, 0}, {2.62, -0.28}}, peach);
    // Starts as narrow as the wood ends, 0.42 - 0.28 = 0.14 from the middle, and runs to a point
    // of 0.01.
    loft(pen, grown(body, -0.28), {{2.62, 0}, {2.88, -0.13}}, ink);
}

void drawPin(Pen& pen, Colour stripe, Colour) {
    // One curve for each stretch of the height. Neck and head meet at t = 0.68, where both give
    // about 0.32. Above 0.985 the radius drops to 0.03 to close the top. The 0.7 taken off is the
    // radius of the plan, so 0.75 * radius remains.
    const auto profile = rings(24, [](double t) {
        const double belly = 0.48 + 0.384 * std::sin(t * 5), neck = 0.72 - 0.4 * std::sin((t - 0.45) * 6.8);
        const double head = 0.32 + 0.16 * std::sin((t - 0.68) * 9.8);
        const double radius = t > 0.985 ? 0.03 : t < 0.45 ? belly : t < 0.68 ? neck : head;
        return Ring{t * 2.9, 0.75 * radius - 0.7};
    });
    loft(
        pen, circle(0, 0, 0.7), profile,
        [=](double, double up) {
            // Two stripes, one on either side of the narrowest place at 0.68.
            return (up > 0.6 && up < 0.66) || (up > 0.69 && up < 0.74) ? stripe : snow;
        },
        9);
}

void drawSpunRecord(Pen& pen, Colour label, Colour hole, double way) {
    const Colour vinyl = mix(ink, grape, 0.3);
    cutOut(
        pen, {0, 0}, 0, 0.14, vinyl, [&]() -> Pen& { return pen.disc(0, -110, 110); },
        [&] {
            pen.disc(0, -110, 110).fill(vinyl);
            for (const double radius : {95.0, 80.0, 65.0})
                pen.disc(0, -110, radius).stroke(fade(lilac, 0.5), 3);
            // A sector given in degrees, clockwise as y points down, with its arc made of six
            // short lines.
            const auto wedge = [&](double from, double to, double radius, Colour colour) {
                pen.moveTo({0, -110});
                for (int i = 0; i <= 6; ++i) {
                    const double angle = (from + (to - from) * i / 6) * pi / 180;
                    pen.lineTo({radius * std::cos(angle), -110 + radius * std::sin(angle)});
                }
                pen.close().fill(colour);
            };
            // The light stays where it is, the label goes round.
            for (const double from : {98.0, 278.0}) wedge(from, from + 30, 105, fade(snow, 0.3));
            pen.disc(0, -110, 48).fill(label);
            // Four wedges a quarter turn apart, so at way 1 wedge i lies where wedge i + 1 lay at
            // way 0 and the turn can repeat. They come after the light, which the label covers in
            // the middle.
            for (int i = 0; i < 4; ++i)
                wedge((i + way) * 90, (i + way) * 90 + 42, 48, mix(label, snow, 0.55));
            pen.disc(0, -110, 13).fill(hole);
        });
}

void drawRecord(Pen& pen, Colour label, Colour hole) { drawSpunRecord(pen, label, hole, 0); }

void drawRings(Pen& pen, Colour gold, Colour gem) {
    const auto ring = [&](double x, double y) {
        upright(pen, x, y, 0, [&] { pen.disc(0, -74, 62).tube(gold, 24, 5); });
    };
    // The further ring is drawn first, so the nearer one lies over it at both crossings until the
    // arc below repeats part of the first.
    ring(0.42, 0.1);
    ring(-0.42, -0.1);
    // The first ring passes in front again on one side, so they hold each other.
    upright(pen, 0.42, 0.1, 0, [&] { pen.arc(0, -74, 62, 105, 200).tube(gold, 24, 0); });
    // The ring's line has its top at (74 + 62) / 100 = 1.36, so from 1.32 the gem sits over it.
    upright(pen, -0.42, -0.1, 1.32, [&] {
        pen.poly({{-34, -30}, {-18, -54}, {18, -54}, {34, -30}, {0, 12}}, 4).solid(gem, 5, 7);
        pen.poly({{-14, -30}, {0, -50}, {14, -30}}, 2).fill(fade(snow, 0.6));
    });
}

void drawSprayCan(Pen& pen, Colour can, Colour cap) {
    // The two white bands have the can's own radius and lie on it only because they are painted
    // after it.
    pile(pen, {{0.62, 0, 0.12, -0.03, road},
               {0.64, 0.12, 1.5, 0, [=](double, double) { return can; }},
               {0.64, 0.5, 0.62, 0, snow},
               {0.64, 1.1, 1.2, 0, snow}});
    pile(pen, {{0.64, 1.5, 1.75, 0.3, road}, {0.3, 1.75, 2.1, 0.03, cap}});
    const Point nozzle = project(-0.24, -0.14, 1.98);
    pen.disc(nozzle.x, nozzle.y, 7).fill(ink);
    // The cloud drifts away to the left: its discs grow from 18 to 27 to 36 and turn paler with
    // the distance.
    for (int i = 0; i < 3; ++i) {
        pen.disc(nozzle.x - 44 - i * 34, nozzle.y - 6 - i * 4, 18 + i * 9).fill(mix(can, snow, i * 0.25));
    }
}

void drawTopHat(Pen& pen, Colour felt, Colour band) {
    // The negative taper widens the crown from 0.66 to 0.74, and the lid of 0.76 stands out a
    // little beyond it.
    pile(pen, {{1.05, 0, 0.1, -0.05, felt},
               {0.66, 0.1, 0.4, 0, band},
               {0.66, 0.4, 1.3, -0.08, felt},
               {0.76, 1.3, 1.36, 0, lit(felt)}});
    const Point glint = project(-0.42, -0.42, 0.95);
    pen.rect(glint.x - 16, glint.y - 30, 9, 62, 5).fill(fade(snow, 0.35));
}

}  // namespace atelier
