#pragma once

#include "atelier/people/Character.h"

namespace atelier::stories {

// Stories are painted with the people's own brush.
using namespace people;

/// What a picture shows, in its own units; two of them are a pixel of the magazine's design size.
inline constexpr Rect frame{0, 0, 420, 477};

/// The hour and the weather: the sky, and what far things fade into.
struct Light {
    Colour top, low, haze;
    bool isDark = false;  // then windows are lit
};
inline constexpr Light day{hex(0x7FD3F7), hex(0xE9F8F2), hex(0xCDEBF5)},
    morning{hex(0xFFD98A), hex(0xFFF3D6), hex(0xFFE9BE)},
    evening{hex(0xF893AE), hex(0xFFDDA2), hex(0xFFC9AC)},
    night{hex(0x2E2260), hex(0x7A55B5), hex(0x5E4A9E), true},
    storm{hex(0x4B4273), hex(0x9D8DBE), hex(0x786AA0), true},
    fog{hex(0x9C93C4), hex(0xDCD0E6), hex(0xBDB2D8)};

// --- the sky
void drawSky(Brush& brush, const Light& light);
/// A cloud, dust, steam.
void drawPuff(Brush& brush, double x, double y, double scale = 1, Colour colour = fade(snow, 0.9));
/// Sunshine behind the hero.
void drawRays(Brush& brush, Spot from, Colour colour);
void drawStars(Brush& brush, unsigned seed);
void drawMoon(Brush& brush, double x, double y, double radius);
/// A bank of fog that hides what stands below it.
void drawFog(Brush& brush, double y, double opacity);
void drawRain(Brush& brush);

// --- what light does to what is already there
/// Fills a shape from its top to its foot.
void blend(Brush& brush, const Shape& shape, Colour top, Colour foot);
/// Brightens everything around a lamp or a firework.
void glow(Brush& brush, double x, double y, double radius, Colour colour);
/// Lays one colour over everything, like an early evening or a rainy day.
void wash(Brush& brush, Colour colour);
/// Where no parade has been yet everything is grey.
void drain(Brush& brush, const Shape& shape);

}  // namespace atelier::stories
