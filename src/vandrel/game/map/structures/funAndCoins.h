#pragma once

#include <optional>

namespace vandrel {

// The sums of fun and coins. Times are seconds.

/// A building's fun meter.
struct Fun {
    double current = 0, maximum = 1;

    [[nodiscard]] bool isFull() const { return current >= maximum; }
};

/// Houses far from the middle of the town want more fun. `distance` is a part of the map's width.
[[nodiscard]] double maxFunAt(double distance, double maximum, double requirementScale);

/// The meter after a change. It never falls out of the section that it has reached, nor below what the
/// decorations around keep up.
[[nodiscard]] double changedFun(const Fun& fun, double change, double keptByDecorations, double sections);

/// Fun fades in whole seconds; what is left over counts for the next time. `timer` is below 0 for a while
/// after each gain.
struct Fading {
    double seconds = 0;
    double timer = 0;
};
[[nodiscard]] Fading fadeFun(const Fun& fun, double timer, double elapsed);
/// The timer right after a gain.
[[nodiscard]] double stickyTimer(double pause);

/// What a venue holds after a time. `factor`: everything that multiplies its rate.
[[nodiscard]] double filledCoins(double coins, double maximum, double perMinute, double factor,
                                 double elapsed);
/// A bought factor that ends after a time.
struct Boost {
    double factor = 1;
    double secondsLeft = 0;
};
/// Nothing for a venue that never earns.
[[nodiscard]] std::optional<double> secondsUntilFull(double coins, double maximum, double perMinute,
                                                     double factor, Boost boost);

}  // namespace vandrel
