/*
 * Paints an actor's bust into a round picture, and finds an actor by a lower-case first name. What
 * castMember returns can go straight to drawPortrait, which works in a disc of radius 100 and lets
 * the brush scale it.
 */
#include "atelier/people/portrait.h"

#include <algorithm>
#include <cctype>
#include <cmath>

namespace atelier::people {

namespace {

// Six wedges of 30 degrees with gaps as wide between them: i = 2 spans 60 to 90 degrees. The
// disc's edge is at most 140 from the source, so with a reach of 300 the wedges' blunt ends stay
// outside it.
void drawRays(Brush& brush, Colour colour) {
    constexpr Spot source{0, 40};
    constexpr double reach = 300;
    for (int i = 0; i < 12; i += 2) {
        const auto edge = [&](int ray) {
            const double angle = ray * pi / 6;
            return source + Spot{std::cos(angle), std::sin(angle)} * reach;
        };
        brush.fill({source, edge(i), edge(i + 1)}, fade(bright(colour), 0.6));
    }
}

}  // namespace

void drawPortrait(Pen& pen, Point middle, double radius, const Actor& actor) {
    // High hats are cut off, so that the face stays large.
    constexpr double faceAt = -166, size = 1.24;
    Pose pose = actor.pose.bust();
    pose.lean = 0;
    Brush brush(pen);
    brush.at(middle.x, middle.y, radius / 100, 0, [&] {
        brush.inside(disc(0, 0, 100), [&] {
            brush.fill(disc(0, 0, 101), actor.backdrop);
            drawRays(brush, actor.backdrop);
            // Moves the figure down by 166 * 1.24 = 205.84, so that its height -166 falls on the
            // disc's middle.
            act(brush, 0, -faceAt * size, size, actor.who, pose);
        });
    });
}

std::optional<Actor> castMember(const std::string& name) {
    std::vector<Actor> cast = neighbours();
    cast.push_back({mayor(), {}, sky});
    cast.push_back({helper(), helperPose(HelperMood::greeting), lilac});
    const auto isCalled = [&](const Actor& actor) {
        const std::string& whole = actor.who.name;
        std::string first = whole == "The mayor" ? "mayor" : whole.substr(0, whole.find(' '));
        // Only the first letter is lowered, and the name asked for is compared as it stands, so
        // "Nell" finds nobody.
        first[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(first[0])));
        return first == name;
    };
    const auto found = std::find_if(cast.begin(), cast.end(), isCalled);
    return found == cast.end() ? std::nullopt : std::optional(*found);
}

}  // namespace atelier::people
