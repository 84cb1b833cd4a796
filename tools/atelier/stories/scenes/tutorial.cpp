// Pictures beside the stories: what the magazine shows during the first steps, and until a picture has
// arrived.
#include "atelier/people/body.h"
#include "atelier/stories/places.h"
#include "atelier/stories/scenes.h"
#include "atelier/stories/things.h"

namespace atelier::stories {

namespace {

// Gives the text at the foot of the picture a ground to stand on.
void darkenFoot(Brush& brush) {
    const Colour ground = outlineOf(grape);
    brush.pen().rect(-10, 330, 440, 160).gradient({0, 330}, {0, 384}, fade(ground, 0), fade(ground, 0.85));
}

// The town is grey but for the place around the first balloon.
void firstColour(Brush& brush) {
    drawStreet(brush, day, 268, 100, 14);
    put(brush, pigeon(sky), 352, 352, 1.7);
    drawLampPost(brush, 56, 330, 0.9, false);
    const Shape town = box(-20, -20, 460, 520), colour = cloud(204, 232, 176, 168, 11, 0.08);
    Shape grey = town;
    grey.push_back(town.front());
    grey.insert(grey.end(), colour.rbegin(), colour.rend());
    grey.push_back(colour.back());
    drain(brush, grey);
    drawBalloon(brush, 268, 118, 1.25, magenta, {252, 262});
    drawShadow(brush, 200, 372, 50);
    act(brush, 200, 370, 1, mayor(),
        Pose().right(52, -110).left(-52, -140, Hand::open).feels(laughing).looking(6, -4).leaning(-3));
    darkenFoot(brush);
}

// A small house stands on its toes to see the parade.
void tiptoeHouse(Brush& brush) {
    drawSky(brush, evening);
    drawHouse(brush, {-34, 130, 3, pink, teal, Gable::pointed}, 300, evening, 0.1, 3);
    drawHouse(brush, {316, 130, 3, sun, grape, Gable::domed}, 300, evening, 0.1, 8);
    drawPavement(brush, 296);
    for (const double side : bothSides) {
        const double x = 208 + side * 30;
        brush.solid(tube({{x, 226}, {x + 3, 274}, {x, 322}}, 10, 9), mint);
        brush.solid(smooth({corner(x - 12, 322),
                            {x + 8, 318},
                            {x + 24, 330},
                            corner(x + 22, 342),
                            corner(x + 2, 342),
                            {x - 6, 330}}),
                    cherry);
    }
    drawHouse(brush, {136, 144, 1, mint, coral, Gable::pointed}, 216, evening, 0, 5);
    put(brush, faceOf(laughing), 208, 212, 1.5);

    act(brush, 74, 384, 0.9, musician(),
        walking().left(-26, -92).right(40, -92).feels(singing).looking(6).holds(drum, 8, -60));
    put(brush, snailFloat, 336, 378, 0.9);
    drawConfetti(brush, 21, 60, 340);
    darkenFoot(brush);
}

// Otto Brumm moves in; his tuba does not.
void tubaInTheDoor(Brush& brush) {
    drawWall(brush, mix(sky, snow, 0.3), Bricks::some);
    drawOpening(brush, box(184, 92, 184, 300, 6), hex(0x7A4E9E), hex(0xFFC27A), [&] {
        act(brush, 304, 404, 1.1, ottoWithoutTuba(),
            Pose().left(-62, -112).right(-30, -84).feels(worried).looking(-8, 3));
    });
    drawPavement(brush, 372);
    put(brush, tuba, 224, 372, 1.66, -12);
    drawShadow(brush, 92, 378, 50);
    act(brush, 92, 376, 1, mayor(),
        walking()
            .right(60, -92, Hand::open)
            .left(44, -112, Hand::open)
            .leaning(12, -4)
            .feels(laughing)
            .looking(8));
    put(brush, suitcase, 396, 352, 1.3);
    put(brush, flowerPot(pink), 398, 328, 0.72);
    darkenFoot(brush);
}

// The picture is still on its way: the snail brings the post.
void snailPost(Brush& brush) {
    drawPark(brush, morning, 250);
    const std::vector<Spot> way{{300, 236}, {210, 252}, {330, 286}, {120, 330}, {260, 430}, {480, 440}};
    brush.fill(tube(way, 4, 44), cream);
    brush.fill(tube(way, 3, 39), sand);
    drawTree(brush, 70, 300, 1.1, leaf, 2);
    drawTree(brush, 380, 282, 0.8, pink, 5);
    drawShadow(brush, 204, 440, 150);
    put(brush, snailFloat, 200, 436, 1.7);
    // The parcel is tied to its shell.
    brush.at(176, 196, 1, -9, [&] {
        brush.solid(box(-78, -52, 156, 104, 6), snow, {4, {5, 5}});
        blend(brush, box(-66, -40, 132, 80, 3), day.top, day.low);
        brush.fill(heart(0, 2, 26), pink);
        brush.stroke({{0, -52}, {0, 52}}, cherry, 7);
        brush.stroke({{-78, 0}, {78, 0}}, cherry, 7);
    });
    put(brush, hat(cap), 312, 297, 0.58, 8);
    put(brush, pigeon(), 372, 452, 1.5);
}

}  // namespace

const std::array<NamedScene, 4> furtherScenes{{{"first-colour", firstColour},
                                               {"tiptoe-house", tiptoeHouse},
                                               {"tuba-in-the-door", tubaInTheDoor},
                                               {"snail-post", snailPost}}};

}  // namespace atelier::stories
