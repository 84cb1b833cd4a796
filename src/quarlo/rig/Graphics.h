#pragma once

#include "pelk/scene/Layer.h"

#include <functional>
#include <vector>

namespace quarlo {

/// Lines and circles on a layer, for whoever looks for a mistake. Each call adds to the drawing:
///
///     graphics.setPenColor({1, 0, 0, 1}).drawLine({0, 0}, {20, 1});
class Graphics {
public:
    Graphics(double width, double height, pelk::Layer* layer);

    Graphics& setPenColor(pelk::Color color);
    Graphics& drawLine(pelk::Vec2 from, pelk::Vec2 to);
    /// As large as fits in.
    Graphics& fillCircle();

    pelk::Prop prop;

private:
    double _width, _height;
    pelk::Color _pen;
    std::vector<std::function<void(pelk::Painter&)>> _commands;
};

}  // namespace quarlo
