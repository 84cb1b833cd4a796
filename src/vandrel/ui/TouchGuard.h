#pragma once

#include "quarlo/touches/Touch.h"

#include <map>
#include <optional>

namespace vandrel {

/// A finger belongs to the screen on which it went down. Screens and cards come and go between two taps of an
/// impatient finger, and what lies there now was not meant.
class TouchGuard {
public:
    /// Whether this event of the finger counts. Marks one that may be the second half of a double tap.
    /// `screen`: the number of the one on top now; `time` in seconds.
    [[nodiscard]] bool counts(quarlo::Touch& touch, int screen, double time);

private:
    struct Lift {
        pelk::Vec2 place;
        int screen;  ///< that on which the finger had gone down
        double time;
    };
    /// Whether it comes down where the last one was lifted, at most so many seconds later.
    [[nodiscard]] bool followsLastLift(const quarlo::Touch& touch, double time, double seconds) const;

    std::map<int, int> _fingers;  ///< the screen of each that is down
    std::optional<Lift> _lastLift;
};

}  // namespace vandrel
