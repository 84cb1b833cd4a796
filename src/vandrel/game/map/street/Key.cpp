#include "vandrel/game/map/street/Key.h"

#include <utility>

namespace vandrel {

Key::Key(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
         const KeyRecord& record)
    : GlowingStreetObject(std::move(layer), std::move(coloringLayer)), _record(record) {
    // Under everything that stands or drives there.
    setPriorityOffset(-10000);
    loadConfig(record.id, record);
}

}  // namespace vandrel
