// The magazine's pictures: a street, a hero and what the story is about.
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"
#include "atelier/ui/people.h"
#include "atelier/ui/pieces/decoration.h"
#include "atelier/ui/pieces/settings.h"
#include "atelier/ui/scenery.h"
#include "atelier/ui/words.h"

#include <algorithm>

namespace atelier {

namespace {

constexpr Colour hairs[] = {wood, ink, sun, coral}, skins[] = {peach, brownSkin, deepSkin};

void drawSky(Pen& p, const Rect& box, Colour air, unsigned seed, const std::string& sign) {
    p.rect(box.x, box.y, box.width, box.height).blend(air, lit(lit(air)));
    drawRays(p, {box.centre().x, box.y + box.height * 0.66}, box.height, 18, fade(snow, 0.28));
    for (int i = 0; i < 3; ++i) {
        const double x = box.x + box.width * (0.16 + 0.34 * i),
                     y = box.y + box.height * (0.34 + 0.07 * scatter(seed + static_cast<unsigned>(i)));
        place(p, findIcon(sign), {x, y}, 0.42 + 0.1 * scatter(seed * 3 + static_cast<unsigned>(i)),
              (i - 1) * 14, 6);
    }
}

void drawHero(Pen& p, Point at, const std::string& hero, unsigned seed) {
    if (hero == "float") {
        p.at(at.x, at.y - 84, 0.92, 0, [&] { drawSnailFloat(p); });
        return;
    }
    for (const double side : {-1.0, 1.0}) {
        const unsigned roll = seed + (side > 0 ? 1 : 0);
        drawCitizen(p, {at.x + side * 128, at.y - 46}, 0.78,
                    {skins[roll % 3], hairs[roll % 4], festival[(roll * 3) % 8], Mood::merry, roll % 2 == 1});
    }
    p.oval(at.x, at.y + 44, 84, 11).fill(fade(ink, 0.22));
    const std::vector<std::string> things = splitWords(hero, '+');
    const double scale = things.size() == 1 ? 1.75 : 1.15, pitch = 220.0 / static_cast<double>(things.size());
    double x = at.x - pitch * static_cast<double>(things.size() - 1) / 2;
    for (const std::string& thing : things) {
        place(p, findIcon(thing), {x, at.y - 46}, scale, (x - at.x) * 0.08, 4);
        x += pitch;
    }
}

// "story:7:sky:HERO:SIGN:PLACE": the number chooses colours, the hero (or a few: "star+fire") stands in the
// street or another place, the sign floats in the sky. With ":caption" behind, there is room for a text
// below.
void story(Pen& p, const Rect& box, const PieceWords& words) {
    const auto seed = static_cast<unsigned>(words.number(1, 1));
    const double foot = box.bottom() - (words.has("caption") ? box.height * 0.2 : 0);
    const std::string setting = words.word(5, "street");
    const StoryStage stage{box, foot - 96, foot - 62, seed};
    p.rect(box.x, box.y, box.width, box.height, 14).inside([&] {
        if (setting != "night") drawSky(p, box, words.colour(2, sky), seed, words.word(4, "star"));
        drawSetting(p, setting, stage);
        drawConfetti(p, {box.x, box.y, box.width, box.height * 0.75}, 44, 6.5, seed);
        drawHero(p, {box.centre().x, stage.path}, words.word(3, "float"), seed);
    });
    p.rect(box.x + 1.5, box.y + 1.5, box.width - 3, box.height - 3, 14).stroke(outlineOf(grape), 3);
}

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
        p.at(box.centre().x, box.centre().y + 50, 1.05, 0, [&] { drawSnailFloat(p); });
        p.text("The town's own magazine", box.centre().x + 8, box.bottom() - 44, 20, snow, Align::centre, 2,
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
