#pragma once

#include "quarlo/map/GameObject.h"

namespace vandrel {

/// Shows something on the map that plays its "idle" animation a single time and is gone.
void playOnce(const quarlo::DrawableDescription& look, pelk::Vec2 place, double priority);

}  // namespace vandrel
