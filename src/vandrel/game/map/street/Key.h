#pragma once

#include "vandrel/config/keys.h"
#include "vandrel/game/map/street/GlowingStreetObject.h"

#include <memory>
#include <string>

namespace vandrel {

class Key;
struct CollectedKey {
    static constexpr const char* name = "collectedKey";
    std::shared_ptr<Key> key;  ///< still on the map
};

/// Who picks keys up, and counts them.
class KeyCollector {
public:
    virtual void collectedKey(const std::string& kind) = 0;

protected:
    ~KeyCollector() = default;
};

/// A key on the road, for the parade to pick up.
class Key : public GlowingStreetObject, public std::enable_shared_from_this<Key> {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Key";

    Key(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
        const KeyRecord& record);

    [[nodiscard]] const KeyRecord& record() const { return _record; }
    /// Gives the key to the player, and takes it off the road.
    void collect(KeyCollector& flotilla);
    [[nodiscard]] std::string_view className() const override { return kClassName; }

private:
    const KeyRecord& _record;
};

}  // namespace vandrel
