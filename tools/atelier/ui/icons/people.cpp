// Faces and people.
#include "atelier/ui/people.h"
#include "atelier/ui/Icon.h"

namespace atelier {

namespace {

void friends(Pen& p, const Tints&) {
    p.poly({{0, 46}, {0, 24}, {14, 14}, {36, 14}, {49, 24}, {49, 46}}, 10).solid(sun, 5, 4);
    drawHead(p, {25, -9}, 22, {.skin = brownSkin, .hair = ink, .mood = Mood::content, .longHair = true});
    p.poly({{-49, 46}, {-49, 28}, {-36, 17}, {-8, 17}, {8, 28}, {8, 46}}, 10).solid(coral, 5, 4);
    drawHead(p, {-20, -8}, 26, {});
}

void addFriend(Pen& p, const Tints&) {
    p.poly({{-46, 46}, {-46, 26}, {-30, 14}, {10, 14}, {26, 26}, {26, 46}}, 10).solid(teal, 5, 4);
    drawHead(p, {-10, -12}, 30, {.mood = Mood::content});
    p.disc(32, 24, 17).solid(go, 4, 3);
    p.lines({{23, 24}, {41, 24}}).stroke(snow, 7);
    p.lines({{32, 15}, {32, 33}}).stroke(snow, 7);
}

void mayorHead(Pen& p, const Tints&) {
    p.rect(-50, -50, 100, 100, 0).inside([&] { drawMayor(p, {0, 14}, 0.9); });
}

template <Mood mood>
void face(Pen& p, const Tints& t) {
    p.disc(0, 0, 44).solid(t.at(0, mood == Mood::merry ? sun : mood == Mood::content ? mint : sky), 5, 7);
    for (const double s : {-1.0, 1.0}) p.oval(s * 15, -8, 5.5, 8).fill(ink);
    if (mood == Mood::merry) {
        p.poly({{-23, 7}, {23, 7}, {13, 29}, {-13, 29}}, 12).fill(outlineOf(cherry)).inside([&] {
            p.oval(0, 30, 14, 8).fill(coral);
        });
    }
    if (mood == Mood::content) p.arc(0, 4, 17, 25, 155).stroke(ink, 6);
    if (mood == Mood::sad) p.arc(0, 31, 16, 215, 325).stroke(ink, 6);
}

}  // namespace

const std::vector<IconRecipe>& peopleIcons() {
    static const std::vector<IconRecipe> icons{
        {"friends", friends},         {"add-friend", addFriend},     {"mayor", mayorHead},
        {"happy", face<Mood::merry>}, {"calm", face<Mood::content>}, {"sad", face<Mood::sad>},
    };
    return icons;
}

}  // namespace atelier
