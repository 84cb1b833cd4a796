// Frames, papers and plates: what texts and pictures stand on.
#include "atelier/ui/Piece.h"
#include "atelier/ui/decoration.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

namespace atelier {

namespace {

// A painted frame around cream paper.
void window(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    const Colour frame = words.colour(1, teal);
    p.rect(x, y, w, h, 30).shadow(10, 14, 0.45).solid(dark(frame), 3, 0);
    p.rect(x, y, w, h - 7, 30).solid(frame, 0, 3);
    p.rect(x + 12, y + 12, w - 24, h - 31, 20).fill(cream).inside([&] {
        p.rect(x + 12, y + 12, w - 24, 9).fill(fade(sand, 0.7));
        p.rect(x + 12, y + h - 70, w - 24, 60).blend(fade(sand, 0), fade(sand, 0.45));
        if (words.has("rays")) {
            const bool isParty = !words.has("plain");
            drawRays(p, {x + w * words.number(3, 0.25), y + h / 2}, w * 1.2, isParty ? 16 : 18,
                     fade(sun, isParty ? 0.35 : 0.28));
            if (isParty)
                drawConfetti(p, {x + 14, y + 30, w * 0.4, h - 70}, static_cast<int>(w * h / 11000), 8);
        }
    });
    p.rect(x + 12, y + 12, w - 24, h - 31, 20).stroke(outlineOf(frame), 3);
    p.rect(x, y, w, h, 30).stroke(outlineOf(frame), 3);
}

// A sheet that lies on something else.
void paper(Pen& p, const Rect& box, const PieceWords& words) {
    p.rect(box.x, box.y, box.width, box.height, words.number(2, 16))
        .shadow(2, 4, 0.3)
        .solid(words.colour(1, snow), 2.5, 2.5);
}

void card(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    if (words.has("chosen")) p.rect(x - 7, y - 7, w + 14, h + 14, 27).shadow(5, 9, 0.45).solid(sun, 3, 3);
    p.rect(x, y, w, h, 20).shadow(3, 5, 0.3).solid(words.colour(1, snow), 3, 3);
}

// The scene on which a shop shows its goods.
void stage(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    const Colour air = words.colour(1, sky);
    p.rect(x, y, w, h, 13).blend(lit(air), air).inside([&] {
        drawRays(p, {x + w / 2, y + h * 0.62}, std::max(w, h), 12, fade(snow, 0.25));
        p.oval(x + w / 2, y + h + 8, w * 0.62, std::min(h * 0.34, w * 0.4)).fill(words.colour(2, grass));
    });
    p.rect(x, y, w, h, 13).stroke(fade(outlineOf(air), 0.55), 2);
}

// A place marked out for something that is still to come.
void markedPlace(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour paint = words.colour(1, snow);
    const double dashes[] = {11, 9};
    cairo_set_dash(p.context(), dashes, 2, 0);
    p.rect(box.x, box.y, box.width, box.height, 16).fill(fade(paint, 0.14)).stroke(fade(paint, 0.9), 3);
    cairo_set_dash(p.context(), nullptr, 0, 0);
}

// Where players write.
void field(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    const Colour colour = words.colour(1, snow);
    p.rect(x, y, w, h, 14).fill(colour).inside([&] {
        p.rect(x, y, w, 7).blend(fade(ink, 0.22), fade(ink, 0));
    });
    p.rect(x, y, w, h, 14).stroke(outlineOf(sand), 2.5);
}

// One of many rows, without a line of its own.
void row(Pen& p, const Rect& box, const PieceWords& words) {
    p.rect(box.x, box.y, box.width, box.height, words.number(3, 10))
        .fill(fade(words.colour(1, sand), words.number(2, 0.55)));
}

// The plate of a resource: a long pill.
void plate(Pen& p, const Rect& box, const PieceWords& words) {
    p.rect(box.x, box.y, box.width, box.height, box.height / 2)
        .shadow(3, 5, 0.35)
        .solid(words.colour(1, cream), 2.5, 2.5);
}

void tab(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    const bool isOn = words.has("on");
    p.rect(x - 12, y - 12, w + 24, h + 12).inside([&] {
        p.rect(x, y, w, h + 40, 20).shadow(2, 5, 0.3).solid(isOn ? cream : words.colour(1, teal), 3, 4);
    });
}

// A speech balloon; its tail leaves at the foot, towards one of the sides.
void speech(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    const Colour colour = words.colour(1, snow);
    const std::string side = words.word(2, "left");
    const double tail = y + h * 0.62;
    const double left = x, right = x + w;
    if (side == "left") {
        p.poly({{left, y},
                {right, y},
                {right, y + h},
                {left, y + h},
                {left, tail + 12},
                {left - 30, tail + 8},
                {left, tail - 16}},
               16);
    } else if (side == "right") {
        p.poly({{left, y},
                {right, y},
                {right, tail - 16},
                {right + 30, tail + 8},
                {right, tail + 12},
                {right, y + h},
                {left, y + h}},
               16);
    } else {
        p.rect(x, y, w, h, 16);
    }
    p.shadow(5, 7, 0.35).solid(colour, 3, 4);
}

// Bubble over a building, with a tail that points down to it.
void bubble(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour ring = words.colour(1, sun);
    const double r = std::min(box.width / 2, box.height / 2.36), x = box.centre().x, cy = box.y + r;
    const double open = 0.25 * pi + 0.3;
    p.moveTo({x + r * std::cos(pi - open), cy + r * std::sin(pi - open)});
    for (int i = 1; i <= 40; ++i) {
        const double angle = pi - open + (pi + 2 * open) * i / 40;
        p.lineTo({x + r * std::cos(angle), cy + r * std::sin(angle)});
    }
    p.curveTo({x + r * 0.35, cy + r}, {x + r * 0.12, cy + r * 1.2}, {x, cy + r * 1.36});
    p.curveTo({x - r * 0.12, cy + r * 1.2}, {x - r * 0.35, cy + r}, {x - r * 0.47, cy + r * 0.88}).close();
    p.shadow(4, 6, 0.35).solid(ring, 3, 3);
    p.disc(x, cy, r * 0.82).blend(snow, mix(snow, ring, 0.35)).stroke(fade(outlineOf(ring), 0.6), 2);
}

// A plain area: tints, lines and shapes that are coloured later.
void area(Pen& p, const Rect& box, const PieceWords& words) {
    p.rect(box.x, box.y, box.width, box.height, words.number(2, 0))
        .fill(fade(words.colour(1, snow), words.number(3, 1)));
}

// Only its softness counts: where it is opaque, what lies behind a popup is blurred.
void softArea(Pen& p, const Rect& box, const PieceWords&) {
    const double rim = std::min(box.width, box.height) * 0.16;
    for (int i = 0; i < 32; ++i) {
        const double in = rim * i / 31;
        p.rect(box.x + in, box.y + in, box.width - 2 * in, box.height - 2 * in, rim * 1.4)
            .fill(fade(mix(grape, ink, 0.6), i < 31 ? 0.11 : 1));
    }
}

}  // namespace

const std::vector<PieceRecipe>& framePieces() {
    static const std::vector<PieceRecipe> pieces{
        {"window", window, 26}, {"paper", paper, 8},    {"card", card, 18},
        {"stage", stage, 2},    {"field", field, 2},    {"marked-place", markedPlace, 3},
        {"row", row, 0},        {"plate", plate, 8},    {"tab", tab, 12},
        {"speech", speech, 34}, {"bubble", bubble, 12}, {"area", area, 0},
        {"soft", softArea, 0},
    };
    return pieces;
}

}  // namespace atelier
