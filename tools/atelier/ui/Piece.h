#pragma once

#include "atelier/bake/Image.h"

#include <string>
#include <vector>

namespace atelier {

/// The words of a recipe such as "button:teal:off": its name and what is chosen for it.
class PieceWords {
public:
    explicit PieceWords(const std::string& recipe);

    [[nodiscard]] const std::string& name() const { return _words.front(); }
    [[nodiscard]] Colour colour(size_t place, Colour usual) const;
    [[nodiscard]] double number(size_t place, double usual) const;
    [[nodiscard]] std::string word(size_t place, const std::string& usual = "") const;
    [[nodiscard]] bool has(const std::string& word) const;
    /// Everything from a place on, as it was written.
    [[nodiscard]] std::string from(size_t place) const;

private:
    std::vector<std::string> _words;
};

/// A piece of stationery: a frame, ribbon, button, card. It fills a box of any size, measured in pixels of a
/// screen 1136 pixels wide, so that lines keep their width whatever the box.
struct PieceRecipe {
    std::string_view name;
    void (*draw)(Pen&, const Rect& box, const PieceWords&);
    double margin = 0;    // what shadows and rims need around the box
    double overhang = 0;  // how far it may stand out, as a share of the box's shorter side
};

/// Something to draw into a box of the given size.
struct PieceOrder {
    std::string recipe;
    double width, height;  // units
    double pixels = 0.5;   // screen pixels for each unit, by the size method of the screen
    std::string line{};    // where somebody has written it
};

/// The picture of an order: its room reaches beyond the box by the piece's margin. Throws on an unknown
/// recipe, and on an unknown colour or icon when it is drawn.
[[nodiscard]] Picture drawPiece(const std::string& name, const PieceOrder& order);

// The families that make up the collection.
[[nodiscard]] const std::vector<PieceRecipe>& framePieces();
[[nodiscard]] const std::vector<PieceRecipe>& controlPieces();
[[nodiscard]] const std::vector<PieceRecipe>& festivePieces();
[[nodiscard]] const std::vector<PieceRecipe>& shoppingPieces();
[[nodiscard]] const std::vector<PieceRecipe>& moodPieces();
[[nodiscard]] const std::vector<PieceRecipe>& socialPieces();
[[nodiscard]] const std::vector<PieceRecipe>& scenePieces();
[[nodiscard]] const std::vector<PieceRecipe>& signPieces();
[[nodiscard]] const std::vector<PieceRecipe>& storyPieces();

}  // namespace atelier
