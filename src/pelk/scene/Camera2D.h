#pragma once

#include "pelk/scene/Node.h"

namespace pelk {

/// Looks at a layer: its place is the middle of the picture, and a larger scale shows more of the world.
class Camera2D : public Node {
public:
    Move seek(Vec2 loc, double rot, double scale, double seconds, Easing easing = ease::smooth);
};

}  // namespace pelk
