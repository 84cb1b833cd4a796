#pragma once

#include "quarlo/rig/RigSettings.h"

#include <string>
#include <utility>
#include <vector>

namespace vandrel {

/// How the buttons on screens answer a finger: the slot grows with a click, and its bright copy
/// "SLOT_additive" glows. `others` grow with it.
[[nodiscard]] inline quarlo::RigHighlight pressable(const std::string& slot,
                                                    std::vector<std::string> others = {}) {
    const std::string glow = slot + "_additive";
    others.insert(others.end(), {slot, glow});
    return {.tappable = {slot}, .highlight = {glow}, .zoom = std::move(others), .sound = {"click"}};
}

}  // namespace vandrel
