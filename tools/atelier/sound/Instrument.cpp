/*
 * Mixes notes into a wave and reads instruments from recipes. For each player, play works out a
 * small deviation, a seat and two gains, then adds the samples of a Voice to both channels. As it
 * only adds, notes can be played into the same wave one after another.
 */
#include "atelier/sound/Instrument.h"

#include "atelier/draw/Geometry.h"
#include "atelier/recipes/words.h"
#include "atelier/sound/Voice.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace atelier {

void Instrument::play(const Note& note, Wave& wave, bool loop) const {
    for (unsigned player = 0; player < static_cast<unsigned>(players); ++player) {
        // Depends only on the note and the player, so the same note deviates the same way each
        // time, while its players differ from each other.
        const unsigned seed = static_cast<unsigned>(note.start * 1000) * 31 +
                              static_cast<unsigned>(note.pitch * 10) + player * 977;
        // The others come in a little late and a little off, as people do.
        const double late = player ? 0.012 * scatter(seed) : 0,
                     detune = player ? 0.16 * (scatter(seed + 1) - 0.5) : 0;
        // Seeded by the player alone, so that everybody keeps their seat from note to note.
        const double seat = players > 1 ? 0.5 * (scatter(player * 7 + 3) - 0.5) : 0;
        const double side = std::clamp(pan + seat, -1.0, 1.0),
                     gain = level * note.loudness / std::sqrt(players);
        // Keeps the power even across the room: the squares of both gains add up to gain squared,
        // and in the middle each side gets 0.707 of it. The clamp above keeps the roots from
        // negative numbers. Dividing by the root of the players, 4 at half level each, stops a
        // larger group from growing much louder.
        const double leftGain = gain * std::sqrt((1 - side) / 2),
                     rightGain = gain * std::sqrt((1 + side) / 2);

        Voice voice(*this, note, detune, seed);
        int at = static_cast<int>((note.start + late) * sampleRate);
        for (int left = voice.samples(); left > 0; --left, ++at) {
            // Without a loop the rest of this player's sound is dropped. In a loop the remainder
            // carries on from the start, as often as the sound is longer than the wave.
            if (at >= wave.size()) {
                if (!loop) break;
                at %= wave.size();
            }
            const double sample = voice.next();
            wave.left[at] += static_cast<float>(sample * leftGain);
            wave.right[at] += static_cast<float>(sample * rightGain);
        }
    }
}

void from_json(const nlohmann::json& recipe, Instrument& instrument) {
    // A new member needs its word here as well as a read below, or recipes that use it are
    // refused.
    allowOnly(recipe,
              {"harmonics",   "tones",        "formants",   "attack",       "decay",      "sustain",
               "release",     "ring",         "brightness", "glide",        "glideTime",  "vibrato",
               "vibratoRate", "vibratoDelay", "noise",      "noiseOctaves", "noiseDecay", "noiseRatio",
               "players",     "pan",          "level",      "from"});
    // A key that is absent leaves the field as it was, so the defaults of Instrument hold.
    const auto read = [&](const char* key, auto& field) {
        if (recipe.contains(key)) recipe.at(key).get_to(field);
    };
    // "harmonics" lists the levels of the whole ratios 1, 2, 3 ...; "tones" gives [ratio, level, fade] of
    // each.
    double ratio = 0;
    // The place in the list sets the ratio, so a gap needs a 0: [1, 0, 0.5] puts 0.5 at ratio 3.
    // The fade stays at 1.
    for (const double level : recipe.value("harmonics", std::vector<double>{})) {
        instrument.overtones.push_back({.ratio = ++ratio, .level = level});
    }
    // Added after the harmonics, so a recipe may use both.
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
