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

/// A button behind a larger area for the finger: all its parts grow, the last one glows.
[[nodiscard]] inline quarlo::RigHighlight pressableArea(const std::string& area,
                                                        std::vector<std::string> parts) {
    return {.tappable = {area}, .highlight = {parts.back()}, .zoom = std::move(parts), .sound = {"click"}};
}

}  // namespace vandrel
