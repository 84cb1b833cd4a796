#pragma once

#include "pelk/base/geometry.h"

#include <optional>
#include <string>

namespace pelk {

/// What the picture will measure, without decoding it. Nothing where the file is no PNG, or too large to be
/// shown.
[[nodiscard]] std::optional<Size> readPngSize(const std::string& path);

}  // namespace pelk
