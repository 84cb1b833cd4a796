/*
 * Shows a SkeletonObject as an element of a screen. The skeleton is made from the description at
 * the first show, stays with the element when it hides, and is given up when setRig brings another
 * description. What is chosen before that is either kept here and applied by onShow, or lies in
 * maps and settings that the skeleton shares; other calls go through shown(), which logs that they
 * are lost. Hiding may take time: with a callback for it, the skeleton stays on its layer until it
 * is destroyed, and a task keeps the screen's elements alive meanwhile.
 */
#include "quarlo/ui/elements/Rig.h"

#include "quarlo/events/Events.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/system/PropFactory.h"
#include "quarlo/touches/TouchInputService.h"
#include "quarlo/ui/elements/ElementRegistry.h"

#include <utility>

namespace quarlo {
namespace {

constinit const Logger rigLog(Rig::kClassName);

/// Runs the first, then the second.
template <class... Arguments>
std::function<void(Arguments...)> chained(std::function<void(Arguments...)> first,
                                          std::function<void(Arguments...)> second) {
    // With nothing before it the second stands alone, so the first callback that is added needs no
    // special case.
    if (!first) return second;
    return [first = std::move(first), second = std::move(second)](Arguments... arguments) {
        first(arguments...);
        second(arguments...);
    };
}

// Climbs to the element without a parent, which is the one that keeps the whole tree alive when it
// is held.
std::shared_ptr<UIElement> rootOf(UIElement& element) {
    const auto parent = element.getParent();
    return parent ? rootOf(*parent) : element.shared_from_this();
}

}  // namespace

Rig::Rig(const UIDescription& description) : UIElement(description) {
    setTouchable(true);
    setRig(description);
    // These two only add callbacks, so those that the screen adds later run after them.
    if (!description.comesAndGoes) return;
    initDefaultShow();
    initDefaultHide();
}

Rig::~Rig() = default;

void Rig::setRig(const UIDescription& description) {
    _description = {.rig = description.rig, .offset = description.offset, .method = description.method};
    if (_description.rig && !_description.rig->scale) _description.rig->scale = 1;
    if (!_skeleton) return;
    // It is destroyed at once, but the object is freed later by the delayed function. The move
    // leaves _skeleton empty, so the next onShow makes one from the new description. This also
    // keeps the rule that there is a skeleton only while _description.rig is set, on which
    // reportMistakes relies.
    _skeleton->destroy();
    // One of its own buttons or animations may be calling.
    pelk::performAfterDelay(0, [old = std::shared_ptr(std::move(_skeleton))] {});
}

// Showing

void Rig::onShow() {
    if (!_description.rig) return;
    // After a hide the same skeleton comes back, with the texts and attachments that it was given.
    if (_skeleton) {
        _skeleton->show(getDrawingLayer());
    } else {
        makeSkeleton();
    }
    if (!_skin.empty()) _skeleton->setSkin(_skin);
    _skeleton->start();
    if (_onShown && !getOwner().hasGone()) _onShown(*_skeleton);
    // After the callbacks, so a picture chosen from outside wins over one that they set. The
    // exchange empties the map: each choice is handed over once, and a skeleton made after a later
    // setRig doesn't get it again, unlike skin and shader, which stay in their fields.
    for (auto& [slotName, attachment] : std::exchange(_attachments, {})) {
        _skeleton->setAttachment(slotName, attachment.name, std::move(attachment.picture));
    }
    if (_shader) _skeleton->setShader(_shader);
    // The registry calls updatePlaceholder once pictures have arrived.
    if (_skeleton->isPlaceholder()) elementRegistry().addPlaceholder(shared_from_this());
}

void Rig::makeSkeleton() {
    // The depth may have changed since the description was stored.
    _description.depth = getDepth();
    // Touches and animation callbacks are shared, not handed over: what is added to the maps later
    // counts for this skeleton, too. _allActions is replaced as a whole instead, so a later one
    // waits for the next skeleton.
    _skeleton = PropFactory::skeletonObject<SkeletonObject>(
        getDrawingLayer(), _description,
        {.touches = _touches, .animations = _animations, .owner = getOwner(), .allActions = _allActions});
    _skeleton->getMainProp().setParent(&getTransformation());
    _skeleton->setScissorRect(getChildrenClipping());
    // Whoever made the screen may still be filling it in.
    pelk::performAfterDelay(0, [waiting = weak_from_this()] {
        // By now the element may be gone, hidden, or without this skeleton after setRig.
        const auto element = std::static_pointer_cast<Rig>(waiting.lock());
        if (element && element->isShowing() && element->_skeleton) element->reportMistakes();
    });
}

SkeletonObject* Rig::shown(const char* call) const {
    // Only the lack of a skeleton counts. While the element is hidden again, calls still reach the
    // one it has.
    if (!_skeleton)
        rigLog.once(LogLevel::warn, call, "is lost on", getId(), "of", getScreenName(), "until it shows");
    return _skeleton.get();
}

void Rig::reportMistakes() const {
    for (const std::string& mistake : _skeleton->findMistakes()) {
        rigLog.once(LogLevel::error, _description.rig->file, "on", getScreenName(), "has no", mistake);
    }
}

void Rig::onHide() {
    if (!_skeleton) return;
    _skeleton->stop();
    // Without a callback nobody would destroy it later, and callbacks must not run for an owner
    // that has gone.
    if (!_onHidden || getOwner().hasGone()) return _skeleton->destroy();
    _onHidden(*_skeleton);
    // The callback may have destroyed the skeleton at once, and then there is nothing to wait for.
    if (!isOnScreen()) return;
    // The root is held as well as this element, since the skeleton's place hangs from the
    // transformations of its parents. The task ends when the skeleton has left its layer or the
    // element shows again.
    pelk::start(keepUntilGone(rootOf(*this), std::static_pointer_cast<Rig>(shared_from_this())));
}

// Not the same as isShowing(): while a hide animation plays, the element no longer shows but its
// skeleton is still on a layer.
bool Rig::isOnScreen() const { return _skeleton && _skeleton->getMainProp().getLayer(); }

// The screen may have been dropped by then, but what leaves it does so from its place.
pelk::Task Rig::keepUntilGone(std::shared_ptr<UIElement> /*root*/, std::shared_ptr<Rig> rig) {
    while (!rig->isShowing() && rig->isOnScreen()) co_await pelk::nextFrame();
}

void Rig::addStateCallback(StateType state, StateCallback callback) {
    StateCallback& last = state == StateType::show ? _onShown : _onHidden;
    // Three callbacks a, b and c become ((a, b), c) and run in the order in which they were added.
    last = chained(std::move(last), std::move(callback));
}

void Rig::initDefaultShow() {
    addStateCallback(StateType::show, [](SkeletonObject& skeleton) {
        // With both animations "show" plays once and leads into "idle"; with "show" alone nothing
        // follows it; with "idle" alone that loops from the start. A skeleton with neither is left
        // as it is.
        if (skeleton.hasAnimation("show")) {
            skeleton.switchAnimation("show", Playing::once, {}, skeleton.hasAnimation("idle") ? "idle" : "");
        } else if (skeleton.hasAnimation("idle")) {
            skeleton.switchAnimation("idle", Playing::inLoop);
        }
    });
}

void Rig::initDefaultHide() {
    addStateCallback(StateType::hide, [this](SkeletonObject& skeleton) {
        // Somebody has to destroy the skeleton once a hide callback exists, because onHide then
        // leaves it to the callback.
        if (!skeleton.hasAnimation("hide")) return skeleton.destroy();
        skeleton.switchAnimation("hide", Playing::once, [this, &skeleton] {
            // The element may have been shown again while the animation played, and then the
            // skeleton is in use.
            if (!isShowing()) skeleton.destroy();
        });
    });
}

void Rig::applyDepth() {
    UIElement::applyDepth();
    // makeSkeleton takes the depth of its moment; later changes reach the skeleton here.
    if (_skeleton) _skeleton->setPriority(getDepth(), 2 * getDepthScale());
}

pelk::Prop& Rig::showInSlot(const std::shared_ptr<pelk::Layer>& layer) {
    show(layer);
    // Without a rig there is no skeleton even after show(), so the slot gets the element's own
    // node.
    return _skeleton ? _skeleton->getMainProp() : getTransformation();
}

bool Rig::updatePlaceholder() {
    // true takes the element off the registry's list, false puts it back for the next pack. A
    // hidden one may leave the list, because onShow enters it again if it still shows a
    // placeholder.
    if (!_skeleton || !isOnScreen() || !_skeleton->isPlaceholder()) return true;
    const bool hasArrived = _skeleton->updatePlaceholder();
    _skeleton->start();
    return hasArrived;
}

// Touches

void Rig::onTap(const std::string& slotName, std::function<void()> action) {
    // Takes the place of any other action for a lift on this slot, and answers true to keep the
    // touch from others.
    addTouchCallback(slotName, Touch::Type::up, [action = std::move(action)](const auto&, UIElement*) {
        action();
        return true;
    });
}

void Rig::addTouchCallback(const std::string& slotName, Touch::Type type, TouchAction action) {
    (*_touches)[slotName][type] = std::move(action);
}

void Rig::removeTouchCallback(const std::string& slotName, Touch::Type type) {
    const auto slot = _touches->find(slotName);
    if (slot == _touches->end()) return;
    slot->second.erase(type);
    // No slot stays in the map without an action.
    if (slot->second.empty()) _touches->erase(slot);
}

bool Rig::handleTouch(const std::shared_ptr<Touch>& touch) {
    if (touch->isHandled() || !isShowing() || !_skeleton || !isTouchable()) return false;
    const Owner owner = getOwner();
    // Held before the question whether it has gone, so that the owner can't go between the answer
    // and the end of the action.
    const auto ownerKeptAlive = owner.hold();
    if (owner.hasGone()) return false;
    // The touch service may bar elements by their id, except on layers that let all touches
    // through.
    if (!getLayer()->allTouches && !touchInputService().canTouchLabel(getId())) return false;
    const bool isLift = touch->getType() == Touch::Type::up;
    if (isLift && !touch->canTouchUI()) return false;

    const auto keptAlive = shared_from_this();  // a button may close the screen that it stands on
    // No action took the touch, so it stays open for other elements.
    if (!_skeleton->handleTouch(touch, this)) return false;
    touch->setCanSelect(false);
    // Told after the action has run, for lifts only, and not for a touch that merely drags.
    if (isLift && !touch->onlyDrags) events().fire(TouchedElement{getId()});
    return true;
}

bool Rig::isTouchInside(const Touch& touch) const {
    return _skeleton && _skeleton->isAtPoint(touch.getScreenPosition());
}

// Texts

void Rig::setString(const std::string& tag, const LocalizedString& text) {
    if (!_description.rig) return;
    // Stored in the settings first, where a skeleton made later finds it; one that exists is told
    // directly.
    _description.rig->strings[tag] = text;
    if (_skeleton) _skeleton->setString(tag, text);
}

void Rig::setStringSize(const std::string& tag, double size) {
    if (SkeletonObject* skeleton = shown("setStringSize")) skeleton->setStringSize(tag, size);
}

void Rig::spool(const std::string& tag, double lettersPerSecond) {
    if (SkeletonObject* skeleton = shown("spool")) skeleton->spool(tag, lettersPerSecond);
}

void Rig::revealTextBox(const std::string& tag) {
    if (SkeletonObject* skeleton = shown("revealTextBox")) skeleton->revealTextBox(tag);
}

bool Rig::isTextRevealed(const std::string& tag) const {
    // Without a skeleton the answer is true, so that nobody waits for a text that isn't there.
    return !_skeleton || _skeleton->isTextRevealed(tag);
}

SlotTextBox* Rig::getTextBox(const std::string& tag) const {
    return _skeleton ? _skeleton->getTextBox(tag) : nullptr;
}

// Slots

void Rig::setAttachment(const std::string& slotName, const std::string& attachmentName,
                        std::optional<SlotPicture> picture) {
    if (isShowing() && _skeleton) {
        _skeleton->setAttachment(slotName, attachmentName, std::move(picture));
    } else {
        // The last choice for a slot wins, whatever the attachment's name: two calls before the
        // show leave only the second. This also holds between a hide and the next show.
        _attachments.insert_or_assign(slotName, Attachment{attachmentName, std::move(picture)});
    }
}

void Rig::setSlotColor(const std::string& slotName, std::optional<pelk::Color> color) {
    if (SkeletonObject* skeleton = shown("setSlotColor")) skeleton->setSlotColor(slotName, color);
}

void Rig::setSkin(const std::string& name) {
    // Kept for onShow, which sets it again at each show unless it is empty.
    _skin = name;
    if (_skeleton) _skeleton->setSkin(name);
}

pelk::Prop* Rig::getPropBySlot(const std::string& slotName) const {
    return _skeleton ? _skeleton->getPropBySlot(slotName) : nullptr;
}

const pelk::RegionAttachment* Rig::getAttachment(const std::string& slotName,
                                                 const std::string& attachmentName) const {
    // Even a skeleton may have no pose, so both are asked for.
    const pelk::SkeletonPose* pose = _skeleton ? _skeleton->getPose() : nullptr;
    return pose ? pose->getAttachment(slotName, attachmentName) : nullptr;
}

const pelk::SkeletonPose::Slot* Rig::findSlot(const std::string& slotName) const {
    const pelk::SkeletonPose* pose = _skeleton ? _skeleton->getPose() : nullptr;
    return pose ? pose->findSlot(slotName) : nullptr;
}

// Animations

void Rig::switchAnimation(const std::string& name, Playing playing, std::function<void()> onEnd,
                          const std::string& idleAnimation) {
    // When the call is lost, onEnd is lost with it and doesn't run.
    if (SkeletonObject* skeleton = shown("switchAnimation"))
        skeleton->switchAnimation(name, playing, std::move(onEnd), idleAnimation);
}

std::string Rig::getCurrentAnimation() const { return _skeleton ? _skeleton->getCurrentAnimation() : ""; }

void Rig::addAnimationCallback(const std::string& name, std::function<void()> onEnd) {
    // A new name starts with an empty function, which chained replaces by onEnd alone.
    auto& last = (*_animations)[name];
    last = chained(std::move(last), std::move(onEnd));
}

void Rig::setAnimationCallback(const std::string& id, const std::string& fileAnimation, double seconds,
                               std::function<void()> callback) {
    if (SkeletonObject* skeleton = shown("setAnimationCallback"))
        skeleton->setAnimationCallback(id, fileAnimation, seconds, std::move(callback));
}

void Rig::setForceTime(std::optional<double> seconds) {
    if (SkeletonObject* skeleton = shown("setForceTime")) skeleton->setForceTime(seconds);
}

void Rig::animateToTime(double endTime, double seconds, pelk::Easing easing) {
    if (SkeletonObject* skeleton = shown("animateToTime")) skeleton->animateToTime(endTime, seconds, easing);
}

void Rig::forceUpdate() {
    if (_skeleton) _skeleton->forceUpdate();
}

// Place and look

std::vector<pelk::Prop*> Rig::getProps() const {
    auto props = UIElement::getProps();
    // Left out during a hide animation, though the skeleton can still be seen then.
    if (isShowing() && _skeleton) props.push_back(&_skeleton->getMainProp());
    return props;
}

void Rig::position(pelk::Vec2 place) {
    if (SkeletonObject* skeleton = shown("position")) skeleton->position(place);
}

void Rig::setOffset(pelk::Vec2 offset) {
    // Kept in the description for the next skeleton, too. position() above is not kept.
    _description.offset = offset;
    if (_skeleton) _skeleton->setOffset(offset);
}

void Rig::setColor(pelk::Color color) {
    if (SkeletonObject* skeleton = shown("setColor")) skeleton->setColor(color);
}

void Rig::setShader(const std::shared_ptr<pelk::Shader>& shader) {
    UIElement::setShader(shader);
    // onShow sets it again at each show, so it also reaches a skeleton that doesn't exist yet.
    _shader = shader;
    if (_skeleton) _skeleton->setShader(shader);
}

void Rig::setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    UIElement::setClipping(rect);
    // A skeleton made later gets its clipping in makeSkeleton.
    if (_skeleton) _skeleton->setScissorRect(rect);
}

}  // namespace quarlo
