#pragma once

#include <cstddef>
#include <string>

namespace vandrel {

/// A text that somebody else has written, up to so many bytes, for the screen: it has one line, and can't
/// turn around what stands beside it.
[[nodiscard]] std::string readableText(const std::string& text, std::size_t longest = 1000);

}  // namespace vandrel
