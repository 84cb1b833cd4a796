#pragma once

#include "pelk/time/Move.h"
#include "quarlo/map/Cell.h"
#include "quarlo/map/GameObject.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace vandrel {

struct SwipePath {
    std::vector<quarlo::Cell> cells;
    int direction = 1;
};

/// Where a finger turns on its way, with the way's ends.
[[nodiscard]] std::vector<quarlo::Cell> cornersOf(const std::vector<quarlo::Cell>& way);

/// A hand that shows how the parade is steered: it slides along one street after the other, and the parade's
/// arrows turn with it.
class FingerSwipe : public quarlo::GameObject, public std::enable_shared_from_this<FingerSwipe> {
public:
    static constexpr const char* ID = "ftue_finger";
    static constexpr double SPEED_MODIFIER = 35;
    static constexpr double FADE_TIME = 0.6;

    /// Over the city, until it is destroyed.
    [[nodiscard]] static std::shared_ptr<FingerSwipe> show(const std::vector<SwipePath>& path);
    FingerSwipe();
    /// It begins at the start of the first street.
    void setPath(const std::vector<SwipePath>& path);

    void update(double seconds) override;
    void destroy() override;

private:
    struct Gesture {
        std::vector<pelk::Vec2> points;
        int direction;
    };
    enum class Fading { no, out, in };

    [[nodiscard]] const Gesture& gesture() const { return _gestures[_gesture]; }
    void fade(Fading fading);
    void endFade();
    void slide();

    std::vector<Gesture> _gestures;
    std::size_t _gesture = 0, _point = 0;
    pelk::Move _slide, _fade;
    Fading _fading = Fading::no;
};

}  // namespace vandrel
