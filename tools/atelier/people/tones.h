#pragma once

#include "atelier/draw/Palette.h"

#include <array>

namespace atelier::people {

// People are painted in tones that keep the hue of what they belong to. So they stay right however the game
// turns a part's colour, which the warm light and violet shadow of the houses would not.
[[nodiscard]] Colour bright(Colour colour);
[[nodiscard]] Colour deep(Colour colour);
[[nodiscard]] Colour pale(Colour colour);
/// The line around something: its own hue, deeper and fuller, never black.
[[nodiscard]] Colour line(Colour colour);

/// The game's tint: the hue turns by degrees; saturation and value move by shares of their range.
struct Tint {
    double hue = 0, saturation = 0, value = 0;
};
[[nodiscard]] Colour tinted(Colour colour, Tint by);
[[nodiscard]] Tint tintBetween(Colour painted, Colour wanted);
[[nodiscard]] Colour moved(Colour colour, double hue, double saturation, double value);

// What the parts of the player's figure are painted in before the game tints them.
inline constexpr Colour skinBase = hex(0xC98B62), hairBase = hex(0xA8663F), clothBase = hex(0xDB6C65),
                        irisBase = hex(0x4F8DB5), lipBase = hex(0xCC6070);

inline constexpr std::array<Colour, 5> skins{hex(0xF9CBAA), hex(0xE8AE85), hex(0xC98B62), hex(0x9F6545),
                                             hex(0x7C4A38)};
inline constexpr Colour black = hex(0x64496C), brown = hex(0x85502F), blond = hex(0xF2C04A),
                        ginger = hex(0xD9682F), silver = hex(0xDAD3E0);                     // hair
inline constexpr Colour hazel = hex(0x8A5A34), green = hex(0x4C9A55);                       // eyes
inline constexpr Colour denim = hex(0x6C6AA8), white = hex(0xF9EAE2);                       // cloth
inline constexpr Colour pupil = hex(0x3B2347), blush = hex(0xE8664F), gum = hex(0x8E2740);  // faces

}  // namespace atelier::people
