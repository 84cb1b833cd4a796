#pragma once

#include "atelier/people/Brush.h"

#include <span>
#include <string>

namespace atelier::people {

/// What somebody looks like. Parts count from 1 as in wardrobe.h, and any goes with any other.
struct Figure {
    int build = 1, skin = 1;  // skinny, normal, curvy; from light to dark
    int eyes = 1, lips = 1;
    int hair = 1, hat = 0, glasses = 0;
    int top = 1, bottom = 1, shoes = 1;
    int scarf = 0, held = 0;
    Colour hairColour = brown, topColour = cherry, bottomColour = blue, shoeColour = sun, iris = irisBase;
};

/// How the player's figure moves: it turns in its joints, in degrees clockwise.
struct Turns {
    double torso = 0, head = 0, armLeft = 0, armRight = 0;
    bool hasClosedEyes = false;
};

/// Somebody in the clothes and colours that the game's tint makes. The origin lies between the feet.
void drawFigure(Brush& brush, const Figure& figure, const Turns& turns = {});

// --- the same figure as slots of a skeleton, from back to front
enum class Joint { root, torso, head, armLeft, armRight };
enum class Dye { none, skin, hair, top, bottom, shoes, iris };  // whose colour tints the slot
struct FigureSlot {
    std::string name;
    Joint joint;
    Dye dye;
    void (*draw)(Brush&, const Figure&);  // in the colours that parts have before they are tinted
};
[[nodiscard]] std::span<const FigureSlot> figureSlots();
/// One of them in the figure's own colours.
void drawSlot(Brush& brush, const FigureSlot& slot, const Figure& figure);

}  // namespace atelier::people
