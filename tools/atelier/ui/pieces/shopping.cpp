// Goods, samples and the walls behind them.
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"
#include "atelier/ui/words.h"

#include <algorithm>

namespace atelier {

namespace {

// "pile:5:coin": the more there are, the higher they lie.
void pile(Pen& p, const Rect& box, const PieceWords& words) {
    const int count = static_cast<int>(words.number(1, 3));
    const Icon thing = findIcon(words.from(2));
    const int widest = count <= 1 ? 1 : count <= 3 ? 2 : count <= 6 ? 3 : 4;
    const double size = std::min(box.width / (widest * 0.72 + 0.4), box.height / (widest * 0.6 + 0.5));
    int left = count;
    for (int row = 0; left > 0; ++row) {
        const int here = std::min(left, widest - row);
        for (int i = 0; i < here; ++i) {
            const double x = box.centre().x + (i - (here - 1) / 2.0) * size * 0.72,
                         y = box.bottom() - size * (0.55 + row * 0.6);
            place(p, thing, {x, y}, size / 112, (i + row) % 2 ? 7 : -6, 5);
        }
        left -= here;
    }
}

// A sticker above the room for a tab's name.
void ware(Pen& p, const Rect& box, const PieceWords& words) {
    const double size = box.height * 0.7;
    place(p, findIcon(words.from(1)), {box.centre().x, box.y + size / 2}, size / 114, 0, 5);
}

// A word in the letters of a font, given by a part of its name.
void letters(Pen& p, const Rect& box, const PieceWords& words) {
    p.disc(box.centre().x, box.centre().y, std::min(box.width, box.height) / 2).fill(snow);
    std::string font = words.word(1);
    std::replace(font.begin(), font.end(), '_', ' ');
    p.font(font + ":bold");
    p.text("Fun", box.centre().x, box.centre().y, box.height * 0.42, words.colour(2, grape));
    p.font("Dosis:extrabold");
}

// A word on a club's board.
void board(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    const Colour frame = words.colour(1, cherry);
    for (const double post : {0.28, 0.72})
        p.lines({{x + w * post, y + h * 0.6}, {x + w * post, y + h * 0.95}}).tube(road, w * 0.07, 3);
    p.rect(x + w * 0.06, y + h * 0.14, w * 0.88, h * 0.56, words.number(3, 8)).solid(frame, 3, 4);
    p.rect(x + w * 0.14, y + h * 0.22, w * 0.72, h * 0.4, 4).fill(words.colour(2, snow));
    p.text("Club", x + w / 2, y + h * 0.42, h * 0.24, words.colour(4, ink));
}

// The bar over a construction, with room for a sign at its left end. Its groove has the colour that the game
// gives the edge of the time's letters.
void timer(Pen& p, const Rect& box, const PieceWords&) {
    constexpr Colour edge = hex(0x0C6200);
    const double h = box.height * 0.72;
    p.rect(box.x + 4, box.centre().y - h / 2, box.width - 8, h, h / 2).shadow(2, 3, 0.3).solid(cream, 2.5, 2);
    p.rect(box.x + 12, box.centre().y - h * 0.3, box.width - 24, h * 0.6, h * 0.3).fill(edge);
}

// The stall behind the shop's tabs and the strip of friends: a narrow awning above wood, so that faces don't
// lie on stripes. It repeats sideways; the seam closes its open end.
void stall(Pen& p, const Rect& box, const PieceWords&) {
    const auto [x, y, w, h] = box;
    p.rect(x, y, w, h).gradient({x, y}, {x, y + h}, coral, dark(coral));
    p.lines({{x + 1, y + h * 0.2}, {x + 1, y + h}}).stroke(fade(outlineOf(coral), 0.4), 2);
    for (int i = 0; i < 2; ++i) {
        const Colour cloth = i ? snow : cherry;
        const double left = x + i * w / 2;
        const double hem = y + h * 0.14;
        p.arc(left + w / 4, hem - 1, w / 4, 0, 180)
            .fill(mix(cloth, dark(cloth), 0.3))
            .stroke(outlineOf(cherry), 1.5);
        p.rect(left, y + 4, w / 2, hem - y - 4).fill(cloth);
    }
    p.rect(x, y, w, 5).fill(sun);
    p.rect(x, y + 5, w, 1.5).fill(outlineOf(sun));
}

// Paper behind cards, with a line at its upper and lower edge. It repeats sideways.
void counter(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    const Colour paper = words.colour(1, cream), edge = words.colour(2, coral);
    p.rect(x, y, w, h).gradient({x, y}, {x, y + h}, paper, mix(paper, sand, 0.6));
    for (const double line : {y, y + h - 10}) {
        p.rect(x, line, w, 10).fill(edge);
        p.rect(x, line + (line > y ? -2 : 10), w, 2).fill(outlineOf(edge));
    }
}

// Confetti on a coloured wall; both directions repeat.
void wallpaper(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour wall = words.colour(1, teal);
    p.rect(box.x, box.y, box.width, box.height).fill(wall);
    for (int i = 0; i < 4; ++i) {
        const double x = box.x + box.width * (0.25 + 0.5 * (i % 2)),
                     y = box.y + box.height * (0.25 + 0.5 * (i / 2));
        i % 3 ? p.disc(x, y, box.width * 0.05).fill(fade(snow, 0.16))
              : p.star(x, y, box.width * 0.11, box.width * 0.055, 5, 3).fill(fade(snow, 0.16));
    }
}

// A street in front of the far town, where a parade lines up. It repeats sideways.
void lane(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour wall = words.colour(1, teal), far = mix(wall, dark(wall), 0.5);
    constexpr double height = 252, pavement = 44, road = 59, kerb = 145;
    p.at(box.x, box.y, box.height / height, 0, [&] {
        const double width = box.width * height / box.height;
        p.rect(0, 0, width, height).fill(wall);
        p.rect(0, 0, width, 7).blend(fade(ink, 0.22), fade(ink, 0));
        constexpr int houses = 6;
        const double pitch = width / houses;
        for (int i = 0; i < houses; ++i) {
            const double x = pitch * i + 5, w = pitch - 10, top = pavement - 10 - i * 37 % 13;
            p.rect(x, top, w, pavement - top + 4).fill(far);
            if (i % 3 == 0) p.poly({{x - 4, top}, {x + w / 2, top - 15}, {x + w + 4, top}}).fill(far);
            if (i % 3 == 1) p.oval(x + w / 2, top, w * 0.42, 12).fill(far);
        }
        p.rect(-9, pavement, width + 18, 116).solid(sand, 2.5, 3);
        p.rect(-9, road, width + 18, kerb - road).fill(atelier::road).stroke(outlineOf(atelier::road), 1.5);
        for (int i = 0; i < houses; ++i)
            p.rect(pitch * (i + 0.25), kerb - 11, pitch / 2, 5, 2.5).fill(fade(snow, 0.7));
    });
}

void white(Pen& p, const Rect& box, const PieceWords&) {
    p.rect(box.x, box.y, box.width, box.height).fill({1, 1, 1});
}
void black(Pen& p, const Rect& box, const PieceWords&) {
    p.rect(box.x, box.y, box.width, box.height).fill({0, 0, 0});
}

// The pin that shows where a parade starts; its tip is the middle of the lower edge.
void pin(Pen& p, const Rect& box, const PieceWords&) {
    // The icon's outline is 79 wide and ends 51 below its middle.
    const double scale = box.width / 80;
    p.at(box.centre().x, box.bottom() - 51 * scale, scale, 0, [&] {
        findIcon("pin:magenta")(p);
        place(p, findIcon("drum"), {0, -15}, 0.34);
    });
}

// A gloved finger; its tip lies in the upper left part of the picture.
void hand(Pen& p, const Rect& box, const PieceWords&) {
    p.at(box.centre().x, box.centre().y, box.width / 130, -60, [&] {
        p.rect(-20, 12, 46, 32, 12).solid(cherry, 4, 4);
        p.poly({{-24, 0}, {-30, 12}, {-18, 26}, {26, 26}, {30, 0}, {26, -12}, {-4, -12}}, 9)
            .solid(snow, 4, 5);
        p.rect(-12, -46, 17, 50, 8.5).solid(snow, 4, 4);
        for (const double x : {5.0, 15.0}) p.lines({{x, -4}, {x, 8}}).stroke(fade(outlineOf(snow), 0.6), 3);
    });
}

}  // namespace

const std::vector<PieceRecipe>& shoppingPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"pile", pile, 4},        {"letters", letters}, {"board", board, 2},
        {"timer", timer, 4},      {"stall", stall},     {"counter", counter},
        {"wallpaper", wallpaper}, {"lane", lane},       {"white", white},
        {"black", black},         {"pin", pin},         {"hand", hand},
        {"ware", ware},
    };
    return pieces;
}

}  // namespace atelier
