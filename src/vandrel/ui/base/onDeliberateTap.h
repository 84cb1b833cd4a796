#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace vandrel {

/// For cards in scrolls: a finger that has moved the strip, or has stopped it, means no card.
inline void onCardTap(quarlo::Rig& card, const std::string& slot,
                      std::function<void(const quarlo::Touch&)> act) {
    card.addTouchCallback(
        slot, quarlo::Touch::Type::up,
        [act = std::move(act)](const std::shared_ptr<quarlo::Touch>& touch, quarlo::UIElement*) {
            if (touch->canClick) act(*touch);
            return true;
        });
}

/// For those whose tap costs something at once: a double tap counts once.
inline void onDeliberateTap(quarlo::Rig& card, const std::string& slot, std::function<void()> act) {
    onCardTap(card, slot, [act = std::move(act)](const quarlo::Touch& touch) {
        if (!touch.repeatsTap) act();
    });
}

}  // namespace vandrel
