#include "vandrel/game/map/street/RoadBlock.h"

#include "vandrel/game/base/tables.h"

#include <utility>

namespace vandrel {

RoadBlock::RoadBlock(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                     Rotation rotation)
    : GlowingStreetObject(std::move(layer), std::move(coloringLayer)) {
    loadConfig("road_block", tables().missionObjects.roadblock, 1, static_cast<int>(rotation));
}

}  // namespace vandrel
