// What fingers press, and what shows amounts.
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"

#include <algorithm>

namespace atelier {

namespace {

// The body of every button: a boiled sweet with a thick foot. Returns how far its face lies above the middle.
double sweet(Pen& p, const Rect& box, double radius, Colour colour, bool isLive = true) {
    const auto [x, y, w, h] = box;
    // The foot is a tenth of the height within limits: 20 high gives 3, 60 gives 6 and 100 gives
    // 8.
    const double foot = std::clamp(h * 0.1, 3.0, 8.0);
    // The dark shape fills the whole box and the face leaves the foot uncovered below. The outline
    // comes last, around both, or the face would paint over its inner half.
    p.rect(x, y, w, h, radius).shadow(3, 5, 0.35).fill(mix(dark(colour), outlineOf(colour), 0.25));
    p.rect(x, y, w, h - foot, radius).solid(colour, 0, h * 0.045);
    p.rect(x, y, w, h, radius).stroke(outlineOf(colour), std::clamp(h * 0.06, 2.0, 3.0));
    if (isLive) {
        // The shine follows the upper left corner, as angles from 180 to 270 lie there: a streak
        // of 38 degrees, then a mere dot. A button that is off goes without it.
        p.arc(x + radius, y + radius, radius * 0.74, 200, 238).stroke(fade(snow, 0.8), radius * 0.13);
        p.arc(x + radius, y + radius, radius * 0.74, 258, 259).stroke(fade(snow, 0.8), radius * 0.13);
    }
    // The face is shorter by the foot, so its middle lies half a foot above that of the box: 3 for
    // a height of 60. Whoever puts a picture on the sweet has to lift it by this much.
    return foot / 2;
}

void button(Pen& p, const Rect& box, const PieceWords& words) {
    // The first word is either a colour or "off". The latter must be caught before it is read as a
    // colour; it gives a road grey body without shine.
    const bool isOff = words.word(1) == "off";
    sweet(p, box, box.height * 0.42, isOff ? road : words.colour(1, go), !isOff);
}

// "round:cherry" is a plain one; "round:cherry:ICON" wears its icon.
void roundButton(Pen& p, const Rect& box, const PieceWords& words) {
    const double radius = std::min(box.width, box.height) / 2;
    const Point middle = box.centre();
    const double up = sweet(p, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, radius,
                            words.colour(1, cherry));
    // Both a missing word and "empty" leave the button plain. The icon gets everything from the
    // second word on, so it can bring its own colours. A radius of 40 draws it at scale 0.5.
    if (!words.word(2).empty() && words.word(2) != "empty")
        place(p, findIcon(words.from(2)), middle - Point{0, up}, radius * 0.0125);
}

// Big button of the city's screen: a ringed sweet from which its sticker stands out.
void mainButton(Pen& p, const Rect& box, const PieceWords& words) {
    const double radius = std::min(box.width, box.height) / 2;
    const Point middle = box.centre();
    p.disc(middle.x, middle.y, radius).shadow(5, 8, 0.4).solid(snow, 3, 4);
    // The sweet is 6 smaller all around, which leaves the snow disc visible as a ring.
    const double inner = radius - 6;
    sweet(p, {middle.x - inner, middle.y - inner, 2 * inner, 2 * inner}, inner, words.colour(1, tangerine));
}

void badge(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    p.rect(x, y, w, h, h / 2).shadow(2, 3, 0.35).fill(snow);
    // The radius shrinks by the same 3 as the sides, so the white rim is equally wide around the
    // round ends.
    p.rect(x + 3, y + 3, w - 6, h - 6, h / 2 - 3).solid(words.colour(1, cherry), 0, 2.5);
    if (!words.word(2).empty()) p.text(words.word(2), x + w / 2, y + h / 2, h * 0.52, snow);
}

void checkbox(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    // Any word but "on", or none, shows the box unticked.
    const bool isOn = words.word(1) == "on";
    p.rect(x, y, w, h, h * 0.26).shadow(2, 4, 0.3).solid(isOn ? go : snow, 3, 3);
    if (isOn) place(p, findIcon("tick"), box.centre(), h * 0.0085);
}

// The empty groove of a bar; "fill" is what runs in it.
void groove(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    // The shade under the upper edge fades out over 35 percent of the height and makes the groove
    // look hollow. The outline is stroked after it to stay clear.
    p.rect(x, y, w, h, h / 2).solid(words.colour(1, mix(sand, road, 0.6)), 2.5, 0).inside([&] {
        p.rect(x, y, w, h * 0.35).blend(fade(ink, 0.2), fade(ink, 0));
    });
    p.rect(x, y, w, h, h / 2).stroke(outlineOf(sand), 2.5);
}

// "filling:COLOUR:PART" fills only that part of the height.
void filling(Pen& p, const Rect& box, const PieceWords& words) {
    // The part shrinks the height about the middle: a box 20 high with a part of 0.5 gives a
    // filling of 10 that starts 5 lower.
    const double h = box.height * words.number(2, 1), y = box.centre().y - h / 2;
    const double x = box.x, w = box.width;
    const Colour colour = words.colour(1, lime);
    p.rect(x, y, w, h, h / 2).solid(colour, 1.5, 2).inside([&] {
        // The stripes lean by 0.6 of the height and repeat every 1.1. The first starts one height
        // before the left end, so that its top already reaches into the bar.
        for (double s = x - h; s < x + w; s += h * 1.1) {
            p.poly({{s, y + h}, {s + h * 0.5, y + h}, {s + h * 1.1, y}, {s + h * 0.6, y}})
                .fill(fade(snow, 0.28));
        }
        p.rect(x + h * 0.4, y + h * 0.16, w - h * 0.8, h * 0.2, h * 0.1).fill(fade(snow, 0.6));
    });
}

// Three cells of one bar: "cells:groove" is empty.
void cells(Pen& p, const Rect& box, const PieceWords& words) {
    const double step = box.width / 3;
    for (int i = 0; i < 3; ++i) {
        const Rect cell{box.x + step * i + 1, box.y, step - 2, box.height};
        // An empty cell gets fresh words, because groove would read the word "groove" in this
        // request as its colour. A filled one passes the words on, so colour and part work as in
        // "filling".
        words.word(1) == "groove" ? groove(p, cell, PieceWords("groove")) : filling(p, cell, words);
    }
}

void rowOfStars(Pen& p, const Rect& box, const PieceWords& words) {
    const double step = box.width / 3;
    for (int i = 0; i < 3; ++i) {
        // "stars:2" gives two bright stars and a grey one; without a number all three shine.
        // Dividing by 104 leaves a little room around an icon about 100 wide.
        const Icon star = findIcon(i < words.number(1, 3) ? "star:tangerine" : "star:road");
        place(p, star, {box.x + step * (i + 0.5), box.centre().y}, std::min(step, box.height) / 104);
    }
}

}  // namespace

const std::vector<PieceRecipe>& controlPieces() {
    // The name is word 0 of a request, which is why the recipes above read their own words from 1
    // on.
    static const std::vector<PieceRecipe> pieces{
        {"button", button, 8}, {"round", roundButton, 8}, {"main", mainButton, 14},
        {"badge", badge, 6},   {"checkbox", checkbox, 7}, {"cells", cells, 2},
        {"groove", groove, 2}, {"filling", filling, 1},   {"stars", rowOfStars, 1},
    };
    return pieces;
}

}  // namespace atelier
