#pragma once

namespace vandrel {

/// What tints a picture: a turn of the hue in degrees, with saturation and value from -100 to 100.
struct HsvShift {
    double hue = 0, saturation = 0, value = 0, alpha = 1;

    friend constexpr bool operator==(HsvShift, HsvShift) = default;
};

}  // namespace vandrel
