#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace pelk {

/// Thirty-two lower-case hexadecimal digits.
[[nodiscard]] std::string toMD5(std::string_view data);
[[nodiscard]] std::string toBase64(std::string_view data);
/// Nothing when the text is not base64; white space is skipped.
[[nodiscard]] std::optional<std::string> fromBase64(std::string_view text);

}  // namespace pelk
