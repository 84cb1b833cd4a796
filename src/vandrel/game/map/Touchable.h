#pragma once

namespace vandrel {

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
