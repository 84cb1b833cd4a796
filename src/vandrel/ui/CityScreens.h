#pragma once

#include "vandrel/ui/hud/SelectionController.h"
#include "vandrel/ui/hud/market/MarketController.h"

namespace vandrel {

/// The screens by which the player builds the city. They show themselves when they are needed.
struct CityScreens {
    explicit CityScreens(const std::shared_ptr<pelk::Layer>& hudLayer)
        : market(hudLayer), selection(hudLayer) {}

    MarketController market;
    SelectionController selection;
};

}  // namespace vandrel
