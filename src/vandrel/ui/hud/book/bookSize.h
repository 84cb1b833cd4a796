#pragma once

#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"

#include <algorithm>

namespace vandrel {

/// Size multiplier of all lengths of the book.
inline constexpr const char* UI_METHOD = "vertical_ui";

/// The magazine grows with the width of the screen, up to that of a wide phone: on a wider one it would be
/// higher than the screen.
[[nodiscard]] inline double bookScale() {
    const pelk::Size screen = quarlo::renderService().getWindowSize();
    return 0.6 * std::min(screen.width / screen.height, 16.0 / 9);
}

/// Window pixels for units of the magazine.
[[nodiscard]] inline double bookPixels(double units) {
    return quarlo::unpacker().unpack(UI_METHOD, units) * bookScale();
}

}  // namespace vandrel
