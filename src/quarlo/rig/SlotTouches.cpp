/*
 * Decides which slot of a skeleton a touch belongs to and whether it is used up there. handleTouch
 * picks the first hit prop whose slot takes touches, or else the entry for the whole skeleton, and
 * handlePropTouch sorts by the touch's type. A tap runs on the up, and needs a touch that began in
 * the same slot or that no prop has claimed. Feedback and action meet in act, with the feedback
 * first, because no member may be read once an action has run.
 */
#include "quarlo/rig/SlotTouches.h"

#include "pelk/base/findValue.h"
#include "quarlo/events/Events.h"
#include "quarlo/rig/Skeleton.h"
#include "quarlo/touches/TouchInputService.h"

#include <algorithm>

namespace quarlo {

SlotTouches::SlotTouches(Skeleton& skeleton, std::shared_ptr<const RigSettings> rig,
                         std::shared_ptr<const SlotActions> actions)
    : _skeleton(skeleton), _rig(rig), _actions(std::move(actions)), _feedback(skeleton, rig) {}

bool SlotTouches::handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element) {
    if (touch->getType() == Touch::Type::cancel) _feedback.releaseAll();
    const std::vector<SlotProp*> hit = _skeleton.propsAtPoint(touch->getScreenPosition());
    const auto first = std::find_if(hit.begin(), hit.end(),
                                    [&](const SlotProp* prop) { return takesTouches(prop->slotName()); });
    if (first != hit.end()) {
        // A copy, because the name is still read after the action has run, when the prop may be
        // gone.
        const std::string slotName = (*first)->slotName();
        const bool mayTouch = _skeleton.getLayer()->allTouches || touchInputService().canTouchLabel(slotName);
        // A label that may not be touched now swallows the touch instead of letting it through.
        if (!mayTouch) return true;
        // Only a down claims the touch, and an earlier claim stays. The up is later compared with
        // it.
        if (touch->getType() == Touch::Type::down && !touch->initialTouchUI)
            touch->initialTouchUI = &(*first)->prop();
        return handlePropTouch(slotName, (*first)->prop(), touch, element);
    }
    if (hit.empty()) return false;
    // No claim is made on this way, so an up can count as a tap through the rule for unclaimed
    // touches in handlePropTouch.
    if (actionsOf(wholeSkeleton)) return handlePropTouch(wholeSkeleton, _skeleton.root(), touch, element);
    return !_rig->propagateTouch;
}

const TouchActions* SlotTouches::actionsOf(const std::string& slotName) const {
    return _actions ? pelk::findIn(*_actions, slotName) : nullptr;
}

const TouchAction* SlotTouches::findAction(const std::string& slotName, Touch::Type type) const {
    const TouchActions* actions = actionsOf(slotName);
    if (!actions) return nullptr;
    const auto found = actions->find(type);
    // An empty function counts as no action, though its slot still takes touches.
    return found == actions->end() || !found->second ? nullptr : &found->second;
}

bool SlotTouches::takesTouches(const std::string& slotName) const {
    return actionsOf(slotName) || _feedback.isTappable(slotName);
}

/// A button may get another skin under the finger, and with it another prop in the same slot.
bool SlotTouches::startedIn(const std::string& slotName, const Touch& touch) const {
    return std::ranges::any_of(_skeleton.getProps(), [&](const auto& prop) {
        return &prop->prop() == touch.initialTouchUI && prop->isIn(slotName);
    });
}

bool SlotTouches::handlePropTouch(const std::string& slotName, const pelk::Prop& prop,
                                  const std::shared_ptr<Touch>& touch, UIElement* element) {
    // A touch that only drags gets neither action nor feedback here; its up is swallowed and its
    // other types pass on.
    if (touch->onlyDrags) return touch->getType() == Touch::Type::up;
    const bool startedHere = touch->initialTouchUI == &prop || startedIn(slotName, *touch);
    const bool hasAction = findAction(slotName, touch->getType()) || _feedback.isTappable(slotName);
    switch (touch->getType()) {
        case Touch::Type::down:
            return act(slotName, touch, element);
        case Touch::Type::move:
            // Without a move action, the slot keeps the moves of a finger that began on it and
            // lets others pass.
            return findAction(slotName, Touch::Type::move) ? act(slotName, touch, element) : startedHere;
        case Touch::Type::up:
            break;
        case Touch::Type::cancel:
            return false;
    }
    // A finger that comes from elsewhere is swallowed, and taps nothing.
    const bool isTap = startedHere || (!touch->initialTouchUI && touch->canTouchUI());
    if (!hasAction || !isTap) return true;
    // A tappable slot without an up action ends here, too: act releases its glow and gives false,
    // so no event is fired.
    if (!touch->canTouchUI() || !act(slotName, touch, element)) return false;
    events().fire(TouchedSlot{slotName});
    touch->setCanSelect(false);
    return true;
}

bool SlotTouches::act(const std::string& slotName, const std::shared_ptr<Touch>& touch, UIElement* element) {
    if (touch->getType() == Touch::Type::down) _feedback.press(slotName);
    if (touch->getType() == Touch::Type::up) _feedback.release(slotName);
    // A copy, and the last thing to happen: the action may close the very screen that this skeleton is part
    // of.
    const TouchAction* found = findAction(slotName, touch->getType());
    const TouchAction action = found ? *found : nullptr;
    return action && action(touch, element);
}

}  // namespace quarlo
