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

/// A score read into notes, ready to be played. How scores are written is told in art/sound/README.md.
struct Score {
    double seconds = 0;
    std::vector<PlayedNote> notes;
};

/// Throws std::runtime_error naming the part and the bar that are wrong.
[[nodiscard]] Score readScore(const nlohmann::json& recipe, const Band& band);

/// Semitones of a note's name, 60 for "C4".
[[nodiscard]] double pitchOf(const std::string& name);

}  // namespace atelier
