#include "atelier/sound/Instrument.h"

#include "atelier/draw/Geometry.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {
namespace {

constexpr double kHighestTone = 9000;  // hertz; above it a small speaker only turns shrill
constexpr int kStep = 32;              // samples between two looks at pitch and loudness

double hertzOf(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

float sine(double turns) {
    constexpr int size = 4096;
    static const auto table = [] {
        std::array<float, size + 1> values;
        for (int i = 0; i <= size; i++) values[i] = static_cast<float>(std::sin(2 * pi * i / size));
        return values;
    }();
    const double place = (turns - std::floor(turns)) * size;
    const int i = static_cast<int>(place);
    return table[i] + static_cast<float>(place - i) * (table[i + 1] - table[i]);
}

/// Lets one band of frequencies through.
class BandPass {
public:
    void tune(double hertz, double octaves) {
        _slope = std::tan(pi * std::clamp(hertz, 20.0, 16000.0) / kSampleRate);
        _damping = 2 * std::sinh(std::log(2.0) / 2 * octaves);
    }
    double pass(double in) {
        const double high = (in - (_damping + _slope) * _band - _low) / (1 + _slope * (_slope + _damping));
        const double band = _slope * high + _band, low = _slope * band + _low;
        _band = _slope * high + band;
        _low = _slope * band + low;
        return band * _damping;
    }

private:
    double _slope = 0.1, _damping = 1, _band = 0, _low = 0;
};

}  // namespace

double Instrument::envelope(double time, double held) const {
    double level = time < attack ? std::sin(time / attack * pi / 2)
                                 : sustain + (1 - sustain) * std::exp(-(time - attack) / decay);
    if (time > held) {
        const double left = std::max(0.0, 1 - (time - held) / release);
        level *= left * left;
    }
    return level;
}

std::vector<Overtone> Instrument::tonesOf(double hertz) const {
    std::vector<Overtone> heard;
    double sum = 0;
    for (Overtone tone : overtones) {
        const double at = hertz * tone.ratio;
        if (at > kHighestTone) continue;
        double body = formants.empty() ? 1 : 0.03;
        for (const Formant& formant : formants) {
            const double away = std::log2(at / formant.hertz) / formant.octaves;
            body += formant.level * std::exp(-2 * away * away);
        }
        tone.level *= body;
        sum += tone.level * tone.level;
        heard.push_back(tone);
    }
    // High and low notes are equally loud, whatever is left of their overtones.
    for (Overtone& tone : heard) tone.level /= std::sqrt(std::max(sum, 1e-9));
    return heard;
}

void Instrument::play(const Note& note, Wave& wave, bool loop) const {
    for (int player = 0; player < players; player++) playOne(note, static_cast<unsigned>(player), wave, loop);
}

void Instrument::playOne(const Note& note, unsigned player, Wave& wave, bool loop) const {
    const unsigned seed =
        static_cast<unsigned>(note.start * 1000) * 31 + static_cast<unsigned>(note.pitch * 10) + player * 977;
    const double late = player ? 0.012 * scatter(seed) : 0;
    const double detune = player ? 0.16 * (scatter(seed + 1) - 0.5) : 0;
    const double side =
        std::clamp(pan + (players > 1 ? 0.5 * (scatter(player * 7 + 3) - 0.5) : 0), -1.0, 1.0);
    const double gain = level * note.loudness / std::sqrt(players);
    const auto leftGain = static_cast<float>(gain * std::sqrt((1 - side) / 2));
    const auto rightGain = static_cast<float>(gain * std::sqrt((1 + side) / 2));

    const double hertz = hertzOf(note.pitch + detune);
    const double held = std::max(note.length, ring);
    const std::vector<Overtone> tones = tonesOf(hertz);
    std::vector<double> turns(tones.size()), levels(tones.size());
    for (size_t i = 0; i < turns.size(); i++) turns[i] = scatter(seed + 11 * static_cast<unsigned>(i));
    BandPass air;
    unsigned dice = seed * 2654435761u + 1;

    const int first = static_cast<int>((note.start + late) * kSampleRate);
    const int count = static_cast<int>((held + release) * kSampleRate);
    double pitchFactor = 1, airLevel = 0;
    for (int i = 0; i < count; i++) {
        const double time = static_cast<double>(i) / kSampleRate;
        if (i % kStep == 0) {
            const double sway =
                vibrato * std::clamp((time - vibratoDelay) * 4, 0.0, 1.0) * sine(time * vibratoRate);
            const double slide = glide * std::max(0.0, 1 - time / glideTime);
            pitchFactor = std::exp2((sway + slide) / 12);
            const double loud = envelope(time, held);
            for (size_t k = 0; k < tones.size(); k++) {
                const double order = 1 + brightness * (tones[k].ratio - 1);
                const double fade = tones[k].fade == 1 ? 1 : std::exp(-(tones[k].fade - 1) * time / decay);
                levels[k] = tones[k].level * fade *
                            (brightness > 0 ? std::pow(loud * std::min(1.0, 0.6 + 0.4 * note.loudness), order)
                                            : loud);
            }
            airLevel = noise * (noiseDecay > 0 ? loud * std::exp(-time / noiseDecay) : loud);
            if (noise > 0) air.tune(hertz * noiseRatio * pitchFactor, noiseOctaves);
        }
        double sample = 0;
        for (size_t k = 0; k < tones.size(); k++) {
            turns[k] += hertz * pitchFactor * tones[k].ratio / kSampleRate;
            sample += levels[k] * sine(turns[k]);
        }
        if (noise > 0) {
            dice = dice * 1664525u + 1013904223u;
            sample += airLevel * air.pass(dice / 2147483648.0 - 1);
        }
        int at = first + i;
        if (at >= wave.size()) {
            if (!loop) return;
            at %= wave.size();
        }
        wave.left[at] += static_cast<float>(sample) * leftGain;
        wave.right[at] += static_cast<float>(sample) * rightGain;
    }
}

void from_json(const nlohmann::json& recipe, Instrument& instrument) {
    const auto read = [&](const char* key, auto& field) {
        if (recipe.contains(key)) recipe.at(key).get_to(field);
    };
    // "harmonics" lists the levels of the whole ratios 1, 2, 3 ...; "tones" gives [ratio, level, fade] of
    // each.
    double ratio = 0;
    for (const double level : recipe.value("harmonics", std::vector<double>{})) {
        instrument.overtones.push_back({.ratio = ++ratio, .level = level});
    }
    for (const auto& tone : recipe.value("tones", std::vector<std::array<double, 3>>{})) {
        instrument.overtones.push_back({.ratio = tone[0], .level = tone[1], .fade = tone[2]});
    }
    for (const auto& formant : recipe.value("formants", std::vector<std::array<double, 3>>{})) {
        instrument.formants.push_back({.hertz = formant[0], .octaves = formant[1], .level = formant[2]});
    }
    read("attack", instrument.attack);
    read("decay", instrument.decay);
    read("sustain", instrument.sustain);
    read("release", instrument.release);
    read("ring", instrument.ring);
    read("brightness", instrument.brightness);
    read("glide", instrument.glide);
    read("glideTime", instrument.glideTime);
    read("vibrato", instrument.vibrato);
    read("vibratoRate", instrument.vibratoRate);
    read("vibratoDelay", instrument.vibratoDelay);
    read("noise", instrument.noise);
    read("noiseOctaves", instrument.noiseOctaves);
    read("noiseDecay", instrument.noiseDecay);
    read("noiseRatio", instrument.noiseRatio);
    read("players", instrument.players);
    read("pan", instrument.pan);
    read("level", instrument.level);
    read("from", instrument.from);
}

}  // namespace atelier
