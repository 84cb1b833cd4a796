/*
 * Draws a small standing, walking or cycling figure as flat layers and makes up outfits from
 * numbers. The pose is first turned into joints, and the layers hang their shapes on these. Each
 * layer works out the joints anew from the pose it gets, so all must get the same pose to fit
 * together. What is painted later covers what came before, which makes the order in drawPerson()
 * matter. Side 0 is the far side at positive x, side 1 the near one at negative x.
 */
#include "atelier/draw/Person.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>

namespace atelier {
namespace {

// Heights above the feet; y points down.
constexpr double hipHeight = -15, shoulderHeight = -32, neckHeight = -36, headHeight = -48, headSize = 13;

struct Leg {
    Point hip, knee, foot;
};

// bob is zero or below, as up is negative. Hips already contain it and feet do not, so a leg
// stretches while the body rises.
struct Joints {
    double bob;               // the body rises in the middle of each step
    std::array<Leg, 2> legs;  // far, near
    std::array<Point, 2> hands;
};

// Who rides away from us reaches up the screen.
Joints cyclingJoints(const Pose& pose) {
    const Point pedals = pose.isAway ? Point{-8, 3} : Point{-8, 11},
                bar = pose.isAway ? Point{-16, -35} : Point{-17, -18};
    const auto leg = [&](double side, double phase) {
        // Half a turn of phase between the legs keeps the feet opposite: from the front at stride
        // 0, the far foot is at (-2, 11), the near one at (-14, 11).
        const double angle = (pose.stride + phase) * 2 * pi;
        const Point hip{side * 3.6, hipHeight},
            foot = pedals + Point{4 * std::cos(angle) + side * 2, 4 * std::sin(angle)};
        return Leg{hip, (hip + foot) * 0.5 + Point{-6, -4}, foot};
    };
    // A rider has no bob, and the arms of the pose have no effect, as both hands hold the bar.
    return {0, {leg(1, 0), leg(-1, 0.5)}, {bar + Point{8, -2}, bar}};
}

Joints jointsOf(const Pose& pose) {
    if (pose.isCycling) return cyclingJoints(pose);
    // swing tells how far a foot is from its standing place, reach how fast that changes. At
    // stride 0.25 swing is 1: the far foot has come forward to x = 4 - 4.5 = -0.5, the near one
    // back to 0.5.
    const double swing = std::sin(pose.stride * 2 * pi), reach = std::cos(pose.stride * 2 * pi);
    // Exactly 0 means standing. Without this case the cosine of 1 would raise the body by 1.8 and,
    // through lift below, the far foot by 3. A stride of 1 is not caught and counts as walking.
    const double bob = pose.stride == 0 ? 0 : -1.8 * std::abs(reach);
    const double forward = pose.isAway ? -1 : 1;  // walking to the left and down, or to the left and up
    const auto leg = [&](double side, double phase, double lift) {
        // Lift is positive while the foot moves to the left, so it is raised by up to 3 on the way
        // forward and stays down on the way back.
        const Point hip{side * 3.6, hipHeight + bob},
            foot{side * 4 - phase * 4.5, -2.5 + forward * phase * 2.2 - std::max(0.0, lift) * 3};
        return Leg{hip, (hip + foot) * 0.5, foot};
    };
    const double lift = pose.stride == 0 ? 0 : reach;
    Joints joints{bob, {leg(1, swing, lift), leg(-1, -swing, -lift)}, {}};
    const double low = -17 + bob;
    joints.hands = {Point{14 + swing * 3.5, low}, Point{-14 - swing * 3.5, low}};
    if (pose.arms != Pose::Arms::swinging) joints.hands[1] = {-18, -52 + bob};
    if (pose.arms == Pose::Arms::up) joints.hands[0] = {18, -52 + bob};
    return joints;
}

// The discs make both ends round whatever line ends the pen draws, so limbs that share a point, as
// thigh and shin do, meet without a notch.
void limb(Pen& pen, Point from, Point to, double width, Colour colour) {
    pen.lines({from, to}).stroke(colour, width);
    pen.disc(from.x, from.y, width / 2).disc(to.x, to.y, width / 2).fill(colour);
}

Point along(Point from, Point to, double share) { return from + (to - from) * share; }

// From the hip down, as far as a share of the leg says; gives back where that is.
Point drawLeg(Pen& pen, const Leg& leg, double share, double width, Colour colour) {
    // The thigh takes the first half of the share, the shin the second: 0.86 paints the whole
    // thigh and 0.72 of the shin, while 0.5 stops at the knee.
    const Point thighEnd = along(leg.hip, leg.knee, std::min(1.0, share * 2));
    limb(pen, leg.hip, thighEnd, width, colour);
    if (share <= 0.5) return thighEnd;
    const Point shinEnd = along(leg.knee, leg.foot, share * 2 - 1);
    limb(pen, leg.knee, shinEnd, width, colour);
    return shinEnd;
}

Point shoulder(const Joints& joints, int side) {
    return {side ? -8.5 : 8.5, shoulderHeight + 1.5 + joints.bob};
}

void drawSkirt(Pen& pen, Colour colour, double hem, double width, double bob) {
    pen.moveTo({-7, -21 + bob})
        .lineTo({7, -21 + bob})
        .curveTo({9, -17 + bob}, {width, hem - 4}, {width, hem});
    pen.curveTo({width * 0.4, hem + 3.5}, {-width * 0.4, hem + 3.5}, {-width, hem});
    pen.curveTo({-width, hem - 4}, {-9, -17 + bob}, {-7, -21 + bob})
        .close()
        .blend(lit(colour), dark(colour), true);
}

/// The torso from the neck down to the hem.
Pen& torso(Pen& pen, double hem, double width, double bob) {
    // Leaves the shape unpainted for the caller to fill or clip to. The hem must already contain
    // the bob, unlike that of drawSkirt(); width is half the width at the hem.
    return pen.moveTo({-6.5, neckHeight + bob})
        .curveTo({-10.5, -28 + bob}, {-width, -22 + bob}, {-width, hem})
        .curveTo({-4, hem + 3}, {4, hem + 3}, {width, hem})
        .curveTo({width, -22 + bob}, {10.5, -28 + bob}, {6.5, neckHeight + bob})
        .close();
}

}  // namespace

void drawBody(Pen& pen, Colour skin, const Pose& pose) {
    const Joints joints = jointsOf(pose);
    for (const Leg& leg : joints.legs) {
        drawLeg(pen, leg, 1, 6, leg.hip.x > 0 ? mix(skin, dark(skin), 0.5) : skin);
        pen.oval(leg.foot.x - 1.2, leg.foot.y + 1, 5, 2.9).fill(outlineOf(skin));
    }
    for (int side = 0; side < 2; ++side) {
        const Colour tone = side ? skin : mix(skin, dark(skin), 0.5);
        limb(pen, shoulder(joints, side), joints.hands[side], 4.6, tone);
        pen.disc(joints.hands[side].x, joints.hands[side].y, 3.5).fill(tone);
    }
    pen.rect(-8, neckHeight + joints.bob, 16, 24, 7).fill(skin);
    const double y = headHeight + joints.bob;
    pen.disc(0, y, headSize).fill(skin);
    // The light disc is larger than the head but shifted up and left, so it leaves a crescent of
    // plain skin about 3 wide at the lower right.
    pen.disc(0, y, headSize).inside([&] {
        pen.disc(-3, y - 3, headSize + 1).fill(mix(skin, lit(skin), 0.5));
    });
    if (pose.isAway) return;
    for (const double x : {-6.8, 2.8}) pen.oval(x, y + 2, 1.8, 2.5).fill(ink);
    for (const double x : {-9.4, 5.8}) pen.oval(x, y + 6, 2.7, 1.8).fill(fade(coral, 0.5));
    if (pose.mood == Pose::Mood::happy) {
        // With y pointing down, 20 to 160 degrees is the lower part of the circle, a smile; the
        // cross mouth takes 205 to 335, the upper part.
        pen.arc(-2, y + 4.6, 3.4, 20, 160).stroke(cherry, 1.6);
        return;
    }
    pen.arc(-2, y + 9.4, 3.2, 205, 335).stroke(outlineOf(cherry), 1.7);
    pen.lines({{-9.5, y - 3.4}, {-5, y - 1.4}}).stroke(ink, 1.7);
    pen.lines({{0.6, y - 1.4}, {5.4, y - 3.4}}).stroke(ink, 1.7);
}

void drawPants(Pen& pen, int kind, Colour colour, const Pose& pose) {
    const Joints joints = jointsOf(pose);
    enum Cut { trousers, shorts, skirt, longSkirt, wide };
    // The table needs pantsCount entries. Kind must be at least 1, as 0 would look before the
    // table; kind 11 would get the cut of kind 1, but the extras below test the kind itself.
    constexpr Cut cuts[] = {trousers, shorts,   skirt, longSkirt, wide,
                            shorts,   trousers, skirt, trousers,  wide};
    const Cut cut = cuts[(kind - 1) % pantsCount];
    if (cut == skirt || cut == longSkirt) {
        drawSkirt(pen, colour, cut == skirt ? -10 : -5, cut == skirt ? 12.5 : 13.5, joints.bob);
        if (kind == 8) pen.curve({-12, -10}, {-4, -6.5}, {4, -6.5}, {12, -10}).stroke(lit(lit(colour)), 2);
        return;
    }
    for (const Leg& leg : joints.legs) {
        const Colour tone = leg.hip.x > 0 ? dark(colour) : colour;
        const Point end = drawLeg(pen, leg, cut == shorts ? 0.5 : 0.86, cut == wide ? 8.4 : 7.2, tone);
        if (kind == 7 || kind == 6) pen.rect(end.x - 4, end.y + 1, 8, 2.6, 1.2).fill(lit(lit(colour)));
    }
    pen.rect(-8, -21 + joints.bob, 16, 8.5, 3).fill(mix(colour, dark(colour), 0.2));
    if (kind == 9) pen.rect(-1.2, -19 + joints.bob, 2.4, 6).fill(lit(colour));
}

void drawShirt(Pen& pen, int kind, Colour colour, const Pose& pose) {
    const Joints joints = jointsOf(pose);
    const double bob = joints.bob;
    const bool isLong = kind == 4 || kind == 6, hasSleeves = kind != 3 && kind != 8,
               hasLongSleeves = kind % 2 == 0;
    const double hem = (isLong ? -10 : -15) + bob, width = isLong ? 12.5 : 9.6;
    // Runs along the same shoulder and hand as the arm in drawBody() and is 6 wide against 4.6, so
    // it covers the arm; at 0.82 the hand stays free.
    const auto sleeve = [&](int side) {
        if (!hasSleeves) return;
        limb(pen, shoulder(joints, side),
             along(shoulder(joints, side), joints.hands[side], hasLongSleeves ? 0.82 : 0.42), 6,
             side ? colour : mix(colour, dark(colour), 0.8));
    };
    const Colour trim = lit(lit(lit(colour)));

    // The far sleeve goes behind the torso and the near one, at the end, in front of it.
    sleeve(0);
    torso(pen, hem, width, bob).blend(mix(colour, lit(colour), 0.6), mix(colour, dark(colour), 0.7), true);
    // The patterns reach past the torso and rely on this clip to end at its edge.
    torso(pen, hem, width, bob).inside([&] {
        if (kind == 2)
            for (double y = -31; y < -12; y += 6) pen.rect(-14, y + bob, 28, 2.8).fill(trim);
        if (kind == 6) pen.rect(-14, -22 + bob, 28, 2.6).fill(trim);
        if (kind == 10)
            for (int i = 0; i < 8; ++i) pen.disc(-8 + i % 3 * 7, -30 + i / 3 * 6.5 + bob, 1.7).fill(trim);
        // Leaves this drawing, not drawShirt(): stripes, band and dots go round the body, while
        // what follows belongs to the front.
        if (pose.isAway) return;
        if (kind == 4)
            pen.poly({{-3, neckHeight + bob}, {3, neckHeight + bob}, {1.5, hem + 5}, {-4.5, hem + 5}})
                .fill(trim);
        if (kind == 5) pen.rect(-6, -23 + bob, 10, 6, 3).fill(dark(colour));
        if (kind == 7) pen.star(-1.5, -25.5 + bob, 6, 2.8, 5).fill(trim);
        if (kind == 9)
            for (const double y : {-30.0, -25.0, -20.0}) pen.disc(-1.5, y + bob, 1.2).fill(trim);
    });
    if (kind == 9 && !pose.isAway)
        pen.poly({{-7, neckHeight + 1 + bob}, {-1.5, -31 + bob}, {4, neckHeight + 1 + bob}}).fill(trim);
    sleeve(1);
}

void drawHair(Pen& pen, int kind, Colour colour, const Pose& pose) {
    const double y = headHeight + jointsOf(pose).bob;
    const Colour shine = mix(colour, lit(colour), 0.7);
    if (pose.isAway) {
        if (kind == 2) pen.rect(-14, y - 12, 28, 30, 12).fill(dark(colour));
        pen.disc(0, y - 0.5, headSize + 0.6).fill(colour);
        pen.disc(-3.5, y - 4.5, headSize * 0.6).fill(mix(colour, shine, 0.5));
        if (kind == 3)
            for (int i = 0; i < 9; ++i)
                pen.disc(12 * std::cos(i * 0.7), y + 11 * std::sin(i * 0.7), 5.5)
                    .fill(i % 2 ? colour : shine);
        if (kind == 4) pen.rect(-4.5, y - 4, 9, 27, 4.5).fill(mix(colour, dark(colour), 0.6));
        return;
    }
    if (kind == 2) {  // long on both sides of the face
        pen.rect(-15, y - 8, 7, 25, 3.5).rect(8, y - 8, 7, 25, 3.5).fill(dark(colour));
    }
    if (kind == 4) pen.curve({10, y - 6}, {20, y - 6}, {20, y + 8}, {15, y + 14}).stroke(dark(colour), 7);
    // A cap of hair with a parting, open above the eyes.
    pen.moveTo({-13.6, y + 1}).curveTo({-15, y - 19}, {15, y - 19}, {13.8, y + 1});
    pen.curveTo({10, y - 3}, {4, y - 9}, {-1, y - 7.5})
        .curveTo({-6, y - 5}, {-10, y - 4}, {-13.6, y + 1})
        .close()
        .fill(colour);
    pen.curve({-8, y - 9}, {-5, y - 12}, {0, y - 13}, {4, y - 12}).stroke(shine, 2.4);
    if (kind == 3) {
        for (int i = 0; i < 9; ++i) {  // curls, with the outer ones beside the eyes
            // Runs from pi to 2 pi, which passes over the top because y points down: curl 4 sits
            // above the middle, at y - 13.5.
            const double angle = pi + i * pi / 8;
            pen.disc(14 * std::cos(angle), y - 3 + 10.5 * std::sin(angle), 4.8)
                .fill(i % 2 ? colour : mix(colour, shine, 0.5));
        }
    }
}

void drawHat(Pen& pen, int kind, Colour colour, const Pose& pose) {
    const double y = headHeight - 8 + jointsOf(pose).bob;
    const Colour band = lit(lit(lit(colour))), shade = dark(colour);
    const auto brim = [&](double width) { pen.oval(0, y, width, width * 0.27).fill(shade); };
    // Reaches 2 below the hat line, so that no gap shows above the brim, which must be painted
    // first. Width is half the crown's width.
    const auto crown = [&](double width, double height, double radius) {
        pen.rect(-width, y - height, 2 * width, height + 2, radius).blend(lit(colour), shade, true);
    };
    switch (kind) {
        case 1:  // cap
            pen.moveTo({-13, y + 1}).curveTo({-14, y - 14}, {14, y - 14}, {13, y + 1}).close().fill(colour);
            if (!pose.isAway) pen.oval(-8, y + 1, 12, 3.2).fill(shade);
            return;
        case 2:
            brim(17), crown(10, 12, 5), pen.rect(-10, y - 5, 20, 4).fill(band);
            return;
        case 3:  // bobble hat
            pen.moveTo({-14, y + 2}).curveTo({-14, y - 17}, {14, y - 17}, {14, y + 2}).close().fill(colour);
            pen.rect(-14.5, y - 1, 29, 5, 2.5).fill(band);
            pen.disc(0, y - 13, 5).fill(band);
            return;
        case 4:
            brim(18), crown(10.5, 24, 3), pen.rect(-10.5, y - 7, 21, 5).fill(band);
            return;  // top hat
        case 5:      // party hat
            pen.poly({{-9, y + 1}, {9, y + 1}, {0, y - 22}}).fill(colour);
            pen.poly({{-6, y - 7}, {6, y - 7}, {4, y - 12}, {-4, y - 12}}).fill(band);
            pen.disc(0, y - 22, 3.5).fill(sun);
            return;
        case 6:  // crown
            pen.poly({{-11, y + 1},
                      {11, y + 1},
                      {12, y - 12},
                      {6, y - 6},
                      {0, y - 14},
                      {-6, y - 6},
                      {-12, y - 12}})
                .fill(colour);
            for (const double x : {-12.0, 0.0, 12.0}) pen.disc(x, x == 0 ? y - 14 : y - 12, 2.2).fill(band);
            return;
        case 7:
            brim(22), crown(9, 9, 6), pen.rect(-9, y - 4, 18, 3.4).fill(band);
            return;  // sun hat
        case 8:      // flower wreath
            for (int i = 0; i < 7; ++i)
                pen.disc(-12 + i * 4, y - 3 * std::sin(i * pi / 6), 3.2).fill(i % 2 ? band : colour);
            return;
        case 9:  // beret
            pen.oval(2, y - 4, 15, 6.5).fill(colour);
            pen.rect(1, y - 13, 2.4, 4, 1).fill(shade);
            return;
        // Takes kind 10 and any number without a case of its own, even 0, so callers must skip
        // bare heads themselves.
        default:  // helmet
            pen.moveTo({-15, y + 3}).curveTo({-15, y - 18}, {15, y - 18}, {15, y + 3}).close().fill(colour);
            pen.rect(-2, y - 13, 4, 16, 2).fill(band);
    }
}

void drawPerson(Pen& pen, const Outfit& outfit, const Pose& pose, Shadow shadow) {
    if (shadow == Shadow::soft) pen.oval(3, 0, 14, 6).fill(fade(ink, 0.22));
    const auto draw = [&] {
        drawBody(pen, outfit.skin, pose);
        drawPants(pen, outfit.pantsKind, outfit.pants, pose);
        drawShirt(pen, outfit.shirtKind, outfit.shirt, pose);
        drawHair(pen, outfit.hairdo, outfit.hair, pose);
        if (outfit.hatKind > 0) drawHat(pen, outfit.hatKind, outfit.hat, pose);
    };
    // 100 is the promised reach. The highest point is the ball on the party hat, about 83 above
    // the origin at full bob; a taller hat must stay below 100.
    pen.outlined(1.5, draw, fade(ink, 0.75), 100);
}

// Remainders pick from the tables, so a new table length or factor changes who a number is. Number
// 5 gets skins[3], hairs[0], hairdo 2, shirt kind 6 and pants kind 6. hatKind stays 0, so the hat
// colour waits for a caller to add a hat.
Outfit passerBy(unsigned number) {
    const Colour skins[] = {peach, mix(peach, wood, 0.45), mix(wood, ink, 0.2), mix(peach, snow, 0.3)};
    const Colour hairs[] = {mix(wood, ink, 0.5), ink, sun, coral, mix(wood, sun, 0.3)};
    constexpr size_t colours = std::size(confetti);
    return {.skin = skins[number * 7 % 4],
            .hair = hairs[number * 3 % 5],
            .shirt = confetti[number * 5 % colours],
            .pants = number % 2 ? blue : grape,
            .hat = confetti[(number * 5 + 3) % colours],
            .hairdo = 1 + static_cast<int>(number / 4 % hairdoCount),  // any hairdo with any skin
            .shirtKind = 1 + static_cast<int>(number * 3 % shirtCount),
            .pantsKind = 1 + static_cast<int>(number * 7 % pantsCount)};
}

}  // namespace atelier
