#pragma once

#include <algorithm>
#include <random>
#include <stdexcept>

namespace quarlo {

/// The game's one source of chance. Seeded by the host, so that a test or a replay sees the same day again.
class Random {
public:
    explicit Random(unsigned seed) : _engine(seed) {}

    void seed(unsigned seed) { _engine.seed(seed); }
    /// A number from 0 up to, not including, 1.
    [[nodiscard]] double part() { return std::generate_canonical<double, 53>(_engine); }
    [[nodiscard]] double randomFloat(double low, double high) { return low + (high - low) * part(); }
    /// A whole number from one to the other, both included, whichever is larger.
    [[nodiscard]] int whole(int one, int other) {
        const auto [low, high] = std::minmax({one, other});
        return std::uniform_int_distribution(low, high)(_engine);
    }
    [[nodiscard]] bool happens(double chance) { return part() < chance; }

    /// Lists come from tables, so an empty one costs whoever needs its entry, and play goes on.
    template <class List>
    [[nodiscard]] auto& pickRandom(List& list) {
        if (list.empty()) throw std::out_of_range("nothing to pick from");
        return list[static_cast<std::size_t>(whole(0, static_cast<int>(list.size()) - 1))];
    }
    template <class List>
    void shuffle(List& list) {
        std::shuffle(list.begin(), list.end(), _engine);
    }

private:
    std::mt19937 _engine;
};

[[nodiscard]] Random& randomSource();

}  // namespace quarlo
