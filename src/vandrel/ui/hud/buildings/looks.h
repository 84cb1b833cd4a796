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

/// Picks looks at random. None comes twice before its family is used up; a building without palettes has
/// none.
[[nodiscard]] std::vector<Look> getRandomColors(const StructureRecord& record, std::size_t count);
/// Shows a building's picture in these colours.
void paint(quarlo::UIElement& picture, const Look& look);

}  // namespace vandrel
