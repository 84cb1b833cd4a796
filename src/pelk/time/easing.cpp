#include "pelk/time/easing.h"

#include <cmath>
#include <numbers>

namespace pelk::ease {
namespace {

// The curves as functions of the part of the time, 0 to 1.
double accelerate(double x, int power) { return std::pow(x, power); }
double slowDown(double x, int power) { return 1 - std::pow(1 - x, power); }
double bothWays(double x, int power) {
    return x < 0.5 ? accelerate(2 * x, power) / 2 : 0.5 + slowDown(2 * x - 1, power) / 2;
}

double back(double x) {
    constexpr double overshoot = 1.70158;
    const double left = x - 1;
    return left * left * ((overshoot + 1) * left + overshoot) + 1;
}

double elastic(double x) {
    if (x <= 0 || x >= 1) return x <= 0 ? 0 : 1;
    constexpr double period = 0.3;
    return std::pow(2, -10 * x) * std::sin((x - period / 4) * 2 * std::numbers::pi / period) + 1;
}

double bounce(double x) {
    constexpr double height = 7.5625, span = 2.75;
    if (x < 1 / span) return height * x * x;
    if (x < 2 / span) return height * (x - 1.5 / span) * (x - 1.5 / span) + 0.75;
    if (x < 2.5 / span) return height * (x - 2.25 / span) * (x - 2.25 / span) + 0.9375;
    return height * (x - 2.625 / span) * (x - 2.625 / span) + 0.984375;
}

double partOf(double t, double duration) { return duration > 0 ? t / duration : 1; }

}  // namespace

// clang-format off
double linear(double t, double b, double c, double d) { return b + c * partOf(t, d); }
double quadOut(double t, double b, double c, double d) { return b + c * slowDown(partOf(t, d), 2); }
double quadInOut(double t, double b, double c, double d) { return b + c * bothWays(partOf(t, d), 2); }
double cubicIn(double t, double b, double c, double d) { return b + c * accelerate(partOf(t, d), 3); }
double cubicOut(double t, double b, double c, double d) { return b + c * slowDown(partOf(t, d), 3); }
double cubicInOut(double t, double b, double c, double d) { return b + c * bothWays(partOf(t, d), 3); }
double quartOut(double t, double b, double c, double d) { return b + c * slowDown(partOf(t, d), 4); }
double quartInOut(double t, double b, double c, double d) { return b + c * bothWays(partOf(t, d), 4); }
double quintOut(double t, double b, double c, double d) { return b + c * slowDown(partOf(t, d), 5); }
double sineOut(double t, double b, double c, double d) { return b + c * std::sin(partOf(t, d) * std::numbers::pi / 2); }
double backOut(double t, double b, double c, double d) { return b + c * back(partOf(t, d)); }
double elasticOut(double t, double b, double c, double d) { return b + c * elastic(partOf(t, d)); }
double bounceOut(double t, double b, double c, double d) { return b + c * bounce(partOf(t, d)); }
// clang-format on

}  // namespace pelk::ease
