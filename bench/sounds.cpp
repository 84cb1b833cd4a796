// How loud each sound of the game is as it is played, with its volume in the tables, in LUFS after BS.1770:
// loops as a whole, all others in their loudest 0.4 seconds. And how large the step is where a loop begins
// again, measured by the steps around it: 1 is no larger than those.
#include "game.h"

#include "pelk/sound/Mixer.h"
#include "pelk/sound/Sound.h"
#include "quarlo/startup/Framework.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <memory>
#include <numbers>
#include <span>
#include <string>
#include <vector>

namespace {

/// A filter of second order.
class Filter {
public:
    Filter(double b0, double b1, double b2, double a1, double a2)
        : _b0(b0), _b1(b1), _b2(b2), _a1(a1), _a2(a2) {}

    double operator()(double sample) {
        const double out = _b0 * sample + _first;
        _first = _b1 * sample - _a1 * out + _second;
        _second = _b2 * sample - _a2 * out;
        return out;
    }

private:
    double _b0, _b1, _b2, _a1, _a2;
    double _first = 0, _second = 0;
};

/// The head in the way of the sound lifts what is high.
Filter headFilter() {
    constexpr double frequency = 1681.974450955533, decibels = 3.999843853973347, q = 0.7071752369554196;
    const double k = std::tan(std::numbers::pi * frequency / pelk::Mixer::rate);
    const double high = std::pow(10, decibels / 20), band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

/// The ear hardly hears what is very low.
Filter earFilter() {
    constexpr double frequency = 38.13547087602444, q = 0.5003270373238773;
    const double k = std::tan(std::numbers::pi * frequency / pelk::Mixer::rate);
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

double toLufs(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); }

/// The power of each stretch of 0.4 seconds, one beginning every 0.1 seconds.
std::vector<double> powers(std::span<const float> stereo) {
    constexpr std::size_t tenth = pelk::Mixer::rate / 10;
    std::vector<double> tenths(stereo.size() / 2 / tenth + 4);  // and the silence behind a short sound
    for (const std::size_t side : {0, 1}) {
        Filter head = headFilter(), ear = earFilter();
        for (std::size_t i = side; i < stereo.size(); i += 2) {
            const double heard = ear(head(stereo[i]));
            tenths[std::min(i / 2 / tenth, tenths.size() - 1)] += heard * heard / tenth;
        }
    }
    std::vector<double> blocks;
    for (std::size_t i = 0; i + 4 <= tenths.size(); ++i) {
        blocks.push_back((tenths[i] + tenths[i + 1] + tenths[i + 2] + tenths[i + 3]) / 4);
    }
    return blocks;
}

/// Without what lies far below the rest.
double wholeLoudness(const std::vector<double>& blocks) {
    const auto meanAbove = [&](double lufs) {
        double sum = 0;
        int count = 0;
        for (const double power : blocks) {
            if (toLufs(power) <= lufs) continue;
            sum += power;
            ++count;
        }
        return count > 0 ? sum / count : 0;
    };
    return toLufs(meanAbove(toLufs(meanAbove(-70)) - 10));
}

class Listener {
public:
    Listener() {
        pelk::mixer().setListener([this](std::span<const float> block) {
            _heard.insert(_heard.end(), block.begin(), block.end());
        });
    }

    /// From the beginning, over so many seconds.
    std::vector<float> play(pelk::Sound& sound, double seconds) {
        _heard.clear();
        sound.play();
        for (double t = 0; t < seconds; t += 1) pelk::mixer().pass(std::min(1.0, seconds - t));
        return std::move(_heard);
    }

private:
    std::vector<float> _heard;
};

/// The step over the join by the largest one in the 5 ms before and behind it.
double joinOf(std::span<const float> stereo, std::size_t join) {
    constexpr std::size_t around = pelk::Mixer::rate / 200;
    double usual = 1e-6, step = 0;
    for (std::size_t pair = join - around; pair < join + around; ++pair) {
        for (const std::size_t side : {0, 1}) {
            const double size = std::abs(stereo[2 * pair + side] - stereo[2 * pair - 2 + side]);
            double& largest = pair == join ? step : usual;
            largest = std::max(largest, size);
        }
    }
    return step / usual;
}

/// nullptr, and a log line, when the bundle lacks it.
std::unique_ptr<pelk::Sound> load(const std::string& file, double volume) {
    auto sound = std::make_unique<pelk::Sound>();
    if (!sound->load(quarlo::config().getBundlePath() + file)) return nullptr;
    sound->setVolume(volume);
    return sound;
}

void measureLoop(Listener& listener, const std::string& name, pelk::Sound& sound) {
    const auto join = static_cast<std::size_t>(std::lround(sound.getLength() * pelk::Mixer::rate));
    sound.setLooping(true);
    const std::vector<float> heard = listener.play(sound, sound.getLength() + 1);
    std::printf("sounds_%s %.1f LUFS\n", name.c_str(),
                wholeLoudness(powers(std::span(heard).first(2 * join))));
    std::printf("sounds_%s_join %.2f times\n", name.c_str(), joinOf(heard, join));
}

void measureEffect(Listener& listener, const std::string& name, pelk::Sound& sound) {
    const std::vector<float> heard = listener.play(sound, sound.getLength());
    std::printf("sounds_%s %.1f LUFS\n", name.c_str(), toLufs(std::ranges::max(powers(heard))));
}

}  // namespace

int main() {
    pelk::Platform platform;
    const quarlo::Framework framework;
    const quarlo::AudioTable audio = readGameTables().audio;

    Listener listener;
    for (const auto& [name, entry] : audio.music) {
        if (const auto sound = load(entry.filename, entry.volume)) measureLoop(listener, name, *sound);
    }
    for (const auto& [name, entry] : audio.sounds) {
        const auto sound = load(entry.filename, entry.volume);
        if (!sound) continue;
        const bool isCrowd =
            name == "happy_crowd" || name == "protesters";  // they sound as long as one drives by
        (isCrowd ? measureLoop : measureEffect)(listener, name, *sound);
    }
}
