/*
 * Records drawing calls as closures and replays them in order each time the prop's deck is drawn.
 */
#include "quarlo/rig/Graphics.h"

#include "pelk/scene/Painter.h"

#include <algorithm>

namespace quarlo {

Graphics::Graphics(double width, double height, pelk::Layer* layer) : _width(width), _height(height) {
    // The callback holds `this`, so the object must stay at its address while the deck can be
    // drawn.
    prop.setDeck(
        std::make_shared<pelk::CallbackDeck>(pelk::Rect{0, 0, width, height}, [this](pelk::Painter& painter) {
            for (const auto& command : _commands) command(painter);
        }));
    if (layer) layer->insert(prop);
}

Graphics& Graphics::setPenColor(pelk::Color color) {
    _pen = color;
    return *this;
}

Graphics& Graphics::drawLine(pelk::Vec2 from, pelk::Vec2 to) {
    // The pen is copied now; a later setPenColor() leaves this line as it is.
    _commands.emplace_back([=, pen = _pen](pelk::Painter& painter) { painter.line(from, to, 1, pen); });
    return *this;
}

Graphics& Graphics::fillCircle() {
    // In 40 by 20 the radius is 10 and the middle (10, 10).
    const double radius = std::min(_width, _height) / 2;
    _commands.emplace_back(
        [radius, pen = _pen](pelk::Painter& painter) { painter.fillCircle({radius, radius}, radius, pen); });
    return *this;
}

}  // namespace quarlo
