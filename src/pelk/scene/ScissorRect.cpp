#include "pelk/scene/ScissorRect.h"

namespace pelk {

bool ScissorRect::contains(Vec2 world) const {
    if (getWorldTransform().determinant() == 0) return false;
    return _rect.ordered().contains(worldToModel(world)) && (!_outer || _outer->contains(world));
}

}  // namespace pelk
