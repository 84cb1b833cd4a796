#include "quarlo/map/camera/CameraState.h"

#include <algorithm>

namespace quarlo {

void CameraState::setTouches(Touches touches) {
    _touches = std::move(touches);
    for (const auto& touch : _touches) touch->setHandled(true);
    enter();
}

bool CameraState::existTouch(const Touch& touch) const {
    return std::ranges::any_of(_touches, [&](const auto& own) { return own->getId() == touch.getId(); });
}

std::vector<pelk::Vec2> CameraState::getTouchVectors() const {
    std::vector<pelk::Vec2> places;
    for (const auto& touch : _touches) places.push_back(touch->getScreenPosition());
    return places;
}

}  // namespace quarlo
