/*
 * Tracks how far a button is pressed as one number from 0 to 1 and shows it as the tint and size
 * of chosen slots. A touch on the configured attachment starts the way to 1, a release or cancel
 * the way back to 0, both through `moveTo`. Tint and size then follow in `update`, which advances
 * the easing and hands the value to `apply`.
 */
#include "quarlo/rig/RigActions.h"

#include "quarlo/audio/AudioService.h"
#include "quarlo/log/Logger.h"
#include "quarlo/rig/RigObject.h"

namespace quarlo {
namespace {

constinit const Logger rigActionsLog(RigActions::kClassName);

std::vector<std::size_t> slotsOf(RigObject& skeleton, const std::vector<std::string>& names) {
    std::vector<std::size_t> slots;
    const auto& model = skeleton.prop().getModel();
    for (const std::string& name : names) {
        // Without a model every name ends in the warning, and the list stays empty.
        if (const auto slot = model ? model->data()->findSlotIndex(name) : std::nullopt) {
            slots.push_back(*slot);
        } else {
            rigActionsLog.warn("No slot to animate:", name);
        }
    }
    return slots;
}

}  // namespace

RigActions::RigActions(RigObject& skeleton, RigActionSettings settings) : _skeleton(skeleton) {
    updateConfig(std::move(settings));
}

void RigActions::updateConfig(RigActionSettings settings) {
    _settings = std::move(settings);
    _fading = slotsOf(_skeleton, _settings.alpha);
    _growing = slotsOf(_skeleton, _settings.expand);
    _shrinking = slotsOf(_skeleton, _settings.shrink);
    _expandValue = _settings.expandValue.value_or(_expandValue);
    _shrinkValue = _settings.shrinkValue.value_or(_shrinkValue);
    _time = _settings.time.value_or(_time);
    apply(0);
}

void RigActions::onTouchEnter(const std::shared_ptr<Touch>& touch) {
    if (!_skeleton.isTouched(_settings.slot, _settings.attachment, touch)) return;
    _selected = true;
    for (const std::string& sound : _settings.sounds) audioService().playSound(sound);
    moveTo(1, _settings.infunc, _settings.pressAnimations);
}

void RigActions::onTouchRelease(const std::shared_ptr<Touch>& /*touch*/) {
    if (!_selected) return;
    _selected = false;
    moveTo(0, _settings.outfunc, _settings.releaseAnimations);
}

void RigActions::moveTo(double pressed, pelk::Easing easing, const std::vector<std::string>& animations) {
    // Starts from wherever the last movement got to, so a finger lifted early causes no jump: from
    // 0.5 back to 0, `_begin` is 0.5 and `_change` is -0.5.
    _begin = _pressed;
    _change = pressed - _pressed;
    _elapsed = 0;
    _easing = easing;
    for (const std::string& animation : animations) _skeleton.setAnimation(animation);
}

void RigActions::update(double seconds) {
    if (!_easing) return;
    _elapsed += seconds;
    // The last step lands exactly on the target, however far the frame overshot it. A `_time` of 0
    // ends here too, so the easing is not called with a duration of 0.
    if (_elapsed >= _time) {
        _pressed = _begin + _change;
        _easing = nullptr;
    } else {
        _pressed = _easing(_elapsed, _begin, _change, _time);
    }
    apply(_pressed);
}

void RigActions::apply(double pressed) {
    const auto opacity = static_cast<float>(pressed);
    for (const std::size_t slot : _fading) {
        _skeleton.prop().setSlotTint(slot, {opacity, opacity, opacity, opacity});
    }
    for (const std::size_t slot : _growing) {
        // With the default of 0.2 the slot has size 1.1 when half pressed and 1.2 when fully
        // pressed.
        _skeleton.prop().setSlotSize(slot, 1 + _expandValue * pressed);
    }
    for (const std::size_t slot : _shrinking) {
        _skeleton.prop().setSlotSize(slot, 1 - _shrinkValue * pressed);
    }
}

}  // namespace quarlo
