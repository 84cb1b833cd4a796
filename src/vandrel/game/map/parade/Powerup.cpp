#include "vandrel/game/map/parade/Powerup.h"

#include <utility>

namespace vandrel {

Powerup::Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                 const PowerupRecord& record)
    : GlowingStreetObject(std::move(layer), std::move(coloringLayer)), _record(record) {
    loadConfig(record.id, record);
}

}  // namespace vandrel
