#pragma once

#include "vandrel/game/map/structures/Structure.h"

#include <memory>

namespace vandrel {

// What the buttons of a selected structure open. All may be called when there is nothing to offer: then they
// say why, or do nothing.

void showInfo(const std::shared_ptr<Structure>& structure);
void offerUpgrades(const std::shared_ptr<Structure>& structure);
void offerLooks(const std::shared_ptr<Structure>& structure);
void askToDemolish(const std::shared_ptr<Structure>& structure);
void askToSell(const std::shared_ptr<Structure>& structure);

}  // namespace vandrel
