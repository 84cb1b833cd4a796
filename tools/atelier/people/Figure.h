#pragma once

#include "atelier/people/Brush.h"

#include <span>
#include <string>

namespace atelier::people {

// The wardrobe by name. The numbers are those of data/avatar.json, where topHat is hat_02.
enum Hairdo {
    bald,
    sideWave,
    bob,
    afro,
    buns,
    braids,
    ponytail,
    spikes,
    flatTop,
    curls,
    longHair,
    topKnot,
    mushroom
};
enum HatKind {
    bareHead,
    flower,
    topHat,
    bobbleHat,
    cap,
    crown,
    helmet,
    partyCone,
    bow,
    sunHat,
    headphones,
    bandHat,
    beret
};
enum Top { shirt = 1, striped, hoodie, tunic, bandJacket, tankTop, quilted, raincoat, poncho, butterfly };
enum Bottom { trousers = 1, shorts, flares, skirt, dungarees, tutu, longSkirt, turnedUp };
enum Shoes { trainers = 1, boots, slippers, clownShoes, skates };
enum Scarf {
    bareNeck,
    woollenScarf,
    ruff,
    bowTie,
    mayorsSash
};  // the sash comes with a bow, over any clothes

/// What somebody looks like. Any part goes with any other.
struct Figure {
    int build = 1, skin = 1;  // skinny, normal, curvy; from light to dark
    int eyes = 1, lips = 1;
    int hair = sideWave, hat = bareHead, glasses = 0;
    int top = shirt, bottom = trousers, shoes = trainers;
    int scarf = bareNeck, held = 0;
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
