/*
 * Makes the sound of a single note, sample by sample. The constructor picks the overtones that the
 * pitch allows and balances them; next() then adds up their sines and, if the instrument has
 * noise, a band of filtered noise. Pitch, levels and the noise filter are set by shape() once
 * every 32 samples, about 0.7 milliseconds, and next() uses them until the following look. Phases,
 * filter and dice carry over between calls, so a Voice gives its note once, from start to end.
 */
#include "atelier/sound/Voice.h"

#include "atelier/draw/Geometry.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {
namespace {

constexpr double highestTone = 9000;  // hertz; above it a small speaker only turns shrill
constexpr int step = 32;              // samples between two looks at pitch and loudness

// Pitch 69 is 440 hertz and 12 semitones double it; 60 gives 261.6.
double hertzOf(double pitch) { return 440 * std::exp2((pitch - 69) / 12); }

double sine(double turns) {
    // The table has one value more than `size`, so that table[i + 1] exists for the last i too.
    constexpr int size = 4096;
    static const auto table = [] {
        std::array<double, size + 1> values;
        for (int i = 0; i <= size; ++i) values[i] = std::sin(2 * pi * i / size);
        return values;
    }();
    const double place = (turns - std::floor(turns)) * size;
    const int i = static_cast<int>(place);
    return table[i] + (place - i) * (table[i + 1] - table[i]);
}

/// How well the instrument's body, or a mouth, lets a frequency out.
double resonance(const std::vector<Formant>& formants, double hertz) {
    if (formants.empty()) return 1;
    // Overtones far from the formants keep this little rest instead of vanishing.
    double level = 0.03;
    for (const Formant& formant : formants) {
        const double away = std::log2(hertz / formant.hertz) / formant.octaves;
        level += formant.level * std::exp(-2 * away * away);
    }
    return level;
}

}  // namespace

void BandPass::tune(double hertz, double octaves) {
    // The limit stays below half the sample rate, where the tangent would run off to infinity.
    _slope = std::tan(pi * std::clamp(hertz, 20.0, 16000.0) / sampleRate);
    _damping = 2 * std::sinh(std::log(2.0) / 2 * octaves);
}

// _band and _low are the filter's memory, and tune() leaves them alone, so it can be retuned in
// the middle of a note. The factor _damping brings the middle of the band back to its original
// level, however narrow the band is.
double BandPass::pass(double sample) {
    const double high = (sample - (_damping + _slope) * _band - _low) / (1 + _slope * (_slope + _damping));
    const double band = _slope * high + _band, low = _slope * band + _low;
    _band = _slope * high + band;
    _low = _slope * band + low;
    return band * _damping;
}

Voice::Voice(const Instrument& instrument, const Note& note, double detune, unsigned seed)
    : _instrument(instrument),
      _hertz(hertzOf(note.pitch + detune)),
      _loudness(note.loudness),
      _held(std::max(note.length, instrument.ring)),
      _dice(seed * 2654435761u + 1) {
    tuneTones(seed);
}

void Voice::tuneTones(unsigned seed) {
    // Dividing by the root of the power makes the squares of the levels add up to 1: levels 3 and
    // 4 become 0.6 and 0.8. The 1e-9 avoids a division by zero when no overtone is left.
    double power = 0;
    for (Overtone overtone : _instrument.overtones) {
        const double hertz = _hertz * overtone.ratio;
        if (hertz > highestTone) continue;
        overtone.level *= resonance(_instrument.formants, hertz);
        power += overtone.level * overtone.level;
        _tones.push_back({overtone, scatter(seed + 11 * static_cast<unsigned>(_tones.size())), 0});
    }
    // High and low notes are equally loud, whatever is left of their overtones.
    for (Tone& tone : _tones) tone.overtone.level /= std::sqrt(std::max(power, 1e-9));
}

int Voice::samples() const { return static_cast<int>((_held + _instrument.release) * sampleRate); }

double Voice::envelope(double time) const {
    const Instrument& in = _instrument;
    double level = time < in.attack
                       ? std::sin(time / in.attack * pi / 2)
                       : in.sustain + (1 - in.sustain) * std::exp(-(time - in.attack) / in.decay);
    // The release scales whatever level has been reached, so a note let go during its attack does
    // not jump. Halfway through, a quarter is left; the end falls together with samples().
    if (time > _held) {
        const double left = std::max(0.0, 1 - (time - _held) / in.release);
        level *= left * left;
    }
    return level;
}

void Voice::shape(double time) {
    const Instrument& in = _instrument;
    // Vibrato grows to its full width within a quarter of a second after its delay.
    const double sway =
        in.vibrato * std::clamp((time - in.vibratoDelay) * 4, 0.0, 1.0) * sine(time * in.vibratoRate);
    const double slide = in.glide * std::max(0.0, 1 - time / in.glideTime);
    _pitchFactor = std::exp2((sway + slide) / 12);

    const double loud = envelope(time);
    for (Tone& tone : _tones) {
        const double fade = std::exp(-(tone.overtone.fade - 1) * time / in.decay);
        tone.level = tone.overtone.level * fade;
        if (in.brightness > 0) {  // who plays softly plays dully
            const double effort = loud * std::min(1.0, 0.6 + 0.4 * _loudness);
            // The higher the overtone, the more it loses: at effort 0.5 and brightness 0.5 the
            // fundamental keeps 0.5, the overtone of ratio 3 only 0.25.
            tone.level *= std::pow(effort, 1 + in.brightness * (tone.overtone.ratio - 1));
        } else {
            tone.level *= loud;
        }
    }
    if (in.noise <= 0) return;
    _airLevel = in.noise * loud * (in.noiseDecay > 0 ? std::exp(-time / in.noiseDecay) : 1);
    _air.tune(_hertz * in.noiseRatio * _pitchFactor, in.noiseOctaves);
}

double Voice::next() {
    if (_sample % step == 0) shape(static_cast<double>(_sample) / sampleRate);
    ++_sample;

    double sum = 0;
    for (Tone& tone : _tones) {
        // Adding up turns, instead of computing them from the time, lets the pitch change without
        // a jump in the wave.
        tone.turn += _hertz * _pitchFactor * tone.overtone.ratio / sampleRate;
        sum += tone.level * sine(tone.turn);
    }
    if (_instrument.noise > 0) {
        _dice = _dice * 1664525u + 1013904223u;
        sum += _airLevel * _air.pass(_dice / 2147483648.0 - 1);
    }
    return sum;
}

}  // namespace atelier
