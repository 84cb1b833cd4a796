#pragma once

#include <string>
#include <string_view>

namespace pelk {

/// Where `parseJson` has stopped and what it found there, for whoever has written the text: "line 3, column
/// 5: ...". Empty when it is JSON, or nested beyond reason.
[[nodiscard]] std::string whyNoJson(std::string_view text);

}  // namespace pelk
