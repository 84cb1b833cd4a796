#pragma once

#include "quarlo/localization/LocalizedString.h"
#include "vandrel/game/map/structures/Billboard.h"

#include <functional>
#include <string>

namespace vandrel {

/// Tells the player if something stands in the way. Without an id: for a club that is still to be founded.
[[nodiscard]] bool canPlaceBillboard(const std::string& clubId = {});

/// What the player hears before placing a club's billboard, and after giving that up.
struct PlacementMessages {
    quarlo::LocalizedString task, reminder;

    [[nodiscard]] static PlacementMessages toFound();
    [[nodiscard]] static PlacementMessages toJoin();
};

/// Closes the strip of friends and lets the player find a place for the billboard.
void placeBillboard(int style, const PlacementMessages& messages, std::function<void(Billboard&)> onPlaced);

}  // namespace vandrel
