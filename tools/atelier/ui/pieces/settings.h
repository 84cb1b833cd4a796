#pragma once

#include "atelier/draw/Pen.h"

#include <string>

namespace atelier {

/// Where a story of the magazine takes place: everything between the sky and the hero. The ground is the foot
/// of what stands at the back, the path the line on which the hero stands.
struct StoryStage {
    Rect box;
    double ground, path;
    unsigned seed;  // chooses colours and sizes
};

/// Street, park, harbour, night or townhall. Throws when there is no such place.
void drawSetting(Pen& pen, const std::string& place, const StoryStage& stage);

}  // namespace atelier
