#pragma once

#include "pelk/base/geometry.h"
#include "vandrel/tutorial/effects/StepEffect.h"

#include <optional>
#include <string>

namespace vandrel {

class TableRow;

struct CameraMove {
    std::optional<double> level;       ///< how near
    std::optional<double> percentage;  ///< the same as a part of the way from the nearest to the farthest
    double seconds = 2;
    std::optional<pelk::Vec2> place;
};

/// Where the player looks.
struct CameraSettings {
    static constexpr pelk::Vec2 CAMERA_OFFSET{450, 450};

    std::string target;  ///< "roadworks" or "protesters": camera and arrow go to the first of them
    pelk::Vec2 targetOffset = CAMERA_OFFSET;
    bool showsMission = false;  ///< a house that the parade mission names
    bool locks = false;
    std::optional<pelk::Vec2> place;
    bool jumps = false;
    std::optional<CameraMove> zoom;
};
void readFields(TableRow& row, CameraSettings& camera);

/// A target also takes the arrow on the map.
[[nodiscard]] StepEffectPointer moveCamera(const CameraSettings& settings, StepStage& stage);

}  // namespace vandrel
