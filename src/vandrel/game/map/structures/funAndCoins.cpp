#include "vandrel/game/map/structures/funAndCoins.h"

#include <algorithm>
#include <cmath>

namespace vandrel {

double maxFunAt(double distance, double maximum, double requirementScale) {
    return std::floor(maximum * (1 + distance * requirementScale));
}

double changedFun(const Fun& fun, double change, double keptByDecorations, double sections) {
    const double section = fun.maximum / std::max(sections, 1.0);
    const double reached = section > 0 ? section * std::floor(fun.current / section) : 0;
    const double floor = std::max(std::min(keptByDecorations, fun.maximum), reached);
    return std::min(std::max(fun.current + change, floor), std::max(fun.maximum, floor));
}

Fading fadeFun(const Fun& fun, double timer, double elapsed) {
    timer += elapsed;
    if (timer < 1) return {0, timer};
    if (fun.current <= 0 || fun.isFull()) return {0, 0};
    return {std::floor(timer), timer - std::floor(timer)};
}

double stickyTimer(double pause) { return 1 - pause; }

double filledCoins(double coins, double maximum, double perMinute, double factor, double elapsed) {
    if (coins >= maximum) return coins;
    return std::min(coins + elapsed * perMinute * factor / 60, maximum);
}

std::optional<double> secondsUntilFull(double coins, double maximum, double perMinute, double factor,
                                       Boost boost) {
    const double perSecond = perMinute * factor / 60;
    if (perSecond <= 0) return std::nullopt;
    const double seconds = std::floor(std::max((maximum - coins) / perSecond, 0.0));
    if (boost.secondsLeft <= 0 || boost.factor <= 0) return seconds;
    // Either the boost lasts until the venue is full, or the rest comes at the plain rate.
    if (seconds <= boost.secondsLeft * boost.factor) return seconds / boost.factor;
    return seconds - boost.secondsLeft * (boost.factor - 1);
}

}  // namespace vandrel
