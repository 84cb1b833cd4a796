// The magazine: its stories, its paper and its cover.
#include "atelier/stories/Stories.h"
#include "atelier/ui/Piece.h"
#include "atelier/ui/decoration.h"
#include "atelier/ui/scenery.h"

#include <algorithm>

namespace atelier {

namespace {

// "story:7" is the picture of a story, "story:snail-post" one of the magazine's further ones.
void story(Pen& p, const Rect& box, const PieceWords& words) { stories::drawStory(p, box, words.word(1)); }

// One side of the open magazine; it darkens towards the spine.
void page(Pen& p, const Rect& box, const PieceWords& words) {
    const bool isLeft = words.word(1) == "left";
    p.rect(box.x, box.y, box.width, box.height).fill(cream);
    const double spine = isLeft ? box.right() : box.x, away = isLeft ? -1 : 1;
    const Colour shade = fade(ink, 0.26);
    p.rect(std::min(spine, spine + away * 52), box.y, 52, box.height)
        .gradient({spine, 0}, {spine + away * 52, 0}, shade, fade(shade, 0));
    const double edge = isLeft ? box.x : box.right();
    for (const double line : {5.0, 10.0})
        p.lines({{edge - away * line, box.y}, {edge - away * line, box.bottom()}})
            .stroke(fade(outlineOf(sand), 0.35), 1.5);
}

// The cover: the mayor's float and room for nothing else.
void frontCover(Pen& p, const Rect& box, const PieceWords&) {
    p.rect(box.x, box.y, box.width, box.height).fill(magenta).inside([&] {
        drawRays(p, {box.centre().x, box.centre().y + 40}, box.height, 18, fade(snow, 0.2));
        p.rect(box.x, box.y, 22, box.height).fill(fade(ink, 0.25));
        drawConfetti(p, {box.x + 30, box.y + 20, box.width - 60, box.height - 40}, 70, 8, 11);
        drawLettering(p, "PARADE", {box.centre().x + 8, box.y + box.height * 0.2}, 78, 12, 1);
        p.at(box.centre().x + 8, box.centre().y + 26, 1.04, 0, [&] { drawSnailFloat(p); });
        p.text("The town's own magazine", box.centre().x + 8, box.bottom() - 36, 22, snow, Align::centre, 2,
               outlineOf(magenta));
    });
}

}  // namespace

const std::vector<PieceRecipe>& storyPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"story", story}, {"page", page}, {"front-cover", frontCover}};
    return pieces;
}

}  // namespace atelier
