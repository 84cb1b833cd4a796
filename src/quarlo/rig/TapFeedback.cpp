/*
 * Starts and ends the effects of pressed buttons, group by group as the rig's highlighting lists
 * them. A press plays the sounds, lights and enlarges the group's slots and starts a timer.
 * Whichever comes first, the release or the timer, undoes the effects through letGo; a running
 * timer is the mark that a group is still lit.
 */
#include "quarlo/rig/TapFeedback.h"

#include "pelk/base/contains.h"
#include "quarlo/audio/AudioService.h"
#include "quarlo/config/Config.h"
#include "quarlo/rig/Skeleton.h"

#include <algorithm>

namespace quarlo {

// The size comes from the member, as the parameter has been moved from; this needs _rig to be
// declared before _pressed. Both lists share their indices from here on.
TapFeedback::TapFeedback(Skeleton& skeleton, std::shared_ptr<const RigSettings> rig)
    : _skeleton(skeleton), _rig(std::move(rig)), _pressed(_rig->highlighting.size()) {}

std::optional<std::size_t> TapFeedback::findGroup(const std::string& slotName) const {
    // Counts down so that the last match wins: with two groups it looks at 1, then 0. An empty
    // list ends at once.
    for (std::size_t i = _pressed.size(); i-- > 0;) {
        if (pelk::contains(_rig->highlighting[i].tappable, slotName)) return i;
    }
    return std::nullopt;
}

void TapFeedback::press(const std::string& slotName) {
    const auto index = findGroup(slotName);
    if (!index) return;
    const RigHighlight& group = _rig->highlighting[*index];
    const auto& timing = config().game.rigDialogs;
    for (const std::string& sound : group.sound) audioService().playSound(sound);
    for (const std::string& name : group.highlight) {
        if (SlotProp* prop = _skeleton.findProp(name))
            prop->glow(timing.highlightAlpha, timing.highlightDuration);
    }
    for (const std::string& name : group.zoom) {
        if (SlotProp* prop = _skeleton.findProp(name))
            prop->grow(timing.zoomFactor, timing.highlightDuration);
    }
    // The callback keeps `this`, so this object must not move while the timer runs.
    _pressed[*index] =
        pelk::performAfterDelay(timing.unhighlightDelay, [this, group = *index] { letGo(group); });
}

void TapFeedback::release(const std::string& slotName) {
    const auto group = findGroup(slotName);
    // A timer that has run out has already let the group go.
    if (!group || !_pressed[*group].isRunning()) return;
    _pressed[*group].stop();
    letGo(*group);
}

void TapFeedback::releaseAll() {
    for (std::size_t group = 0; group < _pressed.size(); ++group) {
        if (!_pressed[group].isRunning()) continue;
        _pressed[group].stop();
        letGo(group);
    }
}

void TapFeedback::letGo(std::size_t index) {
    const RigHighlight& group = _rig->highlighting[index];
    const auto& timing = config().game.rigDialogs;
    // What was pressed may belong to a skin that has been taken off meanwhile.
    for (const auto& prop : _skeleton.getProps()) {
        const auto isIn = [&](const std::vector<std::string>& slots) {
            return std::ranges::any_of(slots, [&](const std::string& slot) { return prop->isIn(slot); });
        };
        if (isIn(group.highlight)) prop->stopGlowing(timing.highlightAlpha, timing.unhighlightDuration);
        if (isIn(group.zoom)) prop->shrinkBack(timing.highlightDuration);
    }
}

}  // namespace quarlo
