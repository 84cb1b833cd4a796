#include "quarlo/system/ImageDeck.h"

#include <algorithm>

namespace quarlo {
namespace {

double between(double part, double from, double to) { return from + std::min(part, 1.0) * (to - from); }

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
    const double scaleX = rect.width() / frame.wholeSize.width,
                 scaleY = rect.height() / frame.wholeSize.height;
    const double partX = frame.keptSize.width / frame.wholeSize.width;
    const double partY = frame.keptSize.height / frame.wholeSize.height;
    const double dy = (-frame.wholeSize.height / 2 + frame.offset.y + frame.keptSize.height / 2) * scaleY;
    double dx = (-frame.wholeSize.width / 2 + frame.offset.x + frame.keptSize.width / 2) * scaleX;
    if (flipRectOffsetX) dx = -dx;
    // Rows of a picture grow downwards, hence the minus.
    QuadDeck::setRect(
        {rect.xMin * partX + dx, rect.yMin * partY - dy, rect.xMax * partX + dx, rect.yMax * partY - dy});
}

void ImageDeck::setUVRect(pelk::Rect uv) {
    if (!_frame) {
        QuadDeck::setUVRect(uv);
        return;
    }
    const double uA = between(uv.xMin, _frame->left, _frame->right),
                 uB = between(uv.xMax, _frame->left, _frame->right);
    const double vA = between(uv.yMin, _frame->top, _frame->bottom),
                 vB = between(uv.yMax, _frame->top, _frame->bottom);
    if (_frame->rotated) {
        setUVQuad({{{uB, vB}, {uB, vA}, {uA, vA}, {uA, vB}}});
    } else {
        setUVQuad({{{uA, vB}, {uB, vB}, {uB, vA}, {uA, vA}}});
    }
}

void ImageDeck::showFrameOf(const ImageDeck& other) {
    _frame = other._frame;
    realSize = other.realSize;
    flipRectOffsetX = other.flipRectOffsetX;
    setUVQuad(other.getUVQuad());
}

}  // namespace quarlo
