#pragma once

#include "pelk/base/geometry.h"
#include "vandrel/game/map/Passage.h"

namespace vandrel {

/// The camera that glides along with the head of a run.
class ParadeCamera {
public:
    /// Glides to the place within these seconds. `zoom` multiplies the usual one.
    void lead(pelk::Vec2 place, double zoom, double seconds);
    void update(double seconds);

private:
    Passage<pelk::Vec2> _place;
    Passage<double> _zoom;
};

}  // namespace vandrel
