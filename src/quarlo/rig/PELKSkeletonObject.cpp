/*
 * Shows a skeleton as a single prop, or a placeholder while its atlas is missing. build() picks
 * the model and sets _isPlaceholder; setAnimation() and setSkin() still note the names asked for,
 * so updatePlaceholder() can apply them to the real skeleton once the atlas exists. Touches on the
 * shown prop go from handleTouch() to performDefaultAction().
 */
#include "quarlo/rig/PELKSkeletonObject.h"

#include "pelk/files/files.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/system/DeckService.h"

namespace quarlo {
namespace {

constinit const Logger pelkSkeletonObjectLog(PELKSkeletonObject::kClassName);

}  // namespace

PELKSkeletonObject::PELKSkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                                       RigCallbacks callbacks)
    : SkeletonObject(std::move(layer), std::move(description), std::move(callbacks)), _skin(getRig()->skin) {
    build();
    setFlip(getRig()->flip.x, getRig()->flip.y);
    if (getRig()->needsAnimationCallback) {
        _prop.setOnComplete([this](std::size_t, int) { animationComplete(); });
    }
    if (_layer) _layer->insert(_prop);
    // The rig's own priority wins, then the description's depth, then 0. The parameter was moved
    // into the base, so the depth is read from there.
    _prop.setPriority(getRig()->priority.value_or(this->getDescription().depth.value_or(0)));
    position({});
}

bool PELKSkeletonObject::hasAtlas() const {
    return pelk::files::exists(deckService().pathForBundleFile(getRig()->atlas));
}

void PELKSkeletonObject::build() {
    auto model = skeletonFiles().load(getRig()->file, getRig()->atlas, scale());
    // Only a missing atlas calls for the placeholder. When the atlas is there but no model loads,
    // no new model is set.
    _isPlaceholder = !model && !hasAtlas();
    if (_isPlaceholder) {
        const SkeletonFiles::PlaceholderOverride& placeholder = skeletonFiles().getPlaceholder();
        model = skeletonFiles().load(placeholder.file, placeholder.atlas, scale());
    }
    if (!model) return;
    _prop.init(model);
    if (!_skin.empty()) setSkin(_skin);
}

double PELKSkeletonObject::getAnimationLength() const {
    return _prop.getAnimationLength(_animation).value_or(0);
}

bool PELKSkeletonObject::setAnimation(const std::string& fileAnimation, Playing playing) {
    // Noted before it is known to play, so that it can be asked for again after the placeholder.
    _animation = fileAnimation;
    bool isPlaying = false;
    if (_isPlaceholder) {
        (void)_prop.setAnimation("idle", Playing::inLoop);
    } else {
        isPlaying = _prop.setAnimation(fileAnimation, playing);
        if (!isPlaying)
            pelkSkeletonObjectLog.error("Animation not found:", fileAnimation, "in", getRig()->file);
    }
    // false only when the rig needs the completion callback and the requested animation is not
    // playing, which includes the placeholder's idle loop. Otherwise even an animation that was
    // not found gives true.
    return isPlaying || !getRig()->needsAnimationCallback;
}

void PELKSkeletonObject::setSkin(const std::string& name) {
    _skin = name;
    // The placeholder has none of the real skeleton's skins.
    if (!_isPlaceholder && !_prop.setSkin(name))
        pelkSkeletonObjectLog.error("Skin not found:", name, "in", getRig()->file);
}

void PELKSkeletonObject::onStart() {
    if (!getRig()->skipAnimStart) _prop.start();
}

void PELKSkeletonObject::hide() {
    if (_layer) _layer->remove(_prop);
}

void PELKSkeletonObject::show(std::shared_ptr<pelk::Layer> layer) {
    _layer = std::move(layer);
    if (_layer) _layer->insert(_prop);
}

bool PELKSkeletonObject::isAtPoint(pelk::Vec2 window, double margin) const {
    const pelk::Layer* layer = _prop.getLayer();
    // A prop outside any layer has no window coordinates to compare, so it is never hit.
    return layer && _prop.isShown() && _prop.inside(layer->wndToWorld(window), margin);
}

bool PELKSkeletonObject::handleTouch(const std::shared_ptr<Touch>& touch, UIElement* /*element*/) {
    return isAtPoint(touch->getScreenPosition()) && performDefaultAction(touch);
}

bool PELKSkeletonObject::performDefaultAction(const std::shared_ptr<Touch>& touch) {
    const RigCallbacks& callbacks = getCallbacks();
    const bool takesTouches = callbacks.touches && callbacks.touches->contains(wholeSkeleton);
    const auto actions = callbacks.allActions;
    if (!actions) return takesTouches;

    // The hold lasts until the method returns, over all the actions. With the owner gone the touch
    // still counts as taken, but no action runs.
    const auto keptAlive = callbacks.owner.hold();
    if (callbacks.owner.hasGone()) return true;
    const auto call = [&touch](const SkeletonTouches::Callback& action) {
        if (action) action(touch);
    };
    switch (touch->getType()) {
        case Touch::Type::down:
            _touchDown = touch;
            call(actions->touchDown);
            break;
        case Touch::Type::up:
            // Needs the touch that last went down here. If A goes down, then B, and A is lifted, A
            // gets only touchUp.
            if (_touchDown.lock() == touch) call(actions->touchUpInside);
            call(actions->touchUp);
            break;
        case Touch::Type::move:
            call(actions->touchMoved);
            break;
        case Touch::Type::cancel:
            break;
    }
    return true;
}

bool PELKSkeletonObject::updatePlaceholder() {
    if (!_isPlaceholder || !hasAtlas()) return false;
    stop();
    build();
    // Passes a copy because setAnimation() writes _animation.
    if (!_animation.empty()) switchAnimation(std::string(_animation), Playing::inLoop);
    return true;
}

}  // namespace quarlo
