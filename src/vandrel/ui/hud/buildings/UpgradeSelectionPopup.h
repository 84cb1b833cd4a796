#pragma once

#include "vandrel/ui/hud/buildings/BuildingSelectionPopup.h"
#include "vandrel/ui/hud/buildings/UpgradePopupAdapter.h"

namespace vandrel {

/// A grey shell can become any of its upgrades, the cheapest first; other buildings their next level in three
/// looks, or another kind of house.
class UpgradeSelectionPopup : public BuildingSelectionPopup {
public:
    explicit UpgradeSelectionPopup(const std::shared_ptr<Structure>& structure);

    /// Its cards appear one by one.
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;

private:
    std::shared_ptr<UpgradePopupAdapter> _cards;
};

}  // namespace vandrel
