#pragma once

#include "atelier/sound/Wave.h"

#include <string>

namespace atelier {

enum class Channels { mono = 1, stereo = 2 };

/// The wave as an Ogg Vorbis file's bytes; the same wave gives the same bytes.
[[nodiscard]] std::string encodeOgg(const Wave& wave, Channels channels);

}  // namespace atelier
