#pragma once

namespace vandrel {

/// Something on the map that answers taps itself, before the building behind it: bubbles, roadworks,
/// protesters.
class Touchable {
public:
    /// Something on the map was tapped, a structure for example: the object.
    static constexpr const char* TOUCHED_MAP_OBJECT = "touched_map_object";

    virtual ~Touchable() = default;

    virtual void onTouch() = 0;
    /// Whether the player sees it well enough to mean it.
    [[nodiscard]] virtual bool isTouchable() const { return true; }
};

}  // namespace vandrel
