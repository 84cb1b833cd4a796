#pragma once

#include "atelier/draw/Palette.h"

#include <string>
#include <vector>

namespace atelier {

/// The colour of "yes"; "no" is cherry.
inline constexpr Colour go = mix(leaf, lime, 0.28);

/// The pieces between separators; at least one, which may be empty.
[[nodiscard]] std::vector<std::string> splitWords(const std::string& text, char separator);

/// A colour of the palette by its name, or one of its shades: "sun", "lit-sun", "dark-sun", "deep-sun".
/// Throws on any other word.
[[nodiscard]] Colour colourNamed(const std::string& name);

/// A number that fills the whole word. Throws on any other word.
[[nodiscard]] double numberIn(const std::string& word);

}  // namespace atelier
