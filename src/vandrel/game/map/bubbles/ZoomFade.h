#pragma once

#include "pelk/base/geometry.h"

#include <optional>

namespace vandrel {

/// Signs over the city fade while the camera goes away. Those that a resting camera leaves half faded go
/// altogether.
class ZoomFade {
public:
    static constexpr double FADE_OUT_TIMER = 1;  ///< seconds of rest
    static constexpr double FADE_OUT_SPEED = 3;  ///< opacity in a second

    /// `distance`: from 0 for the nearest view to 1 for the farthest. `range`: where signs begin to fade, and
    /// where they are gone.
    void adjustAlpha(double zoom, double distance, pelk::Vec2 range, double seconds);
    /// Takes zoom and distance from the city's camera, and the range from the tables.
    void adjustAlpha(double seconds);
    [[nodiscard]] double opacity() const { return _opacity; }

private:
    void updateFadeOutTimer(double seconds);

    double _opacity = 1;
    std::optional<double> _zoom;  ///< for which the opacity was last computed
    double _rest = 0;
};

/// How far away the city's camera is: from 0 for the nearest view to 1 for the farthest.
[[nodiscard]] double viewDistance();
[[nodiscard]] double viewDistance(double zoom);

}  // namespace vandrel
