#include "pelk/scene/Painter.h"

#include "pelk/base/guard.h"
#include "pelk/scene/Layer.h"
#include "pelk/scene/ScissorRect.h"

#include <algorithm>
#include <numbers>

namespace pelk {
namespace {

const std::shared_ptr<TextureSource> plainWhite;
const std::shared_ptr<Shader> plainShader;
constexpr UVQuad noUV{};

std::uint32_t packByte(float channel) {
    return static_cast<std::uint32_t>(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f);
}

std::uint32_t pack(Color color) {
    return packByte(color.r) | packByte(color.g) << 8 | packByte(color.b) << 16 | packByte(color.a) << 24;
}

Vertex vertexAt(const Corner& corner, std::uint32_t color) {
    return {static_cast<float>(corner.point.x), static_cast<float>(corner.point.y),
            static_cast<float>(corner.uv.x), static_cast<float>(corner.uv.y), color};
}

std::array<Vec2, 4> cornersOf(const Rect& rect) {
    return {{{rect.xMin, rect.yMax}, {rect.xMax, rect.yMax}, {rect.xMax, rect.yMin}, {rect.xMin, rect.yMin}}};
}

Rect boxAround(const std::array<Corner, 4>& c) {
    return {std::min(std::min(c[0].point.x, c[1].point.x), std::min(c[2].point.x, c[3].point.x)),
            std::min(std::min(c[0].point.y, c[1].point.y), std::min(c[2].point.y, c[3].point.y)),
            std::max(std::max(c[0].point.x, c[1].point.x), std::max(c[2].point.x, c[3].point.x)),
            std::max(std::max(c[0].point.y, c[1].point.y), std::max(c[2].point.y, c[3].point.y))};
}

}  // namespace

void Painter::begin(Size pixels) {
    _list.clear();
    _pixels = pixels;
    _outer.clear();
    _clipsUsed = 0;
    _lastScissor = nullptr;
    _lettersInTime = 10;
    _state = {.shader = &plainShader, .clip = &_wholePicture};
}

void Painter::drawLayer(const Layer& layer) {
    const Transform pixelsToClip{.a = 2 / _pixels.width, .d = 2 / _pixels.height};
    _state.world = pixelsToClip * layer.getView();
    draw(layer);
}

void Painter::drawWorld(std::span<Prop* const> props) {
    _outer.push_back(_state);
    const ClipArea& clip = *_state.clip;
    _state.world = _state.frame;
    _state.worldColor = _state.color;
    for (const Prop* prop : props) {
        if (!prop->isShown()) continue;
        const std::size_t depth = _outer.size();
        guarded([&] {
            enter(*prop, clip);
            prop->draw(*this);
        });
        // What failed halfway leaves the others their frames.
        while (_outer.size() > depth) pop();
    }
    pop();
}

void Painter::draw(const Prop& prop) {
    if (!prop.isShown()) return;
    _outer.push_back(_state);
    enter(prop, *_state.clip);
    prop.draw(*this);
    pop();
}

void Painter::enter(const Prop& prop, const ClipArea& outerClip) {
    _state.frame = _state.world * prop.getWorldTransform();
    setColor(_state.worldColor * prop.getWorldColor());
    _state.blend = prop.getBlend();
    _state.texture = prop.getTexture() ? &prop.getTexture() : nullptr;
    _state.shader = prop.getShader() || !prop.getDeck() ? &prop.getShader() : &prop.getDeck()->getShader();
    _state.clip = prop.getScissorRect() ? &clipFor(*prop.getScissorRect(), outerClip) : &outerClip;
}

void Painter::setColor(Color color) {
    if (color == _state.color) return;
    _state.color = color;
    _state.packedColor = pack(color);
}

const ClipArea& Painter::clipFor(const ScissorRect& scissor, const ClipArea& outerClip) {
    if (_lastScissor == &scissor && _lastOuterClip == &outerClip) return *_lastClip;
    const ClipArea& outer = scissor.getOuter() ? clipFor(*scissor.getOuter(), outerClip) : outerClip;

    const Transform frame = _state.world * scissor.getWorldTransform();
    _shape.clear();
    for (const Vec2 corner : cornersOf(scissor.getRect())) _shape.push_back({frame(corner), {}});

    if (_clipsUsed == _clips.size()) _clips.emplace_back();
    ClipArea& clip = _clips[_clipsUsed++];
    clip.set(outer, _shape);

    _lastScissor = &scissor;
    _lastOuterClip = &outerClip;
    _lastClip = &clip;
    return clip;
}

void Painter::push(const Transform& transform, Color color) {
    _outer.push_back(_state);
    _state.frame = _state.frame * transform;
    setColor(_state.color * color);
}

void Painter::pushColor(Color color) {
    _outer.push_back(_state);
    setColor(color);
}

void Painter::pop() {
    _state = _outer.back();
    _outer.pop_back();
}

void Painter::moveTo(Vec2 place) {
    const Vec2 moved = _outer.back().frame(place);
    _state.frame.tx = moved.x;
    _state.frame.ty = moved.y;
}

Transform Painter::toPixels() const {
    const Transform clipToPixels{.a = _pixels.width / 2, .d = _pixels.height / 2};
    return clipToPixels * _state.frame;
}

Rect Painter::visibleArea() const {
    const Rect& picture = _state.clip->bounds();
    if (_state.frame.determinant() == 0) return {};
    const Transform back = _state.frame.inverse();
    std::array<Corner, 4> corners;
    std::ranges::transform(cornersOf(picture), corners.begin(), [&](Vec2 p) { return Corner{back(p), {}}; });
    return boxAround(corners);
}

void Painter::quad(const std::shared_ptr<TextureSource>& texture, const Rect& rect, const UVQuad& uv) {
    const std::shared_ptr<TextureSource>& shown = _state.texture ? *_state.texture : texture;
    if (shown) add(shown, cornersOf(rect), uv, _state.packedColor);
}

void Painter::quad(const std::shared_ptr<TextureSource>& texture, std::span<const Vec2, 4> corners,
                   const UVQuad& uv, Color color) {
    const std::shared_ptr<TextureSource>& shown = _state.texture ? *_state.texture : texture;
    if (shown) add(shown, corners, uv, pack(_state.color * color));
}

void Painter::fillRect(const Rect& rect, Color color) {
    add(plainWhite, cornersOf(rect), noUV, pack(_state.color * color));
}

void Painter::line(Vec2 from, Vec2 to, double width, Color color) {
    const Vec2 way = to - from;
    const double length = std::hypot(way.x, way.y);
    if (length == 0) return;
    const Vec2 aside = Vec2{-way.y, way.x} * (width / 2 / length);
    add(plainWhite, std::array{from + aside, to + aside, to - aside, from - aside}, noUV,
        pack(_state.color * color));
}

void Painter::fillCircle(Vec2 center, double radius, Color color) {
    constexpr int sides = 48;
    _shape.clear();
    for (int i = 0; i < sides; ++i) {
        const double angle = 2 * std::numbers::pi * i / sides;
        _shape.push_back({_state.frame(center + Vec2{std::cos(angle), std::sin(angle)} * radius), {}});
    }
    addShape(plainWhite, pack(_state.color * color));
}

void Painter::add(const std::shared_ptr<TextureSource>& texture, std::span<const Vec2, 4> points,
                  const UVQuad& uv, std::uint32_t color) {
    const Transform& f = _state.frame;
    const std::array<Corner, 4> corners{
        {{f(points[0]), uv[0]}, {f(points[1]), uv[1]}, {f(points[2]), uv[2]}, {f(points[3]), uv[3]}}};
    const Rect box = boxAround(corners);
    if (!_state.clip->meets(box)) return;
    if (!_state.clip->holds(box)) {
        _shape.assign(corners.begin(), corners.end());
        addShape(texture, color);
        return;
    }
    ++batchFor(texture).quads;
    const std::array vertices{vertexAt(corners[0], color), vertexAt(corners[1], color),
                              vertexAt(corners[2], color), vertexAt(corners[3], color)};
    _list.vertices.insert(_list.vertices.end(), vertices.begin(), vertices.end());
}

// A fan of quads around the first corner; the last one of an odd shape is a triangle.
void Painter::addShape(const std::shared_ptr<TextureSource>& texture, std::uint32_t color) {
    _state.clip->cut(_shape);
    if (_shape.size() < 3) return;
    DrawBatch& batch = batchFor(texture);
    for (std::size_t i = 1; i + 1 < _shape.size(); i += 2) {
        for (const std::size_t corner : {std::size_t{0}, i, i + 1, std::min(i + 2, _shape.size() - 1)}) {
            _list.vertices.push_back(vertexAt(_shape[corner], color));
        }
        ++batch.quads;
    }
}

DrawBatch& Painter::batchFor(const std::shared_ptr<TextureSource>& texture) {
    if (!_list.batches.empty()) {
        DrawBatch& last = _list.batches.back();
        if (last.texture == texture && last.shader == *_state.shader && last.blend == _state.blend)
            return last;
    }
    return _list.batches.emplace_back(
        DrawBatch{texture, *_state.shader, _state.blend, _list.vertices.size() / 4, 0});
}

}  // namespace pelk
