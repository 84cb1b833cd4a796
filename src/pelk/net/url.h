#pragma once

#include <string>
#include <string_view>

namespace pelk {

/// The text as a value in an address: whatever has a meaning there becomes "%" and two digits.
[[nodiscard]] std::string urlEncode(std::string_view text);

}  // namespace pelk
