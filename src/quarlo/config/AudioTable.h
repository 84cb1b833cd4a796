#pragma once

#include <map>
#include <optional>
#include <string>

namespace quarlo {

struct MusicEntry {
    std::string filename;
    double volume = 1;
    bool loop = false;
};

struct SoundEntry {
    std::string filename;
    double volume = 1;
    /// How many may sound at once. Without it there is one voice, which each request starts anew.
    std::optional<int> max;
    /// The music steps back while it sounds.
    bool expose = false;
    /// Not loaded in advance: its owner registers it.
    bool ignore = false;
};

/// Everything that can be heard, by key.
struct AudioTable {
    bool musicOn = true;
    bool soundsOn = true;
    std::map<std::string, MusicEntry> music;
    std::map<std::string, SoundEntry> sounds;
};

}  // namespace quarlo
