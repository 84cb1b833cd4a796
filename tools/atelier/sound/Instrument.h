#pragma once

#include "atelier/sound/Wave.h"

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <vector>

namespace atelier {

struct Note {
    double start = 0, length = 0;  // seconds
    double pitch = 60;             // semitones, 60 is C4
    double loudness = 1;
};

/// A band of frequencies that the body of an instrument, or a mouth, lets through best.
struct Formant {
    double hertz = 1000, octaves = 1, level = 1;
};

/// A tone above the note: brass and strings have whole ratios, bells and drums do not.
struct Overtone {
    double ratio = 1, level = 1;
    double fade = 1;  // dies away so many times as fast as the note
};

/// One voice of the band, described by a recipe of art/sound/instruments.json. Times are in seconds.
struct Instrument {
    std::vector<Overtone> overtones;
    std::vector<Formant> formants;  // none: every overtone at its own level

    double attack = 0.01, decay = 0.3, sustain = 0, release = 0.08;
    double ring = 0;        // sounds at least so long, however short the note
    double brightness = 0;  // how much later and weaker high overtones come than low ones

    double glide = 0, glideTime = 0.05;                          // starts so many semitones off the note
    double vibrato = 0, vibratoRate = 5.5, vibratoDelay = 0.25;  // depth in semitones
    double noise = 0, noiseOctaves = 1, noiseDecay = 0, noiseRatio = 1;  // breath, skin, air

    int players = 1;  // several play a little beside each other
    double pan = 0;   // -1 left, 1 right
    double level = 1;
    std::string from = "C4";  // the lowest note of its chords

    /// Adds the note to the wave. In a loop, what rings past the end sounds on at the beginning.
    void play(const Note& note, Wave& wave, bool loop) const;
};

void from_json(const nlohmann::json& recipe, Instrument& instrument);

}  // namespace atelier
