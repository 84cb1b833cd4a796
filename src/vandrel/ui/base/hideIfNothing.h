#pragma once

#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/ui/elements/Rig.h"

#include <initializer_list>

namespace vandrel {

/// A reward of 0 would only look stingy: its pictures and its number leave the panel, which shows already.
inline void hideIfNothing(quarlo::Rig& panel, double amount, std::initializer_list<const char*> pictures,
                          const char* number) {
    constexpr pelk::Color clear{0, 0, 0, 0};
    if (amount > 0) return;
    for (const char* picture : pictures) panel.setSlotColor(picture, clear);
    if (quarlo::SlotTextBox* text = panel.getTextBox(number)) text->setColor(clear);
}

}  // namespace vandrel
