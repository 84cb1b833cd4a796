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

// The meter of fun over a house: three hearts on a string, one for each third in which fun stays. What fills
// them, "hearts:magenta", is a lower picture whose middle lies 4 units higher.
void hearts(Pen& p, const Rect& box, const PieceWords& words) {
    constexpr double length = 240, glassHeight = 98, fillingHeight = 50, lift = 4, size = 0.5;
    const bool fills = words.has("magenta");
    const double scale = box.height / (fills ? fillingHeight : glassHeight);
    p.at(box.centre().x, box.centre().y - (fills ? 0 : lift * scale), scale, 0, [&] {
        if (!fills) {
            p.curve({-length / 2, -6}, {-length / 6, 8}, {length / 6, 8}, {length / 2, -6})
                .stroke(snow, 9)
                .stroke(ink, 3);
        }
        for (const double x : {-length / 3, 0.0, length / 3})
            place(p, findIcon(fills ? "heart:magenta" : "heart:lilac+snow"), {x, 0}, size, 0, fills ? 0 : 9);
    });
}

// Three balloons whose strings meet in the middle of the box's lower edge.
void balloons(Pen& p, const Rect& box, const PieceWords&) {
    constexpr double width = 130, height = 170;
    struct Balloon {
        Point at;
        double turn;
        Colour skin;
    };
    constexpr Balloon bunch[] = {{{-36, -104}, -16, coral}, {{36, -100}, 16, sun}, {{0, -128}, 0, teal}};
    p.at(box.centre().x, box.bottom(), box.height / height, 0, [&] {
        for (const Balloon& one : bunch) {
            const Point foot = one.at + Point{-one.turn * 0.5, 32};
            const auto string = [&] { return &p.curve(foot, {foot.x, -44}, {foot.x * 0.3, -26}, {0, 0}); };
            string()->stroke(snow, 6).stroke(ink, 2.5);
        }
        for (const Balloon& one : bunch) {
            p.at(one.at.x, one.at.y, 1, one.turn, [&] {
                p.poly({{-7, 38}, {7, 38}, {0, 26}}, 2).solid(one.skin, 3.5, 2);
                p.oval(0, 0, width * 0.21, width * 0.245).solid(one.skin, 4.5, 6);
                p.at(-10, -12, 1, -35, [&] { p.oval(0, 0, 8, 4.5).fill(fade(snow, 0.85)); });
            });
        }
    });
}

}  // namespace

const std::vector<PieceRecipe>& signPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"chip", chip, 4},
        {"glow", glow, 1},
        {"hearts", hearts, 2},
        {"balloons", balloons, 2},
    };
    return pieces;
}

}  // namespace atelier
