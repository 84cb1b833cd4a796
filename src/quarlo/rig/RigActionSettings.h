#pragma once

#include "pelk/time/easing.h"

#include <optional>
#include <string>
#include <vector>

namespace quarlo {

/// How a slot feels under a finger.
struct RigActionSettings {
    /// Where the finger must land.
    std::string slot;
    /// Which of the slot's attachments; the one it shows when empty.
    std::string attachment{};
    /// Slots that fade in while it is pressed, that grow, and that shrink.
    std::vector<std::string> alpha{}, expand{}, shrink{};
    /// By how much slots grow and shrink; 0.2 at first.
    std::optional<double> expandValue{}, shrinkValue{};
    /// How slots change on the way there and on the way back.
    pelk::Easing infunc = pelk::ease::quadOut, outfunc = pelk::ease::quadOut;
    /// Seconds that each way takes; 0.2 at first.
    std::optional<double> time{};
    std::vector<std::string> sounds{};
    std::vector<std::string> pressAnimations{}, releaseAnimations{};
};

}  // namespace quarlo
