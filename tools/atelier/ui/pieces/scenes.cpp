// Whole pictures: the loading screen, and what the splash is made of.
#include "atelier/ui/Piece.h"
#include "atelier/ui/decoration.h"
#include "atelier/ui/scenery.h"

#include <cairo.h>

#include <algorithm>

namespace atelier {

namespace {

void loadingPicture(Pen& p, const Rect& box, const PieceWords&) {
    p.at(box.x, box.y, box.width / 1136, 0, [&] {
        drawParadeStreet(p);
        // Wide screens show a tenth less above and below.
        drawLettering(p, "VANDREL", {568, 206}, 140, 24, 0);
    });
}

void morningSky(Pen& p, const Rect& box, const PieceWords&) {
    p.rect(box.x, box.y, box.width, box.height).blend(mix(sky, blue, 0.35), lit(sky)).inside([&] {
        drawRays(p, {box.centre().x, box.bottom() - box.height * 0.2}, box.width, 22, fade(snow, 0.3));
        p.oval(box.centre().x, box.bottom() + box.height * 0.1, box.width * 0.75, box.height * 0.26)
            .fill(grass);
    });
}

void snailFloat(Pen& p, const Rect& box, const PieceWords&) {
    const double scale = std::min(box.width / 346, box.height / 250);
    p.at(box.centre().x - 3 * scale, box.centre().y - 32 * scale, scale, 0, [&] { drawSnailFloat(p); });
}

// One balloon letter: "letter-back:P" is its dark rim, "letter-face:P:cherry" the rest. Rims of neighbours
// lie behind all faces.
void letter(Pen& p, const Rect& box, const PieceWords& words) {
    const double size = box.height / 1.2;
    const std::string text = words.word(1);
    const Colour colour = words.colour(2, cherry);
    p.font(letteringFont);
    cairo_set_font_size(p.context(), size);
    cairo_text_extents_t extents;
    cairo_text_extents(p.context(), text.c_str(), &extents);
    const Point start{box.centre().x - extents.x_advance / 2, box.centre().y + size * 0.36};
    const auto outline = [&](double down) {
        p.moveTo(start + Point{0, down});
        cairo_text_path(p.context(), text.c_str());
    };
    if (words.name() == "letter-back") {
        outline(size * 0.09);
        p.stroke(outlineOf(grape), size * 0.27).fill(outlineOf(grape));
        outline(0);
        p.stroke(outlineOf(grape), size * 0.27);
    } else {
        outline(0);
        p.stroke(snow, size * 0.17).stroke(outlineOf(colour), size * 0.06).solid(colour, 0, size * 0.045);
    }
    p.font("Dosis:extrabold");
}

}  // namespace

const std::vector<PieceRecipe>& scenePieces() {
    static const std::vector<PieceRecipe> pieces{
        {"loading-picture", loadingPicture}, {"morning-sky", morningSky}, {"snail-float", snailFloat, 4},
        {"letter-back", letter, 24},         {"letter-face", letter, 16},
    };
    return pieces;
}

}  // namespace atelier
