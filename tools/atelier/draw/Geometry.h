#pragma once

#include <algorithm>
#include <vector>

namespace atelier {

inline constexpr double pi = 3.14159265358979323846;

struct Point {
    double x, y;

    friend constexpr Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
};
using Points = std::vector<Point>;

struct Rect {
    double x, y, width, height;

    [[nodiscard]] constexpr double right() const { return x + width; }
    [[nodiscard]] constexpr double bottom() const { return y + height; }
    [[nodiscard]] constexpr Point centre() const { return {x + width / 2, y + height / 2}; }
    [[nodiscard]] constexpr bool isEmpty() const { return width <= 0 || height <= 0; }
};

constexpr Rect centredRect(double width, double height) { return {-width / 2, -height / 2, width, height}; }

/// A number from 0 to 1 that looks random and is the same at every bake.
constexpr double scatter(unsigned seed) {
    seed = (seed ^ 61) ^ (seed >> 16);
    seed *= 9;
    seed ^= seed >> 4;
    seed *= 0x27d4eb2d;
    seed ^= seed >> 15;
    return seed % 10007 / 10007.0;
}

}  // namespace atelier
