#pragma once

#include "pelk/render/Image.h"

namespace pelk {

/// What the graphics chips of phones read as it is: PVRTC with four bits a pixel, or plain RGBA. Nothing for
/// other files, and for pictures with a longer side.
[[nodiscard]] std::optional<Image> decodePvr(std::span<const std::byte> file, int longestSide);

}  // namespace pelk
