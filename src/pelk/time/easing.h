#pragma once

namespace pelk {

/// How a move gets from its begin to its end.
/// `t` runs from 0 to `duration`; the answer from `begin` to `begin + change`, with overshoot where it
/// swings.
using Easing = double (*)(double t, double begin, double change, double duration);

namespace ease {

double linear(double t, double begin, double change, double duration);
double quadOut(double t, double begin, double change, double duration);
double quadInOut(double t, double begin, double change, double duration);
double cubicIn(double t, double begin, double change, double duration);
double cubicOut(double t, double begin, double change, double duration);
double cubicInOut(double t, double begin, double change, double duration);
double quartOut(double t, double begin, double change, double duration);
double quartInOut(double t, double begin, double change, double duration);
double quintOut(double t, double begin, double change, double duration);
double sineOut(double t, double begin, double change, double duration);
double backOut(double t, double begin, double change, double duration);
double elasticOut(double t, double begin, double change, double duration);
double bounceOut(double t, double begin, double change, double duration);

// By how they feel: soft ones start and stop gently, sharp ones abruptly.
inline constexpr Easing in = cubicIn;
inline constexpr Easing out = cubicOut;
inline constexpr Easing sharpOut = quartOut;
inline constexpr Easing softSmooth = quadInOut;
inline constexpr Easing smooth = cubicInOut;
inline constexpr Easing sharpSmooth = quartInOut;

}  // namespace ease
}  // namespace pelk
