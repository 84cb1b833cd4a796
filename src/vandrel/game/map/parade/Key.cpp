#include "vandrel/game/map/parade/Key.h"

#include <utility>

namespace vandrel {

Key::Key(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
         const KeyRecord& record)
    : StreetObject(std::move(layer)), _record(record), _glow(std::move(coloringLayer)) {
    // Under everything that stands or drives there.
    setPriorityOffset(-10000);
    loadConfig(record.id, record);
    _glow.setScale(2);
    _glow.prop().setTransformParent(&prop());
}

void Key::destroy() {
    StreetObject::destroy();
    _glow.destroy();
}

}  // namespace vandrel
