#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/nui/bits.h"

#include <optional>

namespace quarlo::nui {

/// The way along which a list lines its items up. Places on it grow from the first item to the last.
class Row {
public:
    /// Nothing unless it is one of the four plain ones.
    [[nodiscard]] static std::optional<Row> along(Flow flow) {
        switch (flow) {
            case Flow::Right:
                return Row(true, 1);
            case Flow::Left:
                return Row(true, -1);
            case Flow::Down:
                return Row(false, -1);
            case Flow::Up:
                return Row(false, 1);
            default:
                return std::nullopt;
        }
    }

    [[nodiscard]] double lengthOf(pelk::Size size) const { return _horizontal ? size.width : size.height; }
    [[nodiscard]] double breadthOf(pelk::Size size) const { return _horizontal ? size.height : size.width; }
    [[nodiscard]] pelk::Size sizeOf(double length, double breadth) const {
        return _horizontal ? pelk::Size{length, breadth} : pelk::Size{breadth, length};
    }
    [[nodiscard]] double placeOf(pelk::Vec2 point) const { return _sign * (_horizontal ? point.x : point.y); }
    [[nodiscard]] pelk::Vec2 pointAt(double place) const {
        return _horizontal ? pelk::Vec2{_sign * place, 0} : pelk::Vec2{0, _sign * place};
    }

private:
    Row(bool horizontal, double sign) : _horizontal(horizontal), _sign(sign) {}

    bool _horizontal;
    double _sign;
};

}  // namespace quarlo::nui
