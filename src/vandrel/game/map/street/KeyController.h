#pragma once

#include "quarlo/events/Events.h"
#include "vandrel/game/map/street/Bag.h"
#include "vandrel/game/map/street/Key.h"
#include "vandrel/game/map/street/StreetObjects.h"

#include <memory>
#include <optional>
#include <vector>

namespace vandrel {

/// Lays keys on the streets, and gives them to the parades that come by.
class KeyController : public quarlo::EventHandler {
public:
    /// After a load: lays what the player's level brings, or waits until the tutorial allows keys.
    void attemptSpawnRandomKeys();
    /// After a parade.
    void refillKeys();
    /// Lays up to so many.
    void spawnRandomKey(int amount);
    [[nodiscard]] int getTotalKeysForPlayerLevel() const;

    [[nodiscard]] std::shared_ptr<Key> createKey(const KeyRecord& record) const;
    /// false where no key can lie.
    bool addKey(const std::shared_ptr<Key>& key, quarlo::Cell cell) { return _keys.place(key, cell); }
    /// A parade takes what lies around the cell.
    void checkVisitedKeyLocation(quarlo::Cell cell, KeyCollector& flotilla);
    void removeKey(const Key& key) { _keys.remove(key); }
    void clear() { _keys.clear(); }
    [[nodiscard]] const std::vector<std::shared_ptr<Key>>& getKeys() const { return _keys.all(); }

private:
    void handleEvent(const quarlo::Event& event) override;

    StreetObjects<Key> _keys;
    std::optional<int> _desiredKeys;  // to be laid once keys are allowed
    Bag<KeyRecord> _bag;
};

[[nodiscard]] KeyController& getKeyController();

}  // namespace vandrel
