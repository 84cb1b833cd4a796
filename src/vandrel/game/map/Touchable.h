#pragma once

#include <memory>

namespace quarlo {
class MapObject;
}

namespace vandrel {

struct TouchedMapObject {
    static constexpr const char* name = "touched_map_object";
    std::shared_ptr<quarlo::MapObject> object;  ///< a structure for example
};

/// Something on the map that answers taps itself, before the building behind it: bubbles, roadworks,
/// protesters.
class Touchable {
public:
    virtual ~Touchable() = default;

    virtual void onTouch() = 0;
    /// Whether the player sees it well enough to mean it.
    [[nodiscard]] virtual bool isTouchable() const { return true; }
};

}  // namespace vandrel
