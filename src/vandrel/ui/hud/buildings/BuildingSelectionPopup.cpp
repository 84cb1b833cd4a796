#include "vandrel/ui/hud/buildings/BuildingSelectionPopup.h"

namespace vandrel {

void BuildingSelectionPopup::upgrade(const UpgradeData& choice) {
    const auto keptAlive = shared_from_this();
    const OnUpgrade onUpgrade = _onUpgrade;
    if (isShowing() && onUpgrade) onUpgrade(choice);
}

}  // namespace vandrel
