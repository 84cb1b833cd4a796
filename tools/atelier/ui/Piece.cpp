/*
 * Splits a recipe at its colons, finds the piece of that name in the families' tables and wraps
 * its drawing function in a Picture. The name is looked up when the picture is made, but colours
 * and icons when it is drawn, so a mistake in those surfaces later. Both steps run within naming()
 * with the order's line.
 */
#include "atelier/ui/Piece.h"

#include "atelier/draw/ColourNames.h"
#include "atelier/recipes/words.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/words.h"

#include <algorithm>
#include <stdexcept>

namespace atelier {

PieceWords::PieceWords(const std::string& recipe) : _words(splitWords(recipe, ':')) {}

// An empty word counts as left out, so a later choice can be given while this one keeps its usual
// value.
Colour PieceWords::colour(size_t place, Colour usual) const {
    return place < _words.size() && !_words[place].empty() ? colourNamed(_words[place]) : usual;
}

double PieceWords::number(size_t place, double usual) const {
    return place < _words.size() && !_words[place].empty() ? numberIn(_words[place]) : usual;
}

std::string PieceWords::word(size_t place, const std::string& usual) const {
    return place < _words.size() ? _words[place] : usual;
}

// The search starts after the name, so a piece does not take its own name for a choice.
bool PieceWords::has(const std::string& word) const {
    return std::find(_words.begin() + 1, _words.end(), word) != _words.end();
}

std::string PieceWords::from(size_t place) const {
    std::string rest;
    for (size_t i = place; i < _words.size(); ++i) rest += (i > place ? ":" : "") + _words[i];
    return rest;
}

namespace {

constexpr double stickerEdge = 5;

void drawIcon(Pen& pen, const Rect& box, const PieceWords& words) {
    place(pen, findIcon(words.from(1)), box.centre(), std::min(box.width, box.height) / 104);
}

// The edge counts on both sides: 104 + 2 * 5 = 114, so a box of 228 by 300 gives scale 2.
void drawSticker(Pen& pen, const Rect& box, const PieceWords& words) {
    const double scale = std::min(box.width, box.height) / (104 + 2 * stickerEdge);
    place(pen, findIcon(words.from(1)), box.centre(), scale, 0, stickerEdge);
}

void drawNothing(Pen&, const Rect&, const PieceWords&) {}

const std::vector<PieceRecipe>& iconPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"icon", drawIcon, 2, 0.12},
        {"sticker", drawSticker, 2, 0.12},
        {"empty", drawNothing},
    };
    return pieces;
}

const PieceRecipe& findPiece(const std::string& name) {
    for (const auto* family :
         {&framePieces(), &controlPieces(), &festivePieces(), &shoppingPieces(), &moodPieces(),
          &socialPieces(), &scenePieces(), &signPieces(), &storyPieces(), &iconPieces()}) {
        for (const PieceRecipe& piece : *family) {
            if (piece.name == name) return piece;
        }
    }
    throw std::runtime_error("There is no piece \"" + name + "\"");
}

}  // namespace

Picture drawPiece(const std::string& name, const PieceOrder& order) {
    const PieceWords words(order.recipe);
    const PieceRecipe& piece = naming(order.line, [&]() -> auto& { return findPiece(words.name()); });
    const double unit = 1 / order.pixels;
    // Doubled for two opposite sides, in units: an icon of 200 by 100 at 0.5 pixels gets 2 * (2 *
    // 2 + 0.12 * 100) = 32, so its room is 232 by 132.
    const double margin = 2 * (piece.margin * unit + piece.overhang * std::min(order.width, order.height));
    // The picture can outlive the order, so the lambda holds copies of it and of its words.
    return {.name = name,
            .room = centredRect(order.width + margin, order.height + margin),
            .draw = [order, unit, words, draw = piece.draw](Pen& pen) {
                const Rect box = centredRect(order.width * order.pixels, order.height * order.pixels);
                naming(order.line, [&] { pen.at(0, 0, unit, 0, [&] { draw(pen, box, words); }); });
            }};
}

}  // namespace atelier
