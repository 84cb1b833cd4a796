#pragma once

#include "pelk/base/geometry.h"

#include <vector>

namespace pelk {

/// A point of the picture with the place in the texture that it shows.
struct Corner {
    Vec2 point;
    Vec2 uv;
};

/// A convex part of the picture, in clip space. Shapes are cut at its border before they reach the graphics
/// device, so a clip may be turned, and props with different clips still share a draw call.
class ClipArea {
public:
    /// The whole picture.
    ClipArea();

    /// Becomes the part of `outer` within a convex shape.
    void set(const ClipArea& outer, const std::vector<Corner>& shape);
    /// Cuts a convex shape; nothing is left of one that lies outside.
    void cut(std::vector<Corner>& shape) const;

    /// Whether a box may touch the area, and whether it surely lies within.
    [[nodiscard]] bool meets(const Rect& box) const {
        return box.xMin < _bounds.xMax && box.xMax > _bounds.xMin && box.yMin < _bounds.yMax &&
               box.yMax > _bounds.yMin;
    }
    [[nodiscard]] bool holds(const Rect& box) const {
        return _isWholePicture || (_isBox && box.xMin >= _bounds.xMin && box.xMax <= _bounds.xMax &&
                                   box.yMin >= _bounds.yMin && box.yMax <= _bounds.yMax);
    }
    [[nodiscard]] const Rect& bounds() const { return _bounds; }

private:
    std::vector<Corner> _corners;  // counter-clockwise
    Rect _bounds;
    bool _isBox = true;
    bool _isWholePicture = true;  // at whose border the graphics device cuts by itself
};

/// The smallest upright box around the points of a shape.
[[nodiscard]] Rect boxAround(const std::vector<Corner>& shape);

}  // namespace pelk
