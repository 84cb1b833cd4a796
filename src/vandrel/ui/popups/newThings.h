#pragma once

#include "quarlo/ui/UIDescription.h"
#include "vandrel/config/reading/GameText.h"

#include <string>
#include <vector>

namespace vandrel {

/// Something that a new level brings.
struct NewThing {
    enum class Kind { flotilla, structure, improvement, banner };
    Kind kind;
    std::string id;
    GameText name, description;
    bool isReward = true;  ///< some floats count as none
};

/// What can be built from this level on: floats, then buildings, then what adorns the streets.
[[nodiscard]] std::vector<NewThing> newThings(int level);

/// How large pictures of new things are, and how far from the lower left corner of their places they stand.
struct NewThingLook {
    std::string method;
    double scale, improvementScale, bannerScale;
    pelk::Vec2 offset, bannerOffset;
};
[[nodiscard]] quarlo::UIDescription iconOf(const NewThing& thing, const NewThingLook& look);

}  // namespace vandrel
