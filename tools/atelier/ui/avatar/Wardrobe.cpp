/*
 * Draws the pieces of the figure from plain shapes, in coordinates where y grows down from the
 * middle of the head. drawWardrobePart reads the number at the end of a part's name, picks a
 * drawing function by the start of the name and passes on the place where it matters. Body and
 * clothes take their positions from torso, arm and legX or scale by the same girth, so skin and
 * cloth widen together. The pieces on the head ignore girth.
 */
#include "atelier/ui/avatar/Wardrobe.h"

#include "atelier/ui/Icon.h"

#include <map>

namespace atelier {

namespace {

constexpr Colour skin = hex(0xDBA17F), hairColour = hex(0x734D34), cloth = hex(0xDB5C53),
                 iris = hex(0x508AB2), lip = hex(0xCC6674);

int numberOf(const std::string& part) {
    // "top_03" gives 3. A name without an underscore, such as "normal", or without a digit after
    // the last one, such as "hat_none", gives 0.
    const size_t line = part.rfind('_');
    const std::string number = line == std::string::npos ? "" : part.substr(line + 1);
    return number.empty() || !std::isdigit(static_cast<unsigned char>(number.front())) ? 0
                                                                                       : std::stoi(number);
}

// Whatever does not end in "left" counts as right, even a place without a side such as "head",
// where the result is not used.
double sideOf(const std::string& place) { return place.ends_with("left") ? -1 : 1; }

// Girth widens shoulders and hem but not the neck. `grow` pushes the outline outwards, so that a
// shirt with 1.5 reaches past the sides of the body; its usual hem lies at 80 + 1.5 = 81.5.
Points torso(double girth, double grow, double foot = 82) {
    const double w = girth;
    return {{-38 * w - grow, foot + grow}, {-34 * w - grow, 40 - grow}, {-14, 28 - grow}, {14, 28 - grow},
            {34 * w + grow, 40 - grow},    {38 * w + grow, foot + grow}};
}

Points arm(double side, double girth, double from, double to) {
    const Point shoulder{side * (31 * girth), 45}, hand{side * (31 * girth + 13), 75};
    return {shoulder + (hand - shoulder) * from, shoulder + (hand - shoulder) * to};
}

// Bare legs, trouser legs and shoes all take their x from here, which keeps them in line at any
// girth.
double legX(double side, double girth) { return side * 15 * girth; }

// --- body

void drawBody(Pen& p, const std::string& place, double girth) {
    const double side = sideOf(place);
    if (place == "head") {
        // The discs at the sides come first, so that the oval of the head covers their inner
        // halves.
        for (const double s : {-1.0, 1.0}) p.disc(s * 33, 6, 7.5).solid(skin, 4, 2);
        p.oval(0, 2, 34, 33).solid(skin, 4, 4);
        for (const double s : {-1.0, 1.0}) p.oval(s * 21, 13, 5.5, 3.6).fill(fade(hex(0xE0755F), 0.45));
    }
    if (place == "body") p.poly(torso(girth, 0), 14).solid(skin, 4, 4);
    if (place.starts_with("arm")) {
        p.lines(arm(side, girth, 0, 1)).tube(skin, 12, 4);
        p.disc(arm(side, girth, 0, 1).back().x, arm(side, girth, 0, 1).back().y, 7).solid(skin, 3.5, 2);
    }
    // The leg starts at 72, above the body's lower edge at 82, so that no gap opens between them.
    if (place.starts_with("leg"))
        p.lines({{legX(side, girth), 72}, {legX(side, girth), 100}}).tube(skin, 13 + 2 * girth, 4);
}

// --- clothes

void drawShirtPrint(Pen& p, int number) {
    if (number == 2) {
        for (const double y : {44.0, 58.0, 72.0}) p.rect(-60, y, 120, 6).fill(fade(snow, 0.9));
    }
    if (number == 3) p.star(0, 56, 13, 6.5, 5, 2).fill(snow);
    if (number == 4) {
        // Rows of five, each shifted by 8 against the one above: dot 7 is in row 1, column 2, at x
        // -48 + 48 + 8 = 8 and y 57.
        for (int i = 0; i < 14; ++i)
            p.disc(-48 + i % 5 * 24 + i / 5 * 8, 42 + i / 5 * 15, 3.6).fill(fade(snow, 0.9));
    }
    if (number == 5) {
        p.rect(-5, 20, 10, 70).fill(snow);
        p.poly({{-14, 26}, {0, 42}, {14, 26}}, 1).fill(snow);
        for (const double y : {50.0, 62.0, 74.0}) p.disc(0, y, 2.2).fill(outlineOf(cloth));
    }
    if (number == 6) place(p, findIcon("heart:snow"), {0, 56}, 0.27);
    if (number == 7) p.poly({{-46, 36}, {-30, 30}, {46, 74}, {40, 84}}, 3).fill(snow);
    if (number == 8) {
        p.rect(-60, 56, 120, 40).fill(dark(cloth));
        p.rect(-60, 53, 120, 5).fill(snow);
    }
}

void drawShirt(Pen& p, int number, const std::string& place, double girth) {
    if (place == "shirt") {
        const Points shape = torso(girth, 1.5, number == 8 ? 88 : 80);
        p.poly(shape, 14).solid(cloth, 0, 4).inside([&] { drawShirtPrint(p, number); });
        // The contour is drawn again after the print, because the print runs up to the edge and
        // would cover it.
        p.poly(shape, 14).stroke(outlineOf(cloth), 4);
    } else {
        // A long sleeve stops at 0.82 of the arm, which leaves the hand at its end bare.
        const bool isLong = number == 5 || number == 7 || number == 8;
        p.lines(arm(sideOf(place), girth, 0, isLong ? 0.82 : 0.42)).tube(cloth, 16, 4);
    }
}

void drawPants(Pen& p, int number, const std::string& place, double girth) {
    // A skirt has no legs: on the two places for trouser legs number 4 draws nothing.
    const bool isSkirt = number == 4;
    if (place == "pants") {
        const double w = girth;
        const Points shape = isSkirt ? Points{{-34 * w, 66}, {34 * w, 66}, {48 * w, 92}, {-48 * w, 92}}
                                     : Points{{-37 * w, 68}, {37 * w, 68}, {36 * w, 86}, {-36 * w, 86}};
        p.poly(shape, isSkirt ? 6 : 5).solid(cloth, 4, 3);
        if (isSkirt) p.lines({{-43 * w, 86}, {43 * w, 86}}).stroke(snow, 3);
        if (number != 4) p.rect(-34 * w, 68, 68 * w, 5).fill(dark(cloth));
    } else if (!isSkirt) {
        // Number 2 ends at 86 and number 5 at 93, above the ankles; the others reach 98, where the
        // shoe, which starts at 96, meets them.
        const double x = legX(sideOf(place), girth), foot = number == 2 ? 86 : number == 5 ? 93 : 98;
        // Wider than the bare leg at every girth: 20 against 15 when girth is 1.
        p.lines({{x, 76}, {x, foot}}).tube(cloth, 17 + 3 * girth, 4);
        if (number == 3) p.lines({{x, 76}, {x, foot}}).stroke(snow, 3.5);
        if (number == 5) p.lines({{x - 9, foot}, {x + 9, foot}}).stroke(snow, 5);
        if (number == 6) {
            for (const double y : {80.0, 90.0}) p.disc(x + 3, y, 3).fill(snow);
        }
    }
}

void drawShoe(Pen& p, int number, const std::string& place, double girth) {
    const double side = sideOf(place), x = legX(side, girth) + side * 2;
    const double length = number == 4 ? 34 : 25;
    if (number == 2) p.rect(x - 10, 84, 20, 20, 5).solid(cloth, 3.5, 3);
    // Extra length only goes outwards. On the right a shoe of 34 starts at x - 17 + 4.5 = x -
    // 12.5, just where one of 25 starts, so long shoes do not run into each other.
    p.rect(x - length / 2 + side * (length - 25) / 2, 96, length, 13, 6.5).solid(cloth, 3.5, 3);
    if (number != 3)
        p.rect(x - length / 2 + side * (length - 25) / 2 + 2, 105, length - 4, 3.4, 1.7).fill(snow);
    if (number == 4) p.disc(x + side * 12, 99, 3.5).fill(snow);
}

// --- head

void drawHair(Pen& p, int number, const std::string& place) {
    // Paints the shape put on the pen just before, so each shape must be followed by its own call;
    // the comma keeps both under one condition.
    const auto paint = [&] { p.solid(hairColour, 4, 5); };
    if (place == "hair_back") {
        if (number == 3) p.rect(-42, -40, 84, 78, 28), paint();
        if (number == 5) p.oval(0, -2, 50, 46), paint();
        if (number == 6) {
            for (const double s : {-1.0, 1.0}) p.disc(s * 42, -22, 17), paint();
        }
        if (number == 8) p.curve({-24, -36}, {-70, -30}, {-52, 20}, {-58, 40}).tube(hairColour, 20, 4);
        // Without this return the fringe would also be painted on the place behind the head.
        return;
    }
    // Built once, at the first call. A number without an entry here draws nothing on top, and
    // number 7 has only a knot above the head.
    static const std::map<int, Points> fringes{
        {1,
         {{-38, 2}, {-40, -32}, {-14, -46}, {28, -44}, {41, -25}, {38, 2}, {29, -14}, {6, -17}, {-29, -12}}},
        {2, {{-38, -4}, {-40, -30}, {0, -46}, {40, -30}, {38, -4}, {30, -20}, {0, -26}, {-30, -20}}},
        {3, {{-40, 8}, {-42, -30}, {-12, -46}, {14, -46}, {42, -30}, {40, 8}, {32, -8}, {2, -24}, {-32, -8}}},
        {4,
         {{-39, 0},
          {-46, -26},
          {-34, -30},
          {-32, -50},
          {-16, -42},
          {-2, -58},
          {10, -44},
          {28, -52},
          {30, -34},
          {46, -28},
          {39, 0},
          {28, -16},
          {-28, -16}}},
        {5,
         {{-40, 0},
          {-46, -34},
          {-18, -54},
          {18, -54},
          {46, -34},
          {40, 0},
          {30, -16},
          {10, -20},
          {-10, -20},
          {-30, -16}}},
        {6, {{-38, 0}, {-40, -28}, {-2, -44}, {40, -28}, {38, 0}, {31, -12}, {0, -28}, {-31, -12}}},
        {7, {{-12, -26}, {-16, -52}, {2, -64}, {18, -52}, {12, -26}, {0, -22}}},
        {8, {{-38, 2}, {-40, -30}, {-10, -46}, {30, -42}, {40, -24}, {37, 0}, {20, -22}, {-16, -10}}},
    };
    if (const auto fringe = fringes.find(number); fringe != fringes.end())
        p.poly(fringe->second, number == 4 ? 6 : 13), paint();
}

// Those that leave the hair to be seen are small; the others hide the whole scalp.
void drawHat(Pen& p, int number) {
    switch (number) {
        case 1:
            place(p, findIcon("flower"), {26, -34}, 0.42, 12);
            break;
        case 2:
            p.poly({{-28, -28}, {-31, -80}, {33, -80}, {30, -28}}, 6).solid(grape, 4, 5);
            p.rect(-30, -44, 61, 11).fill(sun);
            p.rect(-48, -32, 97, 13, 6.5).solid(grape, 4, 4);
            break;
        case 3:
            p.poly({{-41, -6}, {-38, -40}, {0, -56}, {38, -40}, {41, -6}}, 18).solid(teal, 4, 5);
            p.rect(-43, -18, 86, 15, 7).solid(lit(teal), 4, 3);
            p.disc(0, -56, 10).solid(snow, 4, 3);
            break;
        case 4:
            p.poly({{-40, -8}, {-38, -38}, {0, -50}, {38, -38}, {40, -8}}, 18).solid(blue, 4, 5);
            p.rect(-8, -18, 62, 12, 6).solid(dark(blue), 4, 3);
            break;
        case 5:
            place(p, findIcon("crown"), {2, -48}, 0.62, 5);
            break;
        case 6:
            p.at(0, -30, 1.02, 0, [&] { findIcon("helmet")(p); });
            break;
        case 7:
            p.poly({{-40, -12}, {0, -92}, {40, -12}}, 7).solid(magenta, 4, 5);
            for (const Point dot : {Point{-8, -40}, {9, -28}, {2, -62}, {-20, -22}})
                p.disc(dot.x, dot.y, 4.5).fill(sun);
            p.rect(-42, -20, 84, 12, 6).solid(sun, 4, 3);
            break;
        case 8:
            for (const double s : {-1.0, 1.0})
                p.poly({{-24, -34}, {-24 + s * 20, -48}, {-24 + s * 20, -20}}, 5).solid(cherry, 4, 3);
            p.disc(-24, -34, 6).solid(cherry, 3.5, 2);
            break;
        // Number 0, which "hat_none" gives, lands here and leaves the head bare.
        default:
            break;
    }
}

void drawGlasses(Pen& p, int number) {
    if (number == 0) return;
    const Colour rim = number == 1 ? ink : number == 2 ? cherry : teal;
    // The bar across the face goes first, so that the rims lie over it.
    p.lines({{-33, 1}, {33, 1}}).stroke(rim, 3);
    for (const double s : {-1.0, 1.0}) {
        if (number == 3) {
            p.star(s * 14, 4, 15, 8, 5, 2).fill(fade(sky, 0.45)).stroke(rim, 4);
        } else {
            p.rect(s * 14 - 11.5, -6, 23, 20, number == 1 ? 10 : 5)
                .fill(fade(number == 2 ? ink : glass, number == 2 ? 0.75 : 0.4))
                .stroke(rim, 4);
        }
    }
}

void drawEyes(Pen& p, int number) {
    for (const double s : {-1.0, 1.0}) {
        const double x = s * 13;
        // Closed eyes are a single arc each; the rest of the loop would paint an open eye over it.
        if (number == 4) {
            p.arc(x, 7, 7, 200, 340).stroke(dark(iris), 4);
            continue;
        }
        p.oval(x, 4, 6.4, number == 3 ? 6.4 : 8.2).fill(snow).stroke(ink, 2);
        p.oval(x, 5, 4.6, number == 3 ? 4.6 : 6).fill(iris);
        p.disc(x, 5.4, 2.5).fill(ink);
        // The light spot sits left of the middle in both eyes, while the lash below is mirrored by
        // `s` to point outwards.
        p.disc(x - 1.6, 2.4, 1.6).fill(snow);
        if (number == 2) p.lines({{x + s * 5, -1}, {x + s * 10, -5}}).stroke(ink, 2.4);
    }
}

void drawLips(Pen& p, int number) {
    if (number == 1)
        p.poly({{-10, 15}, {10, 15}, {5.5, 26}, {-5.5, 26}}, 6).fill(lip).stroke(outlineOf(lip), 2.4);
    if (number == 2) p.arc(0, 13, 9, 25, 155).stroke(dark(lip), 4);
    if (number == 3) p.oval(0, 20, 6.5, 4.2).fill(lip).stroke(outlineOf(lip), 2.2);
}

}  // namespace

double girthOf(const std::string& physique) {
    // "normal" and any unknown name get 1, the width at which the shapes are written down.
    return physique == "skinny" ? 0.84 : physique == "curvy" ? 1.22 : 1;
}

void drawWardrobePart(Pen& p, const std::string& part, const std::string& place, double girth) {
    const int number = numberOf(part);
    if (part.starts_with("top")) return drawShirt(p, number, place, girth);
    if (part.starts_with("pants")) return drawPants(p, number, place, girth);
    if (part.starts_with("shoes")) return drawShoe(p, number, place, girth);
    if (part.starts_with("hair")) return drawHair(p, number, place);
    if (part.starts_with("hat")) return drawHat(p, number);
    if (part.starts_with("glasses")) return drawGlasses(p, number);
    if (part.starts_with("eyes")) return drawEyes(p, number);
    if (part.starts_with("lips")) return drawLips(p, number);
    // Bodies are named by physique, such as "skinny", and match none of the starts above, so the
    // place alone picks the shape. A new kind of part must be tested before this line, or it is
    // drawn as bare skin.
    drawBody(p, place, girth);
}

}  // namespace atelier
