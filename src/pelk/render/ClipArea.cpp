#include "pelk/render/ClipArea.h"

#include <algorithm>

namespace pelk {
namespace {

/// Above 0 where `point` lies to the left of the way from `from` to `to`.
double side(Vec2 from, Vec2 to, Vec2 point) {
    return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
}

double doubledArea(const std::vector<Corner>& shape) {
    double sum = 0;
    for (std::size_t i = 2; i < shape.size(); ++i) {
        sum += side(shape[0].point, shape[i - 1].point, shape[i].point);
    }
    return sum;
}

bool isUprightBox(const std::vector<Corner>& shape) {
    // Far below a pixel, and far above what rounding leaves of a quarter turn.
    constexpr double tolerance = 1e-7;
    if (shape.size() != 4) return false;
    for (std::size_t i = 0; i < 4; ++i) {
        const Vec2 edge = shape[(i + 1) % 4].point - shape[i].point;
        if (std::abs(edge.x) > tolerance && std::abs(edge.y) > tolerance) return false;
    }
    return true;
}

/// Leaves the part of the shape to the left of one edge.
void cutAtEdge(std::vector<Corner>& shape, Vec2 from, Vec2 to) {
    thread_local std::vector<Corner> left;
    left.clear();
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const Corner& corner = shape[i];
        const Corner& next = shape[(i + 1) % shape.size()];
        const double here = side(from, to, corner.point);
        const double there = side(from, to, next.point);
        if (here >= 0) left.push_back(corner);
        if ((here > 0 && there < 0) || (here < 0 && there > 0)) {
            const double part = here / (here - there);
            left.push_back({corner.point + (next.point - corner.point) * part,
                            corner.uv + (next.uv - corner.uv) * part});
        }
    }
    shape.swap(left);
}

}  // namespace

ClipArea::ClipArea()
    : _corners{{{-1, -1}, {}}, {{1, -1}, {}}, {{1, 1}, {}}, {{-1, 1}, {}}}, _bounds{-1, -1, 1, 1} {}

void ClipArea::set(const ClipArea& outer, const std::vector<Corner>& shape) {
    _corners = shape;
    const double area = doubledArea(_corners);
    if (area < 0) std::reverse(_corners.begin(), _corners.end());
    // A shape squeezed flat has no sides to cut at.
    if (area == 0) _corners.clear();
    outer.cut(_corners);
    _bounds = boxAround(_corners);
    _isBox = isUprightBox(_corners);
    _isWholePicture = false;
}

void ClipArea::cut(std::vector<Corner>& shape) const {
    if (_corners.empty()) shape.clear();
    for (std::size_t i = 0; i < _corners.size() && !shape.empty(); ++i) {
        cutAtEdge(shape, _corners[i].point, _corners[(i + 1) % _corners.size()].point);
    }
}

Rect boxAround(const std::vector<Corner>& shape) {
    if (shape.empty()) return {};
    Rect box{shape[0].point.x, shape[0].point.y, shape[0].point.x, shape[0].point.y};
    for (const Corner& corner : shape) box = box.with(corner.point);
    return box;
}

}  // namespace pelk
