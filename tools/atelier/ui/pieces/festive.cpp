// Ribbons, flags and other finery.
#include "atelier/people/portrait.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"
#include "atelier/ui/decoration.h"
#include "atelier/ui/people.h"

#include <algorithm>
#include <cmath>

namespace atelier {

namespace {

// Title ribbon with folded ends, which hang below and beside the middle part. Two lines need a plain one: the
// seams would run through their words.
void ribbon(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour colour = words.colour(1, cherry);
    const double h = box.height / 1.26, tail = h * 0.62, drop = h * 0.26;
    const double x = box.centre().x, y = box.y, w = box.width - 2 * tail;
    for (const double s : {-1.0, 1.0}) {
        const double in = x + s * (w / 2 - h * 0.32), out = x + s * (w / 2 + tail);
        p.poly({{in, y + drop},
                {out, y + drop},
                {out - s * h * 0.32, y + drop + h / 2},
                {out, y + drop + h},
                {in, y + drop + h}},
               3);
        p.shadow(4, 5, 0.3).solid(mix(colour, dark(colour), 0.6), 3, 3);
        p.poly({{in, y + h}, {x + s * w / 2, y + h}, {in, y + drop + h}}, 1).solid(outlineOf(colour), 3, 0);
    }
    p.rect(x - w / 2, y, w, h, 8).shadow(4, 5, 0.3).solid(colour, 3, 4);
    if (words.has("plain")) return;
    for (double stitch = x - w / 2 + 12; stitch < x + w / 2 - 16; stitch += 13) {
        for (const double line : {y + 7, y + h - 9})
            p.rect(stitch, line, 7, 2, 1).fill(fade(lit(lit(colour)), 0.8));
    }
}

void bunting(Pen& p, const Rect& box, const PieceWords& words) {
    const double flag = std::min(22.0, box.height * 0.45), y = box.y + 3;
    drawBunting(p, {box.x, y}, {box.right(), y}, box.height - flag * 1.1 - 4, flag,
                static_cast<int>(words.number(1, 0)));
}

void confettiArea(Pen& p, const Rect& box, const PieceWords& words) {
    drawConfetti(p, box, static_cast<int>(words.number(1, box.width * box.height / 2200)), 8);
}

void rays(Pen& p, const Rect& box, const PieceWords& words) {
    const double reach = std::min(box.width, box.height) / 2;
    drawRays(p, box.centre(), reach, 14, fade(words.colour(1, sun), 0.5));
}

// The same in rings, each fainter than the one within: they can turn on a window without an edge to be seen.
void sunshine(Pen& p, const Rect& box, const PieceWords& words) {
    const double reach = std::min(box.width, box.height) / 2;
    constexpr int rings = 12;
    for (int ring = 1; ring <= rings; ++ring)
        drawRays(p, box.centre(), reach * ring / rings, 14,
                 fade(words.colour(1, sun), words.number(2, 0.5) / rings));
}

// A prize rosette around a round window.
void rosette(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour colour = words.colour(1, coral);
    const bool hasTails = !words.has("plain");
    const double r = std::min(box.width / 2.4, box.height / (hasTails ? 2.8 : 2.4));
    const double x = box.centre().x, y = box.y + r * 1.2;
    for (const double s : {-1.0, 1.0}) {
        if (!hasTails) break;
        p.poly({{x + s * r * 0.1, y + r * 0.5},
                {x + s * r * 0.75, y + r * 0.6},
                {x + s * r * 0.9, y + r * 1.55},
                {x + s * r * 0.55, y + r * 1.35},
                {x + s * r * 0.3, y + r * 1.6}},
               3);
        p.solid(dark(colour), 2.5, 3);
    }
    p.star(x, y, r * 1.2, r * 1.06, 18, r * 0.12).shadow(4, 7, 0.35).solid(colour, 2.5, 3);
    p.disc(x, y, r * 0.96).solid(snow, 2, 2);
    p.disc(x, y, r * 0.82).blend(snow, words.colour(2, glass)).stroke(outlineOf(colour), 2.5);
}

// A round picture of somebody of the cast, or of a mood, cut like the pictures that replace it.
void portrait(Pen& p, const Rect& box, const PieceWords& words) {
    const double r = std::min(box.width, box.height) / 2;
    const Point middle = box.centre();
    if (const auto actor = people::castMember(words.word(1)))
        return people::drawPortrait(p, middle, r, *actor);
    p.disc(middle.x, middle.y, r).fill(words.colour(1, glass)).inside([&] {
        place(p, findIcon(words.word(2, "mayor")), middle, r / 52);
    });
}

// The player from head to foot, twice as high as wide, like the figure that the game draws for itself.
void figure(Pen& p, const Rect& box, const PieceWords&) {
    const double scale = std::min(box.width / 130, box.height / 262);
    drawStanding(p, {box.centre().x, box.bottom() - 4 * scale}, scale, people::mayor());
}

// The snail's shell, the turning sign of everything that takes time: it has no light of its own.
void lollipop(Pen& p, const Rect& box, const PieceWords&) {
    drawLollipop(p, box.centre(), std::min(box.width, box.height) / 2 - 2);
}

// A shape that the game colours, or cuts pictures with. "dab:4" leaves a rim of 4: round pictures have soft
// edges, which would turn dark.
void dab(Pen& p, const Rect& box, const PieceWords& words) {
    const double radius = std::min(box.width, box.height) / 2 - words.number(1, 0);
    p.disc(box.centre().x, box.centre().y, radius).fill({1, 1, 1});
}

// A firework at its widest: drops of light that fly apart.
void spark(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour colour = words.colour(1, sun);
    const double reach = std::min(box.width, box.height) / 2;
    for (int i = 0; i < 18; ++i) {
        p.at(box.centre().x, box.centre().y, reach / 100, i * 20, [&] {
            const double far = i % 2 ? 96 : 78;
            p.poly({{far - 44, -1.5}, {far - 6, -5}, {far, 0}, {far - 6, 5}, {far - 44, 1.5}}, 3)
                .fill(i % 2 ? colour : lit(colour));
            p.disc(far * 0.45, 0, 3).fill(snow);
        });
    }
}

// A ring that runs over the ground.
void wave(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour colour = words.colour(1, magenta);
    const double reach = box.width / 2;
    p.at(box.centre().x, box.centre().y, 1, 0, [&] {
        p.scaled(1, box.height / box.width, [&] {
            for (int i = 0; i < 8; ++i)
                p.disc(0, 0, reach * (0.94 - i * 0.03)).stroke(fade(colour, 0.75 - i * 0.09), reach * 0.04);
        });
    });
}

// An arrow painted on the road, seen like the city; degrees count anticlockwise from the top of the screen.
void roadArrow(Pen& p, const Rect& box, const PieceWords& words) {
    const double angle = (225 - words.number(1, 0)) * pi / 180;
    const auto onGround = [&](double along, double aside) {
        const double u = along * std::cos(angle) - aside * std::sin(angle),
                     v = along * std::sin(angle) + aside * std::cos(angle);
        return box.centre() + Point{(u - v) * 46, (u + v) * 31};
    };
    const Points arrow{onGround(-0.8, -0.24), onGround(0.05, -0.24), onGround(0.05, -0.55), onGround(0.85, 0),
                       onGround(0.05, 0.55),  onGround(0.05, 0.24),  onGround(-0.8, 0.24)};
    p.poly(arrow, 4).stroke(snow, 13).fill(sun).stroke(outlineOf(sun), 2.5);
}

// A ring around a round picture.
void ring(Pen& p, const Rect& box, const PieceWords& words) {
    const double r = std::min(box.width, box.height) / 2;
    const Point middle = box.centre();
    p.disc(middle.x, middle.y, r).shadow(2, 4, 0.35).solid(words.colour(1, snow), 2.5, 3);
}

}  // namespace

const std::vector<PieceRecipe>& festivePieces() {
    static const std::vector<PieceRecipe> pieces{
        {"ribbon", ribbon, 10},
        {"bunting", bunting, 4},
        {"confetti", confettiArea, 4},
        {"rays", rays},
        {"sunshine", sunshine},
        {"rosette", rosette, 12},
        {"portrait", portrait, 1},
        {"ring", ring, 8},
        {"figure", figure},
        {"lollipop", lollipop, 2},
        {"dab", dab},
        {"spark", spark, 2},
        {"wave", wave, 4},
        {"road-arrow", roadArrow, 2},
    };
    return pieces;
}

}  // namespace atelier
