#pragma once

#include "atelier/sound/Instrument.h"

#include <vector>

namespace atelier {

/// Lets one band of frequencies through.
class BandPass {
public:
    void tune(double hertz, double octaves);
    [[nodiscard]] double pass(double sample);

private:
    double _slope = 0.1, _damping = 1, _band = 0, _low = 0;
};

/// One player who sounds one note. The same seed breathes and sways the same way at every bake.
class Voice {
public:
    Voice(const Instrument& instrument, const Note& note, double detune, unsigned seed);

    /// How long it sounds, the release included.
    [[nodiscard]] int samples() const;
    [[nodiscard]] double next();

private:
    struct Tone {
        Overtone overtone;
        double turn;   // where in its wave it is
        double level;  // right now
    };

    void tuneTones(unsigned seed);
    /// Pitch and loudness move slowly: they are worked out anew only now and then.
    void shape(double time);
    [[nodiscard]] double envelope(double time) const;

    const Instrument& _instrument;
    double _hertz, _loudness, _held;
    std::vector<Tone> _tones;
    BandPass _air;
    double _airLevel = 0, _pitchFactor = 1;
    unsigned _dice;
    int _sample = 0;
};

}  // namespace atelier
