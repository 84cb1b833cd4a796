/*
 * Keeps the part of an animated skeleton that doesn't depend on who draws it: which animation is
 * chosen, what follows a single pass, where time is held and which timed callbacks are due.
 * switchAnimation hands the file's name to the runtime through setAnimation, and the runtime
 * reports back through animationComplete and updateTimedAnimationCallbacks. Both of these hold the
 * owner first and run no callback once he has gone. Callbacks may end the skeleton, so after them
 * its members are only touched when it is known to live.
 */
#include "quarlo/rig/SkeletonObject.h"

#include "pelk/Platform.h"
#include "pelk/base/findValue.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/system/Unpacker.h"

#include <limits>
#include <utility>

namespace quarlo {

SkeletonObject::SkeletonObject(std::shared_ptr<pelk::Layer> layer, RigDescription description,
                               RigCallbacks callbacks)
    : _layer(std::move(layer)), _description(std::move(description)), _callbacks(std::move(callbacks)) {}

SkeletonObject::~SkeletonObject() = default;

// The multiplier counts only together with a scale from the settings: 0.5 with a multiplier of 3
// gives 1.5, but no scale gives 1.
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
    // A start after a stop keeps the animation that was chosen before.
    if (!_animationAssigned) switchAnimation("idle", Playing::inLoop);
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
    // A name that the settings don't know is taken as the file's own.
    const bool isPlaying = setAnimation(pelk::findValue(getRig()->animations, name).value_or(name), playing);
    if (const auto* sound = pelk::findIn(getRig()->sounds, name)) audioService().playSound(*sound);

    // Larger than any time, so the first report of the new animation counts as a new pass, unless
    // time is held.
    _timeInPass = std::numeric_limits<double>::max();
    _animationAssigned = true;
    _animationLooping = playing == Playing::inLoop;
    _isHeld = false;
    _animationFinishedCallback = nullptr;
    // An end still pending from the animation before must not be told for this one.
    _missedEnd.stop();
    if (_animationLooping) {
        _previousLoopedAnimation = name;
    } else {
        if (!idleAnimation.empty()) _previousLoopedAnimation = idleAnimation;
        // The table is searched only when the end comes, so entries that the owner adds meanwhile
        // still run.
        _animationFinishedCallback = [owners = _callbacks.animations, name, onEnd = std::move(onEnd)] {
            if (owners && owners->contains(name)) owners->at(name)();
            if (onEnd) onEnd();
        };
        // Whoever waits for the end of what can't be played has waited a frame.
        if (!isPlaying) _missedEnd = pelk::performAfterDelay(0, [this] { animationComplete(); });
    }

    if (!getRig()->forceTime.empty()) setForceTime(pelk::findValue(getRig()->forceTime, name));
}

void SkeletonObject::animationComplete() {
    if (_animationLooping || !_animationFinishedCallback) return;
    const auto keptAlive = _callbacks.owner.hold();
    if (_callbacks.owner.hasGone()) return destroy();
    // Taken out before it runs, so that one end isn't told twice and the callback may set a new
    // one through switchAnimation.
    const auto onEnd = std::exchange(_animationFinishedCallback, nullptr);
    if (loopsBeforeEnd()) {
        if (!_previousLoopedAnimation.empty())
            switchAnimation(std::string(_previousLoopedAnimation), Playing::inLoop);
        return onEnd();
    }
    // Serves as a mark: when it is set again after the callback, another animation was chosen
    // there and the last loop must not replace it.
    _animationAssigned = false;
    const std::weak_ptr<void> alive = _alive;
    onEnd();
    // The callback may have chosen another animation, or ended this skeleton.
    if (alive.expired() || _animationAssigned || _previousLoopedAnimation.empty()) return;
    switchAnimation(std::string(_previousLoopedAnimation), Playing::inLoop);
}

void SkeletonObject::setForceTime(std::optional<double> seconds) {
    _isHeld = seconds.has_value();
    _pastTime = seconds.value_or(-1);
    holdAt(seconds);
}

void SkeletonObject::animateToTime(double endTime, double duration, pelk::Easing easing) {
    // Without a held time _pastTime is -1 and the move begins at 0. From a held 2 to 1, a quarter
    // of the way is 2 + (1 - 2) * 0.25 = 1.75.
    const double startTime = std::max(_pastTime, 0.0);
    if (_timeMove.isBusy()) _timeMove.onStop({});  // it never comes to its end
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
    // What lies within the first frame is due again in each pass. A held time may also go back within one.
    const double before = std::exchange(_timeInPass, seconds);
    // With a callback at 0.5, reports of 0.4 and 0.6 run it once, 0.9 doesn't, and 0.1 begins a
    // new pass and clears `fired`. A held time that goes back from 0.6 to 0.4 clears it too, but a
    // callback at 0.2 isn't run again.
    const bool isNewPass = !_isHeld && seconds < before;
    // Collected first, since a callback may add others or end this object while the map would
    // still be walked.
    std::vector<std::function<void()>> due;
    for (auto& [id, timed] : _timedCallbacks) {
        if (timed.animation != fileAnimation) continue;
        if (timed.seconds <= seconds && (isNewPass || !timed.fired)) due.push_back(timed.callback);
        timed.fired = timed.seconds <= seconds;
    }
    for (const auto& callback : due) callback();
}

}  // namespace quarlo
