#pragma once

#include "pelk/base/geometry.h"

namespace quarlo {

/// How far the camera may go, on the present screen. Zoom is the camera's scale: more of it shows more of the
/// map.
struct CameraLimits {
    double leastZoom = 1, greatestZoom = 1;
    /// How far fingers may go beyond the limits before the camera swings back.
    double zoomVariation = 0;
    double positionVariation = 0;
    pelk::Size screen;
    /// The part of the map that can be looked at.
    pelk::Rect bounds;

    /// The places that the camera's middle may take: the farther away it is, the fewer.
    [[nodiscard]] pelk::Rect centerBounds(double zoom) const;
    /// How far a place lies outside of them, per axis; 0 inside.
    [[nodiscard]] pelk::Vec2 overshoot(pelk::Vec2 center, double zoom) const;
};

/// The limits of the configuration, which are made for a screen of its `scaleBase`.
[[nodiscard]] CameraLimits cameraLimits(const pelk::Rect& bounds);

}  // namespace quarlo
