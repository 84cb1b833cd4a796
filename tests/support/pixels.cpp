/*
 * Reads, compares and makes small pictures for tests that draw. Pixels lie row after row with four
 * bytes each, and expectPixels reports each mismatch by name and carries on with the rest.
 */
#include "support/pixels.h"

#include "pelk/render/Texture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

Pixel pixelAt(const pelk::Image& image, int x, int y) {
    // With a width of 400, pixel 110, 190 starts at (190 * 400 + 110) * 4 = 304440.
    const std::size_t place =
        (static_cast<std::size_t>(y) * static_cast<std::size_t>(image.width) + static_cast<std::size_t>(x)) *
        4;
    const auto& p = image.pixels;
    return {p.at(place), p.at(place + 1), p.at(place + 2), p.at(place + 3)};
}

bool isNear(const Pixel& a, const Pixel& b, int tolerance) {
    // Each of the four channels has to be within the tolerance by itself; differences are not
    // summed.
    return std::equal(a.begin(), a.end(), b.begin(),
                      [tolerance](int p, int q) { return std::abs(p - q) <= tolerance; });
}

std::shared_ptr<pelk::Texture> textureOf(const std::vector<std::vector<Pixel>>& rows) {
    // The first row sets the width, so there must be one, and the others must be as long.
    pelk::Image image{static_cast<int>(rows.at(0).size()), static_cast<int>(rows.size()), {}};
    for (const std::vector<Pixel>& row : rows) {
        for (const Pixel& pixel : row) image.pixels.insert(image.pixels.end(), pixel.begin(), pixel.end());
    }
    auto texture = std::make_shared<pelk::Texture>();
    texture->set(std::move(image));
    return texture;
}

void expectPixels(const pelk::Image& image, const std::vector<ExpectedPixel>& expected, int tolerance) {
    for (const ExpectedPixel& e : expected) {
        const Pixel found = pixelAt(image, e.x, e.y);
        EXPECT_TRUE(isNear(found, e.color, tolerance)) << e.name << ": " << testing::PrintToString(found)
                                                       << " instead of " << testing::PrintToString(e.color);
    }
}
