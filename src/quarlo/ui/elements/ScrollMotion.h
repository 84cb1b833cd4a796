#pragma once

#include <deque>

namespace quarlo {

/// Where a strip stands that a finger pushes: it follows the finger, glides on when it is let go, and comes
/// softly back when it went too far. All times are seconds, so it moves alike at any frame rate.
class ScrollMotion {
public:
    /// The strip may rest from 0 to here.
    void setEnd(double end) { _end = end > 0 ? end : 0; }
    [[nodiscard]] double getEnd() const { return _end; }
    [[nodiscard]] double getPosition() const { return _position; }
    /// Units a second.
    [[nodiscard]] double getSpeed() const { return _speed; }
    void jumpTo(double position);

    /// Stops under a finger.
    void hold();
    /// The finger went so far within one frame. Beyond the ends the strip follows reluctantly.
    void drag(double step, double seconds);
    /// Goes on with the speed that the finger had last.
    void letGo();
    /// One frame on its own. false once it rests.
    bool glide(double seconds);

private:
    struct Step {
        double length, seconds;
    };

    [[nodiscard]] double nearestRest() const;

    double _end = 0;
    double _position = 0;
    double _speed = 0;
    std::deque<Step> _lastSteps;
};

}  // namespace quarlo
