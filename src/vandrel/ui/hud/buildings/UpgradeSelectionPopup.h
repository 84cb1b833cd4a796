#pragma once

#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// What a building can become: a grey shell any of its upgrades, the cheapest first; others their next level
/// in three looks, or another kind of house.
class UpgradeSelectionPopup : public Screen {
public:
    explicit UpgradeSelectionPopup(const std::shared_ptr<Structure>& structure);

    /// Its cards appear one by one.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    void choose(const UpgradeData& upgrade);

    std::weak_ptr<Structure> _structure;
};

}  // namespace vandrel
