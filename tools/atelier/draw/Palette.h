#pragma once

namespace atelier {

/// A colour with straight alpha, each channel from 0 to 1.
struct Colour {
    double r, g, b, a = 1;
};

constexpr Colour hex(unsigned rgb) {
    return {(rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0};
}

// The 25 colours of the game. Everything drawn is one of them, a shade made below, or a mix of two.
inline constexpr Colour ink = hex(0x40284F), snow = hex(0xFFFDF5), cream = hex(0xFFF0D2),
                        sand = hex(0xF0D6A4), peach = hex(0xFFC09A), wood = hex(0xB06A3E),
                        coral = hex(0xFF6F59), cherry = hex(0xE0314F), tangerine = hex(0xFF9A2E),
                        sun = hex(0xFFCB2E), lime = hex(0xA8D93A), grass = hex(0xA2D468),
                        leaf = hex(0x3FA653), pine = hex(0x1F7A63), mint = hex(0x8CE3C4),
                        teal = hex(0x16B0AC), sky = hex(0x62C8F5), blue = hex(0x3577E0),
                        glass = hex(0xBFEAF7), lilac = hex(0xC8A4F2), grape = hex(0x8350CC),
                        pink = hex(0xFF8DBB), magenta = hex(0xE23C92), road = hex(0x9A93B0),
                        drab = hex(0xA9A6AE);

/// Bright colours that look well in a row: balloons, flags, party lights.
inline constexpr Colour confetti[] = {coral, sun, teal, magenta, sky, lime, grape, tangerine};

constexpr Colour mix(Colour from, Colour to, double share) {
    return {from.r + (to.r - from.r) * share, from.g + (to.g - from.g) * share,
            from.b + (to.b - from.b) * share, from.a + (to.a - from.a) * share};
}

/// The colour of "yes" on buttons and signs; "no" is cherry.
inline constexpr Colour go = mix(leaf, lime, 0.28);

constexpr Colour fade(Colour c, double opacity) { return {c.r, c.g, c.b, c.a * opacity}; }

// Light comes from the upper left and is warm; shadow is violet, never grey.
constexpr Colour lit(Colour c) { return mix(c, {1, 0.965, 0.8, c.a}, 0.34); }
constexpr Colour dark(Colour c) { return {c.r * 0.82, c.g * 0.70, c.b * 0.86, c.a}; }
/// The colour of the line around something: the deep version of what it encloses.
constexpr Colour outlineOf(Colour c) { return {c.r * 0.50, c.g * 0.36, c.b * 0.56, c.a}; }

constexpr double brightness(Colour c) { return 0.30 * c.r + 0.59 * c.g + 0.11 * c.b; }

/// How a colour looks in a part of the city without fun.
constexpr Colour funless(Colour c) {
    const double grey = brightness(c);
    return mix({grey, grey, grey, c.a}, {drab.r, drab.g, drab.b, c.a}, 0.55);
}

}  // namespace atelier
