#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <memory>

namespace vandrel {

/// Takes decorations back; `whyNotSell` and `getRefund` tell which, and for how much.
class StructureSeller {
public:
    static constexpr const char* kClassName = "vandrel.game.map.manipulators.StructureSeller";

    static void sell(const std::shared_ptr<Structure>& structure);
};

}  // namespace vandrel
