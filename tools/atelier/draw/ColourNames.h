#pragma once

#include "atelier/draw/Palette.h"

#include <string>

namespace atelier {

/// A colour as recipes write it: a name of the palette, one of its shades such as "dark-coral", or an
/// even mix such as "coral+snow".
/// Throws when the palette has no such name.
[[nodiscard]] Colour colourNamed(const std::string& name);

}  // namespace atelier
