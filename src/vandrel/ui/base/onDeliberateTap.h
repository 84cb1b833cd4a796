#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// For cards in scrolls whose tap costs or changes something at once: a finger that has moved the strip, or
/// has stopped it, means no card, and a double tap counts once.
inline void onDeliberateTap(quarlo::Rig& card, const std::string& slot, std::function<void()> act) {
    card.addTouchCallback(
        slot, quarlo::Touch::Type::up,
        [act = std::move(act)](const std::shared_ptr<quarlo::Touch>& touch, quarlo::UIElement*) {
            if (touch->canClick && !touch->repeatsTap) act();
            return true;
        });
}

}  // namespace vandrel
