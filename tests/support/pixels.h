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
