/*
 * Translates rectangles and texture coordinates of a whole picture into those of its frame in a
 * page. setRect allows for trimmed borders, setUVRect finds the place in the page, and draw puts
 * back columns and rows that the page leaves out. _uv stays in terms of the whole picture, because
 * draw and showFrameOf start from it again.
 */
#include "quarlo/system/ImageDeck.h"

#include "pelk/scene/Painter.h"

#include <algorithm>
#include <array>

namespace quarlo {
namespace {

// Parts above 1 stop at the far edge: from 0.2 to 0.6, a part of 0.5 gives 0.4, and 1.5 gives 0.6.
double between(double part, double from, double to) { return from + std::min(part, 1.0) * (to - from); }

bool isWhole(AtlasFrame::Repeated repeated) { return repeated.begin == repeated.end; }

/// Where a direction of the rectangle is cut: a part of it, and what the page holds there.
struct Cut {
    double part, onPage;
};
using Cuts = std::array<Cut, 4>;

/// Between two cuts the picture is drawn evenly. It is shown from one part of it to another.
Cuts cutsOf(AtlasFrame::Repeated repeated, double shownFrom, double shownTo, double pageFrom, double pageTo) {
    const double from = std::min(shownFrom, 1.0), to = std::min(shownTo, 1.0);
    const double leftOut = repeated.end - repeated.begin;
    const auto cutAt = [&](double part) {
        const double place = from + part * (to - from);
        // Takes off what was left out before this place. With 0.25 to 0.75 left out, the places
        // 0.25 and 0.75 both come to 0.25 / 0.5 = 0.5 on the page, so the strip between them
        // stretches a single line of it.
        const double before = std::clamp(place - repeated.begin, 0.0, leftOut);
        return Cut{part, between((place - before) / (1 - leftOut), pageFrom, pageTo)};
    };
    const auto partOf = [&](double place) {
        // Where nothing is shown there is no length to divide by.
        return from == to ? 0 : std::clamp((place - from) / (to - from), 0.0, 1.0);
    };
    // A mirrored picture runs from high to low and meets the end first; sorting keeps the cuts in
    // drawing order.
    const auto [first, last] = std::minmax({partOf(repeated.begin), partOf(repeated.end)});
    return {cutAt(0), cutAt(first), cutAt(last), cutAt(1)};
}

}  // namespace

ImageDeck::ImageDeck(std::shared_ptr<const AtlasFrame> frame) : _frame(std::move(frame)) {
    setUVRect({0, 1, 1, 0});
}

void ImageDeck::setRect(pelk::Rect rect) {
    if (!_frame || !_frame->trimmed) {
        QuadDeck::setRect(rect);
        return;
    }
    const AtlasFrame& frame = *_frame;
    const double scaleX = rect.width() / frame.sourceSize.width,
                 scaleY = rect.height() / frame.sourceSize.height;
    const double partX = frame.spriteSourceSize.width / frame.sourceSize.width;
    const double partY = frame.spriteSourceSize.height / frame.sourceSize.height;
    const double dy =
        (-frame.sourceSize.height / 2 + frame.offset.y + frame.spriteSourceSize.height / 2) * scaleY;
    // Moves the middle of the trimmed part to its place. A source 100 wide with a part of 40 at
    // offset 10, shown from -100 to 100, has scale 2 and dx -40, so the quad reaches from -80 to
    // 0. Mirrored, it reaches from 0 to 80. The flag is read here, so it must be set before the
    // rectangle.
    double dx = (-frame.sourceSize.width / 2 + frame.offset.x + frame.spriteSourceSize.width / 2) * scaleX;
    if (flipRectOffsetX) dx = -dx;
    // Rows of a picture grow downwards, hence the minus.
    QuadDeck::setRect(
        {rect.xMin * partX + dx, rect.yMin * partY - dy, rect.xMax * partX + dx, rect.yMax * partY - dy});
}

void ImageDeck::setUVRect(pelk::Rect uv) {
    _uv = uv;
    if (!_frame) {
        QuadDeck::setUVRect(uv);
        return;
    }
    const double uA = between(uv.xMin, _frame->left, _frame->right),
                 uB = between(uv.xMax, _frame->left, _frame->right);
    const double vA = between(uv.yMin, _frame->top, _frame->bottom),
                 vB = between(uv.yMax, _frame->top, _frame->bottom);
    // A rotated frame lies a quarter turn clockwise in its page: the top edge of the picture runs
    // down the right side there.
    if (_frame->rotated) {
        setUVQuad({{{uB, vB}, {uB, vA}, {uA, vA}, {uA, vB}}});
    } else {
        setUVQuad({{{uA, vB}, {uB, vB}, {uB, vA}, {uA, vA}}});
    }
}

void ImageDeck::draw(pelk::Painter& painter, int index) const {
    if (!_frame || (isWhole(_frame->columns) && isWhole(_frame->rows))) return QuadDeck::draw(painter, index);
    const Cuts columns = cutsOf(_frame->columns, _uv.xMin, _uv.xMax, _frame->left, _frame->right);
    // Rows are cut from the top down, and the top of the picture is at yMax.
    const Cuts rows = cutsOf(_frame->rows, _uv.yMax, _uv.yMin, _frame->top, _frame->bottom);
    const pelk::Rect& all = getRect();
    for (std::size_t y = 0; y + 1 < rows.size(); ++y) {
        const Cut &top = rows[y], &bottom = rows[y + 1];
        // Cuts that coincide, as in a direction with nothing left out, enclose no strip.
        if (top.part == bottom.part) continue;
        for (std::size_t x = 0; x + 1 < columns.size(); ++x) {
            const Cut &left = columns[x], &right = columns[x + 1];
            if (left.part == right.part) continue;
            painter.quad(getTexture(),
                         {all.xMin + left.part * all.width(), all.yMax - bottom.part * all.height(),
                          all.xMin + right.part * all.width(), all.yMax - top.part * all.height()},
                         {{{left.onPage, top.onPage},
                           {right.onPage, top.onPage},
                           {right.onPage, bottom.onPage},
                           {left.onPage, bottom.onPage}}});
        }
    }
}

void ImageDeck::showFrameOf(const ImageDeck& other) {
    _frame = other._frame;
    realSize = other.realSize;
    flipRectOffsetX = other.flipRectOffsetX;
    // Comes after the frame, through which the coordinates are mapped.
    setUVRect(other._uv);
}

}  // namespace quarlo
