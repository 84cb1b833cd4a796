#include "vandrel/ui/hud/pause/underline.h"

#include "quarlo/rig/SlotTextBox.h"
#include "quarlo/system/Unpacker.h"
#include "vandrel/ui/base/Screen.h"

namespace vandrel {

using namespace quarlo;

UIDescription underline(const char* id, pelk::Color color) {
    return {.id = id,
            .depth = 400,
            .color = color,
            .image = ImageSettings{.texture = "general/empty_white.png", .wrap = true}};
}

void adjustUnderlinePosition(UIElement& line, const Rig& panel, const char* text, pelk::Vec2 base,
                             Underline from) {
    const SlotTextBox* box = panel.getTextBox(text);
    if (!box) return;
    const double length = box->getStringSize().width;
    const double scale = unpacker().unpack(popupMethod, 1.0);
    line.setSize({length, 2});
    line.setWorldPosition(
        {base.x * scale - (from == Underline::aroundBase ? length / 2 : 0), base.y * scale});
}

}  // namespace vandrel
