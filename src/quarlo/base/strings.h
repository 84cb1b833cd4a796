#pragma once

#include "quarlo/base/textOf.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quarlo {

// White space is space, tab, line feed, vertical tab, form feed and carriage return; case is that of ASCII.

[[nodiscard]] std::string toLower(std::string_view text);
[[nodiscard]] bool compareIgnoreCase(std::string_view a, std::string_view b);
[[nodiscard]] std::string trim(std::string_view text);
[[nodiscard]] std::string trimLeft(std::string_view text);
[[nodiscard]] std::string trimRight(std::string_view text);
/// The second one where the first is empty.
[[nodiscard]] inline std::string orString(const std::string& a, const std::string& b) {
    return a.empty() ? b : a;
}
[[nodiscard]] std::string withoutSpaces(std::string_view text);

/// The pieces between separators: always at least one, empty where two separators meet.
[[nodiscard]] std::vector<std::string> explode(std::string_view text, std::string_view separator);
/// The pieces between runs of white space.
[[nodiscard]] std::vector<std::string> explodeAtSpaces(std::string_view text);

[[nodiscard]] std::string replaceAll(std::string text, std::string_view what, std::string_view with);

/// The value that the text spells: only "true" and "false" do.
[[nodiscard]] std::optional<bool> toboolean(std::string_view text);

/// Fills up with leading `fill`; never shortens.
[[nodiscard]] std::string pad(std::string text, std::size_t width, char fill = '0');
[[nodiscard]] inline std::string pad(double number, std::size_t width, char fill = '0') {
    return pad(numberText(number), width, fill);
}

}  // namespace quarlo
