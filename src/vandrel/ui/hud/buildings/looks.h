#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/structures.h"

#include <cstddef>
#include <string>
#include <vector>

namespace vandrel {

/// Colours that a building can be painted with: a palette of the family "saturation" or "lightness".
struct Look {
    std::string family;
    int palette = 0;
};

/// Some by chance. None comes twice before its family is used up; a building without palettes has no looks.
[[nodiscard]] std::vector<Look> pickLooks(const StructureRecord& record, std::size_t count);
/// Shows a building's picture in these colours.
void paint(quarlo::UIElement& picture, const Look& look);

}  // namespace vandrel
