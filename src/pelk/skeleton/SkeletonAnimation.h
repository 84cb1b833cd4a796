#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace pelk {

class SkeletonPose;

/// Channels from 0 to 1, not multiplied by alpha.
struct SlotColor {
    float r = 1, g = 1, b = 1, a = 1;

    friend constexpr bool operator==(SlotColor, SlotColor) = default;
};

/// How values get from one key to the next: the eased part of the way for a part of the time.
class KeyCurve {
public:
    static KeyCurve linear() { return {}; }
    /// Holds the value until the next key.
    static KeyCurve stepped();
    /// A cubic Bézier from (0, 0) to (1, 1), walked in ten straight pieces.
    static KeyCurve bezier(float cx1, float cy1, float cx2, float cy2);

    [[nodiscard]] float operator()(float part) const;

private:
    enum class Kind { linear, stepped, bezier } _kind = Kind::linear;
    struct Point {
        float x, y;
    };
    std::array<Point, 9> _points{};  // the inner ones
};

/// The keys of one property, in the order of their times.
template <std::size_t channels>
struct Timeline {
    struct Key {
        float time;
        std::array<float, channels> value;
        std::optional<std::size_t> curve;  // of the animation's; linear without one
    };

    std::size_t target;  // the bone or the slot
    std::vector<Key> keys;
};

struct LookTimeline {
    struct Key {
        float time;
        std::optional<std::size_t> look;  // nothing empties the slot
    };

    std::size_t slot;
    std::vector<Key> keys;
};

enum class Playing { once, inLoop };

/// Moves bones and slots over time. What it has no keys for stays as it was.
class SkeletonAnimation {
public:
    /// Past its end a single pass stays at the last keys. `weight` blends with the pose as it stands.
    void apply(SkeletonPose& pose, double time, Playing playing, float weight = 1) const;

    std::string name;
    double duration = 0;  // seconds

    std::vector<Timeline<1>> rotations;     // from the bone's own angle, each key the short way from the last
    std::vector<Timeline<2>> translations;  // from the bone's own place
    std::vector<Timeline<2>> scales;        // 1 is the bone's own size
    std::vector<LookTimeline> looks;
    std::vector<Timeline<4>> colors;
    std::vector<KeyCurve> curves;
};

/// The angle as a turn between -180 and 180 degrees.
[[nodiscard]] float shortestTurn(float degrees);

}  // namespace pelk
