#pragma once

#include "vandrel/config/keys.h"
#include "vandrel/game/map/parade/GlowingStreetObject.h"

namespace vandrel {

/// A key on the road, for the parade to pick up.
class Key : public GlowingStreetObject {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.Key";
    struct EVENTS {
        static constexpr const char* CollectedKey =
            "collectedKey";  ///< the key, while it is still on the map
    };

    Key(std::shared_ptr<pelk::Layer> layer, std::shared_ptr<pelk::Layer> coloringLayer,
        const KeyRecord& record);

    [[nodiscard]] const KeyRecord& record() const { return _record; }
    [[nodiscard]] std::string_view className() const override { return kClassName; }

private:
    const KeyRecord& _record;
};

}  // namespace vandrel
