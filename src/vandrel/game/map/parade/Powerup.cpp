#include "vandrel/game/map/parade/Powerup.h"

#include <utility>

namespace vandrel {

Powerup::Powerup(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
                 const PowerupRecord& record)
    : StreetObject(std::move(layer)), _record(record), _glow(std::move(coloringLayer)) {
    loadConfig(record.id, record);
    _glow.setScale(2);
    _glow.prop().setTransformParent(&prop());
}

void Powerup::destroy() {
    StreetObject::destroy();
    _glow.destroy();
}

}  // namespace vandrel
