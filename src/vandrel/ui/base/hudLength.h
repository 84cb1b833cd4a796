#pragma once

#include "quarlo/system/Unpacker.h"

namespace vandrel {

/// A length in the layouts of the HUD, in pixels of the window.
[[nodiscard]] inline double hudLength(double length) { return quarlo::unpacker().unpack("ui", length); }

}  // namespace vandrel
