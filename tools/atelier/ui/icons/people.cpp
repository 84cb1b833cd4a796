// Faces and people.
#include "atelier/ui/people.h"
#include "atelier/people/cast.h"
#include "atelier/ui/Icon.h"

namespace atelier {

namespace {

// Simple heads, which stay clear at the size of a button.
people::Character friendIn(Colour shirt) {
    // Skin is left out of this list, so it keeps the struct's own default, while the other friend
    // sets it to 3.
    return people::dressed(
        {.hair = 1, .top = 1, .hairColour = people::brown, .topColour = shirt, .iris = people::hazel});
}

void friends(Pen& p, const Tints&) {
    const people::Character other = people::dressed({.skin = 3,
                                                     .hair = 4,
                                                     .top = 1,
                                                     .hairColour = people::black,
                                                     .topColour = sun,
                                                     .iris = people::hazel});
    // The tile runs from y = -50 to 46 and gets no paint of its own. The laughing friend is drawn
    // last and larger, so that he stands in front where the two overlap.
    p.rect(-50, -50, 100, 96, 12).inside([&] {
        drawBust(p, {24, -2}, 23, other);
        drawBust(p, {-18, 2}, 27, friendIn(coral), people::Pose().feels(people::laughing));
    });
}

void mayorHead(Pen& p, const Tints&) {
    p.rect(-50, -50, 100, 100).inside([&] { drawBust(p, {0, 16}, 30, people::mayor()); });
}

enum class Mood { sad, content, merry };

template <Mood mood>
void face(Pen& p, const Tints& t) {
    // A tint chosen by the caller wins over the colour of the mood, while the shape of the mouth
    // still comes from the template argument.
    p.disc(0, 0, 44).solid(t.at(0, mood == Mood::merry ? sun : mood == Mood::content ? mint : sky), 5, 7);
    for (const double s : {-1.0, 1.0}) p.oval(s * 15, -8, 5.5, 8).fill(ink);
    if (mood == Mood::merry) {
        // The tongue's oval spans y = 22 to 38 but the mouth ends at 29, so drawing it inside
        // leaves just its upper part.
        p.poly({{-23, 7}, {23, 7}, {13, 29}, {-13, 29}}, 12).fill(outlineOf(cherry)).inside([&] {
            p.oval(0, 30, 14, 8).fill(coral);
        });
    }
    // Angles grow clockwise because y points down: 25 to 155 passes 90, the lowest point, and
    // gives a smile, while 215 to 325 below passes 270, the highest, and gives a frown.
    if (mood == Mood::content) p.arc(0, 4, 17, 25, 155).stroke(ink, 6);
    if (mood == Mood::sad) p.arc(0, 31, 16, 215, 325).stroke(ink, 6);
}

}  // namespace

// The list is built on the first call and kept until the program ends, so the reference stays
// valid for callers.
const std::vector<IconRecipe>& peopleIcons() {
    static const std::vector<IconRecipe> icons{
        {"friends", friends},          {"mayor", mayorHead},     {"happy", face<Mood::merry>},
        {"calm", face<Mood::content>}, {"sad", face<Mood::sad>},
    };
    return icons;
}

}  // namespace atelier
