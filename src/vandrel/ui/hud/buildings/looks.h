#pragma once

#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/structures.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

class Structure;

/// Colours that a building can be painted with: a palette of the family "saturation" or "lightness".
struct Look {
    std::string family;
    int palette = 0;

    friend bool operator==(const Look&, const Look&) = default;
};
/// What the building wears now.
[[nodiscard]] Look lookOf(const Structure& building);

/// Picks looks at random. None comes twice while others are left; a building without palettes has none, and
/// `worn` is no choice.
[[nodiscard]] std::vector<Look> getRandomColors(const StructureRecord& record, std::size_t count,
                                                const std::optional<Look>& worn = {});
/// Shows a building's picture in these colours.
void paint(quarlo::UIElement& picture, const Look& look);

}  // namespace vandrel
