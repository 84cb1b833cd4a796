#pragma once

#include "atelier/draw/City.h"
#include "atelier/draw/Pen.h"

namespace atelier {

/// Where something that spans a street is fixed: from the far pole to the near one, around the street's
/// middle.
struct Span {
    Point far, near;  // their feet

    /// A place between the poles at a height in drawing units; t runs from the left pole to the right one.
    [[nodiscard]] Point at(double t, double height, double sag = 0) const {
        const Point left = far.x < near.x ? far : near, right = far.x < near.x ? near : far;
        return left + (right - left) * t + Point{0, sag * 4 * t * (1 - t) - height};
    }
};

// A street runs below, two cells wide, and the poles stand in the cells beside it.
inline constexpr Span spanToUpperRight{project(0, 1.5), project(0, -1.5)};
inline constexpr Span spanToLowerRight{project(-1.5, 0), project(1.5, 0)};

inline constexpr Rect spanRoom{-250, -520, 500, 680};

void drawSpanPole(Pen& pen, Point foot, double height, Colour colour);

}  // namespace atelier
