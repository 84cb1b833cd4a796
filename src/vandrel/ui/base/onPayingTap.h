#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// For cards in scrolls that cost something at once: a finger that has moved the strip, or has stopped it,
/// pays nothing.
inline void onPayingTap(quarlo::Rig& card, const std::string& slot, std::function<void()> pay) {
    card.addTouchCallback(
        slot, quarlo::Touch::Type::up,
        [pay = std::move(pay)](const std::shared_ptr<quarlo::Touch>& touch, quarlo::UIElement*) {
            if (touch->canClick) pay();
            return true;
        });
}

}  // namespace vandrel
