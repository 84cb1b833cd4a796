#pragma once

#include "quarlo/touches/Touch.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace quarlo {

class UIElement;

/// true when it handled the touch. The element is the one through which the touch came, or nullptr.
using TouchAction = std::function<bool(const std::shared_ptr<Touch>& touch, UIElement* element)>;

/// By the kind of touch. A slot that has an entry here takes touches, also those for which it has no action.
using TouchActions = std::map<Touch::Type, TouchAction>;

/// By the slot's name; "all" stands for the whole skeleton. Skeletons look here at every touch, so changes
/// take effect at once.
using SlotActions = std::map<std::string, TouchActions>;
inline constexpr const char* wholeSkeleton = "all";

/// What happens when a skeleton that one prop draws is touched, wherever.
struct SkeletonTouches {
    using Callback = std::function<void(const std::shared_ptr<Touch>& touch)>;
    Callback touchDown{};
    /// Only when the finger went down on it, too.
    Callback touchUpInside{};
    Callback touchUp{};
    Callback touchMoved{};
};

}  // namespace quarlo
