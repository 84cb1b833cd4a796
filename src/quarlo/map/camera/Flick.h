#pragma once

#include "pelk/base/geometry.h"

#include <optional>

namespace quarlo {

/// Remembers how a finger moved last, so that the map glides on when it is lifted. A finger that turns stops
/// the glide.
class Flick {
public:
    /// Notes where the finger is. Call it with every event of the finger.
    void sample(pelk::Vec2 position);
    /// The finger moved on: measures its speed anew.
    void measure(pelk::Vec2 position);
    void release() { _released = true; }
    /// Another finger moves from now on, elsewhere; the glide goes on.
    void changeFinger() { _sampleCount = 0; }
    void stop();

    /// The way that the fingers' middle would go in this frame; nothing when the map lies still.
    [[nodiscard]] std::optional<pelk::Vec2> step();

private:
    static constexpr int SAMPLE_SIZE = 2;
    pelk::Vec2 _samples[SAMPLE_SIZE];
    int _sampleCount = 0;
    pelk::Vec2 _speed, _lastSpeed;
    bool _measured = false;
    int _framesLeft = 0;
    bool _released = false;
};

}  // namespace quarlo
