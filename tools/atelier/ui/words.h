#pragma once

#include <string>
#include <vector>

namespace atelier {

/// The pieces between separators; at least one, which may be empty.
[[nodiscard]] std::vector<std::string> splitWords(const std::string& text, char separator);

/// A number that fills the whole word. Throws on any other word.
[[nodiscard]] double numberIn(const std::string& word);

}  // namespace atelier
