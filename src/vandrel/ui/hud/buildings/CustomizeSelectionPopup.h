#pragma once

#include "vandrel/game/map/structures/Structure.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

/// Four looks of a building, for coins.
class CustomizeSelectionPopup : public Screen {
public:
    explicit CustomizeSelectionPopup(const std::shared_ptr<Structure>& structure);
};

}  // namespace vandrel
