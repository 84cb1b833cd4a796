#pragma once

#include <algorithm>
#include <cmath>

namespace pelk {

struct Vec2 {
    double x = 0, y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, double factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr bool operator==(Vec2, Vec2) = default;
};

struct Size {
    double width = 0, height = 0;

    friend constexpr bool operator==(Size, Size) = default;
};

/// Corners as they were given: a picture drawn upside down has yMin above yMax.
struct Rect {
    double xMin = 0, yMin = 0, xMax = 0, yMax = 0;

    [[nodiscard]] constexpr double width() const { return xMax - xMin; }
    [[nodiscard]] constexpr double height() const { return yMax - yMin; }
    [[nodiscard]] constexpr Vec2 center() const { return {(xMin + xMax) / 2, (yMin + yMax) / 2}; }

    /// This area with its lower corner first, whichever way it was spanned.
    [[nodiscard]] constexpr Rect ordered() const {
        return {std::min(xMin, xMax), std::min(yMin, yMax), std::max(xMin, xMax), std::max(yMin, yMax)};
    }
    /// `margin` widens the area on every side; needs an ordered rectangle.
    [[nodiscard]] constexpr bool contains(Vec2 p, double margin = 0) const {
        return p.x >= xMin - margin && p.x <= xMax + margin && p.y >= yMin - margin && p.y <= yMax + margin;
    }
    /// Grown as far as it takes to hold the point, too.
    [[nodiscard]] constexpr Rect with(Vec2 p) const {
        return {std::min(xMin, p.x), std::min(yMin, p.y), std::max(xMax, p.x), std::max(yMax, p.y)};
    }
    /// A rectangle of the given size whose middle is the origin.
    [[nodiscard]] static constexpr Rect centered(Size size) {
        return {-size.width / 2, -size.height / 2, size.width / 2, size.height / 2};
    }

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

/// Red, green and blue are already multiplied by alpha, as everything that is drawn.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend constexpr Color operator*(Color p, Color q) {
        return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a};
    }
    friend constexpr bool operator==(Color, Color) = default;
};

/// Rotation, scale and shift of a node: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    [[nodiscard]] constexpr Vec2 operator()(Vec2 p) const {
        return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty};
    }
    /// First `inner`, then this one.
    [[nodiscard]] constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// How much larger areas become; 0 where everything is squeezed flat.
    [[nodiscard]] constexpr double determinant() const { return a * d - b * c; }
    /// The way back; a transform that squeezes everything flat has none and gives the identity.
    [[nodiscard]] constexpr Transform inverse() const {
        if (determinant() == 0) return {};
        const double i = 1 / determinant();
        return {d * i, -b * i, -c * i, a * i, (c * ty - d * tx) * i, (b * tx - a * ty) * i};
    }
};

}  // namespace pelk
