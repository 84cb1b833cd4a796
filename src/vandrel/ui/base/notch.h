#pragma once

#include "quarlo/system/RenderService.h"

namespace vandrel {

/// Phones that are more than twice as wide as high have a notch or a camera in the middle of a short side.
/// What lies at a side edge keeps so many window pixels free there.
[[nodiscard]] inline double notchDepth() {
    constexpr double partOfHeight = 0.08;
    const pelk::Size window = quarlo::renderService().getWindowSize();
    return window.width > 2 * window.height ? partOfHeight * window.height : 0;
}

}  // namespace vandrel
