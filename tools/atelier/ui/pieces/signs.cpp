// What stands over the roofs of the town. It is seen dozens at a time and small, so each reads by its
// outline.
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"

#include <algorithm>

namespace atelier {

namespace {

// A small round sign: "chip:grape:up".
void chip(Pen& p, const Rect& box, const PieceWords& words) {
    const double r = std::min(box.width, box.height) / 2;
    const auto [x, y] = box.centre();
    p.disc(x, y, r).shadow(1.5, 2, 0.35).fill(snow);
    p.disc(x, y, r * 0.83).solid(words.colour(1, grape), 0, r * 0.1);
    place(p, findIcon(words.from(2)), {x, y}, r * 0.0122);
}

// Light behind a sign that matters now.
void glow(Pen& p, const Rect& box, const PieceWords& words) {
    constexpr int rings = 14;
    for (int ring = 1; ring <= rings; ++ring) {
        const double r = std::min(box.width, box.height) / 2 * ring / rings;
        p.disc(box.centre().x, box.centre().y, r).fill(fade(words.colour(1, sun), 0.09));
    }
}

// The balloon of fun: a heart on a string, whose lower end is the middle of the box's lower edge. Its glass
// and what rises in it are two pictures of one size, so that they lie on each other.
constexpr double balloonWidth = 110;

Pen& heart(Pen& p, double grow) {
    const double g = grow;
    p.moveTo({0, 40 + g}).curveTo({-20 - g, 22}, {-46 - g, 4}, {-46 - g, -16});
    p.curveTo({-46 - g, -44 - g}, {-10, -50 - g}, {0, -24 - g * 0.4});
    p.curveTo({10, -50 - g}, {46 + g, -44 - g}, {46 + g, -16});
    return p.curveTo({46 + g, 4}, {20 + g, 22}, {0, 40 + g}).close();
}

void inBalloon(Pen& p, const Rect& box, const std::function<void(double foot)>& draw) {
    const double scale = box.width / balloonWidth;
    p.at(box.centre().x, box.y + balloonWidth / 2 * scale, scale, 0,
         [&] { draw(box.height / scale - balloonWidth / 2); });
}

void balloonGlass(Pen& p, const Rect& box, const PieceWords&) {
    inBalloon(p, box, [&](double foot) {
        const auto string = [&] { return &p.curve({0, foot}, {13, foot - 18}, {-13, 58}, {0, 42}); };
        string()->stroke(snow, 7).stroke(ink, 2.6);
        heart(p, 7).shadow(3, 4, 0.3).fill(snow);
        p.poly({{-8, 50}, {8, 50}, {0, 36}}, 2).solid(magenta, 3, 1);
        heart(p, 0).solid(mix(lilac, snow, 0.55), 5, 4);
    });
}

void balloonFun(Pen& p, const Rect& box, const PieceWords&) {
    inBalloon(p, box, [&](double) {
        heart(p, 0).blend(mix(magenta, pink, 0.35), magenta).stroke(outlineOf(magenta), 5);
        p.at(-24, -22, 1, -35, [&] { p.oval(0, 0, 12, 6).fill(fade(snow, 0.85)); });
    });
}

}  // namespace

const std::vector<PieceRecipe>& signPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"chip", chip, 4},
        {"glow", glow, 1},
        {"fun-balloon-glass", balloonGlass, 2},
        {"fun-balloon", balloonFun, 2},
    };
    return pieces;
}

}  // namespace atelier
