/*
 * Drives one skeleton on a screen: a game loop moves the animation state on, the state is applied
 * to the skeleton's pose, and the skeleton then brings its props in line with that pose. Time
 * callbacks come after that, since they may choose another animation or end this object. Calls
 * about texts, pictures, colours and layers go on to the skeleton. The state and the touches exist
 * only together with the skeleton, so methods called from outside have to test for it first.
 */
#include "quarlo/rig/ScriptSkeletonObject.h"

#include "pelk/Platform.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/SkeletonFiles.h"
#include "quarlo/rig/mistakes.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quarlo {
namespace {

constinit const Logger scriptSkeletonObjectLog(ScriptSkeletonObject::kClassName);

}  // namespace

ScriptSkeletonObject::ScriptSkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                                           RigCallbacks callbacks)
    : SkeletonObject(std::move(layer), std::move(description), std::move(callbacks)) {
    // The skeleton shares these settings: what setString() writes into them later is there when a
    // further prop is built.
    _skeleton = skeletonFiles().rigSkeleton(getRig()->file, _layer, getRig(), scale());
    if (!_skeleton) return;
    // A pooled one may have been made before the file was last read.
    _state.emplace(_skeleton->getPose().getData());
    _state->setCachePerSecond(getRig()->fps);
    _touches = std::make_unique<SlotTouches>(*_skeleton, getRig(), this->getCallbacks().touches);
    for (const auto& [tag, text] : getRig()->strings) followLanguage(tag, text);
    // The description's depth wins over the rig's priority; without either it is 0. The call also
    // updates the skeleton, which makes the first props of a new one.
    setPriority(this->getDescription().depth.value_or(getRig()->priority.value_or(0)));
    position({});
}

std::string ScriptSkeletonObject::getCurrentAnimation() const {
    return _state && _state->current() ? _state->current()->name : "";
}

double ScriptSkeletonObject::getAnimationLength() const {
    return _state && _state->current() ? _state->current()->duration : 0;
}

void ScriptSkeletonObject::setStartTime(double seconds) {
    if (_state) _state->setStartTime(seconds);
}

bool ScriptSkeletonObject::setAnimation(const std::string& fileAnimation, Playing playing) {
    if (!_state) return false;
    // What the last animation leaves behind counts, also when its last moments were not shown.
    _state->apply(_skeleton->getPose());
    if (!_state->setAnimation(fileAnimation, playing)) {
        scriptSkeletonObjectLog.error("Animation not found:", fileAnimation, "in", getRig()->file);
        return false;
    }
    showPose();
    return true;
}

// Shows the pose itself, because update() returns early while _isHeld. An empty time changes
// nothing.
void ScriptSkeletonObject::holdAt(std::optional<double> seconds) {
    if (!_state || !seconds) return;
    _state->setStartTime(*seconds);
    showPose();
    // Whoever drives the time may swing beyond the end and back: the pass isn't over with that.
    if (_state->current()) tellTimed();
}

// Needs the state, and with it the skeleton; the callers have tested for that. Applying changes
// only the pose, the update then moves the props.
void ScriptSkeletonObject::showPose() {
    _state->apply(_skeleton->getPose());
    _skeleton->update();
}

void ScriptSkeletonObject::onStart() { setCulling(_isCulled); }

void ScriptSkeletonObject::setCulling(bool cull) {
    _isCulled = cull;
    if (cull) return _loop.stop();
    if (!_loop.isBusy()) _loop = GameLoop([this](double seconds) { update(seconds); });
}

void ScriptSkeletonObject::update(double seconds) {
    if (_isHeld || !_state) return;
    // Without a frame rate each call is a step. The test also keeps 1 / fps below from dividing by
    // zero.
    if (getRig()->fps <= 0) return step(seconds);
    // Time adds up until a frame is due. With fps 10 the limit is 0.1: steps of 0.04 give 0.04,
    // 0.08, 0.12, and the third passes on the whole 0.12 and leaves 0, so no time is lost.
    _unseenTime += pelk::platform().clock.simStep();
    if (_unseenTime >= 1 / getRig()->fps) step(std::exchange(_unseenTime, 0));
}

// The clock goes on while the root is hidden, so callbacks and the end still come; only the pose
// stays behind. tellTime() has to be last, because its callbacks may destroy this object.
void ScriptSkeletonObject::step(double seconds) {
    _state->update(seconds);
    if (_skeleton->root().isShown()) showPose();
    tellTime();
}

void ScriptSkeletonObject::tellTimed() {
    const pelk::SkeletonAnimation& animation = *_state->current();
    const double time = _state->time(), length = animation.duration;
    // Callbacks count time within one pass. With length 2 and time 5, a looping animation is at
    // fmod(5, 2) = 1, and one that plays once stays at 2. Length 0 must not reach fmod, which
    // would give NaN.
    const double timeInPass =
        _state->isLooping() && length > 0 ? std::fmod(time, length) : std::min(time, length);
    updateTimedAnimationCallbacks(animation.name, timeInPass);
}

void ScriptSkeletonObject::tellTime() {
    if (!_state->current()) return;
    // Taken before the callbacks run: if one of them destroys this object, no member may be
    // touched afterwards.
    const std::weak_ptr<void> alive = getLife();
    tellTimed();
    if (alive.expired()) return;
    // The callbacks may have chosen another one, which has only begun.
    const pelk::SkeletonAnimation* current = _state->current();
    // Strictly beyond the end: with length 2 it isn't complete at 2, but at 2.1 it is.
    if (!_state->isLooping() && current && _state->time() > current->duration) animationComplete();
}

std::vector<pelk::Prop*> ScriptSkeletonObject::getExtraProps() const {
    std::vector<pelk::Prop*> props;
    if (!_skeleton) return props;
    for (const auto& prop : _skeleton->getProps()) props.push_back(&prop->prop());
    return props;
}

void ScriptSkeletonObject::setPriority(double priority, double step) {
    if (_skeleton) _skeleton->setPriority(priority, step);
}

void ScriptSkeletonObject::setScissorRect(std::shared_ptr<pelk::ScissorRect> rect) {
    if (_skeleton) _skeleton->setScissorRect(std::move(rect));
}

// Changes the pose alone, as setToBindPose() does; the props follow at the skeleton's next update.
// setSkin() updates at once.
void ScriptSkeletonObject::setFlip(bool x, bool y) {
    if (_skeleton) _skeleton->getPose().setFlip(x, y);
}

void ScriptSkeletonObject::setToBindPose() {
    if (_skeleton) _skeleton->getPose().setToBindPose();
}

void ScriptSkeletonObject::setSkin(const std::string& name) {
    if (!_skeleton) return;
    _skeleton->setSkin(name);
    _skeleton->update();
}

void ScriptSkeletonObject::setShader(std::shared_ptr<pelk::Shader> shader) {
    if (_skeleton) _skeleton->setShader(shader);
}

void ScriptSkeletonObject::hide() {
    if (_skeleton) _skeleton->removeFromLayer();
}

void ScriptSkeletonObject::show(std::shared_ptr<pelk::Layer> layer) {
    _layer = std::move(layer);
    if (!_skeleton) return;
    _skeleton->addToLayer(_layer);
    _skeleton->update();
}

void ScriptSkeletonObject::destroy() {
    SkeletonObject::destroy();
    _loop.stop();
}

bool ScriptSkeletonObject::handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element) {
    return _touches && _touches->handleTouch(touch, element);
}

bool ScriptSkeletonObject::isAtPoint(pelk::Vec2 window, double margin) const {
    return _skeleton && !_skeleton->propsAtPoint(window, margin).empty();
}

void ScriptSkeletonObject::setString(const std::string& tag, const LocalizedString& text) {
    getRig()->strings[tag] = text;
    followLanguage(tag, text);
    eachTextBox(tag, [&](SlotTextBox& box) { box.setString(text.get()); });
}

void ScriptSkeletonObject::followLanguage(const std::string& tag, const LocalizedString& text) {
    // What followed the tag before goes first, so a plain text set after a localized one leaves no
    // old entry behind.
    _liveTexts.erase(tag);
    if (!text.isLocalizedString()) return;
    _liveTexts[tag] = text.setCallback([this, tag](const std::string& changed) {
        eachTextBox(tag, [&](SlotTextBox& box) { box.setString(changed); });
    });
}

void ScriptSkeletonObject::setStringSize(const std::string& tag, double size) {
    eachTextBox(tag, [&](SlotTextBox& box) { box.setTextSize(size); });
}

void ScriptSkeletonObject::spool(const std::string& tag, double lettersPerSecond) {
    eachTextBox(tag, [&](SlotTextBox& box) { box.spool(box.getString(), lettersPerSecond); });
}

void ScriptSkeletonObject::revealTextBox(const std::string& tag) {
    eachTextBox(tag, [&](SlotTextBox& box) { box.revealAll(); });
}

bool ScriptSkeletonObject::isTextRevealed(const std::string& tag) const {
    const SlotTextBox* box = getTextBox(tag);
    return !box || !box->isSpooling();
}

// The last box with some width wins, else the last of all: widths 80, 200, 0 give the second,
// widths 0, 0, 0 the third.
SlotTextBox* ScriptSkeletonObject::getTextBox(const std::string& tag) const {
    SlotTextBox *last = nullptr, *roomy = nullptr;
    eachTextBox(tag, [&](SlotTextBox& box) {
        last = &box;
        // Another skin's slot of the same tag has no room.
        if (box.getRect().width() != 0) roomy = &box;
    });
    return roomy ? roomy : last;
}

void ScriptSkeletonObject::eachTextBox(const std::string& tag,
                                       const std::function<void(SlotTextBox&)>& visit) const {
    if (_skeleton) _skeleton->eachTextBox(tag, visit);
}

pelk::Prop* ScriptSkeletonObject::setAttachment(const std::string& slotName,
                                                const std::string& attachmentName,
                                                std::optional<SlotPicture> picture) {
    return _skeleton ? _skeleton->renewAttachment(slotName, attachmentName, std::move(picture)) : nullptr;
}

pelk::Prop* ScriptSkeletonObject::getPropBySlot(const std::string& slotName) const {
    SlotProp* prop = _skeleton ? _skeleton->findProp(slotName) : nullptr;
    return prop ? &prop->prop() : nullptr;
}

void ScriptSkeletonObject::setSlotColor(const std::string& slotName, std::optional<pelk::Color> color) {
    if (SlotProp* prop = _skeleton ? _skeleton->findProp(slotName) : nullptr) prop->setColor(color);
}

void ScriptSkeletonObject::setShader(const std::string& slotName, std::shared_ptr<pelk::Shader> shader) {
    if (_skeleton) _skeleton->setShader(slotName, shader);
}

// Reaches the props made so far; one that is made later doesn't get the colour from here.
void ScriptSkeletonObject::setColor(std::optional<pelk::Color> color) {
    if (!_skeleton) return;
    _skeleton->root().setColor(pelk::Color{});
    for (const auto& prop : _skeleton->getProps()) prop->setColor(color);
}

std::vector<std::string> ScriptSkeletonObject::findMistakes() const {
    if (!_skeleton) return {"skeleton"};
    // Inside the class the plain name would find this method and hide the free function, hence the
    // quarlo::.
    return quarlo::findMistakes(*getRig(), *_skeleton, getCallbacks().touches.get());
}

}  // namespace quarlo
