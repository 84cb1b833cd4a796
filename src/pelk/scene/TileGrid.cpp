#include "pelk/scene/TileGrid.h"

#include "pelk/scene/Deck.h"
#include "pelk/scene/Painter.h"

#include <algorithm>

namespace pelk {

TileGrid::TileGrid(int width, int height, Size cell)
    : _width(std::max(width, 0)), _height(std::max(height, 0)), _cell(cell) {
    _values.resize(static_cast<std::size_t>(_width) * static_cast<std::size_t>(_height));
}

bool TileGrid::contains(int x, int y) const { return x >= 0 && x < _width && y >= 0 && y < _height; }

std::size_t TileGrid::placeOf(int x, int y) const {
    return static_cast<std::size_t>(y) * static_cast<std::size_t>(_width) + static_cast<std::size_t>(x);
}

int TileGrid::get(int x, int y) const { return contains(x, y) ? _values[placeOf(x, y)] : 0; }

void TileGrid::set(int x, int y, int value) {
    if (contains(x, y)) _values[placeOf(x, y)] = value;
}

void TileGrid::fill(int value) { std::fill(_values.begin(), _values.end(), value); }

Vec2 TileGrid::tileLoc(int x, int y) const {
    const double shift = y % 2 == 0 ? 0.5 : 1;
    return {(x + shift) * _cell.width, (y * 0.5 + 0.25) * _cell.height};
}

// Diamonds are squares along two slanted axes: `down` grows to the lower right, `up` to the upper right.
TileGrid::Cell TileGrid::locToTile(Vec2 loc) const {
    const double across = loc.x / _cell.width;
    const double above = loc.y / _cell.height;
    const int down = static_cast<int>(std::floor(across - above + 0.25));
    const int up = static_cast<int>(std::floor(across + above - 0.25));

    const int row = up - down;
    const int shift = row % 2 == 0 ? 0 : 1;
    return {(down + up - shift) / 2, row};
}

Rect TileGrid::bounds() const {
    if (_values.empty()) return {};
    const double halfShift = _height > 1 ? 0.5 : 0;
    return {0, -0.25 * _cell.height, (_width + halfShift) * _cell.width,
            (_height * 0.5 + 0.25) * _cell.height};
}

void TileGrid::draw(Painter& painter, const Deck& deck) const {
    // A map's overlay is mostly clear, and would cost a fifth of all pixels.
    if (painter.color() == Color{0, 0, 0, 0}) return;
    // Tiles may reach a little beyond their cells; one cell more on each side covers that.
    const Rect area = painter.visibleArea();
    const auto within = [](double value, int count) { return std::clamp(static_cast<int>(value), 0, count); };
    const int firstX = within(area.xMin / _cell.width - 2, _width),
              lastX = within(area.xMax / _cell.width + 2, _width);
    const int firstY = within(area.yMin / _cell.height * 2 - 3, _height);
    const int lastY = within(area.yMax / _cell.height * 2 + 3, _height);
    painter.push({});
    for (int y = lastY - 1; y >= firstY; --y) {
        for (int x = firstX; x < lastX; ++x) {
            const int value = _values[placeOf(x, y)];
            if (value == 0) continue;
            painter.moveTo(tileLoc(x, y));
            deck.draw(painter, value - 1);
        }
    }
    painter.pop();
}

}  // namespace pelk
