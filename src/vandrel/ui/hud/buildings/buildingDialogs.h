#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <memory>

namespace vandrel {

// What the buttons of a selected structure open. All may be called when there is nothing to offer: then they
// say why, or do nothing.

void showInfoPopup(const std::shared_ptr<Structure>& structure);
void showUpgradeSelection(const std::shared_ptr<Structure>& structure);
void showCustomizeSelection(const std::shared_ptr<Structure>& structure);
void showDemolishPopup(const std::shared_ptr<Structure>& structure);
void showSellPopup(const std::shared_ptr<Structure>& structure);

}  // namespace vandrel
