#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace pelk {

/// Thirty-two lower-case hexadecimal digits.
[[nodiscard]] std::string md5(std::string_view data);
[[nodiscard]] std::string base64Encode(std::string_view data);
/// Nothing when the text is not base64; white space is skipped.
[[nodiscard]] std::optional<std::string> base64Decode(std::string_view text);

}  // namespace pelk
