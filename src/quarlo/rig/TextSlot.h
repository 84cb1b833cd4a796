#pragma once

#include "pelk/base/geometry.h"
#include "pelk/text/TextBox.h"

#include <optional>
#include <string>
#include <string_view>

namespace quarlo {

struct TextSlotShadow {
    double stroke = 0;
    pelk::Vec2 offset;  // y upwards
    pelk::Color color{0, 0, 0, 1};
};

/// A slot that shows a text tells by its name which one, and how it looks.
struct TextSlot {
    /// "_text-TAG[fs_SIZE][ls_SPACING][s_STROKE_X_Y_COLOUR]-ALIGN", as in screens. Sizes are doubled there.
    /// Nothing for the names of other slots.
    [[nodiscard]] static std::optional<TextSlot> ofScreen(std::string_view slotName);
    /// "_text_TAG[fs_SIZE][ls_SPACING][s_STROKE_X_Y_COLOUR][a_ALIGN]", as in skeletons that one prop draws.
    [[nodiscard]] static std::optional<TextSlot> ofProp(std::string_view slotName);

    std::string tag;
    std::optional<double> size;
    std::optional<double> lineSpacing;
    std::optional<TextSlotShadow> shadow;
    /// A name without an alignment centres its text.
    bool hasAlignment = false;
    pelk::HAlign horizontal = pelk::HAlign::center;
    pelk::VAlign vertical = pelk::VAlign::center;
};

/// The box of a screen's text: wider than the slot, so that longer translations fit too.
struct TextSlotBox {
    pelk::Rect rect;  // y downwards
    double textSize = 0;
};

/// `slot`, `offset` and the resulting box are scaled; `size` is not yet.
[[nodiscard]] TextSlotBox layOutTextSlot(pelk::HAlign horizontal, pelk::Size slot, std::optional<double> size,
                                         double scale, pelk::Vec2 offset, pelk::Vec2 factors);

}  // namespace quarlo
