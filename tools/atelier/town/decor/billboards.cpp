/*
 * Builds billboards that stand across a street, their light overlays, and reduced versions of both
 * for a popup. Pictures are made per style and street direction; the style becomes the skin, while
 * in the city the direction becomes the attachment name that an animation selects. The board and
 * its overlay use the same heights and band(), which keeps the light on the face. The previews
 * take the same pictures through reduced() and place them with previewBone().
 */
#include "atelier/bake/cycle.h"
#include "atelier/town/decor/Span.h"
#include "atelier/town/decor/overstreet.h"

namespace atelier {
namespace {

// The face runs from height 256 to 380. The poles end at 330, behind the board, so their tops are
// covered by it.
constexpr double boardCentre = 318, boardHeight = 124, billboardPole = 330;
constexpr int styles = 5;

struct Look {
    Colour face, frame, pole;
};
// The game writes in grey, red, yellow, white and gold, so each face lets its own letters stand out.
constexpr Look looks[] = {{snow, teal, pine},
                          {cream, cherry, cherry},
                          {mix(ink, grape, 0.25), magenta, grape},
                          {mix(blue, ink, 0.35), sky, blue},
                          {mix(wood, ink, 0.25), sun, wood}};

enum class Run { toUpperRight, toLowerRight };  // the animations "idle" and "idle_flipped"

const Span& spanOf(Run run) { return run == Run::toUpperRight ? spanToUpperRight : spanToLowerRight; }

// The board as a slanted band between two heights.
Points band(const Span& span, double from, double to, double low, double high) {
    return {span.at(from, high), span.at(to, high), span.at(to, low), span.at(from, low)};
}

void drawFrameBulbs(Pen& pen, const Span& span, Colour colour) {
    for (int i = 0; i < 13; ++i) {
        for (const double edge : {-0.5, 0.5}) {
            // The offset is half of 136, or 68 from the centre, which puts the bulbs 6 outside the
            // face and in the middle of the frame's 13.
            const Point at = span.at(0.045 + 0.91 * i / 12, boardCentre + edge * (boardHeight + 12));
            pen.disc(at.x, at.y, 5).fill(colour);
            pen.disc(at.x - 1.2, at.y - 1.5, 1.8).fill(snow);
        }
    }
}

void drawBoard(Pen& pen, int style, Run run) {
    const Span& span = spanOf(run);
    const Look& look = looks[style - 1];
    const double low = boardCentre - boardHeight / 2, high = boardCentre + boardHeight / 2;
    pen.outlined(2.2, [&] {
        // The thickness looks out to the right and at the top.
        for (int i = 6; i > 0; --i) {
            pen.at(Point{i * 1.5, -i * 1.2},
                   [&] { pen.poly(band(span, 0, 1, low - 13, high + 13), 8).fill(outlineOf(look.frame)); });
        }
        pen.poly(band(span, 0, 1, low - 13, high + 13), 8).fill(look.frame);
        pen.poly(band(span, 0.02, 0.98, high + 5, high + 11), 3).fill(lit(lit(look.frame)));
        const Points face = band(span, 0.035, 0.965, low, high);
        pen.poly(face, 4).gradient(face[0], face[3], look.face, mix(look.face, dark(look.face), 0.35));
        if (style == 5) {  // planks
            for (const double share : {0.25, 0.5, 0.75}) {
                // The shares put the lines at heights 287, 318 and 349, making four equal planks.
                const double y = low + boardHeight * share;
                pen.lines({span.at(0.04, y), span.at(0.96, y)}).stroke(fade(outlineOf(wood), 0.5), 2.4);
            }
        }
        if (style == 2 || style == 5) drawFrameBulbs(pen, span, style == 2 ? sun : cream);
        if (style == 1) {  // bunting along the top
            for (int i = 0; i < 12; ++i) {
                // Twelve steps of 0.0767 lead from 0.04 to about 0.96, and each pennant fills nine
                // tenths of its step.
                const Point left = span.at(0.04 + i * 0.0767, high + 12),
                            right = span.at(0.04 + (i + 0.9) * 0.0767, high + 12);
                pen.poly({left, right, (left + right) * 0.5 - Point{0, 20}}, 2)
                    .fill(confetti[i % std::size(confetti)]);
            }
        }
    });
}

void drawOverlay(Pen& pen, int style, Run run) {
    const Span& span = spanOf(run);
    const double low = boardCentre - boardHeight / 2, high = boardCentre + boardHeight / 2;
    if (style == 3) {  // neon tubes around the face
        const Points tube = band(span, 0.07, 0.93, low + 9, high - 9);
        // One outline is stroked three times, from wide and faint to narrow and white; the order
        // makes it a glowing tube.
        pen.poly(tube, 12).stroke(fade(magenta, 0.35), 13).stroke(pink, 5).stroke(snow, 2);
        return;
    }
    // Clipping to the face's outline keeps the light off the frame. Each stripe's top is shifted
    // by 0.1 of the span: the first goes from 0.16 to 0.28 at the bottom and from 0.26 to 0.38 at
    // the top.
    pen.poly(band(span, 0.035, 0.965, low, high), 4).inside([&] {  // light on a pane
        for (const auto& [from, width] :
             {std::pair{0.16, 0.12}, std::pair{0.32, 0.04}, std::pair{0.7, 0.08}}) {
            pen.poly({span.at(from + 0.1, high), span.at(from + width + 0.1, high),
                      span.at(from + width, low), span.at(from, low)})
                .fill(fade(snow, 0.24));
        }
    });
}

// The zero is fixed text, so this gives two digits only for styles up to 9.
std::string skinOf(int style) { return "billboard_0" + std::to_string(style); }
std::string keyOf(Run run) { return run == Run::toUpperRight ? "straight" : "flipped"; }

Picture boardPicture(int style, Run run) {
    return {"buildings/decor/billboards/board_" + std::to_string(style) + "_" + keyOf(run), spanRoom,
            [=](Pen& pen) { drawBoard(pen, style, run); }};
}
Picture overlayPicture(int style, Run run) {
    return {"buildings/decor/billboards/light_" + std::to_string(style) + "_" + keyOf(run), spanRoom,
            [=](Pen& pen) { drawOverlay(pen, style, run); }};
}
// The name doesn't carry the height. A pole of another height needs a name of its own, which the
// preview gets from the ending added by reduced().
Picture polePicture(int style, double height = billboardPole) {
    return {"buildings/decor/billboards/pole_" + std::to_string(style), {-50, -380, 100, 420}, [=](Pen& pen) {
                drawSpanPole(pen, {0, 0}, height, looks[style - 1].pole);
            }};
}

// Replaces the slot's colour keys. Alpha dips to 0.3 and then to 0.5 within 0.35 seconds, and the
// first and last keys are equal, so a repeat shows no jump.
void flicker(Animation& animation, const std::string& slot) {
    animation.slots[slot].colour = {{0, {1, 1, 1, 1}},    {1.4, {1, 1, 1, 1}},    {1.45, {1, 1, 1, 0.3}},
                                    {1.55, {1, 1, 1, 1}}, {1.65, {1, 1, 1, 0.5}}, {1.75, {1, 1, 1, 1}},
                                    {3, {1, 1, 1, 1}}};
}

// Style 3 flickers, the light on style 4 stays; both have to wear the same animations.
const int overlaidStyles[] = {3, 4};

// On a popup the game's words run between two fixed edges, so there the face is smaller than in the city. Its
// middle lies a little above the origin (y up), and the poles are cut short, or they would leave the popup.
constexpr double previewScale = 0.67, cutOff = 170;
constexpr Point previewFace{-4, 50};

Picture reduced(const Picture& full) {
    const Rect& room = full.room;
    // Room and drawing shrink by the same factor, or the picture would be cropped or padded. The
    // draw function is copied because the full picture is often a temporary.
    return {
        full.name + "_preview",
        {room.x * previewScale, room.y * previewScale, room.width * previewScale, room.height * previewScale},
        [draw = full.draw](Pen& pen) { pen.at(0, 0, previewScale, 0, [&] { draw(pen); }); }};
}
/// The bone's place seen from a reduced picture, of which this point lies in the middle of the face.
Point previewBone(Point middle) { return middle * previewScale - previewFace; }

}  // namespace

Puppet billboards(SpanPart part) {
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "part", .attachment = keyOf(Run::toUpperRight)});
    for (const Run run : {Run::toUpperRight, Run::toLowerRight}) {
        for (int style = 1; style <= styles; ++style) {
            const Span& span = spanOf(run);
            const Point foot = part == SpanPart::back ? span.far : span.near;
            // A board is drawn around the street's middle and needs no offset; a pole is drawn
            // around its own foot and has to be moved there.
            if (part == SpanPart::top)
                puppet.wear("part", keyOf(run), boardPicture(style, run), {0, 0}, skinOf(style));
            else
                puppet.wear("part", keyOf(run), polePicture(style), {-foot.x, foot.y}, skinOf(style));
        }
        const std::string name = run == Run::toUpperRight ? "idle" : "idle_flipped";
        // Both keys show the same attachment; the second one, at 3, matches the last key in
        // flicker().
        puppet.skeleton.animation(name).slots["part"].attachment = {{0, keyOf(run)}, {3, keyOf(run)}};
    }
    return puppet;
}

Puppet billboardOverlay() {
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "light", .attachment = keyOf(Run::toUpperRight)});
    for (const Run run : {Run::toUpperRight, Run::toLowerRight}) {
        for (const int style : overlaidStyles)
            puppet.wear("light", keyOf(run), overlayPicture(style, run), {0, 0}, skinOf(style));
        const std::string name = run == Run::toUpperRight ? "idle_billboard_03" : "idle_billboard_03_flipped";
        Animation& animation = puppet.skeleton.animation(name);
        // One key is enough here, since flicker() adds keys up to 3 seconds to the same animation.
        animation.slots["light"].attachment = {{0, keyOf(run)}};
        flicker(animation, "light");
    }
    return puppet;
}

Puppet billboardPreview() {
    constexpr Run run = Run::toLowerRight;
    Puppet puppet;
    const Span& span = spanOf(run);
    for (const char* slot : {"far pole", "near pole", "board"})
        puppet.skeleton.add(Slot{.name = slot, .attachment = "look"});
    for (int style = 1; style <= styles; ++style) {
        const auto pole = [&](const char* slot, Point foot) {
            // The pole loses 170 at the bottom, so its foot moves up by as much: 160 of pole on a
            // foot raised by 170 still ends at 330. The face's middle therefore lies 318 - 170 =
            // 148 above the new foot, before foot.y is added.
            puppet.wear(slot, "look", reduced(polePicture(style, billboardPole - cutOff)),
                        previewBone({-foot.x, foot.y + boardCentre - cutOff}), skinOf(style));
        };
        pole("far pole", span.far);
        pole("near pole", span.near);
        puppet.wear("board", "look", reduced(boardPicture(style, run)), previewBone({0, boardCentre}),
                    skinOf(style));
    }
    // Both names get identical keys, so either one shows the board in whichever style the skin
    // sets.
    for (const char* name : {"preview_idle", "preview_idle_billboard_05"}) {
        puppet.skeleton.animation(name).slots["board"].attachment = {{0, "look"}, {3, "look"}};
    }
    return puppet;
}

Puppet billboardPreviewOverlay() {
    Puppet puppet;
    puppet.skeleton.add(Slot{.name = "light", .attachment = "look"});
    for (const int style : overlaidStyles) {
        puppet.wear("light", "look", reduced(overlayPicture(style, Run::toLowerRight)),
                    previewBone({0, boardCentre}), skinOf(style));
        Animation& animation = puppet.skeleton.animation("preview_idle_" + skinOf(style));
        // Style 4 gets no colour keys, so the key at 3 is what gives its animation the same length
        // as that of style 3.
        animation.slots["light"].attachment = {{0, "look"}, {3, "look"}};
        if (style == 3) flicker(animation, "light");
    }
    return puppet;
}

}  // namespace atelier
