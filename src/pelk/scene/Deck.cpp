#include "pelk/scene/Deck.h"

#include "pelk/scene/Painter.h"

namespace pelk {

void QuadDeck::setUVRect(Rect uv) {
    _uv = {{{uv.xMin, uv.yMax}, {uv.xMax, uv.yMax}, {uv.xMax, uv.yMin}, {uv.xMin, uv.yMin}}};
}

std::optional<Rect> QuadDeck::bounds(int) const { return _rect; }

void QuadDeck::draw(Painter& painter, int) const { painter.quad(_texture, _rect, _uv); }

const QuadListDeck::Item* QuadListDeck::find(int index) const {
    if (index < 0 || static_cast<std::size_t>(index) >= items.size()) return nullptr;
    return &items[static_cast<std::size_t>(index)];
}

std::optional<Rect> QuadListDeck::bounds(int index) const {
    const Item* item = find(index);
    return item ? std::optional(item->rect) : std::nullopt;
}

void QuadListDeck::draw(Painter& painter, int index) const {
    if (const Item* item = find(index)) painter.quad(_texture, item->rect, item->uv);
}

}  // namespace pelk
