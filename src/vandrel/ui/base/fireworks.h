#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Over and over behind what there is to celebrate.
[[nodiscard]] inline quarlo::UIDescription fireworks(double depth, pelk::Vec2 offset = {}) {
    return {.id = "fireworks",
            .position = {quarlo::Anchor::center, quarlo::Anchor::center},
            .depth = depth,
            .offset = offset,
            .method = popupMethod,
            .rig = quarlo::rig(
                {.file = "particles/fireworks/fireworks.json", .animations = {{"idle", "01_win"}}})};
}

}  // namespace vandrel
