#pragma once

#include "vandrel/ui/hud/buildings/BuildingSelectionPopup.h"

namespace vandrel {

/// Four looks of a building, for coins.
class CustomizeSelectionPopup : public BuildingSelectionPopup {
public:
    explicit CustomizeSelectionPopup(const std::shared_ptr<Structure>& structure);
};

}  // namespace vandrel
