#include "vandrel/game/map/street/Key.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/events/Events.h"
#include "vandrel/game/map/street/KeyController.h"
#include "vandrel/game/player/Wallet.h"

#include <utility>

namespace vandrel {

Key::Key(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
         const KeyRecord& record)
    : GlowingStreetObject(std::move(layer), std::move(coloringLayer)), _record(record) {
    // Under everything that stands or drives there.
    setPriorityOffset(-10000);
    loadConfig(record.id, record);
}

void Key::collect(KeyCollector& flotilla) {
    const std::shared_ptr<Key> keptAlive = shared_from_this();
    wallet().addKey(getId());
    quarlo::events().fire(CollectedKey{keptAlive});
    getKeyController().removeKey(*this);
    flotilla.collectedKey(getId());
    quarlo::audioService().playSound("parade_collect_item");
}

}  // namespace vandrel
