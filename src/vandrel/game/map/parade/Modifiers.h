#pragma once

#include "quarlo/events/Event.h"

#include <vector>

namespace vandrel {

/// What a boost changes about a run.
enum class Modifier { speed, fun, anti_slow };
[[nodiscard]] const char* textOf(Modifier modifier);

/// No boost of this kind works any more.
struct PowerupEnded {
    static constexpr const char* name = "PowerupEnded";
    Modifier kind;
    [[nodiscard]] quarlo::EventArgument argument() const { return textOf(kind); }
};

/// The boosts that work at the moment, each for its time.
class Modifiers {
public:
    void add(Modifier type, double amount, double seconds) { _active.push_back({type, amount, seconds}); }
    /// Returns the kinds whose last boost has run out now.
    [[nodiscard]] std::vector<Modifier> runDown(double seconds);
    /// Returns the kind of each boost that still worked.
    [[nodiscard]] std::vector<Modifier> endAll();

    [[nodiscard]] bool isActive(Modifier type) const;
    [[nodiscard]] int getCount() const { return static_cast<int>(_active.size()); }
    [[nodiscard]] double getSpeedFactor() const;
    /// 0 while a boost with the amount 0 works: it takes all fun, whatever the others give.
    [[nodiscard]] double getFunFactor() const;

private:
    struct Active {
        Modifier type;
        double amount;
        double seconds;
    };
    std::vector<Active> _active;
};

}  // namespace vandrel
