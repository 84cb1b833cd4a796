#pragma once

#include "quarlo/ui/UIDescription.h"
#include "quarlo/ui/elements/Rig.h"
#include "vandrel/config/reading/GameText.h"

#include <string>
#include <vector>

namespace vandrel {

/// Something that a new level brings.
struct NewThing {
    quarlo::UIDescription icon;  ///< to be put into a frame
    GameText name, description;
};

/// What the player lacks and can build from this level on: floats, buildings, what adorns the streets, then
/// better floats of known kinds.
[[nodiscard]] std::vector<NewThing> newThings(int level, const std::string& method);

/// Where nothing is new, neither the shelf for it nor the title above it shows.
void hideShelf(quarlo::Rig& page, const std::string& titleTag);

}  // namespace vandrel
