// What the screens about people are made of: talk, prizes, answers and the street of a club.
#include "atelier/people/cast.h"
#include "atelier/ui/Icon.h"
#include "atelier/ui/Piece.h"
#include "atelier/ui/decoration.h"

#include <algorithm>
#include <array>
#include <map>
#include <stdexcept>

namespace atelier {

namespace {

// A line of a chat: "message:mint:right" leans towards whoever wrote it with a small tail at its foot.
void message(Pen& p, const Rect& box, const PieceWords& words) {
    const double left = box.x, right = box.right(), top = box.y, foot = box.bottom();
    if (words.word(2, "left") == "right") {
        p.poly({{left, top},
                {right, top},
                {right, foot - 14},
                {right + 10, foot - 3},
                {right - 6, foot},
                {left, foot}},
               11);
    } else {
        p.poly({{left, top},
                {right, top},
                {right, foot},
                {left + 6, foot},
                {left - 10, foot - 3},
                {left, foot - 14}},
               11);
    }
    p.shadow(1.5, 3, 0.25).solid(words.colour(1, snow), 2, 2);
}

// The sky behind somebody's picture.
void sunburst(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour air = words.colour(1, sky);
    p.rect(box.x, box.y, box.width, box.height, 13).blend(lit(air), air).inside([&] {
        drawRays(p, box.centre(), box.width, 12, fade(snow, 0.3));
    });
}

// A day's prize on its paper; "today" wears a ring of sun.
void prize(Pen& p, const Rect& box, const PieceWords& words) {
    const Colour colour = words.colour(1, snow);
    const bool isToday = words.has("today"), isGem = words.word(1) == "lilac";
    const double rim = isToday ? 4.5 : 0;
    if (isToday) p.rect(box.x, box.y, box.width, box.height, 25).shadow(4, 9, 0.45).solid(sun, 3, 3);
    const double x = box.x + rim, y = box.y + rim, w = box.width - 2 * rim, h = box.height - 2 * rim;
    p.rect(x, y, w, h, isToday ? 20 : 17).shadow(2, 4, 0.3).solid(mix(colour, snow, 0.5), 2.5, 2.5);
    p.rect(x + 2, y + 2, w - 4, h - 4, isToday ? 18 : 14).inside([&] {
        const Point prizeMiddle{x + w * 0.27, y + h * (isToday ? 0.34 : 0.58)};
        drawRays(p, prizeMiddle, w, 14, fade(isGem ? grape : sun, isGem ? 0.13 : 0.26));
    });
}

// One of several answers: a paper with its box to tick.
void answer(Pen& p, const Rect& box, const PieceWords& words) {
    const auto [x, y, w, h] = box;
    const bool isOn = words.word(1) == "on";
    p.rect(x, y, w, h, 24).shadow(2, 4, 0.3).solid(isOn ? mix(snow, sun, 0.35) : snow, 2.5, 2.5);
    const double size = h * 0.69, left = x + h * 0.22, top = y + (h - size) / 2;
    p.rect(left, top, size, size, size * 0.26).shadow(1, 2, 0.25).solid(isOn ? go : snow, 2.5, 3);
    if (isOn) place(p, findIcon("tick"), {left + size / 2, top + size / 2}, size * 0.0085);
}

people::Character neighbourNamed(const std::string& name) {
    static const std::map<std::string, people::Character (*)()> neighbours{{"flora", people::flora},
                                                                           {"juniper", people::juniper},
                                                                           {"kofi", people::kofi},
                                                                           {"mabel", people::mabel},
                                                                           {"otto", people::ottoWithoutTuba}};
    const auto found = neighbours.find(name);
    if (found == neighbours.end()) throw std::runtime_error("There is no neighbour \"" + name + "\"");
    return found->second();
}

// A quiet street, in front of which a club's billboard stands: "street:otto:20:flora:80" has neighbours who
// admire it, each at a place in hundredths of the width.
void street(Pen& p, const Rect& box, const PieceWords& words) {
    const double x = box.x, y = box.y, w = box.width, h = box.height;
    p.rect(x, y, w, h, 13).blend(lit(sky), sky).inside([&] {
        drawRays(p, {x + w / 2, y + h * 0.62}, std::max(w, h), 14, fade(snow, 0.25));
        constexpr std::array walls{pink, sun, mint, coral, lilac, peach};
        constexpr std::array roofs{grape, teal, cherry, blue, coral, teal};
        const double foot = y + h;
        for (size_t i = 0; i < walls.size(); ++i) {
            const double left = x + w * static_cast<double>(i) / 6 + 3, wide = w / 6 - 6,
                         high = 54 + static_cast<double>(i * 37 % 26);
            p.poly({{left - 3, foot - 34 - high},
                    {left + wide / 2, foot - 52 - high},
                    {left + wide + 3, foot - 34 - high}},
                   3)
                .fill(mix(roofs[i], sky, 0.45));
            p.rect(left, foot - 35 - high, wide, high + 10, 2).fill(mix(walls[i], sky, 0.4));
            for (int k = 0; k < 4; ++k) {
                p.rect(left + wide * (0.2 + 0.38 * (k % 2)), foot - 26 - high + k / 2 * 20, wide * 0.2, 12, 2)
                    .fill(fade(snow, 0.7));
            }
        }
        p.rect(x, foot - 34, w, 40).fill(grass);
        p.rect(x, foot - 34, w, 4).fill(lit(grass));

        people::Brush brush(p);
        for (size_t i = 1; !words.word(i).empty(); i += 2) {
            const double share = words.number(i + 1, 50) / 100, place = x + w * share;
            const people::Pose pose =
                (i == 1 ? people::waving() : people::Pose()).looking(share < 0.5 ? 5 : -5, -4);
            people::groundShadow(brush, place, foot - 10, 12);
            people::act(brush, place, foot - 10, 0.37, neighbourNamed(words.word(i)), pose);
        }
    });
    p.rect(x, y, w, h, 13).stroke(fade(outlineOf(sky), 0.55), 2);
}

people::HelperMood helperMoodNamed(const std::string& name) {
    using enum people::HelperMood;
    static const std::map<std::string, people::HelperMood> moods{
        {"greeting", greeting}, {"pointing", pointing}, {"cheering", cheering},
        {"thinking", thinking}, {"worried", worried},   {"laughing", laughing}};
    const auto found = moods.find(name);
    if (found == moods.end()) throw std::runtime_error("The helper has no mood \"" + name + "\"");
    return found->second;
}

// The helper from the hips up, beside the left end of her bubble: "helper:cheering". She is a sticker like
// the icons.
void helper(Pen& p, const Rect& box, const PieceWords& words) {
    const double scale = std::min(box.width / 220, box.height / 242), paperEdge = 5;
    const people::HelperMood mood = helperMoodNamed(words.word(1, "greeting"));
    p.at(box.centre(), [&] {
        p.sticker(paperEdge, std::max(box.width, box.height) / 2, snow, [&] {
            people::Brush brush(p);
            const double hips = 49 * scale;
            people::act(brush, 0, box.height / 2 - paperEdge + hips, scale, people::helper(),
                        people::helperPose(mood));
        });
    });
}

}  // namespace

const std::vector<PieceRecipe>& socialPieces() {
    static const std::vector<PieceRecipe> pieces{
        {"message", message, 14}, {"sunburst", sunburst}, {"prize", prize, 14},
        {"answer", answer, 7},    {"street", street, 2},  {"helper", helper},
    };
    return pieces;
}

}  // namespace atelier
