// The moods that players choose from: round faces that fill their picture, since the game cuts them round
// itself.
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {

namespace {

enum class Eyes { open, smiling, closed, stars, hearts, wink, big, crossed, sleepy, glasses };
enum class Mouth { laugh, smile, grin, kiss, round, flat, sad, tongue, wavy };

struct Face {
    Colour colour;
    Eyes eyes;
    Mouth mouth;
    const char* extra = "";  // an icon worn on top
};

constexpr std::array<Face, 24> moods{{
    {sun, Eyes::open, Mouth::laugh},
    {pink, Eyes::hearts, Mouth::smile},
    {mint, Eyes::smiling, Mouth::smile},
    {tangerine, Eyes::wink, Mouth::tongue},
    {sky, Eyes::open, Mouth::sad},
    {lime, Eyes::crossed, Mouth::wavy},
    {lilac, Eyes::sleepy, Mouth::round},
    {coral, Eyes::stars, Mouth::laugh},
    {sun, Eyes::glasses, Mouth::grin},
    {teal, Eyes::closed, Mouth::smile},
    {peach, Eyes::big, Mouth::round},
    {grape, Eyes::wink, Mouth::smile},
    {cherry, Eyes::crossed, Mouth::flat},
    {glass, Eyes::closed, Mouth::sad},
    {magenta, Eyes::smiling, Mouth::kiss},
    {sand, Eyes::open, Mouth::flat},
    {grass, Eyes::big, Mouth::tongue},
    {blue, Eyes::sleepy, Mouth::wavy},
    {sun, Eyes::smiling, Mouth::laugh, "crown"},
    {pink, Eyes::open, Mouth::smile, "flower"},
    {mint, Eyes::wink, Mouth::grin, "hat"},
    {tangerine, Eyes::stars, Mouth::smile, "helmet"},
    {lilac, Eyes::hearts, Mouth::kiss, "heart"},
    {sky, Eyes::closed, Mouth::grin, "music"},
}};

void drawEye(Pen& p, Eyes eyes, double side) {
    const double x = side * 17;
    switch (eyes) {
        case Eyes::open:
            p.oval(x, -8, 6, 9).fill(ink);
            break;
        case Eyes::smiling:
            p.arc(x, -4, 9, 200, 340).stroke(ink, 5.5);
            break;
        case Eyes::closed:
            p.arc(x, -12, 9, 20, 160).stroke(ink, 5.5);
            break;
        case Eyes::stars:
            p.star(x, -8, 14, 7, 5, 2).fill(snow).stroke(ink, 3);
            break;
        case Eyes::hearts:
            place(p, findIcon("heart"), {x, -8}, 0.26);
            break;
        case Eyes::wink:
            side < 0 ? p.oval(x, -8, 6, 9).fill(ink) : p.lines({{x - 9, -6}, {x + 9, -11}}).stroke(ink, 5.5);
            break;
        case Eyes::big:
            p.disc(x, -9, 13).fill(snow).stroke(ink, 3.5);
            p.disc(x + 2, -7, 6).fill(ink);
            break;
        case Eyes::crossed:
            p.lines({{x - side * 9, -2}, {x + side * 8, -14}}).stroke(ink, 5.5);
            break;
        case Eyes::sleepy:
            p.lines({{x - 9, -9}, {x + 9, -9}}).stroke(ink, 5);
            p.arc(x, -9, 6, 0, 180).fill(ink);
            break;
        case Eyes::glasses:
            p.rect(x - 15, -20, 30, 21, 8).fill(ink);
            break;
    }
}

void drawMouth(Pen& p, Mouth mouth) {
    const Colour inside = outlineOf(cherry);
    switch (mouth) {
        case Mouth::laugh:
            p.poly({{-23, 9}, {23, 9}, {13, 32}, {-13, 32}}, 12).fill(inside).inside([&] {
                p.oval(0, 33, 14, 8).fill(coral);
            });
            break;
        case Mouth::smile:
            p.arc(0, 6, 17, 25, 155).stroke(ink, 5.5);
            break;
        case Mouth::grin:
            p.rect(-20, 10, 40, 15, 7).fill(snow).stroke(ink, 4);
            break;
        case Mouth::kiss:
            p.disc(0, 18, 7).fill(cherry).stroke(inside, 3);
            break;
        case Mouth::round:
            p.oval(0, 19, 8, 10).fill(inside);
            break;
        case Mouth::flat:
            p.lines({{-14, 18}, {14, 18}}).stroke(ink, 5.5);
            break;
        case Mouth::sad:
            p.arc(0, 33, 16, 215, 325).stroke(ink, 5.5);
            break;
        case Mouth::tongue:
            p.arc(0, 6, 18, 20, 160).stroke(ink, 5.5);
            p.rect(1, 20, 14, 17, 7).fill(coral).stroke(inside, 3);
            break;
        case Mouth::wavy:
            p.curve({-18, 18}, {-6, 6}, {6, 30}, {18, 18}).stroke(ink, 5.5);
            break;
    }
}

void mood(Pen& p, const Rect& box, const PieceWords& words) {
    const Face& face = moods.at(static_cast<size_t>(words.number(1, 1)) - 1);
    p.disc(box.centre().x, box.centre().y, std::min(box.width, box.height) / 2)
        .blend(lit(face.colour), face.colour);
    p.at(box.centre().x, box.centre().y, std::min(box.width, box.height) / 100, 0, [&] {
        const bool wearsSomething = *face.extra != 0;
        p.at(0, wearsSomething ? 12 : 0, wearsSomething ? 0.86 : 1, 0, [&] {
            for (const double side : {-1.0, 1.0}) {
                p.oval(side * 30, 8, 7, 5).fill(fade(coral, 0.45));
                drawEye(p, face.eyes, side);
            }
            if (face.eyes == Eyes::glasses) p.lines({{-17, -16}, {17, -16}}).stroke(ink, 5);
            drawMouth(p, face.mouth);
        });
        if (wearsSomething) place(p, findIcon(face.extra), {0, -33}, 0.36);
    });
}

}  // namespace

const std::vector<PieceRecipe>& moodPieces() {
    static const std::vector<PieceRecipe> pieces{{"mood", mood}};
    return pieces;
}

}  // namespace atelier
