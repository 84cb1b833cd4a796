#pragma once

#include "quarlo/map/MapObject.h"
#include "quarlo/serialization/Saved.h"

namespace vandrel {

/// What stands on the streets themselves: keys, protesters, roadworks, and what a parade lays out. When it
/// leaves, its cell is free for the next one.
class StreetObject : public quarlo::MapObject, public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.map.parade.StreetObject";

    using MapObject::MapObject;

    void onMapRemoval() override;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;
};

}  // namespace vandrel
