#include "quarlo/nui/visuals/Debug.h"

#include "pelk/scene/Painter.h"
#include "quarlo/config/Config.h"
#include "quarlo/nui/Extent.h"
#include "quarlo/nui/panels/Panel.h"
#include "quarlo/system/FontFactory.h"

namespace quarlo::nui {
namespace {

constexpr double line = 2, padding = 6;  // in units of the method "ui"
constexpr pelk::Color white{1, 1, 1, 1}, shadow{0, 0, 0, 0.5f};

/// Filled with the colour of its prop; a second coat of it makes the outline.
class Frame : public pelk::Deck {
public:
    explicit Frame(const pelk::Rect& rect) : _rect(rect), _line(line * factorOf(Scaler::UI)) {}

    [[nodiscard]] std::optional<pelk::Rect> bounds(int) const override { return _rect; }
    void draw(pelk::Painter& painter, int) const override {
        const auto [left, bottom, right, top] = _rect;
        painter.fillRect(_rect, white);
        painter.fillRect({left, top - _line, right, top}, white);
        painter.fillRect({left, bottom, right, bottom + _line}, white);
        painter.fillRect({left, bottom + _line, left + _line, top - _line}, white);
        painter.fillRect({right - _line, bottom + _line, right, top - _line}, white);
    }

private:
    const pelk::Rect& _rect;
    double _line;
};

}  // namespace

Debug::Debug(const std::string& text, pelk::Color color) : _visual(std::make_shared<Frame>(_rect)) {
    const std::string& file = config().fonts["quarlo"];
    const double size = FONT_SIZE * factorOf(Scaler::UI);
    _visual.setColor(color);
    _text.setFont(fontFactory().getFont(file, size));
    _text.setTextSize(size);
    _text.setupShadow(fontFactory().getFont(file, size, 1), shadow);
    _text.setYFlip(true);
    _text.setParent(&_visual);
    _text.setString(text);
}

void Debug::show(const std::shared_ptr<pelk::Layer>& layer) {
    layer->insert(_visual);
    layer->insert(_text);
}

void Debug::hide(const std::shared_ptr<pelk::Layer>& layer) {
    layer->remove(_text);
    layer->remove(_visual);
}

void Debug::updateLayout(Panel& panel, pelk::Vec2 place) {
    _rect = pelk::Rect::centered(panel.getSize());
    _visual.setParent(&panel.getNode());
    _visual.setLoc(place);
    _visual.setPriority(panel.getPriority());

    // Children mostly stand in the middle, so the name makes room for them.
    const bool isFull = !panel.getChildren().empty();
    const double room = isFull ? padding * factorOf(Scaler::UI) : 0;
    _text.setRect({_rect.xMin + room, _rect.yMin + room, _rect.xMax - room, _rect.yMax - room});
    _text.setAlignment(isFull ? pelk::HAlign::left : pelk::HAlign::center,
                       isFull ? pelk::VAlign::top : pelk::VAlign::center);
    _text.setPriority(panel.getPriority() + 1);
}

void Debug::updateClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    _visual.setScissorRect(rect);
    _text.setScissorRect(rect);
}

}  // namespace quarlo::nui
