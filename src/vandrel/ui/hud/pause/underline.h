#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <memory>

namespace vandrel {

/// A line as long as the text of a link.
[[nodiscard]] quarlo::UIDescription underline(const char* id, pelk::Color color);

enum class Underline { aroundBase, fromBase };
/// `base` counts from the middle of the screen, y upwards, in the units of popups.
void adjustUnderlinePosition(quarlo::UIElement& line, const quarlo::Rig& panel, const char* text,
                             pelk::Vec2 base, Underline from = Underline::aroundBase);

}  // namespace vandrel
