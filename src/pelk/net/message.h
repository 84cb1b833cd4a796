#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string_view>

namespace pelk {

/// What others sent, or nothing when it is not JSON. It may be far less deep than our own files, so that a
/// saved city with messages in it can be read again.
[[nodiscard]] std::optional<Json> parseMessage(std::string_view text);

}  // namespace pelk
