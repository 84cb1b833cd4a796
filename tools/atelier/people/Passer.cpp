/*
 * Draws people as small as they pass in a street, by adding legs, arms and a direction to a pose
 * and handing the result to act(). The Pen version lays the shadow and the layers version sets a
 * layer mask. Both take their arms from withArms() and end in the version with a Pose, which does
 * the drawing. passerBy() makes an outfit from a number.
 */
#include "atelier/people/Passer.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier::people {

namespace {

constexpr double passerScale = 0.3, lineWeight = 1.6;

// The pedals and the handlebar of the street's bicycles.
Pose cycling(Pose pose, const Walk& walk) {
    const Spot pedals = walk.isAway ? Spot{27, 8} : Spot{27, 32},
               bar = walk.isAway ? Spot{50, -104} : Spot{54, -62};
    // The feet are half a turn apart, so one is up while the other is down. Coming nearer at
    // stride 0, foot 0 is at (34, 32) and foot 1 at (20, 32).
    for (const int i : {0, 1}) {
        const double angle = (walk.stride + i * 0.5) * 2 * pi;
        pose.feet[i] = pedals + Spot{13 * std::cos(angle) + (i ? 6.0 : -6.0), 13 * std::sin(angle)};
    }
    return pose.left(bar.x - 18, bar.y + 6).right(bar.x, bar.y);
}

Pose stepping(Pose pose, const Walk& walk) {
    const double swing = std::sin(walk.stride * 2 * pi), lift = std::cos(walk.stride * 2 * pi);
    const double down = walk.isAway ? -5 : 5;  // the way leads down the screen, or up
    for (const int i : {0, 1}) {
        const double side = i ? 1 : -1, ahead = swing * side;
        // The lift is the slope of the swing, so a foot is raised only while it moves ahead. At
        // stride 0.25 on the way down, foot 1 stands at (26, 0) and foot 0 at (-26, -10).
        pose.feet[i] = {side * 11 + ahead * 15, -5 + ahead * down - std::max(0.0, lift * side) * 10};
    }
    return pose;
}

Pose withArms(const Pose& pose, const Walk& walk) {
    const double swing = std::sin(walk.stride * 2 * pi) * 12;
    const Pose swinging = pose.left(-36 - swing, -62).right(36 - swing, -62);
    if (walk.arms == Walk::Arms::waving)
        return swinging.right(56 + 12 * walk.wave, -146 + 4 * walk.wave, Hand::open);
    if (walk.arms == Walk::Arms::up) return pose.left(-56, -146, Hand::open).right(56, -146, Hand::open);
    return swinging;
}

}  // namespace

void drawPasser(Pen& pen, const Character& who, const Walk& walk, Shadow shadow) {
    if (shadow == Shadow::soft) pen.oval(3, 0, 14, 6).fill(fade(ink, 0.22));
    Brush brush(pen);
    drawPasser(brush, who, walk, withArms({}, walk));
}

void drawPasser(Brush& brush, const Character& who, const Walk& walk, const Pose& pose) {
    // Cycling comes before the stride, so a cyclist at stride 0 still has the feet on the pedals.
    // Somebody standing keeps the feet of the given pose.
    Pose moving = walk.isCycling ? cycling(pose, walk) : walk.stride > 0 ? stepping(pose, walk) : pose;
    moving.isFromBehind = walk.isAway;
    if (walk.stride > 0 && !walk.isAway) moving.face.turn = {4, 2};
    const auto draw = [&] { act(brush, 0, 0, passerScale, who, moving); };
    const bool isUnderway =
        walk.stride > 0 || walk.isCycling;  // poses look to the right, streets begin at the left
    // Larger people get thinner lines, but not below 1.1: enlarged 1 gives 1.6, and enlarged 2
    // would give 0.8 and is held at 1.1.
    brush.weighted(std::max(1.1, lineWeight / walk.enlarged),
                   [&] { isUnderway ? brush.flipped(draw) : draw(); });
}

void drawPasserLayers(Brush& brush, const Character& who, const Walk& walk, unsigned layers) {
    Pose pose = withArms({}, walk);
    pose.layers = layers;
    drawPasser(brush, who, walk, pose);
}

Figure passerBy(unsigned number) {
    constexpr std::array hairColours{brown, black, blond, ginger, black, silver};
    constexpr std::array tops{shirt, striped, hoodie, tunic, tankTop, quilted, raincoat, poncho};
    constexpr std::array everydayBottoms{trousers, shorts, flares, skirt, dungarees, longSkirt, turnedUp};
    constexpr std::array topColours{coral, sun, teal, magenta, sky, leaf, grape, tangerine, cherry};
    constexpr std::array bottomColours{blue, grape, denim, white, teal};
    constexpr std::array shoeColours{denim, white, cherry};
    unsigned seed = number * 977 + 13;
    const auto pick = [&](const auto& choices) {
        // Each pick moves the seed on, so the order of the fields below and the length of each
        // list decide who a number is. scatter() has to stay below 1: 0.5 of nine colours gives
        // index 4.
        return choices[static_cast<size_t>(scatter(seed += 7919) * static_cast<double>(choices.size()))];
    };
    return {.skin = pick(std::array{0, 1, 2, 3, 4}),
            .hair = pick(std::array{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}),
            .top = pick(tops),
            .bottom = pick(everydayBottoms),
            .hairColour = pick(hairColours),
            .topColour = pick(topColours),
            .bottomColour = pick(bottomColours),
            .shoeColour = pick(shoeColours)};
}

}  // namespace atelier::people
