#pragma once

#include <algorithm>
#include <deque>

namespace quarlo {

/// Where a strip stands that a finger pushes: it follows the finger, glides on when it is let go, and comes
/// back when it went too far. All lengths are units of the layer, all times seconds.
class ScrollMotion {
public:
    /// Where content rests that is shorter than its scroll, when it was pushed beyond both ends.
    enum class Rest { atBeginning, atEnd };
    explicit ScrollMotion(Rest shortRest) : _shortRest(shortRest) {}

    /// The strip may rest from 0 to here; below 0 its content is shorter than the scroll.
    void setEnd(double end) { _end = end; }
    [[nodiscard]] double getEnd() const { return _end; }
    [[nodiscard]] double getPosition() const { return _position; }
    /// Whether a finger that lands now stops nothing that one can see.
    [[nodiscard]] bool isAtRest() const;
    void jumpTo(double position);
    /// Moves the content after the scroll's beginning has moved. No gap opens there.
    void shift(double way) { _position = std::max(_position + way, std::min(_position, 0.0)); }

    /// Stops under a finger.
    void hold();
    /// The finger went so far within one frame. Beyond the ends the strip follows reluctantly.
    void drag(double step, double seconds);
    /// Goes on with a part of the speed that the finger had last.
    void letGo();
    /// Lets the strip move on its own for a frame. false once it rests.
    bool glide(double seconds);
    /// It rests at once, where it would come to rest by itself.
    void settle();

private:
    struct Step {
        double length, seconds;
    };

    [[nodiscard]] bool isInRange() const;
    void move(double step);
    void comeBack(double seconds);

    Rest _shortRest;
    double _end = 0;
    double _position = 0;
    double _speed = 0;
    std::deque<Step> _lastSteps;
};

}  // namespace quarlo
