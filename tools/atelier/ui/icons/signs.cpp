// Signs that stand on buttons: they are snow unless a colour is chosen.
#include "atelier/ui/Icon.h"

#include <cmath>

namespace atelier {

namespace {

void play(Pen& p, const Tints& t) { p.poly({{-24, -36}, {38, 0}, {-24, 36}}, 10).solid(t.at(0, snow), 5, 4); }

// The bars cover -30 to -8 and 8 to 30, which leaves a gap of 16 around the middle.
void pause(Pen& p, const Tints& t) {
    for (const double x : {-30.0, 8.0}) p.rect(x, -34, 22, 68, 9).solid(t.at(0, snow), 5, 4);
}

void plus(Pen& p, const Tints& t) {
    // Half the thickness of a bar is a, and b is its reach from the middle. The twelve corners run
    // once around the outline, so both bars are one shape and no seam shows where they cross.
    const double a = 10, b = 38;
    const Points bars{{-a, -b}, {a, -b}, {a, -a}, {b, -a}, {b, a},   {a, a},
                      {a, b},   {-a, b}, {-a, a}, {-b, a}, {-b, -a}, {-a, -a}};
    p.poly(bars, 6).solid(t.at(0, snow), 5, 3);
}

void cross(Pen& p, const Tints& t) {
    // Turning the finished plus keeps both signs alike: a change to its bars or its default colour
    // shows here too.
    p.at(0, 0, 1, 45, [&] { plus(p, t); });
}

void tick(Pen& p, const Tints& t) {
    p.poly({{-42, 4}, {-28, -10}, {-10, 8}, {28, -34}, {42, -20}, {-10, 36}}, 6).solid(t.at(0, snow), 5, 4);
}

// The shape points right at 0 degrees. As y grows downwards, positive degrees turn clockwise: 90
// points down and -90 up.
void arrow(Pen& p, Colour colour, double degrees) {
    p.at(0, 0, 1, degrees, [&] {
        const Points shape{{-40, -14}, {2, -14}, {2, -38}, {44, 0}, {2, 38}, {2, 14}, {-40, 14}};
        p.poly(shape, 7).solid(colour, 5, 5);
    });
}

void turn(Pen& p, const Tints& t) {
    const Colour colour = t.at(0, snow);
    // The arc starts at -20 degrees, where y = 2 + 29 * sin(-20), about -8, which is the base line
    // of the arrowhead. Move one and the other must follow.
    p.arc(0, 2, 29, -20, 250).tube(colour, 13);
    p.poly({{8, -8}, {46, -8}, {28, -38}}, 5).solid(colour, 5, 3);
    // Plain colour without an outline goes over the join last, to hide the edge that the head has
    // drawn across the band.
    p.arc(0, 2, 29, -14, 10).stroke(colour, 13);
}

void letterI(Pen& p, const Tints& t) {
    p.disc(0, -30, 12).solid(t.at(0, snow), 5, 3);
    // The outline is too long to chain its paint, so it stays in the pen until the solid below.
    // Nothing else may be drawn between the two.
    p.poly({{-20, -12},
            {12, -12},
            {12, 26},
            {22, 26},
            {22, 42},
            {-22, 42},
            {-22, 26},
            {-12, 26},
            {-12, 3},
            {-20, 3}},
           5);
    p.solid(t.at(0, snow), 5, 3);
}

void infinity(Pen& p, const Tints& t) {
    const Colour colour = t.at(0, grape);
    // A lambda with a deduced return type would return the pen by value, so this one hands out its
    // address. The path runs from the middle around the right loop, back through the middle and
    // around the left one, and so makes a single band.
    const auto loop = [&] {
        return &p.moveTo({0, 0})
                    .curveTo({18, -30}, {44, -28}, {44, 0})
                    .curveTo({44, 28}, {18, 30}, {0, 0})
                    .curveTo({-18, -30}, {-44, -28}, {-44, 0})
                    .curveTo({-44, 28}, {-18, 30}, {0, 0});
    };
    loop()->tube(colour, 13);
}

void search(Pen& p, const Tints& t) {
    // The glass is centred at (-8, -8), on the diagonal along which the handle is turned. Its band
    // ends about 27 - 11.3 + 5.5 = 21 from the origin on that line, so a handle that starts at 22
    // just meets it.
    p.at(0, 0, 1, 45, [&] { p.rect(22, -9, 34, 18, 8).solid(t.at(1, wood), 5, 4); });
    p.disc(-8, -8, 27).fill(glass);
    p.disc(-8, -8, 27).tube(t.at(0, snow), 11);
}

void send(Pen& p, const Tints& t) {
    const Colour paper = t.at(0, snow);
    p.poly({{-44, -6}, {46, -42}, {22, 40}, {-4, 16}}, 5).solid(paper, 5, 4);
    // The fold shares the corners (-4, 16) and (46, -42) with the sheet. It is drawn second, in
    // the darker paper, to look like the side turned away.
    p.poly({{-4, 16}, {46, -42}, {-14, 6}, {-12, 36}}, 3).fill(dark(paper)).stroke(outlineOf(paper), 4);
}

void link(Pen& p, const Tints& t) {
    for (const double s : {-1.0, 1.0}) {
        // The centres lie 35 apart, nearly along the turned axis, and a link is 54 long, so the
        // two overlap by about 19. The lower right one lies on top.
        p.at(s * 15, s * 9, 1, 30, [&] { p.rect(-27, -14, 54, 28, 14).tube(t.at(0, snow), 9); });
    }
}

void letterTile(Pen& p, const Tints& t) {
    p.rect(-38, -34, 76, 78, 14).solid(wood, 5, 4);
    // The face lies 8 higher than the wood beneath it, which therefore shows as the thickness of
    // the tile.
    p.rect(-38, -42, 76, 76, 14).solid(t.at(0, cream), 5, 5);
    p.text("F", 0, -4, 64, cherry);
}

void question(Pen& p, const Tints& t) {
    p.text("?", 0, 0, 100, t.at(0, snow), Align::centre, 6, outlineOf(t.at(0, snow)));
}

// Somebody wonders: a speech bubble with nothing but a question in it.
void ask(Pen& p, const Tints& t) {
    const Colour colour = t.at(0, coral);
    p.poly({{-44, -42}, {44, -42}, {44, 22}, {14, 22}, {0, 46}, {-12, 22}, {-44, 22}}, 13)
        .solid(colour, 5, 6);
    // The bubble without its tail runs from -42 to 22, so its middle, and that of the mark, is at
    // -10.
    p.text("?", 0, -10, 62, snow, Align::centre, 4, outlineOf(colour));
}

void slash(Pen& p, const Tints& t) { p.lines({{-16, 42}, {16, -42}}).stroke(t.at(0, ink), 14); }

// How far the fun of a building reaches.
void reach(Pen& p, const Tints& t) {
    // Both diamonds are centred on (0, 2), and the smaller one must come second or the larger
    // would hide it. They take separate tints, 0 outside and 1 inside.
    p.poly({{-48, 2}, {0, -32}, {48, 2}, {0, 36}}, 6).solid(t.at(0, lime), 5, 5);
    p.poly({{-26, 2}, {0, -16}, {26, 2}, {0, 20}}, 4).solid(t.at(1, sun), 4, 4);
}

}  // namespace

const std::vector<IconRecipe>& signIcons() {
    // The arrows need lambdas because arrow takes a colour and degrees instead of tints. Here each
    // one also picks its default: lime for "up", snow for the other three.
    static const std::vector<IconRecipe> icons{
        {"play", play},
        {"pause", pause},
        {"plus", plus},
        {"cross", cross},
        {"tick", tick},
        {"right", [](Pen& p, const Tints& t) { arrow(p, t.at(0, snow), 0); }},
        {"left", [](Pen& p, const Tints& t) { arrow(p, t.at(0, snow), 180); }},
        {"down", [](Pen& p, const Tints& t) { arrow(p, t.at(0, snow), 90); }},
        {"up", [](Pen& p, const Tints& t) { arrow(p, t.at(0, lime), -90); }},
        {"turn", turn},
        {"info", letterI},
        {"infinity", infinity},
        {"search", search},
        {"send", send},
        {"link", link},
        {"letter", letterTile},
        {"question", question},
        {"ask", ask},
        {"reach", reach},
        {"slash", slash},
    };
    return icons;
}

}  // namespace atelier
