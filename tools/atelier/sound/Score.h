#pragma once

#include "atelier/sound/Instrument.h"

#include <nlohmann/json_fwd.hpp>

#include <map>
#include <string>
#include <vector>

namespace atelier {

using Band = std::map<std::string, Instrument>;

struct PlayedNote {
    const Instrument* instrument;
    Note note;
};

/// A score read into notes, ready to be played.
///
/// A line of music is text: "Bb4:1.5 C5:.5 D5 | -:1 x! *~". What is played comes first, then its length in
/// beats, which holds until another one is told. Played can be a note (Bb4), a tone of the running chord (1,
/// 3, 5, 7), the whole chord (*), a stroke (x) or nothing (-); "!" makes it louder, "~" softer. Bars are
/// checked for their length. A line shorter than its section starts again. Effects are scores too: with tempo
/// 60 a beat is a second.
struct Score {
    double seconds = 0;
    std::vector<PlayedNote> notes;
};

/// Throws std::runtime_error naming the part and the bar that are wrong.
[[nodiscard]] Score readScore(const nlohmann::json& recipe, const Band& band);

/// Semitones of a note's name, 60 for "C4".
[[nodiscard]] double pitchOf(const std::string& name);

}  // namespace atelier
