#include "quarlo/rig/SkeletonObject.h"

#include "pelk/Platform.h"
#include "pelk/base/guard.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/rig/PELKSkeletonObject.h"
#include "quarlo/rig/ScriptSkeletonObject.h"
#include "quarlo/system/Unpacker.h"

#include <utility>

namespace quarlo {

std::unique_ptr<SkeletonObject> SkeletonObject::create(std::shared_ptr<pelk::Layer> layer,
                                                       RigDescription description, RigCallbacks callbacks) {
    const RigRuntime runtime = description.rig->runtime;
    if (!pelk::expect(runtime != RigRuntime::extended, "RigObject shows extended skeletons") ||
        runtime == RigRuntime::script) {
        return std::make_unique<ScriptSkeletonObject>(std::move(layer), std::move(description),
                                                      std::move(callbacks));
    }
    return std::make_unique<PELKSkeletonObject>(std::move(layer), std::move(description),
                                                std::move(callbacks));
}

SkeletonObject::SkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                               RigCallbacks callbacks)
    : _layer(std::move(layer)), _description(std::move(description)), _callbacks(std::move(callbacks)) {}

SkeletonObject::~SkeletonObject() { _missedEnd.stop(); }

double SkeletonObject::scaleOf(const RigDescription& description) {
    return description.rig->scale ? *description.rig->scale * unpacker().multiplier(description.method) : 1;
}

pelk::Vec2 SkeletonObject::getScaledOffset() const {
    return unpacker().unpack(_description.method, _description.offset);
}

pelk::Move SkeletonObject::animatePosition(pelk::Vec2 place, double duration, pelk::Easing easing) {
    return getMainProp().seekLoc(place + getScaledOffset(), duration, easing);
}

void SkeletonObject::start() {
    if (_running) return;
    _running = true;
    if (!_assigned) switchAnimation("idle", Playing::inLoop);
    onStart();
}

void SkeletonObject::stop() {
    if (!_running) return;
    _running = false;
    _timeMove.stop();
    onStop();
}

void SkeletonObject::destroy() {
    stop();
    hide();
    _layer = nullptr;
}

bool SkeletonObject::hasAnimation(const std::string& name) const {
    return getRig()->animations.contains(name);
}

void SkeletonObject::switchAnimation(const std::string& name, Playing playing, std::function<void()> onEnd,
                                     const std::string& idleAnimation) {
    const auto named = getRig()->animations.find(name);
    const bool isPlaying = setAnimation(named == getRig()->animations.end() ? name : named->second, playing);
    if (const auto sound = getRig()->sounds.find(name); sound != getRig()->sounds.end()) {
        audioService().playSound(sound->second);
    }

    _assigned = true;
    _looping = playing == Playing::inLoop;
    _isHeld = false;
    _onEnd = nullptr;
    _missedEnd.stop();
    if (_looping) {
        _lastLoop = name;
    } else {
        if (!idleAnimation.empty()) _lastLoop = idleAnimation;
        _onEnd = [owners = _callbacks.animations, name, onEnd = std::move(onEnd)] {
            if (owners && owners->contains(name)) owners->at(name)();
            if (onEnd) onEnd();
        };
        // Whoever waits for the end of what can't be played has waited a frame.
        if (!isPlaying) _missedEnd = pelk::performAfterDelay(0, [this] { animationComplete(); });
    }

    if (getRig()->forceTime.empty()) return;
    const auto held = getRig()->forceTime.find(name);
    setForceTime(held == getRig()->forceTime.end() ? std::nullopt : std::optional(held->second));
}

void SkeletonObject::animationComplete() {
    if (_looping || !_onEnd) return;
    const auto keptAlive = _callbacks.owner.hold();
    if (_callbacks.owner.hasGone()) return destroy();
    const auto onEnd = std::exchange(_onEnd, nullptr);
    if (loopsBeforeEnd()) {
        if (!_lastLoop.empty()) switchAnimation(std::string(_lastLoop), Playing::inLoop);
        return onEnd();
    }
    _assigned = false;
    const std::weak_ptr<void> alive = _alive;
    onEnd();
    // The callback may have chosen another animation, or ended this skeleton.
    if (alive.expired() || _assigned || _lastLoop.empty()) return;
    switchAnimation(std::string(_lastLoop), Playing::inLoop);
}

void SkeletonObject::setForceTime(std::optional<double> seconds) {
    _isHeld = seconds.has_value();
    _heldTime = seconds.value_or(-1);
    holdAt(seconds);
}

void SkeletonObject::animateToTime(double endTime, double duration, pelk::Easing easing) {
    const double startTime = std::max(_heldTime, 0.0);
    _timeMove.stop();
    if (!_running || startTime == endTime) return setForceTime(endTime);
    setForceTime(startTime);
    _timeMove = pelk::platform().moves.start(
        duration, easing, _alive,
        [this, startTime, endTime](double part) { setForceTime(startTime + (endTime - startTime) * part); });
    _timeMove.onStop([this, endTime] { setForceTime(endTime); });
}

void SkeletonObject::setAnimationCallback(const std::string& id, const std::string& fileAnimation,
                                          double seconds, std::function<void()> callback) {
    _timedCallbacks.try_emplace(id, TimedCallback{fileAnimation, seconds, std::move(callback)});
}

void SkeletonObject::updateTimedAnimationCallbacks(const std::string& fileAnimation, double seconds) {
    const auto keptAlive = _callbacks.owner.hold();
    if (_callbacks.owner.hasGone()) return;
    std::vector<std::function<void()>> due;
    for (auto& [id, timed] : _timedCallbacks) {
        if (timed.animation != fileAnimation) continue;
        if (timed.seconds <= seconds && !timed.fired) due.push_back(timed.callback);
        timed.fired = timed.seconds <= seconds;
    }
    for (const auto& callback : due) callback();
}

}  // namespace quarlo
