#pragma once

namespace vandrel {

/// How far in front of a house, or of something on a street, lies what is shown over it: added to its draw
/// priority. Bubbles have an offset of their own as well, so that a sign lies in front of the particles.
struct InFront {
    static constexpr double nameTag = 80, sign = 100, arrow = 120, particles = 1000, collectedCoins = 1100;
    /// No house around covers these.
    static constexpr double timeLeft = 100000, storyNumber = 1500000;
};

}  // namespace vandrel
