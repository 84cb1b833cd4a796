/*
 * Draws the helper and sets her poses, so that her springy hair shows her mood. helperPose picks
 * hands, lean and face for a HelperMood and passes them through inSpirits, which stores a number,
 * spirit, in the pose. helper returns a Character whose costume points at four functions here. Of
 * these, behindHead and onHead read spirit from the pose they are given and choose between wilted
 * and bursting hair. Negative y lies above the origin, and later shapes cover earlier ones, so the
 * order of drawing matters.
 */
#include "atelier/people/cast.h"
#include "atelier/people/hair.h"
#include "atelier/people/wardrobe.h"

#include <cmath>

namespace atelier::people {

namespace {

constexpr Colour orange = hex(0xF0702E);
constexpr Spot knot{-12, -50};  // where the string of pennants holds her hair

// --- her hair: springs, always on the side away from what she talks about. They tell her mood from afar.

void drawSpiral(Brush& brush, Spot middle, double radius, double from, double turn) {
    // An angle of 0 points straight up and grows clockwise, since x takes the sine and y the
    // negated cosine. The 27 points wind through 8.2 radians, about 1.3 turns, while the reach
    // shrinks from 0.74 of the radius to 0.148: for a radius of 12.5, from 9.25 to 1.85.
    Shape curl;
    for (int i = 0; i <= 26; ++i) {
        const double t = i / 26.0, angle = from + turn * (t * 8.2 + 2.2),
                     reach = radius * 0.74 * (1 - t * 0.8);
        curl.push_back(middle + Spot{std::sin(angle) * reach, -std::cos(angle) * reach});
    }
    brush.stroke(curl, line(orange), 2.8);
}

// The bend and the end of one spring; its start is always knot.
struct Spring {
    Spot knee, tip;
    double radius;
};

void drawSpring(Brush& brush, const Spring& spring) {
    const auto [knee, tip, radius] = spring;
    brush.limb(tube({knot, knee, tip}, 5.5, radius - 1), orange, {lineWidth - 0.6, {3.4, 3.6}});
    // Measures the direction from knee to tip as drawSpiral does, with 0 upwards, hence x first
    // and y reversed. Tips left of x = -20 wind anticlockwise, the others clockwise: {-57, 4}
    // gives -1 and {55, -4} gives 1.
    drawSpiral(brush, tip, radius, std::atan2(tip.x - knee.x, knee.y - tip.y), tip.x < knot.x - 8 ? -1 : 1);
}

// Both behindHead and onHead ask this, so the two layers of wilted hair appear together. Exactly
// -0.5 still bursts; among the moods, worried at -1 wilts and thinking at -0.15 does not.
bool isWilted(const Pose& pose) { return pose.spirit < -0.5; }

void drawWiltedHairBehind(Brush& brush) {
    for (const Spring& spring : {Spring{{-48, -62}, {-57, 4}, 11.5},
                                 {{26, -66}, {55, -4}, 11.5},
                                 {{-46, -72}, {-68, -24}, 12.5},
                                 {{22, -78}, {54, -36}, 12.5}}) {
        drawSpring(brush, spring);
    }
}

void drawWiltedHair(Brush& brush) {
    drawSpring(brush, {{-32, -76}, {-47, -45}, 12});
    drawSpring(brush, {{4, -80}, {26, -52}, 12});
}

void drawBurstingHair(Brush& brush, double spirit) {
    struct Ray {
        double degrees, length, radius;
    };
    // Ordered from the outermost pair inwards, so the large middle spring is drawn last and lies
    // on top.
    constexpr Ray rays[] = {{-118, 30, 11},  {86, 30, 11},   {-84, 38, 12.5}, {54, 38, 12.5},
                            {-50, 43, 13.5}, {22, 43, 13.5}, {-14, 42, 14.5}};
    // High spirits lengthen the rays and draw them together; low spirits shorten them but leave
    // the fan at full width, because of the max.
    const double spread = 1 - 0.2 * std::max(0.0, spirit), stretch = 1 + 0.18 * spirit;
    for (const Ray& ray : rays) {
        // The fan closes around -14 degrees, so the middle ray never turns. At spirit 1 the ray at
        // 86 becomes 100 * 0.8 - 14 = 66 degrees, and its length 30 becomes 35.4.
        const double angle = ((ray.degrees + 14) * spread - 14) * pi / 180, length = ray.length * stretch;
        const Spot tip = knot + Spot{std::sin(angle) * length, -std::cos(angle) * length};
        // The knee sits off the halfway point, so the spring bows instead of running straight.
        drawSpring(brush, {(knot + tip) * 0.5 + Spot{-std::cos(angle) * 2, -4}, tip, ray.radius});
    }
}

void drawPennants(Brush& brush, const std::vector<Spot>& way) {
    constexpr Colour flags[] = {teal, snow, magenta};
    const Shape cord = path(way);
    for (size_t i = 0; i < std::size(flags); ++i) {
        // The factor stays below size - 2, so at + 1 is a valid index, provided the cord has at
        // least two points; with fewer the unsigned subtraction would wrap. A cord of 30 points
        // puts the flags at 6, 15 and 25.
        const auto at = static_cast<size_t>((double(i) + 0.7) * double(cord.size() - 2) / std::size(flags));
        const Spot along = cord[at + 1] - cord[at];
        // Each flag turns with its piece of cord. Its tip is up at y = -15, but a cord running
        // left turns it by about 180 degrees, so it hangs down.
        brush.at(cord[at].x, cord[at].y, 1, std::atan2(along.y, along.x) * 180 / pi,
                 [&] { brush.solid({{-7, 0}, {7, 0}, {0, -15}}, flags[i], {2.6, {1.6, 1}}); });
    }
    // The cord comes after the flags to cover their upper edges: a wide dark stroke, then a
    // narrower teal one that leaves the dark as an outline.
    brush.stroke(cord, line(teal), 5.4);
    brush.stroke(cord, teal, 2.6);
}

// --- her costume

void behindHead(Brush& brush, const Pose& pose) {
    if (isWilted(pose)) drawWiltedHairBehind(brush);
    for (const double s : bothSides) brush.solid(cloud(s * 39, 4, 14, 18, 5, 0.12), orange);
}

void waistcoat(Brush& brush, const Pose&) {
    // Must match .build in helper(), or the waistcoat is cut for another body; skins[2] below is
    // tied to .skin in the same way.
    const Build& b = builds[1];
    brush.solid(torso(b, 1.6, -57), sun);
    brush.solid(mirrored({{0, -82},
                          corner(13, -119),
                          {21, -117},
                          {18, -104},
                          {b.chest + 1.6, -92},
                          {b.waist + 2.4, -78},
                          {b.hip + 2.6, -62},
                          corner(b.hip + 3, -54),
                          corner(5, -52),
                          corner(0, -58)}),
                teal);
    brush.stroke({{0, -82}, {0, -58}}, line(teal), 2.8);
    for (const double y : {-75.0, -65.0}) brush.solid(disc(5.6, y, 2.9), sun, {2, {1, 1}});
    brush.solid(box(-19, -71, 10, 11, 3), teal, {2.4, {1, 1.4}});
}

void collarAndWhistle(Brush& brush, const Pose&) {
    brush.fill({{-11, -122}, {11, -122}, {0, -104}}, deep(skins[2]));
    for (const double s : bothSides) {
        brush.solid({{s * 0.6, -105}, {s * 9, -120}, {s * 21, -117}, {s * 12, -99}}, sun, {2.8, {1.6, 1.6}});
    }
    brush.stroke({{-9, -104}, {0, -90}, {9, -104}}, cherry, 3.4);
    // The box starts at y = -91.4, which is the top of the disc (-84 - 7.4), so the mouthpiece
    // runs on from the round part without a step.
    brush.joined({disc(-3, -84, 7.4), box(-3, -91.4, 17, 7.6, 1.6)}, silver, 2.6);
    brush.fill(box(0, -89, 5, 4, 1), pupil);
    brush.fill(disc(-3.4, -82.6, 2.6), cherry);
}

void onHead(Brush& brush, const Pose& pose) {
    for (const double s : bothSides) {
        brush.solid(cloud(s * 39.5, -9, 8, 11, 5, 0.1), orange, {2.8, {2, 2}});
        brush.solid(star(s * 45, 20, 7, 0.55), sun, {2.6, {1.4, 1.4}});
    }
    if (isWilted(pose)) {
        drawWiltedHair(brush);
        drawPennants(brush, {{-22, -45}, {-44, -34}, {-54, -8}, {-54, 22}});
    } else {
        drawBurstingHair(brush, pose.spirit);
        drawPennants(brush, {{-22, -45}, {-44, -46}, {-58, -30}, {-72, -30 - pose.spirit * 10}});
    }
    // The cap comes after the springs and pennants, so it hides hair that falls across the skull.
    brush.solid(skullCap({{36, 0}, {30, -13}, {14, -21}, corner(-10, -31), {-27, -17}, {-35, -4}}, -1.5),
                orange);
    brush.stroke(path({{-9, -31}, {-12, -38}, {-14, -43}}), line(orange), 2.6);
    brush.stroke(path({{8, -36}, {20, -32}, {29, -23}}), bright(bright(orange)), 4);
    // This band is centred on knot, {-12, -50}, and is drawn last to hide where the springs start.
    brush.solid(box(-25, -55, 26, 10, 5), teal, {3, {1.6, 2}});
}

void drawPencil(Brush& brush) {  // 44 long, its point down
    brush.solid({{-4, -22}, {4, -22}, {4, 14}, {0, 23}, {-4, 14}}, cherry, {2.8, {2, 0}});
    brush.fill({{-4, 14}, {4, 14}, {0, 23}}, sand);
    // The cone narrows from 4 to 0 between y = 14 and 23, so at 19.4 its half width is 1.6 and the
    // lead meets its sides.
    brush.fill({{-1.6, 19.4}, {1.6, 19.4}, {0, 23}}, pupil);
    brush.solid(box(-4.4, -27, 8.8, 7, 2.4), pink, {2.6, {1, 1}});
}

Pose inSpirits(Pose pose, double spirit) {
    pose.spirit = spirit;
    return pose.bust();
}

}  // namespace

Character helper() {
    return {
        .name = "Nell Pronto",
        .build = 1,
        .skin = 2,
        .hair = orange,
        .cloth = sun,
        .legs = denim,
        .shoes = cherry,
        .sleeve = 0.5,
        .features = brows | lashes | freckles,
        .costume = {.behindHead = behindHead, .body = waistcoat, .neck = collarAndWhistle, .head = onHead}};
}

Pose helperPose(HelperMood mood) {
    const Pose p;
    switch (mood) {
        case HelperMood::greeting:
            return inSpirits(p.left(-56, -146, Hand::open)
                                 .right(33, -66)
                                 .leaning(1, 4)
                                 .feels({Eyes::open, Mouth::smile, 0, 2, 3, {2, 0}, {1, 0}}),
                             0.2);
        case HelperMood::pointing:
            return inSpirits(p.left(-33, -68)
                                 .right(68, -112, Hand::pointing)
                                 .leaning(3, 4)
                                 .feels({Eyes::winking, Mouth::grin, -1, 1, 1, {5, 0}}),
                             0);
        case HelperMood::cheering:
            return inSpirits(p.left(-58, -156, Hand::open)
                                 .right(58, -156, Hand::open)
                                 .feels({Eyes::laughing, Mouth::laugh, 0, 4, 0, {0, -2}}),
                             1);
        case HelperMood::thinking:
            return inSpirits(p.left(14, -76)
                                 .right(42, -116)
                                 .leaning(0, 5)
                                 .feels({Eyes::open, Mouth::hum, 0, 3, 5, {4, -2}, {2.4, -5}})
                                 .holds(drawPencil, 48, -128, 1, 205),
                             -0.15);
        case HelperMood::worried:
            return inSpirits(p.left(-7, -84).right(7, -82).leaning(0, -3).feels(
                                 {Eyes::wide, Mouth::wobble, 6, 2, 0, {0, 2}}),
                             -1);
        // Leaves the switch for the return below, which also serves a value outside the list, so
        // the function always returns a pose.
        case HelperMood::laughing:
            break;
    }
    return inSpirits(p.left(-6, -72)
                         .right(62, -122, Hand::open)
                         .leaning(-2, -9)
                         .feels({Eyes::laughing, Mouth::laugh, 3, 3, 0, {-3, -6}, {0, 0}, true}),
                     0.6);
}

}  // namespace atelier::people
