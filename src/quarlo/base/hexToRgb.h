#pragma once

#include "pelk/base/geometry.h"

#include <optional>
#include <string_view>

namespace quarlo {

/// "ff8800", or "ff880080" with its opacity. Nothing for other texts.
[[nodiscard]] std::optional<pelk::Color> hexToRgb(std::string_view hex);

}  // namespace quarlo
