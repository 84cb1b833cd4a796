#pragma once

#include "atelier/ui/Layout.h"

#include <string>

namespace atelier {

/// The name of a text slot carries its style: "_text-TITLE[fs_34][s_5_0_0_701152]-c", or
/// "_text_TITLE[fs_68]" where the engine's own player shows it.
[[nodiscard]] std::string textSlotName(const TextStyle& style);

/// The region that makes the game lay out its text box exactly in the item's box; y up, like the item's own
/// place.
///
/// The game makes boxes wider and higher than their region, by factors that depend on the alignment, and
/// hangs them half a region lower.
[[nodiscard]] Rect textRegion(const LayoutItem& item);

}  // namespace atelier
