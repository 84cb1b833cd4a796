/*
 * Builds a flag pole whose cloth can show eleven flags and waves in three strips. A flag is a
 * function that paints the whole cloth into one box; drawStrip calls it for a single strip and
 * clips away the rest. flagPole chains the strips' bones along the upper edge, gives each strip a
 * picture of each flag, and adds one animation per flag that picks the matching pictures and
 * swings the bones. The name in the table serves as attachment and animation name and is part of
 * the picture's name, so it has to be unique.
 */
#include "atelier/town/decor/flags.h"

#include "atelier/bake/cycle.h"
#include "atelier/town/bits/Plants.h"

#include <cmath>

namespace atelier {
namespace {

// All cloths are drawn in this box, the pole at their left.
constexpr double width = 102, height = 66;
constexpr int strips = 3;
constexpr double topOfCloth = 172;

void stripesAcross(Pen& pen, std::initializer_list<Colour> colours) {
    const double step = height / colours.size();
    double y = 0;
    for (const Colour colour : colours) {
        // The extra 0.5 lies under the next stripe so that no hairline shows. The last stripe runs
        // past the box, where drawStrip clips it.
        pen.rect(0, y, width, step + 0.5).fill(colour);
        y += step;
    }
}

void stripesDown(Pen& pen, std::initializer_list<Colour> colours) {
    const double step = width / colours.size();
    double x = 0;
    for (const Colour colour : colours) {
        pen.rect(x, 0, step + 0.5, height).fill(colour);
        x += step;
    }
}

constexpr Colour white = snow, red = hex(0xD8304A), navy = hex(0x2F4FA8), green = hex(0x2E9C57),
                 black = hex(0x3A2C45), gold = sun, saffron = tangerine;

void drawUsa(Pen& pen) {
    stripesAcross(pen, {red, white, red, white, red, white, red});
    // The field covers four of the seven stripes, 66 * 4 / 7 = 37.7 high. The stars fill it in
    // rows of three: i = 5 is column 2 in row 1, at 37, 19.
    pen.rect(0, 0, width * 0.44, height * 4 / 7).fill(navy);
    for (int i = 0; i < 9; ++i) pen.star(8 + i % 3 * 14.5, 7 + i / 3 * 12, 4.6, 2, 5).fill(white);
}

void drawCanada(Pen& pen) {
    // White stands twice so that the middle is as wide as both red sides together: 25.5, 51 and
    // 25.5.
    stripesDown(pen, {red, white, white, red});
    // The right half of the leaf from its tip downwards, measured from the middle of the cloth.
    const Point leafShape[] = {{0, -22}, {5, -12}, {11, -15}, {9, -5},  {19, -8},
                               {16, 1},  {21, 4},  {10, 11},  {11, 16}, {2, 14}};
    Points outline;
    for (const Point at : leafShape) outline.push_back({width / 2 + at.x, height / 2 + at.y});
    outline.push_back({width / 2 + 1.5, height / 2 + 23});
    outline.push_back({width / 2 - 1.5, height / 2 + 23});
    // The left half mirrors the points in reverse order, so that the outline runs on around the
    // leaf. It stops at 1 because point 0 lies on the axis and is already in.
    for (int i = 9; i > 0; --i) outline.push_back({width / 2 - leafShape[i].x, height / 2 + leafShape[i].y});
    pen.poly(outline).fill(red);
}

void drawSwitzerland(Pen& pen) {
    pen.rect(0, 0, width, height).fill(red);
    pen.rect(width / 2 - 21, height / 2 - 6.5, 42, 13)
        .rect(width / 2 - 6.5, height / 2 - 21, 13, 42)
        .fill(white);
}

void drawUk(Pen& pen) {
    pen.rect(0, 0, width, height).fill(navy);
    const auto cross = [&](Colour colour, double diagonal, double straight) {
        if (diagonal > 0) {
            pen.lines({{0, 0}, {width, height}}).stroke(colour, diagonal);
            pen.lines({{width, 0}, {0, height}}).stroke(colour, diagonal);
        }
        pen.lines({{width / 2, 0}, {width / 2, height}}).stroke(colour, straight);
        pen.lines({{0, height / 2}, {width, height / 2}}).stroke(colour, straight);
    };
    // White has to come first: the thinner red bars on top leave it as a rim, (22 - 13) / 2 = 4.5
    // wide along the straight ones.
    cross(white, 13, 22);
    cross(red, 4.5, 13);
}

void drawBrazil(Pen& pen) {
    pen.rect(0, 0, width, height).fill(green);
    pen.poly({{8, height / 2}, {width / 2, 7}, {width - 8, height / 2}, {width / 2, height - 7}}).fill(gold);
    pen.disc(width / 2, height / 2, 15.5).fill(navy);
    // A short piece of a circle whose centre lies below the disc, so the band is only slightly
    // bent.
    pen.arc(width / 2 - 4, height / 2 + 24, 27, 245, 310).stroke(white, 4);
}

void drawIndia(Pen& pen) {
    stripesAcross(pen, {saffron, white, green});
    pen.disc(width / 2, height / 2, 8.5).stroke(navy, 2.4);
    // Four whole diameters, 45 degrees apart, make eight spokes.
    for (int i = 0; i < 4; ++i) {
        const double x = 8 * std::cos(i * pi / 4), y = 8 * std::sin(i * pi / 4);
        pen.lines({{width / 2 - x, height / 2 - y}, {width / 2 + x, height / 2 + y}}).stroke(navy, 1.3);
    }
}

struct Flag {
    const char* name;
    void (*draw)(Pen&);
};
// The first row is also what the cloth wears until an animation sets a flag.
const Flag flags[] = {
    {"01_usa", drawUsa},
    {"02_germany", [](Pen& pen) { stripesAcross(pen, {black, red, gold}); }},
    {"03_canada", drawCanada},
    {"04_france", [](Pen& pen) { stripesDown(pen, {navy, white, red}); }},
    {"05_italy", [](Pen& pen) { stripesDown(pen, {green, white, red}); }},
    {"06_the_netherlands", [](Pen& pen) { stripesAcross(pen, {red, white, navy}); }},
    {"07_switzerland", drawSwitzerland},
    {"08_uk", drawUk},
    {"09_brazil", drawBrazil},
    {"10_india", drawIndia},
    {"11_lgbt", [](Pen& pen) { stripesAcross(pen, {cherry, tangerine, sun, leaf, blue, grape}); }},
};

// The next strip swings on its upper corner: this much cloth lies below it, so that no gap opens.
constexpr double tuck = 9;

// A third of the cloth, with its own share of light and shade so that folds show.
void drawStrip(Pen& pen, const Flag& flag, int strip) {
    const bool isLast = strip + 1 == strips;
    // Strips overlap by 1.5 along the top as well, except for the last, which has no neighbour.
    // Strip 1 starts at 34 and is 35.5 long.
    const double from = width * strip / strips, length = width / strips + (isLast ? 0 : 1.5);
    // Brings the strip's upper left corner to the origin, the point on which its bone turns.
    pen.at(-from, 0, 1, 0, [&] {
        // A strip swings up to 6 degrees against the one before, which opens 66 * sin(6°) = 6.9 at
        // the lower edge. The tuck of 9 covers that; a wider swing would need more.
        const double foot = from + length + (isLast ? 0 : tuck);
        pen.poly({{from, 0}, {from + length, 0}, {foot, height}, {from, height}}).inside([&] {
            flag.draw(pen);
            const double fold = width / strips;
            pen.rect(from, 0, length + tuck, height)
                .gradient({from, 0}, {from + fold, 0}, fade(snow, 0.22), fade(ink, isLast ? 0.1 : 0.2));
        });
        pen.lines({{from, 0}, {from + length, 0}}).stroke(fade(ink, 0.6), 2.4);
        pen.lines({{from, height}, {from + length, height}}).stroke(fade(ink, 0.6), 2.4);
        if (isLast) pen.lines({{width, 0}, {width, height}}).stroke(fade(ink, 0.6), 2.4);
    });
}

void drawPole(Pen& pen) {
    drawFootShadow(pen, 16);
    pen.outlined(1.8, [&] {
        pen.rect(-12, -8, 24, 11, 4).solid(sand, 0, 3);
        pen.rect(-3, -topOfCloth - 6, 6, topOfCloth + 2, 2)
            .gradient({-3, 0}, {3, 0}, snow, mix(snow, lilac, 0.6));
        pen.disc(0, -topOfCloth - 10, 6.5).solid(sun, 0, 2);
    });
}

}  // namespace

Puppet flagPole() {
    const std::string skin = "flags";
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "pole", .attachment = "pole"});
    puppet.wear("pole", "pole", {"town/flags/pole", {-60, -220, 120, 260}, drawPole}, {0, 0}, skin);

    // A chain of bones along the cloth's upper edge: each strip hangs on the one before.
    for (int strip = 0; strip < strips; ++strip) {
        const std::string name = "cloth_" + std::to_string(strip + 1);
        // The first bone sits on the pole's right edge, 3 from its middle. The others lie 34 along
        // their parent and so follow its turns; each parent is added before its child.
        puppet.skeleton.add(Bone{.name = name,
                                 .parent = strip ? "cloth_" + std::to_string(strip) : "root",
                                 .x = strip ? width / strips : 3,
                                 .y = strip ? 0 : topOfCloth});
        puppet.skeleton.add(Slot{.name = name, .bone = name, .attachment = flags[0].name});
        for (const Flag& flag : flags) {
            const std::string picture =
                "town/flags/" + std::string(flag.name) + "_" + std::to_string(strip + 1);
            // The box has to hold strip, overlap and tuck, 34 + 1.5 + 9 = 44.5, and it reaches to
            // 45.
            puppet.wear(name, flag.name,
                        {picture,
                         {-4, -4, width / strips + tuck + 6, height + 8},
                         [=](Pen& pen) { drawStrip(pen, flag, strip); }},
                        {0, 0}, skin);
        }
    }
    for (const Flag& flag : flags) {
        Animation& animation = puppet.skeleton.animation(flag.name);
        for (int strip = 0; strip < strips; ++strip) {
            const std::string name = "cloth_" + std::to_string(strip + 1);
            animation.slots[name].attachment = {{0, flag.name}};
            // The shift grows with the strip, so the wave runs along the cloth. Only the first
            // bone gets the tilt of -3, since the others inherit it; given to each, it would add
            // up to -9 at the last.
            animation.bones[name].rotate = cycle<AngleKey>(
                2.4, -0.16 * strip,
                [=](double time, double phase) { return AngleKey{time, 6 * wave(phase) - (strip ? 0 : 3)}; });
        }
    }
    return puppet;
}

}  // namespace atelier
