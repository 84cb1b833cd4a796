#pragma once

#include "quarlo/map/MapObject.h"
#include "quarlo/serialization/Saved.h"

#include <memory>
#include <optional>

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

/// How far in front of the street's own picture an object is drawn.
struct StreetDepth {
    double inFront = 100;
    std::optional<double> unordered{};  ///< its depth where the street has none yet; absent: it keeps its own
};
/// false when something stands there.
[[nodiscard]] bool placeOnStreet(const std::shared_ptr<StreetObject>& object, quarlo::Cell cell,
                                 StreetDepth depth = {});
/// For good; the houses that stepped back for it return.
void takeOffStreet(const std::shared_ptr<StreetObject>& object);

}  // namespace vandrel
