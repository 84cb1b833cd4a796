/*
 * Builds the animated puppets for building work: one site for each plot size, and a crane. A site
 * is one still picture of scaffolding and cloth, to which builders with swinging hammers and a
 * puff of dust are added as slots and bones of their own. Drawing and placing share the Plot
 * measures and one shift that puts the middle of the plot at the origin; if they disagreed, the
 * builders would float beside their decks. Pictures count y downwards and skeletons upwards, hence
 * the changed signs wherever a bone is placed.
 */
#include "atelier/works/Site.h"

#include "atelier/draw/Solid.h"
#include "atelier/people/Passer.h"

#include <algorithm>
#include <cmath>

namespace atelier {
namespace {

constexpr double bay = 0.86;        // a storey of the scaffolding
constexpr double deckWidth = 0.34;  // on which the builders stand
constexpr Colour pole = mix(sun, tangerine, 0.35), plank = mix(wood, sand, 0.45);

/// What surrounds a plot of this size.
struct Plot {
    int cells;

    [[nodiscard]] double inset() const { return cells > 1 ? 0.34 : 0.14; }
    // One, two, three and again two storeys for one to four cells.
    [[nodiscard]] int storeys() const { return cells == 1 ? 1 : cells == 3 ? 3 : 2; }
    // Added to a projected point, this puts the middle of the plot at the origin.
    [[nodiscard]] Point corner() const { return project(0, 0) - project(cells / 2.0, cells / 2.0); }
};

void beam(Pen& pen, Point from, Point to, double width, Colour colour) {
    pen.lines({from, to}).stroke(colour, width);
}

/// Along one front of the house. Both fronts share the post at the near corner.
void drawScaffold(Pen& pen, Side side, const Plot& plot) {
    const bool isRight = side == Side::right;
    const double n = plot.cells, wall = isRight ? n - plot.inset() : plot.inset();
    // Each front is longer by one deck width at the near corner, where the two meet. For two cells
    // the right front's outer edge begins at (2, 0) and the left front's ends at (2, 0), so both
    // draw the same post there.
    const double from = plot.inset() - (isRight ? deckWidth : 0),
                 to = n - plot.inset() + (isRight ? 0 : deckWidth);
    // Growing `out` leads away from the house on both fronts, though it adds to x on one and takes
    // from y on the other.
    const auto at = [&](double along, double out, double z) {
        return isRight ? project(wall + out, along, z) : project(along, wall - out, z);
    };
    // Bays are about one cell wide: on three cells a front of 2.66 gets 3 bays of 0.89. There is
    // at least one, because post divides by the number and the brace needs post(1).
    const int bays = std::max(1, static_cast<int>(std::lround(to - from)));
    const auto post = [&](int i) { return from + (to - from) * i / bays; };
    const Colour tone = isRight ? mix(pole, dark(pole), 0.7) : pole;

    // Painted from the house outwards: inner posts, decks with their front edges, then outer posts
    // and rails, which have to cover the decks.
    for (int i = 0; i <= bays; ++i)
        beam(pen, at(post(i), 0, 0), at(post(i), 0, plot.storeys() * bay + 0.1), 5, dark(tone));
    for (int storey = 1; storey <= plot.storeys(); ++storey) {
        const double z = storey * bay - 0.06;
        pen.poly({at(from, 0, z), at(to, 0, z), at(to, deckWidth, z), at(from, deckWidth, z)})
            .fill(isRight ? plank : lit(plank));
        pen.poly({at(from, deckWidth, z), at(to, deckWidth, z), at(to, deckWidth, z - 0.08),
                  at(from, deckWidth, z - 0.08)})
            .fill(isRight ? dark(plank) : plank);
    }
    for (int i = 0; i <= bays; ++i)
        beam(pen, at(post(i), deckWidth, 0), at(post(i), deckWidth, plot.storeys() * bay + 0.42), 7, tone);
    for (int storey = 1; storey <= plot.storeys(); ++storey) {
        const double rail = storey * bay + 0.3;
        beam(pen, at(from, deckWidth, rail), at(to, deckWidth, rail), 5, tone);
    }
    // A slanting brace across the first bay, from the ground to just below the first deck.
    beam(pen, at(from, deckWidth, 0.05), at(post(1), deckWidth, bay - 0.1), 5, tone);
}

/// A top hat on a sunny disc, as large as `size`.
void printHat(Wall& wall, double u, double v, double size) {
    // A shape with level top and bottom whose half widths may differ. All its measures are shares
    // of `size`, counted from the middle of the hat.
    const auto brimmed = [&](double half, double low, double high, double lowHalf, Colour colour) {
        wall.pen()
            .poly({{u - size * half, v + size * high},
                   {u + size * half, v + size * high},
                   {u + size * lowHalf, v + size * low},
                   {u - size * lowHalf, v + size * low}})
            .fill(wall.tone(colour));
    };
    wall.oval(u, v, size * 1.24, size * 1.34, mix(sun, snow, 0.35));
    wall.oval(u, v - size * 0.52, size * 1.02, size * 0.22, outlineOf(grape));
    wall.oval(u, v - size * 0.48, size * 0.96, size * 0.17, grape);
    brimmed(0.62, -0.45, 0.72, 0.52, grape);
    // The band follows the slope of the crown, which widens from 0.52 at -0.45 to 0.62 at 0.72 and
    // so is 0.55 wide at -0.1. Change one and the other has to follow.
    brimmed(0.55, -0.42, -0.1, 0.52, sun);
    wall.oval(u, v + size * 0.72, size * 0.62, size * 0.13, mix(grape, lilac, 0.4));
}

/// Hangs from the scaffolding and promises something: the mayor's hat.
void drawCloth(Pen& pen, const Plot& plot) {
    const double n = plot.cells, inset = plot.inset();
    // On three and four cells the cloth starts further along and leaves part of the scaffolding in
    // view: on three it runs from 1.18 to 2.66. On two cells it spans the front between the
    // insets, from 0.34 to 1.66.
    const double from = n == 1 ? inset + 0.04 : inset + (n > 2 ? n * 0.28 : 0), to = n - inset;
    const double low = n == 1 ? 0.12 : 0.5, high = n == 1 ? 0.92 : plot.storeys() * bay + 0.3;
    const double width = to - from, height = high - low;
    // The outer posts stand at inset - deckWidth; the cloth hangs 0.04 in front of them.
    Wall wall(pen, Side::left, from, inset - deckWidth - 0.04);
    // Traces the cloth, larger by `grow`, and hands back the closed path for the caller to fill.
    // It is called first with a little growth for the outline, then without for the cloth itself.
    const auto shape = [&](double grow) -> Pen& {
        pen.moveTo({-grow, high + grow}).lineTo({width + grow, high + grow}).lineTo({width + grow, low});
        const int waves = std::max(2, static_cast<int>(width * 2));
        // The hem runs from right to left, one curve for each wave. A width of 2.2 gives 4 waves.
        // The last curve goes on by `grow`, to end straight below the starting point.
        for (int i = waves; i > 0; --i) {
            const double foot = low - 0.14 - grow;
            pen.curveTo({width * (i - 0.2) / waves, foot}, {width * (i - 0.8) / waves, foot},
                        {width * (i - 1) / waves - (i == 1 ? grow : 0), low});
        }
        return pen.close();
    };
    shape(0.035).fill(outlineOf(teal));
    shape(0).fill(mint).inside([&] {
        wall.rect(0, high - 0.16, width, 0.16, teal);
        wall.rect(0, low - 0.2, width, 0.24, teal);
        for (double u = 0.1; u < width; u += 0.25) wall.oval(u, high - 0.08, 0.03, 0.035, snow);
        // The tighter of width and height decides the size. On two cells that is min(0.475,
        // 0.456), so the disc, 1.24 times as wide to each side, stays within the cloth.
        printHat(wall, width / 2, low + height * 0.45, std::min(width * 0.36, height * 0.3));
        for (const double u : {width * 0.25, width * 0.72}) {  // folds
            pen.poly({{u, low - 0.2}, {u + 0.05, low - 0.2}, {u + 0.11, high}, {u + 0.07, high}})
                .fill(fade(snow, 0.3));
        }
    });
}

void drawSite(Pen& pen, const Plot& plot) {
    pen.at(plot.corner(), [&] {
        // A single cell has room for the left front only. On larger plots the right front comes
        // first, so that the left one and the cloth cover it where they meet.
        if (plot.cells > 1) pen.outlined(2, [&] { drawScaffold(pen, Side::right, plot); });
        pen.outlined(2, [&] { drawScaffold(pen, Side::left, plot); });
        drawCloth(pen, plot);
    });
}

// Builders. Each swings a hammer in one hand, which turns around the fist.

constexpr double builderSize = 1.12;
// Measured in the builder's own drawing, before it is enlarged by builderSize; addBuilder enlarges
// it likewise. If the pose or the figure changes, this point has to be found again, or the hammer
// leaves the hand.
constexpr Point fist{-20, -58};

void drawBuilder(Pen& pen, unsigned who) {
    // Starts from a passer-by, so that the same number gives the same person, and then puts on
    // working clothes. Even numbers wear sky, odd ones coral.
    people::Figure figure = people::passerBy(who);
    figure.hat = people::helmet;
    figure.top = people::shirt;
    figure.topColour = who % 2 ? coral : sky;
    figure.bottomColour = blue;
    pen.scaled(builderSize, builderSize, [&] {
        drawPasser(pen, people::dressed(figure), {.arms = people::Walk::Arms::waving}, people::Shadow::none);
    });
}

void drawHammer(Pen& pen) {
    pen.outlined(1.5, [&] {
        // The handle passes through the origin, which is the point the hammer's bone turns around.
        pen.rect(-2.5, -26, 5, 32, 2).fill(wood);
        pen.rect(-11, -36, 22, 12, 3).fill(mix(road, snow, 0.3));
    });
}

void drawDust(Pen& pen) {
    const Colour cloud = mix(sand, snow, 0.5);
    pen.disc(-40, 6, 20).disc(-14, -6, 26).disc(18, 0, 22).disc(42, 8, 15).fill(fade(cloud, 0.78));
}

/// Seconds after which both hammers and the dust begin anew together.
constexpr double loop = 6;

void addBuilder(Puppet& puppet, const std::string& name, unsigned who, Point place, double start) {
    constexpr double stroke = 0.6, lift = 0.42, raised = -30, down = 55;
    // The fist at its final size: 22.4 to the left of the place and about 65 above it.
    const Point hand = place + fist * builderSize;
    puppet.skeleton.add(Slot{.name = name, .attachment = name})
        .add(Bone{.name = name + "_hammer", .x = hand.x, .y = -hand.y})
        .add(Slot{.name = name + "_hammer", .bone = name + "_hammer", .attachment = "hammer"});
    // The body is painted at its place in the puppet and needs no bone. Only the hammer, which
    // moves, has one.
    puppet.wear(name, name, {"works/" + name, {place.x - 60, place.y - 130, 120, 140}, [=](Pen& pen) {
                                 pen.at(place, [&] { drawBuilder(pen, who); });
                             }});
    puppet.wear(name + "_hammer", "hammer", {"works/hammer", {-16, -42, 32, 52}, drawHammer});

    auto& turns = puppet.skeleton.animation("idle").bones[name + "_hammer"].rotate;
    turns = {{0, down}};
    // Each stroke lifts the hammer for 0.42 seconds, and the first key of the next stroke brings
    // it down within 0.18. Only whole strokes that fit into the loop are added. A later start
    // keeps the hammer down until then.
    for (double time = start; time + stroke <= loop; time += stroke) {
        turns.push_back({time, down, easeInOut});
        turns.push_back({time + lift, raised, easeIn});
    }
    // Ends at the angle of the first key, so that the loop closes without a jump.
    turns.push_back({loop, down});
}

void addDust(Puppet& puppet, Point place) {
    constexpr double pause = 2, lasting = 0.9;
    puppet.skeleton.add(Bone{.name = "dust", .x = place.x, .y = -place.y})
        .add(Slot{.name = "dust", .bone = "dust", .attachment = "dust"});
    puppet.wear("dust", "dust", {"works/dust", {-70, -40, 140, 70}, drawDust});
    Animation& idle = puppet.skeleton.animation("idle");
    const Colour seen{1, 1, 1, 0.9}, gone{1, 1, 1, 0};
    // Puffs begin at 0, 2 and 4 seconds. Within 0.9 seconds each grows, drifts up and to the left
    // and fades. The stepped keys then hold it there unseen, so its return to the start is not
    // visible.
    for (double time = 0; time < loop; time += pause) {
        idle.bones["dust"].scale.insert(idle.bones["dust"].scale.end(),
                                        {{time, 0.3, 0.3, easeOut}, {time + lasting, 1.1, 1.1, stepped}});
        idle.bones["dust"].translate.insert(idle.bones["dust"].translate.end(),
                                            {{time, 0, 0, easeOut}, {time + lasting, -14, 26, stepped}});
        idle.slots["dust"].colour.insert(idle.slots["dust"].colour.end(),
                                         {{time, seen}, {time + 0.3, seen}, {time + lasting, gone, stepped}});
    }
}

Puppet sitePuppet(const Plot& plot) {
    const std::string name = "site_" + std::to_string(plot.cells);
    const double n = plot.cells, inset = plot.inset();
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "scaffold", .attachment = name});
    // The rectangle reaches 3.4 cells above the far corner of the ground; the tallest posts, on
    // three cells, need 3 * 0.86 + 0.42 = 3.
    const double half = n * cellWidth / 2 + 60, top = n * cellHeight / 2 + 3.4 * heightOfOne;
    puppet.wear("scaffold", name,
                {"works/" + name, {-half, -top, 2 * half, top + n * cellHeight / 2 + 40}, [plot](Pen& pen) {
                     drawSite(pen, plot);
                 }});

    // Uses the shift of drawSite, so that these points match the painted scaffolding.
    const auto at = [&](double x, double y, double z) { return plot.corner() + project(x, y, z); };
    if (plot.cells == 1) {
        addBuilder(puppet, name + "_builder_1", 4, at(1.34, 0.34, 0), 0);
    } else {
        // Stands 0.2 out on the right front's deck, one storey below the top one: at 0.86 on two
        // cells and 1.72 on three. Where there is only one storey above the ground to choose from,
        // it is that one.
        addBuilder(puppet, name + "_builder_1", 4,
                   at(n - inset + 0.2, n * 0.62, bay * std::max(1, plot.storeys() - 1)), 0);
        // On larger plots on the first deck of the left front, on two cells on the ground beside
        // the house. The later start keeps the two hammers from striking together.
        addBuilder(puppet, name + "_builder_2", 7,
                   n > 2 ? at(inset + 0.36, inset - 0.18, bay) : at(n + 0.1, 0.5, 0), 0.35);
    }
    addDust(puppet, at(n * 0.5, -0.1, 0));
    return puppet;
}

// The crane. What it lifts is the time that is left, which the game hangs below the hook.

void drawCrane(Pen& pen) {
    constexpr Colour steel = mix(tangerine, sun, 0.3);
    const auto bar = [&](double x0, double y0, double x1, double y1, double width, Colour colour) {
        beam(pen, {x0, y0}, {x1, y1}, width, colour);
    };
    pen.outlined(
        2.2,
        [&] {
            pen.rect(-24, -12, 48, 16, 5).fill(dark(road));
            bar(-9, -8, -9, -128, 5.5, steel);
            bar(9, -8, 9, -128, 5.5, dark(steel));
            for (int i = 0; i < 4; ++i) {
                // The struts zigzag up the mast, each starting where the last one ended: from (9,
                // -14) to (-9, -42), then on to (9, -70), up to -126, just below the arm.
                const double side = i % 2 ? -9 : 9;
                bar(side, -14 - i * 28, -side, -42 - i * 28, 4, steel);
            }
            bar(-150, -128, 62, -128, 6, steel);
            bar(-150, -128, 0, -168, 3.5, dark(steel));
            bar(62, -128, 0, -168, 3.5, dark(steel));
            bar(0, -124, 0, -170, 6, steel);
            for (int i = 0; i < 7; ++i) bar(-140 + i * 20, -128, -130 + i * 20, -138 - i * 2.6, 3, steel);
            pen.rect(42, -130, 28, 26, 4).fill(dark(road));
            pen.rect(-16, -150, 32, 28, 6).fill(cherry);
            pen.rect(-12, -146, 15, 15, 3).fill(glass);
        },
        outlineOf(steel), 230);
    // Two ropes spread from one point under the arm to x = -180 and x = -56, where the load hangs.
    for (const double side : {-1.0, 1.0}) bar(-118, -124, -118 + side * 62, -92, 2.6, ink);
}

Puppet cranePuppet() {
    Puppet puppet;
    puppet.skeleton.add(Bone{.name = "crane"})
        .add(Slot{.name = "crane", .bone = "crane", .attachment = "crane"});
    puppet.wear("crane", "crane", {"works/crane", {-200, -190, 290, 210}, drawCrane});
    // Sways around the foot of the mast, which is the origin. The first and last angles are equal,
    // so the four seconds repeat smoothly.
    puppet.skeleton.animation("idle").bones["crane"].rotate = {
        {0, -1.5, easeInOut}, {2, 1.5, easeInOut}, {4, -1.5}};
    return puppet;
}

}  // namespace

std::map<std::string, Puppet> sitePuppets() {
    std::map<std::string, Puppet> puppets;
    for (int cells = 1; cells <= 4; ++cells)
        puppets.emplace("buildings/works/site_" + std::to_string(cells) + ".json", sitePuppet({cells}));
    puppets.emplace("buildings/works/crane.json", cranePuppet());
    return puppets;
}

}  // namespace atelier
