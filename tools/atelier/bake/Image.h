#pragma once

#include "atelier/draw/Geometry.h"
#include "atelier/draw/Pen.h"

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace atelier {

/// Something to draw, in units: its name, the room that it may fill (y down, around its own origin) and how.
struct Picture {
    std::string name;
    Rect room;
    std::function<void(Pen&)> draw;
};

/// Pixels with premultiplied alpha, as the drawing library makes them: 0xAARRGGBB, row by row.
class Image {
public:
    Image(int width, int height) : _width(width), _height(height), _pixels(size_t(width) * height) {}

    [[nodiscard]] int width() const { return _width; }
    [[nodiscard]] int height() const { return _height; }
    [[nodiscard]] uint32_t at(int x, int y) const { return _pixels[size_t(y) * _width + x]; }
    [[nodiscard]] uint32_t* row(int y) { return _pixels.data() + size_t(y) * _width; }
    [[nodiscard]] const uint32_t* row(int y) const { return _pixels.data() + size_t(y) * _width; }

    void paste(const Image& source, int x, int y);
    [[nodiscard]] Image cut(int x, int y, int width, int height) const;

    friend auto operator<=>(const Image&, const Image&) = default;

private:
    int _width, _height;
    std::vector<uint32_t> _pixels;
};

struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
};

[[nodiscard]] Image render(const Picture& picture, double pixelsPerUnit);

/// The smallest part that holds everything visible; one transparent pixel when nothing is.
[[nodiscard]] PixelRect inkOf(const Image& image);

/// The picture with its room shrunk to what it really fills, in whole pixels of the given scale. Skeletons
/// use it for the place and size of an attachment, so that nothing transparent is packed.
[[nodiscard]] Picture fitted(Picture picture, double pixelsPerUnit);

/// A PNG file with straight alpha.
[[nodiscard]] std::string encodePng(const Image& image);
/// A JPEG file; what is transparent becomes black.
[[nodiscard]] std::string encodeJpeg(const Image& image);

}  // namespace atelier
