#pragma once

#include "quarlo/map/GameObject.h"
#include "vandrel/game/map/bubbles/ZoomFade.h"

#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// How a bubble follows the camera.
struct BubbleMotion {
    static constexpr double ZOOM_COEFFICIENT = 1.1, MOVE_COEFFICIENT = 500;

    double size = ZOOM_COEFFICIENT;     ///< in the nearest view; twice that in the farthest
    double sinking = MOVE_COEFFICIENT;  ///< units that it comes down on the way there
    bool grows = true;
    bool fades = true;
    double opacity = 1;
    bool staysForParades = false;  ///< others don't cover what lies on the streets
};

class BubbleBase;
/// A screen has to answer the tap.
struct TouchedBubble {
    static constexpr const char* name = "touchedBubble";
    std::shared_ptr<BubbleBase> bubble;
};

/// A sign over something on the map that tells the player one thing about it. Its owner creates it, calls
/// `show` and `hide`, gives it its own priority and a share of `InFront`, and destroys it.
class BubbleBase : public quarlo::GameObject, public std::enable_shared_from_this<BubbleBase> {
public:
    static constexpr double OFFSET_BY_VERTICAL_SIZE = 90;
    /// How high over its place a bubble stands on something of that size.
    [[nodiscard]] static constexpr double heightOver(int verticalSize) {
        return OFFSET_BY_VERTICAL_SIZE * (verticalSize + 1);
    }

    /// Over `owner`, whom it follows, at the height of its roof; or on the ground when there is none. `id` is
    /// that by which taps find it.
    BubbleBase(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<quarlo::GameObject>& owner,
               const char* id, quarlo::DrawableDescription look, BubbleMotion motion = {});

    /// nullptr when it stands over a cell, or when the owner is gone.
    template <class Owner>
    [[nodiscard]] std::shared_ptr<Owner> getOwner() const {
        return std::dynamic_pointer_cast<Owner>(_owner.lock());
    }

    /// Pops up, once, and is updated every frame from then on.
    virtual void show();
    /// Plays its end before it is gone. It may be shown again.
    virtual void hide();
    [[nodiscard]] bool isShown() const { return _isShown; }

    /// How far it stands from the place that the camera gives it.
    void setOffset(pelk::Vec2 offset) { _offset = offset; }
    /// Where on the map its picture stands once the camera has that zoom.
    [[nodiscard]] pelk::Vec2 placeAtZoom(double zoom) const;
    void switchAnimation(const std::string& name, pelk::Playing playing,
                         const std::function<void()>& onEnd = {}, const std::string& idleAnimation = {});

    void update(double seconds) override;
    void destroy() override;

protected:
    [[nodiscard]] BubbleMotion& motion() { return _motion; }
    /// Where it stands when it has no owner to follow.
    void setGround(pelk::Vec2 ground) { _ground = ground; }
    /// Hardly visible ones don't answer taps.
    [[nodiscard]] bool canBeSeen() const { return _fade.opacity() > 0.1; }

private:
    void scaleBubbleSize();
    [[nodiscard]] double sizeFrom(double distance) const { return (1 + distance) * _motion.size; }
    [[nodiscard]] pelk::Vec2 footFrom(double distance) const {
        return _ground + _offset - pelk::Vec2{0, distance * _motion.sinking};
    }
    [[nodiscard]] bool knows(const char* animation) const;

    std::weak_ptr<quarlo::GameObject> _owner;
    BubbleMotion _motion;
    pelk::Vec2 _ground, _offset;
    ZoomFade _fade;
    bool _isShown = false;
};

/// Takes a sign off the map, if its owner shows one.
template <class Sign>
void endBubble(std::shared_ptr<Sign>& sign) {
    if (sign) std::exchange(sign, nullptr)->destroy();
}

}  // namespace vandrel
