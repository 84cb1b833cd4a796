#pragma once

#include <vector>

namespace atelier {

constexpr int sampleRate = 44100;

/// Stereo sound, both sides equally long; samples lie between -1 and 1 once it is finished.
struct Wave {
    explicit Wave(double seconds);

    [[nodiscard]] int size() const { return static_cast<int>(left.size()); }
    [[nodiscard]] double seconds() const { return static_cast<double>(size()) / sampleRate; }

    std::vector<float> left, right;
};

/// Decibels of the loudest 0.4 seconds: what the ear takes for the loudness of a short sound.
[[nodiscard]] double loudness(const Wave& wave);

/// Brings the wave to the loudness; peaks that would clip are rounded off.
void setLoudness(Wave& wave, double decibels);

/// Cuts the silence behind the last audible sample and fades the end, so that it stops without a click.
void trimEnd(Wave& wave);

}  // namespace atelier
