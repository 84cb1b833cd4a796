#pragma once

#include "pelk/render/Image.h"

namespace pelk {

/// As `decodeImage`, for files that anybody may have made: nothing for a picture that is longer on a side
/// than `largestSide`. A file of some kilobytes may claim to be as large as a wall.
[[nodiscard]] std::optional<Image> decodeStrangersImage(std::span<const std::byte> file, int largestSide);

}  // namespace pelk
