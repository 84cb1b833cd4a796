#pragma once

#include "pelk/base/Json.h"
#include "quarlo/base/textOf.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>

namespace quarlo {

/// Three numbers to reckon with. On the map and on screens two are enough: `pelk::Vec2`.
struct Vector {
    static constexpr const char* kClassName = "Vector";

    double x = 0, y = 0, z = 0;

    // In place; each answers the vector itself.

    Vector& zero() { return *this = {}; }
    Vector& add(const Vector& other) { return *this = *this + other; }
    Vector& sub(const Vector& other) { return *this = *this - other; }
    Vector& unm() { return *this = -*this; }
    Vector& mul(double factor) { return *this = *this * factor; }
    /// By 0 nothing changes.
    Vector& div(double divisor) { return *this = *this / divisor; }
    /// To a length of 1, but for the zero vector.
    Vector& normalize() { return div(length()); }

    friend Vector operator+(const Vector& a, const Vector& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vector operator-(const Vector& a, const Vector& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vector operator-(const Vector& a) { return {-a.x, -a.y, -a.z}; }
    friend Vector operator*(const Vector& a, double factor) {
        return {a.x * factor, a.y * factor, a.z * factor};
    }
    friend Vector operator/(const Vector& a, double divisor) {
        return divisor == 0 ? a : Vector{a.x / divisor, a.y / divisor, a.z / divisor};
    }
    friend bool operator==(const Vector&, const Vector&) = default;

    [[nodiscard]] double lengthSquare() const { return dot(*this); }
    [[nodiscard]] double length() const { return std::sqrt(lengthSquare()); }
    [[nodiscard]] double distanceSquare(const Vector& other) const { return (*this - other).lengthSquare(); }
    [[nodiscard]] double distance(const Vector& other) const { return (*this - other).length(); }
    [[nodiscard]] double dot(const Vector& other) const { return x * other.x + y * other.y + z * other.z; }
    [[nodiscard]] Vector cross(const Vector& other) const {
        return {y * other.z - z * other.y, z * other.x - x * other.z, x * other.y - y * other.x};
    }
    /// Part of the way to the other one, never past it; below 0 it leads away.
    [[nodiscard]] Vector lerp(const Vector& other, double part) const {
        return *this + (other - *this) * std::min(part, 1.0);
    }
    /// The direction of an angle.
    [[nodiscard]] static Vector angle(double degrees) {
        const double radians = degrees * std::numbers::pi / 180;
        return {std::cos(radians), std::sin(radians), 0};
    }

    /// What a record lacks stays.
    void serializeIn(const pelk::Json& record) {
        x = pelk::readNumber(record, "x").value_or(x);
        y = pelk::readNumber(record, "y").value_or(y);
        z = pelk::readNumber(record, "z").value_or(z);
    }
    [[nodiscard]] pelk::Json serializeOut() const { return {{"x", x}, {"y", y}, {"z", z}}; }

    /// class Vector(1, 2, 3)
    explicit operator std::string() const {
        return "class " + std::string(kClassName) + '(' + numberText(x) + ", " + numberText(y) + ", " +
               numberText(z) + ')';
    }
};

}  // namespace quarlo
