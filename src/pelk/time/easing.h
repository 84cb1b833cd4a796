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
double sineOut(double t, double begin, double change, double duration);
double smooth(double t, double begin, double change, double duration);
double softSmooth(double t, double begin, double change, double duration);
double sharpSmooth(double t, double begin, double change, double duration);
double sharpOut(double t, double begin, double change, double duration);
double quintOut(double t, double begin, double change, double duration);
double backOut(double t, double begin, double change, double duration);
double elasticOut(double t, double begin, double change, double duration);
double bounceOut(double t, double begin, double change, double duration);

}  // namespace ease
}  // namespace pelk
