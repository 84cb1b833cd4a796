#pragma once

#include "vandrel/tutorial/ScreenArrow.h"
#include "vandrel/tutorial/effects/speech.h"

#include <optional>
#include <string>

namespace vandrel {

/// Tells the player again what to do, every so many seconds until the step is done.
struct ReminderSettings {
    double seconds = 0;
    std::optional<BubbleSettings> bubble;
    std::optional<ScreenArrowSettings> arrow;
    double arrowDelay = 0;
};

/// Points at a button of a screen, and reminds.
struct ArrowSettings {
    std::optional<ScreenArrowSettings> arrow;
    double delay = 0;
    std::optional<ReminderSettings> reminder;
};
void readFields(TableRow& row, ArrowSettings& settings);

[[nodiscard]] StepEffectPointer pointOnScreen(const ArrowSettings& settings, StepStage& stage);

/// Points at something on the map.
struct MapArrowSettings {
    std::optional<quarlo::Cell> cell;
    std::string look = "ftue_arrow_s";
    std::optional<double> priority;
    pelk::Vec2 offset;
    bool pointsAtSign = false;  ///< over the house, and not at the house itself
    bool fillsFun = false;      ///< of the house under the arrow
};
void readFields(TableRow& row, MapArrowSettings& settings);

[[nodiscard]] StepEffectPointer pointOnMap(const MapArrowSettings& settings, const StepStage& stage);

}  // namespace vandrel
