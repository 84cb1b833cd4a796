#include "quarlo/nui/visuals/Debug.h"

#include "pelk/scene/Painter.h"
#include "quarlo/config/Config.h"
#include "quarlo/nui/Extent.h"
#include "quarlo/nui/panels/Panel.h"
#include "quarlo/system/FontFactory.h"

namespace quarlo::nui {
namespace {

constexpr double outline = 2, padding = 8;  // in units of the method "ui"
constexpr float outlineOpacity = 0.4f;
constexpr pelk::Color black{0, 0, 0, 1};

}  // namespace

Debug::Debug(const std::string& text, pelk::Color color) {
    const double size = FONT_SIZE * factorOf(Scaler::UI);
    const auto font = fontFactory().getFont(config().fonts["quarlo"], size);
    _text.setFont(font);
    _text.setTextSize(size);
    _text.setSmallestPart(0.5);
    _text.setupShadow(font, black, {1, -1});
    _text.setYFlip(true);
    _text.setParent(&_visual);
    _text.setString(text);
    _visual.setColor(color);
}

void Debug::updateLayout(Panel& panel, pelk::Vec2 place) {
    const pelk::Rect rect = pelk::Rect::centered(panel.getSize());
    _visual.setParent(&panel.getNode());
    _visual.setLoc(place);
    _visual.setPriority(panel.getPriority());
    if (_visual.getBounds() != rect) {
        _visual.setDeck(std::make_shared<pelk::CallbackDeck>(
            rect, [this, rect](pelk::Painter& painter) { draw(painter, rect); }));
    }

    // Children mostly stand in the middle, so the name makes room for them.
    const bool isFull = !panel.getChildren().empty();
    const double room = padding * factorOf(Scaler::UI) * (isFull ? 1 : 0.25);
    _text.setRect({rect.xMin + room, rect.yMin + room, rect.xMax - room, rect.yMax - room});
    _text.setAlignment(isFull ? pelk::HAlign::left : pelk::HAlign::center,
                       isFull ? pelk::VAlign::top : pelk::VAlign::center);
}

void Debug::draw(pelk::Painter& painter, const pelk::Rect& rect) const {
    painter.fillRect(rect, {});
    const auto [left, bottom, right, top] = rect;
    const double line = outline * factorOf(Scaler::UI);
    const float light = outlineOpacity * painter.color().a;
    painter.pushColor({light, light, light, light});
    painter.fillRect({left, top - line, right, top}, {});
    painter.fillRect({left, bottom, right, bottom + line}, {});
    painter.fillRect({left, bottom + line, left + line, top - line}, {});
    painter.fillRect({right - line, bottom + line, right, top - line}, {});
    painter.pop();
    const pelk::Size text = _text.getStringSize();
    if (text.width <= rect.width() && text.height <= rect.height()) painter.draw(_text);
}

}  // namespace quarlo::nui
