// For lists without anybody: why nobody comes.
#include "atelier/ui/Piece.h"

#include <functional>

namespace atelier {

namespace {

// It looks left; the middle of its body is the origin.
void drawPigeon(Pen& p) {
    const Colour grey = mix(road, snow, 0.3);
    const auto body = [&](const std::function<void(Colour, double rim)>& paint) {
        p.poly({{50, 8}, {118, 40}, {112, 60}, {44, 46}}, 9);
        paint(mix(road, ink, 0.15), 4);
        p.poly({{-66, -16}, {-20, -44}, {44, -24}, {78, 22}, {30, 66}, {-34, 64}, {-72, 30}}, 46);
        paint(grey, 7);
        p.poly({{-70, -70}, {-14, -76}, {2, -30}, {-14, -2}, {-58, 6}, {-74, -18}}, 20);
        paint(teal, 5);
        p.disc(-44, -78, 37);
        paint(grey, 7);
    };
    for (const double x : {-12.0, 18.0}) p.lines({{x, 58}, {x - 2, 92}, {x - 18, 95}}).tube(coral, 6, 3);
    // One line around all of it.
    body([&](Colour colour, double) { p.stroke(outlineOf(colour), 9); });
    body([&](Colour colour, double rim) { p.solid(colour, 0, rim); });
    p.poly({{-66, -22}, {-10, -30}, {-8, -19}, {-66, -9}}, 5).fill(mix(pink, magenta, 0.3));
    p.poly({{-2, -14}, {48, -16}, {90, 26}, {34, 42}, {0, 22}}, 22).solid(mix(road, snow, 0.1), 4, 5);
    for (const double x : {26.0, 44.0}) p.lines({{x, 2}, {x + 20, 30}}).stroke(fade(ink, 0.5), 6);
    p.poly({{-74, -84}, {-74, -62}, {-102, -68}}, 5).solid(tangerine, 4, 3);
    p.oval(-54, -86, 6.5, 9).fill(ink);
    p.disc(-56, -90, 2.6).fill(snow);
    p.oval(-40, -68, 8, 5).fill(fade(coral, 0.55));
    p.at(-36, -116, 1, 12, [&] {
        p.poly({{-15, 6}, {0, -32}, {15, 6}}, 3).solid(cherry, 4, 4);
        p.disc(0, -34, 7).solid(sun, 3, 2);
    });
}

// It takes the telephone line for a worm. 284 by 324.
void pulledLine(Pen& p, const Rect& box, const PieceWords&) {
    constexpr double w = 284, h = 324;
    p.at(box.x, box.y, box.width / w, 0, [&] {
        p.rect(0, 0, w, h, 18).inside([&] {
            p.rect(22, 34, 15, h, 5).solid(wood, 3, 4);
            p.rect(-14, 50, 86, 12, 5).solid(wood, 3, 3);
            p.rect(54, 34, 12, 18, 5).solid(glass, 2.5, 3);
            p.at(w - 100, h - 100, 0.94, 4, [&] {
                p.oval(0, 96, 70, 12).fill(fade(ink, 0.2));
                drawPigeon(p);
            });
            const Point beak{w - 183, h - 172};
            p.curve({60, 42}, {64, 110}, beak + Point{-40, 26}, beak).stroke(ink, 4.5);
            p.curve(beak, beak + Point{10, 6}, beak + Point{2, 26}, beak + Point{-12, 40}).stroke(ink, 4.5);
            for (const double end : {-10.0, 0.0, 9.0})
                p.lines({beak + Point{-12, 40}, beak + Point{-14 + end, 53}}).stroke(sun, 3);
        });
    });
}

}  // namespace

const std::vector<PieceRecipe>& pigeonPieces() {
    static const std::vector<PieceRecipe> pieces{{"pulled-line", pulledLine}};
    return pieces;
}

}  // namespace atelier
