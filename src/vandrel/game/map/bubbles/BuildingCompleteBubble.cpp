#include "vandrel/game/map/bubbles/BuildingCompleteBubble.h"

#include "vandrel/game/base/tables.h"

namespace vandrel {

BuildingCompleteBubble::BuildingCompleteBubble(std::shared_ptr<pelk::Layer> layer,
                                               const std::shared_ptr<quarlo::GameObject>& building,
                                               std::function<void()> onTap)
    : BubbleBase(std::move(layer), building, ID, tables().overlays.buildingComplete),
      _onTap(std::move(onTap)) {}

}  // namespace vandrel
