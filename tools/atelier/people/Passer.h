#pragma once

#include "atelier/people/Character.h"

namespace atelier::people {

/// How somebody goes along the streets, seen so small that only hat, colours and mood remain.
struct Walk {
    bool isAway = false;  // to the left and up, from behind; else to the left and down
    double stride = 0;    // 0 to 1 through two steps; standing still at 0
    enum class Arms { swinging, up, waving } arms = Arms::swinging;
    double wave = 0;         // how far the waving hand is out, from -1 to 1
    bool isCycling = false;  // sits on a saddle, with the feet on turning pedals
    double enlarged = 1;     // whoever is drawn larger shows more of the face
};

/// About 60 units tall without a hat; the origin lies between the feet. Mirror them for the right.
enum class Shadow { soft, none };
void drawPasser(Pen& pen, const Character& who, const Walk& walk = {}, Shadow shadow = Shadow::soft);
/// In a pose of their own, which their steps are added to.
void drawPasser(Brush& brush, const Character& who, const Walk& walk, const Pose& pose);

/// Some layers alone.
void drawPasserLayers(Brush& brush, const Character& who, const Walk& walk, unsigned layers);

/// Somebody from the street: the same number is always the same person.
[[nodiscard]] Figure passerBy(unsigned number);

}  // namespace atelier::people
