#pragma once

#include "pelk/render/Image.h"

#include <array>
#include <memory>
#include <vector>

namespace pelk {
class Texture;
}

/// Red, green, blue and alpha as they are stored: premultiplied, 0 to 255.
using Pixel = std::array<int, 4>;
inline constexpr Pixel blackPixel{0, 0, 0, 255}, whitePixel{255, 255, 255, 255}, redPixel{255, 0, 0, 255},
    greenPixel{0, 255, 0, 255}, bluePixel{0, 0, 255, 255};

/// Counted from the upper left corner.
[[nodiscard]] Pixel pixelAt(const pelk::Image& image, int x, int y);
/// Whether every channel is within `tolerance`.
[[nodiscard]] bool isNear(const Pixel& a, const Pixel& b, int tolerance = 2);

/// A picture of one row after the other, from the top.
[[nodiscard]] std::shared_ptr<pelk::Texture> textureOf(const std::vector<std::vector<Pixel>>& rows);

/// A table of places and colours that a picture must have: `expectPixels(picture, {{"name", x, y, colour},
/// ...})`.
struct ExpectedPixel {
    const char* name;
    int x, y;
    Pixel color;
};
void expectPixels(const pelk::Image& image, const std::vector<ExpectedPixel>& expected, int tolerance = 2);
