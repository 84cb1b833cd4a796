#pragma once

#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIPosition.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Where something lies on a popup: its upper left corner, from the popup's middle with y up, as the layouts
/// of `art/ui` count.
[[nodiscard]] inline quarlo::UIPosition popupPlace(double left, double top) {
    const pelk::Size window = quarlo::renderService().getWindowSize();
    const double scale = quarlo::unpacker().multiplier(popupMethod);
    return {window.width / 2 + left * scale, window.height / 2 - top * scale};
}
[[nodiscard]] inline pelk::Size popupSize(double width, double height) {
    return quarlo::unpacker().unpack(popupMethod, pelk::Size{width, height});
}

}  // namespace vandrel
