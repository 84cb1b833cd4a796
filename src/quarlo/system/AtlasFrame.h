#pragma once

#include "pelk/base/geometry.h"

#include <string>

namespace quarlo {

/// Where a picture lies in an atlas page.
struct AtlasFrame {
    /// Bundle name of the page's picture.
    std::string image;
    /// Left, top, right and bottom as parts of the page, from its upper left corner.
    double left = 0, top = 0, right = 1, bottom = 1;
    /// Stored turned by a quarter.
    bool rotated = false;
    /// Whether the picture's transparent borders were cut away.
    bool trimmed = false;
    /// The kept part's place in the whole picture, in pixels from its upper left corner.
    pelk::Vec2 offset;
    pelk::Size spriteSourceSize, sourceSize;
    /// Equal columns, or rows, of which the page holds only one. Places are parts of the kept picture.
    struct Repeated {
        double begin = 0, end = 0;
    };
    Repeated columns, rows;
    pelk::Size atlasSize;
    /// The scale at which the atlas was drawn.
    double scale = 1;
};

}  // namespace quarlo
