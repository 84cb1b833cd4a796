#pragma once

#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Fireworks that go off without end, for behind a panel that celebrates.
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
