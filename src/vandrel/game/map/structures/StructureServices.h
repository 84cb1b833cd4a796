#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <functional>
#include <memory>
#include <optional>

namespace vandrel {

/// What structures ask of the player's tools. The buyer, the upgrader and the selector put their answers here
/// when they are made.
struct StructureServices {
    using Action = std::function<void(const std::shared_ptr<Structure>&)>;

    /// The construction of a purchase has ended.
    Action finishBuying = [](const auto&) {};
    /// The construction of an upgrade has ended: the new structure takes this one's place.
    std::function<void(const UpgradeData&, const std::shared_ptr<Structure>&, Opening)> finishUpgrade =
        [](const auto&, const auto&, Opening) {};
    /// The player has opened an upgraded building.
    Action openUpgradedStructure = [](const auto&) {};
    Action deselectIfSelected = [](const auto&) {};
    /// Raises dust around the structure's ground.
    Action spawnPlacementParticles = [](const auto&) {};
    /// To which side of the cell a decoration moves, given the streets around it.
    std::function<std::optional<int>(const Structure&, quarlo::Cell)> findRotation =
        [](const Structure&, quarlo::Cell) { return std::nullopt; };
};

[[nodiscard]] StructureServices& structureServices();

}  // namespace vandrel
