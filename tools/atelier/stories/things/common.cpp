/*
 * Holds the helpers that place, mirror or build a drawing for the other pictures, and the face
 * that food and toys share. A drawing is a callable taking the brush, so helpers wrap one callable
 * in another.
 */
#include "atelier/people/wardrobe.h"
#include "atelier/stories/things.h"

#include <utility>

namespace atelier::stories {

void put(Brush& brush, const Thing& thing, double x, double y, double scale, double degrees) {
    brush.at(x, y, scale, degrees, [&] { thing(brush); });
}

Thing flipped(Thing thing) {
    // The closure owns its drawing, since the returned one outlives the parameter.
    return [thing = std::move(thing)](Brush& brush) { brush.flipped([&] { thing(brush); }); };
}

Thing painted(Shape shape, Colour colour) {
    return [shape = std::move(shape), colour](Brush& brush) { brush.solid(shape, colour); };
}

Thing hat(HatKind kind) {
    return [kind](Brush& brush) { drawHat(brush, kind); };
}

Thing faceOf(const Face& mood) {
    // Copies the mood, so the caller's face may go away before painting.
    return [mood](Brush& brush) {
        for (const double side : bothSides) {
            const double x = side * 10;
            if (mood.eyes == Eyes::laughing) {
                brush.stroke(path({{x - 4, 1}, {x, -3}, {x + 4, 1}}), pupil, 3);
            } else {
                brush.fill(oval(x, 0, 3.6, 4.8), pupil);
                brush.fill(disc(x - 1, -2, 1.4), snow);
            }
            brush.fill(oval(side * 17, 7, 5, 3.4), fade(cherry, 0.5));
        }
        if (mood.mouth == Mouth::wobble)
            brush.stroke(path({{-5, 10}, {-1, 8}, {2, 10}, {5, 8}}), pupil, 2.8);
        else
            brush.stroke(path({{-5, 7}, {0, 11}, {5, 7}}), pupil, 3);
    };
}

void drawShadow(Brush& brush, double x, double y, double halfWidth) {
    // For a half width of 100 the oval is 16 high either way and sits 8 to the right.
    brush.fill(oval(x + halfWidth * 0.08, y, halfWidth, halfWidth * 0.16), fade(ink, 0.22));
}

void drawSpeedLine(Brush& brush, Spot from, Spot to, double width) {
    brush.stroke({from, to}, fade(snow, 0.85), width);
}

}  // namespace atelier::stories
