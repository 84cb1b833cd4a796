/*
 * Measures, levels and trims a finished mix. setLoudness scales the wave by the distance between
 * its measured loudness and the wanted one, then bends high peaks; trimEnd judges silence by a
 * fixed level and so belongs after it.
 */
#include "atelier/sound/Wave.h"

#include <algorithm>
#include <cmath>

namespace atelier {
namespace {

constexpr double silence = 1e-10;

double power(const Wave& wave, int i) {
    return (wave.left[i] * wave.left[i] + wave.right[i] * wave.right[i]) / 2;
}

// Up to 0.7 samples stay as they are; above that they bend smoothly towards 0.97, which they never
// pass: 1.0 becomes about 0.92.
float softened(double sample) {
    constexpr double knee = 0.7;
    const double size = std::abs(sample);
    if (size <= knee) return static_cast<float>(sample);
    const double rounded = knee + (0.97 - knee) * std::tanh((size - knee) / (0.97 - knee));
    return static_cast<float>(std::copysign(rounded, sample));
}

}  // namespace

Wave::Wave(double seconds)
    : left(static_cast<size_t>(std::lround(seconds * sampleRate))), right(left.size()) {}

double loudness(const Wave& wave) {
    const int window = static_cast<int>(0.4 * sampleRate);
    double sum = 0, loudest = 0;
    for (int i = 0; i < wave.size(); i++) {
        sum += power(wave, i);
        // `sum` slides along with the last 17640 samples. Shorter sounds are still divided by the
        // full window and so count as softer.
        if (i >= window) sum -= power(wave, i - window);
        loudest = std::max(loudest, sum);
    }
    return 10 * std::log10(std::max(loudest / window, silence));
}

void setLoudness(Wave& wave, double decibels) {
    const double gain = std::pow(10, (decibels - loudness(wave)) / 20);
    for (auto* side : {&wave.left, &wave.right}) {
        for (float& sample : *side) sample = softened(sample * gain);
    }
}

void trimEnd(Wave& wave) {
    constexpr double audible = 3e-6;
    int end = wave.size();
    while (end > 1 && power(wave, end - 1) < audible) end--;
    wave.left.resize(end);
    wave.right.resize(end);

    const int fade = std::min(end, sampleRate / 100);
    // The last 441 samples, 10 milliseconds, fall to exactly 0 at the end.
    for (int i = 0; i < fade; i++) {
        const float level = static_cast<float>(i) / fade;
        wave.left[end - 1 - i] *= level;
        wave.right[end - 1 - i] *= level;
    }
}

}  // namespace atelier
