#pragma once

#include "atelier/draw/Pen.h"

namespace atelier {

/// How somebody stands: seen from the front or from behind, walking to the left. Mirror it for the right.
struct Pose {
    bool isAway = false;
    double stride = 0;  // 0 to 1 through two steps; standing still at 0
    enum class Arms { swinging, up, waving } arms = Arms::swinging;
    enum class Mood { happy, cross } mood = Mood::happy;
    bool isCycling = false;  // sits on a saddle, with the feet on turning pedals
};

/// What somebody wears; kinds count from 1, as the residents' parts do. No hat is 0.
struct Outfit {
    Colour skin = peach, hair = mix(wood, ink, 0.35), shirt = coral, pants = blue, hat = cherry;
    int hairdo = 1, shirtKind = 1, pantsKind = 1, hatKind = 0;
};

inline constexpr int hairdoCount = 4, shirtCount = 10, pantsCount = 10, hatCount = 10;

/// About 64 units tall, a third of it head; the origin lies between the feet.
enum class Shadow { soft, none };
void drawPerson(Pen& pen, const Outfit& outfit, const Pose& pose = {}, Shadow shadow = Shadow::soft);

// The layers of a person, from the lowest to the highest.
void drawBody(Pen& pen, Colour skin, const Pose& pose);
void drawPants(Pen& pen, int kind, Colour colour, const Pose& pose);
void drawShirt(Pen& pen, int kind, Colour colour, const Pose& pose);
void drawHair(Pen& pen, int kind, Colour colour, const Pose& pose);
void drawHat(Pen& pen, int kind, Colour colour, const Pose& pose);

/// Somebody from the street: the same number is always the same person.
[[nodiscard]] Outfit passerBy(unsigned number);

}  // namespace atelier
