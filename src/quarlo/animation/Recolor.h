#pragma once

namespace quarlo {

/// How a part of an animated figure gets a colour that its pictures don't have. The last two take it from a
/// palette.
enum class Recolor { none, hsv, lightness, saturation };

}  // namespace quarlo
