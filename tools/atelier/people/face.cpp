/*
 * Draws a face around the middle of the head, choosing the shapes for eyes and mouth from a Face
 * and the lasting features from a Character. Far away it is reduced to a few bold marks. Close up
 * the features are painted in layers, all moved together by the face's turn: each side's cheek,
 * eye and brow first, then beard, mouth and moustache. Most helpers take a side of -1 or 1 and
 * multiply x by it, so that one set of numbers serves both halves.
 */
#include "atelier/people/face.h"

#include "atelier/people/body.h"

namespace atelier::people {

namespace {

// Measured from the middle of the head. Eyes, lashes and brows are all placed from these two
// values, so they move together when either changes.
constexpr double eyeX = 17, eyeY = 5;

// What 30 pixels can show: dots for eyes, and whether somebody is cross.
void drawDistantFace(Brush& brush, const Face& face) {
    // The mouth alone decides the mood here; the kind of eyes is ignored, so a sleeper has the
    // same dots as anybody else. A cross face gets slanted brows, lower towards the nose, in place
    // of a mouth.
    const bool isCross = face.mouth == Mouth::sulk;
    for (const double s : bothSides) {
        brush.fill(oval(s * eyeX, eyeY, 6.6, 9.6), pupil);
        brush.fill(oval(s * 28, 19, 8, 5.6), fade(blush, 0.5));
        if (isCross) brush.stroke({{s * 7, -5}, {s * 25, -12}}, pupil, 6);
    }
    if (!isCross) brush.fill(smooth({corner(-8, 18), {0, 19}, corner(8, 18), {0, 28}}), cherry);
}

void drawClosedEye(Brush& brush, double x, double side, bool hasLashes) {
    brush.stroke(path({{x - 9, eyeY + 4},
                       {x - 6.6, eyeY - 1.8},
                       {x, eyeY - 4.8},
                       {x + 6.6, eyeY - 1.8},
                       {x + 9, eyeY + 4}}),
                 pupil, 4.6);
    if (hasLashes) brush.stroke({{x + side * 8.4, eyeY + 2}, {x + side * 13, eyeY}}, pupil, 3);
}

// Height is the eye's own half height, so the line sits on the upper edge of normal and wide eyes
// alike: its middle is at -5 for 9.4 and at -6.6 for 11. It ends 13 units out, past the eye, as a
// flick.
void drawLashLine(Brush& brush, double x, double side, double height) {
    brush.stroke(path({{x - side * 6, eyeY - height * 0.72},
                       {x - side * 0.5, eyeY - height - 0.6},
                       {x + side * 6.5, eyeY - height * 0.66},
                       {x + side * 13, eyeY - height * 0.84}}),
                 pupil, 3.4);
}

void drawOpenEye(Brush& brush, const Character& who, const Face& face, double side) {
    const bool isWide = face.eyes == Eyes::wide;
    const double x = side * eyeX, h = isWide ? 11 : 9.4, w = isWide ? 7.8 : 6.9;
    const Spot gaze = face.gaze;
    const Shape eye = oval(x + gaze.x, eyeY + gaze.y * 0.4, w, h);
    // The white follows a fifth of the sideways gaze and the dark oval all of it, which makes the
    // look visible. With gaze.x = 3 the right eye shows about 3.6 of white on its left and 0.4 on
    // its right.
    brush.fill(oval(x + gaze.x * 0.2 + side * 0.8, eyeY + 0.4, w + 2, h + 1.4), snow);
    brush.fill(eye, pupil);
    // The coloured part hangs over the lower rim, reaching 1.36 h below the middle of an eye that
    // is h tall each way, so it must be cut to the eye.
    brush.inside(eye, [&] { brush.fill(oval(x + gaze.x, eyeY + h * 0.8, w * 0.84, h * 0.56), who.iris); });
    // Both highlights keep the same offset in either eye instead of being mirrored, as light from
    // one direction would.
    brush.fill(disc(x - 2 + gaze.x * 1.2, eyeY - 3.6 + gaze.y * 0.5, 2.8), snow);
    brush.fill(disc(x + 2.4 + gaze.x, eyeY + 2.4, 1.2), snow);
    if (face.eyes == Eyes::half) {
        // The lid is a patch of skin colour over the top of the finished eye, so it has to come
        // after the highlights. The stroke then covers its lower edge. who.skin is used as an
        // index without a check and must be valid for skins.
        brush.fill(box(x - 12, eyeY - 14, 24, 11.4), skins[static_cast<size_t>(who.skin)]);
        brush.stroke({{x - 9, eyeY - 2.6}, {x + 9, eyeY - 2.6}}, pupil, 4);
    } else if (who.has(lashes)) {
        drawLashLine(brush, x, side, h);
    }
}

void drawStaringEye(Brush& brush, double x, const Face& face) {
    const Shape eye = oval(x, eyeY - 2, 11, 12.5);
    brush.fill(eye, snow);
    brush.ring(eye, pupil, 2.6);
    // The face as a whole has already moved by turn, so the extra 0.3 makes the pupils lead the
    // movement. Nothing cuts them to the eye: about 6 units sideways is the limit before they
    // cross its edge.
    brush.fill(disc(x + face.turn.x * 0.3 + face.gaze.x, eyeY - 1 + face.turn.y * 0.3 + face.gaze.y, 4.8),
               pupil);
}

void drawEye(Brush& brush, const Character& who, const Face& face, double side) {
    const double x = side * eyeX, y = eyeY;
    switch (face.eyes) {
        case Eyes::laughing:
            return drawClosedEye(brush, x, side, who.has(lashes));
        case Eyes::winking:
            return side > 0 ? drawClosedEye(brush, x, side, who.has(lashes))
                            : drawOpenEye(brush, who, face, side);
        case Eyes::staring:
            return drawStaringEye(brush, x, face);
        // Sleeping lids sag in the middle, whereas the closed eyes of laughing and winking arch
        // upwards.
        case Eyes::asleep:
            return brush.stroke(path({{x - 8, y + 2}, {x - 4, y + 7}, {x + 4, y + 7}, {x + 8, y + 2}}), pupil,
                                4.4);
        case Eyes::dizzy:
            brush.stroke({{x - 6, y - 6}, {x + 6, y + 6}}, pupil, 4.2);
            return brush.stroke({{x + 6, y - 6}, {x - 6, y + 6}}, pupil, 4.2);
        default:
            drawOpenEye(brush, who, face, side);
    }
}

void drawBrow(Brush& brush, const Character& who, const Face& face, double side) {
    // Somebody without the brows trait still gets them once the expression tilts or lifts them.
    if (!who.has(brows) && face.brow == 0 && face.lift == 0) return;
    // A positive brow raises the inner end and lowers the outer one, which looks worried; a
    // negative one looks cross. With brow = 5 and no lift the ends lie at -17 and -8. Only the
    // brow on the positive side is cocked.
    const double x = side * eyeX, y = eyeY - 17 - face.lift - (side > 0 ? face.cock : 0);
    brush.stroke(path({{x - side * 8, y - face.brow},
                       {x + side, y - 2.4 - face.brow * 0.1},
                       {x + side * 9, y + 1 + face.brow * 0.6}}),
                 line(who.hair), 4.6);
}

void drawFreckles(Brush& brush, double side, Colour skin) {
    for (const Spot spot : {Spot{22, 14}, {28, 12}, {33, 15}, {26, 18}}) {
        brush.fill(disc(side * spot.x, spot.y, 1.25), deep(deep(skin)));
    }
}

// Teeth is the y of their lower edge and tongue the y of its middle. The row of teeth starts at 8,
// so the round mouth, which passes 8, has none, while a smile with 22.4 has a box 14.4 high. Box
// and tongue may be larger than the mouth because they are cut to it, and the ring comes last to
// cover the cut edges.
void drawOpenMouth(Brush& brush, const Character& who, const Shape& mouth, double teeth, double tongue) {
    brush.fill(mouth, gum);
    brush.inside(mouth, [&] {
        brush.fill(oval(0, tongue, 9, 6.4), coral);
        brush.fill(box(-22, 8, 44, teeth - 8, 3), snow);
        if (who.has(freckles))
            brush.stroke({{0.6, 12}, {0.6, teeth - 1}}, gum, 2);  // a gap suits cheeky people
    });
    const bool isPainted = who.has(lashes);
    brush.ring(mouth, isPainted ? mix(cherry, pupil, 0.45) : pupil, isPainted ? 3.4 : 2.8);
}

void drawMouth(Brush& brush, const Character& who, Mouth mouth) {
    const auto bow = [&](const std::vector<Spot>& spots, double width = 4) {
        brush.stroke(path(spots), pupil, width);
    };
    const auto open = [&](const std::vector<Spot>& spots, double teeth, double tongue) {
        drawOpenMouth(brush, who, smooth(spots), teeth, tongue);
    };
    // There is no default, so a mouth without a case here draws nothing.
    switch (mouth) {
        case Mouth::smile:
            return open({corner(-13, 16), {0, 19}, corner(13, 16), {9, 28}, {0, 32}, {-9, 28}}, 22.4, 34);
        case Mouth::laugh:
            return open({corner(-17, 14.5), {0, 17}, corner(17, 14.5), {14, 28}, {0, 36}, {-14, 28}}, 21.4,
                        36);
        case Mouth::grin:
            return open({corner(-10, 19), {3, 20}, corner(16, 12), {13, 24}, {3, 29}, {-6, 26}}, 24.4, 34);
        case Mouth::round:
            return drawOpenMouth(brush, who, oval(0, 25, 8, 9), 8, 35);
        case Mouth::hum:
            return bow({{-3, 23}, {4, 25}, {12, 20}}, 4.2);
        case Mouth::wobble:
            return bow({{-12, 25}, {-6, 21}, {0, 25}, {6, 28}, {12, 23}});
        case Mouth::content:
            return bow({{-10, 18}, {-6, 22}, {0, 23.6}, {6, 22}, {10, 18}});
        case Mouth::snore:
            return brush.fill(oval(0, 23, 4.6, 5), gum);
        // The corners at 28 lie lower than the middle at 22.4, and a short fold in darkened skin
        // colour below pushes the lip out.
        case Mouth::sulk:
            bow({{-10, 28}, {-6.6, 24}, {0, 22.4}, {6.6, 24}, {10, 28}});
            brush.stroke(path({{-4, 31}, {0, 32}, {4, 31}}), deep(deep(skins[static_cast<size_t>(who.skin)])),
                         2.6);
    }
}

void drawMoustache(Brush& brush, Colour hair) {
    for (const double s : bothSides) {
        brush.solid(smooth({corner(0, 12),
                            {s * 11, 10},
                            {s * 21, 15},
                            corner(s * 30, 8),
                            {s * 23, 23},
                            {s * 10, 21},
                            corner(0, 17)}),
                    hair, {2.6, {1.6, 1.6}});
    }
}

void drawBeard(Brush& brush, Colour hair) {
    // It reaches y 55, which is 15 below the chin, and covers the place of the mouth.
    brush.solid(smooth({corner(-39, 8),
                        {-26, 16},
                        {-12, 13},
                        {0, 16},
                        {12, 13},
                        {26, 16},
                        corner(39, 8),
                        {36, 36},
                        {18, 50},
                        {0, 55},
                        {-18, 50},
                        {-36, 36}}),
                hair, {3, {3, 3}});
}

void drawTear(Brush& brush, double side) {
    brush.solid(smooth({corner(side * 30, 0), {side * 35, 8}, {side * 31, 12}, {side * 27, 8}}), sky,
                {2, {1, 1}});
}

}  // namespace

void drawFace(Brush& brush, const Character& who, const Face& face) {
    // The far view leaves out turn, brows, freckles, tears and beard, but keeps the moustache.
    if (brush.isFarAway()) {
        drawDistantFace(brush, face);
        if (who.has(moustache)) drawMoustache(brush, who.hair);
        return;
    }
    brush.at(face.turn.x, face.turn.y, 1, 0, [&] {
        for (const double side : bothSides) {
            brush.fill(oval(side * 28, 18, 7.6, 5.2), fade(blush, 0.42));
            if (who.has(freckles)) drawFreckles(brush, side, skins[static_cast<size_t>(who.skin)]);
            drawEye(brush, who, face, side);
            drawBrow(brush, who, face, side);
            if (face.hasTears) drawTear(brush, side);
        }
        // The mouth must follow the beard or it would vanish under it, and the moustache must
        // follow the mouth to hang over the upper lip.
        if (who.has(beard)) drawBeard(brush, who.hair);
        drawMouth(brush, who, face.mouth);
        if (who.has(moustache)) drawMoustache(brush, who.hair);
    });
}

}  // namespace atelier::people
