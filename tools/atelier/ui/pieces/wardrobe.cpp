// Parts of the wardrobe by themselves, for the buttons that choose them.
#include "atelier/ui/avatar/Wardrobe.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"

#include <algorithm>

namespace atelier {

namespace {

// Where a kind of part lies on the figure, and how much of it a picture shows.
struct Shelf {
    const char* kind;
    std::vector<const char*> places;
    Point middle;
    double size;
};

const std::vector<Shelf>& shelves() {
    static const std::vector<Shelf> all{
        {"top", {"shirt", "sleeve_left", "sleeve_right"}, {0, 56}, 104},
        {"pants", {"pants_leg_left", "pants_leg_right", "pants"}, {0, 84}, 92},
        {"shoes", {"shoe_left", "shoe_right"}, {0, 98}, 76},
        {"hair", {"hair_back", "hair_top"}, {0, -12}, 118},
        {"hat", {"hat"}, {0, -42}, 112},
        {"glasses", {"glasses"}, {0, 4}, 78},
        {"eyes", {"eyes"}, {0, 4}, 56},
        {"lips", {"lips"}, {0, 20}, 38},
    };
    return all;
}

// A choice of bodies shows them in shirt and trousers.
void dressLightly(Pen& p, double girth) {
    for (const char* place : {"pants_leg_left", "pants_leg_right", "pants"})
        drawWardrobePart(p, "pants_02", place, girth);
    for (const char* place : {"shirt", "sleeve_left", "sleeve_right"})
        drawWardrobePart(p, "top_01", place, girth);
    drawWardrobePart(p, "eyes_01", "eyes", girth);
    drawWardrobePart(p, "lips_02", "lips", girth);
}

void wardrobePart(Pen& p, const Rect& box, const PieceWords& words) {
    const std::string part = words.word(1);
    if (part.ends_with("none")) return place(p, findIcon("cross:road"), box.centre(), box.width / 150);

    static const Shelf body{
        "", {"leg_left", "leg_right", "body", "arm_left", "arm_right", "head"}, {0, 36}, 152};
    const auto found = std::find_if(shelves().begin(), shelves().end(),
                                    [&](const Shelf& shelf) { return part.starts_with(shelf.kind); });
    const Shelf& shelf = found == shelves().end() ? body : *found;
    const double scale = std::min(box.width, box.height) / shelf.size;
    p.at(box.centre().x - shelf.middle.x * scale, box.centre().y - shelf.middle.y * scale, scale, 0, [&] {
        for (const char* place : shelf.places) drawWardrobePart(p, part, place, girthOf(part));
        if (&shelf == &body) dressLightly(p, girthOf(part));
    });
}

}  // namespace

const std::vector<PieceRecipe>& wardrobePieces() {
    static const std::vector<PieceRecipe> pieces{{"wardrobe", wardrobePart, 4}};
    return pieces;
}

}  // namespace atelier
