/*
 * Connects the touches on a skeleton with the actions registered for its slots and with the
 * feedback of its buttons; handleTouch is the way in, and a handled tap is announced as
 * TouchedSlot.
 */
#pragma once

#include "quarlo/events/Event.h"
#include "quarlo/rig/TapFeedback.h"
#include "quarlo/rig/TouchActions.h"

#include <memory>
#include <string>

namespace quarlo {

/// A tap on it was handled.
struct TouchedSlot {
    static constexpr const char* name = "touch_slot";
    std::string slot;
    [[nodiscard]] EventArgument argument() const { return slot; }
};

/// Brings touches to the slots of a skeleton.
class SlotTouches {
public:
    // `actions` may be null, and then only the tappable slots of the rig take touches. `rig` is
    // read during construction and must not be null.
    SlotTouches(Skeleton& skeleton, std::shared_ptr<const RigSettings> rig,
                std::shared_ptr<const SlotActions> actions);

    /// true when nobody else should see the touch.
    bool handleTouch(const std::shared_ptr<Touch>& touch, UIElement* element);

private:
    [[nodiscard]] const TouchActions* actionsOf(const std::string& slotName) const;
    [[nodiscard]] bool takesTouches(const std::string& slotName) const;
    [[nodiscard]] const TouchAction* findAction(const std::string& slotName, Touch::Type type) const;
    [[nodiscard]] bool startedIn(const std::string& slotName, const Touch& touch) const;
    bool handlePropTouch(const std::string& slotName, const pelk::Prop& prop,
                         const std::shared_ptr<Touch>& touch, UIElement* element);
    bool act(const std::string& slotName, const std::shared_ptr<Touch>& touch, UIElement* element);

    // Held by reference, so the skeleton must outlive this object.
    Skeleton& _skeleton;
    std::shared_ptr<const RigSettings> _rig;
    std::shared_ptr<const SlotActions> _actions;
    TapFeedback _feedback;
};

}  // namespace quarlo
