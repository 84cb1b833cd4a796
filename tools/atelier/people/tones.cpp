/*
 * Shifts colours by way of hue, saturation and value. The named tones and tinted all go through
 * moved, which converts, adds, clamps and converts back with the alpha kept; nearly grey colours
 * get fixed tones in deep and line, as they have hardly a hue to keep.
 */
#include "atelier/people/tones.h"

#include <algorithm>
#include <cmath>

namespace atelier::people {

namespace {

struct Hsv {
    double hue, saturation, value;  // degrees, and shares of 1
};

// Hue runs from -60 to 300, negative where red leads and blue exceeds green; toColour wraps it.
// Greys get hue 0 instead of a division by zero.
Hsv toHsv(Colour c) {
    const double top = std::max({c.r, c.g, c.b}), span = top - std::min({c.r, c.g, c.b});
    double hue = 0;
    if (span > 1e-9) {
        hue = top == c.r ? (c.g - c.b) / span : top == c.g ? 2 + (c.b - c.r) / span : 4 + (c.r - c.g) / span;
    }
    return {hue * 60, top > 0 ? span / top : 0, top};
}

// Each channel reads the same curve a third of a turn apart: hue 30 at full saturation and value
// gives red 1, green 0.5, blue 0.
Colour toColour(Hsv c, double alpha) {
    const auto channel = [&](double turn) {
        double place = c.hue / 360 + turn;
        place -= std::floor(place);
        const double pure = std::clamp(std::abs(place * 6 - 3) - 1, 0.0, 1.0);
        return c.value * (1 + (pure - 1) * c.saturation);
    };
    return {channel(0), channel(2 / 3.0), channel(1 / 3.0), alpha};
}

bool isPale(Colour c) { return toHsv(c).saturation < 0.12; }

}  // namespace

Colour moved(Colour colour, double hue, double saturation, double value) {
    const Hsv old = toHsv(colour);
    return toColour({old.hue + hue, std::clamp(old.saturation + saturation, 0.0, 1.0),
                     std::clamp(old.value + value, 0.0, 1.0)},
                    colour.a);
}

Colour tinted(Colour colour, Tint by) { return moved(colour, by.hue, by.saturation, by.value); }

// The hue may turn the long way round, which ends at the same colour. Saturation and value stop at
// half their range, so a distant colour is only approached.
Tint tintBetween(Colour painted, Colour wanted) {
    const Hsv from = toHsv(painted), to = toHsv(wanted);
    return {to.hue - from.hue, std::clamp(to.saturation - from.saturation, -0.5, 0.5),
            std::clamp(to.value - from.value, -0.5, 0.5)};
}

Colour bright(Colour colour) { return moved(colour, 3, -0.11, 0.08); }
Colour deep(Colour colour) { return isPale(colour) ? hex(0xE3D6E6) : moved(colour, -5, 0.08, -0.12); }
Colour pale(Colour colour) { return moved(colour, 0, -0.40, 0.12); }
Colour line(Colour colour) {
    // The new value is 0.2 + 0.4 * the old one: 1 becomes 0.6 and 0.5 becomes 0.4, so dark colours
    // still get a visible line.
    return isPale(colour) ? hex(0x94809F) : moved(colour, -9, 0.17, 0.2 - 0.6 * toHsv(colour).value);
}

}  // namespace atelier::people
