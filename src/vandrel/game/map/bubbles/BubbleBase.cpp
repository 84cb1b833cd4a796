#include "vandrel/game/map/bubbles/BubbleBase.h"

#include "quarlo/map/MapObject.h"
#include "vandrel/game/base/GameLoops.h"
#include "vandrel/game/map/MapController.h"
#include "vandrel/game/map/bubbles/ZoomFade.h"

namespace vandrel {
namespace {

using quarlo::GameObject;

/// The first layer stands above the owner's roof.
quarlo::DrawableDescription lifted(quarlo::DrawableDescription look, const GameObject* owner) {
    if (look.layers.empty()) return look;
    double& height = look.layers.front().offset.y;
    if (!owner) {
        height = 0;
        return look;
    }
    const auto* house = dynamic_cast<const quarlo::MapObject*>(owner);
    height += BubbleBase::heightOver(house ? house->getVerticalSize() : 0);
    return look;
}

}  // namespace

BubbleBase::BubbleBase(std::shared_ptr<pelk::Layer> layer, const std::shared_ptr<GameObject>& owner,
                       const char* id, quarlo::DrawableDescription look, BubbleMotion motion)
    : GameObject(std::move(layer)), _owner(owner), _motion(motion) {
    setPriorityOffset(100000);
    loadConfig(id, lifted(std::move(look), owner.get()));
    if (owner) getProp().setParent(&owner->getProp());
    setVisible(false);
}

void BubbleBase::show() {
    if (_isShown || isDestroyed()) return;
    _isShown = true;
    setVisible(true);
    scaleBubbleSize();
    gameLoops().addMapBubble(shared_from_this());
    if (knows("show")) switchAnimation("show", pelk::Playing::once, {}, "idle");
}

void BubbleBase::hide() {
    if (!_isShown) return;
    _isShown = false;
    gameLoops().removeMapBubble(*this);
    if (!knows("hide")) return setVisible(false);
    switchAnimation("hide", pelk::Playing::once, [waiting = weak_from_this()] {
        const auto bubble = waiting.lock();
        if (bubble && !bubble->_isShown) bubble->setVisible(false);
    });
}

bool BubbleBase::knows(const char* animation) const {
    const std::vector<quarlo::SkeletonObject*> skeletons = getRigSkeletons();
    return !skeletons.empty() && skeletons.front()->hasAnimation(animation);
}

void BubbleBase::switchAnimation(const std::string& name, pelk::Playing playing,
                                 const std::function<void()>& onEnd, const std::string& idleAnimation) {
    for (quarlo::SkeletonObject* skeleton : getRigSkeletons()) {
        skeleton->switchAnimation(name, playing, onEnd, idleAnimation);
    }
}

void BubbleBase::update(double seconds) {
    if (!_motion.staysForParades) {
        setVisible(!getMapController().showsParade());
        if (!isVisible()) return;
    }
    scaleBubbleSize();
    if (_motion.fades) _fade.adjustAlpha(seconds);
    const auto alpha = static_cast<float>(_fade.opacity() * _motion.opacity);
    getProp().setColor({alpha, alpha, alpha, alpha});
    GameObject::update(seconds);
}

void BubbleBase::scaleBubbleSize() {
    const double distance = _motion.grows ? viewDistance() : 0;
    getProp().setScl(sizeFrom(distance));
    getProp().setLoc(footFrom(distance));
}

pelk::Vec2 BubbleBase::placeAtZoom(double zoom) const {
    const double distance = _motion.grows ? viewDistance(zoom) : 0;
    const pelk::Vec2 owner = getProp().getWorldLoc() - getProp().getLoc();
    return owner + footFrom(distance) + getLayers().front()->node().getLoc() * sizeFrom(distance);
}

void BubbleBase::destroy() {
    if (isDestroyed()) return;
    _isShown = false;
    gameLoops().removeMapBubble(*this);
    GameObject::destroy();
}

}  // namespace vandrel
