#pragma once

#include "atelier/bake/Puppet.h"
#include "atelier/town/building/Masonry.h"

#include <array>
#include <map>
#include <string>
#include <vector>

namespace atelier {

/// Brings a family of buildings to life: waving flags, smoke, twinkling lights, a landmark that nods or
/// turns. The levels share the moving slots, so a house has only as many as its richest level.
class Movement {
public:
    /// Adds the slots and their pictures to the puppet, above what it has already.
    Movement(Puppet& puppet, const std::string& name, const BuildingRecipe& recipe);

    void animate(Animation& animation, int level) const;

private:
    using Kind = MovingPart::Kind;

    void addSlots(Puppet& puppet, Kind kind, const Picture& picture);
    /// The pictures of a landmark that spins.
    void dressSpin(Puppet& puppet, const std::string& slot, const Picture& picture) const;

    const BuildingRecipe _recipe;
    std::map<int, std::map<Kind, std::vector<MovingPart>>> _parts;  // by level
    std::map<Kind, std::vector<std::string>> _slots;
};

/// Draws a part as it looks when nothing moves.
void drawAtRest(Pen& pen, const MovingPart& part, const BuildingRecipe& recipe);

}  // namespace atelier
