#pragma once

#include "pelk/base/geometry.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace pelk {

class Painter;
class Shader;
class TextureSource;

/// What a prop shows: several props may share one. Item numbers count from 0; most decks have one item.
class Deck {
public:
    virtual ~Deck() = default;

    /// What the item covers in the prop's own frame; nothing while the deck shows nothing.
    [[nodiscard]] virtual std::optional<Rect> bounds(int index) const = 0;
    virtual void draw(Painter& painter, int index) const = 0;

    /// Used by props that have no shader of their own.
    void setShader(std::shared_ptr<Shader> shader) { _shader = std::move(shader); }
    [[nodiscard]] const std::shared_ptr<Shader>& getShader() const { return _shader; }

private:
    std::shared_ptr<Shader> _shader;
};

/// Texture coordinates of the corners, in the order of the rectangle's (xMin, yMax), (xMax, yMax), (xMax,
/// yMin), (xMin, yMin); v grows downwards in the picture.
using UVQuad = std::array<Vec2, 4>;

/// One textured rectangle.
class QuadDeck : public Deck {
public:
    void setTexture(std::shared_ptr<TextureSource> texture) { _texture = std::move(texture); }
    [[nodiscard]] const std::shared_ptr<TextureSource>& getTexture() const { return _texture; }

    virtual void setRect(Rect rect) { _rect = rect; }
    [[nodiscard]] const Rect& getRect() const { return _rect; }
    /// {0, 1, 1, 0} shows the whole picture upright; {0, 0, 1, 1} a frame buffer.
    virtual void setUVRect(Rect uv);
    void setUVQuad(const UVQuad& uv) { _uv = uv; }
    [[nodiscard]] const UVQuad& getUVQuad() const { return _uv; }

    [[nodiscard]] std::optional<Rect> bounds(int index) const override;
    void draw(Painter& painter, int index) const override;

private:
    std::shared_ptr<TextureSource> _texture;
    Rect _rect;
    UVQuad _uv{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
};

/// Many rectangles of one texture: a prop picks one by its index.
class QuadListDeck : public Deck {
public:
    struct Item {
        Rect rect;
        UVQuad uv;
    };

    void setTexture(std::shared_ptr<TextureSource> texture) { _texture = std::move(texture); }
    std::vector<Item> items;

    [[nodiscard]] std::optional<Rect> bounds(int index) const override;
    void draw(Painter& painter, int index) const override;

private:
    [[nodiscard]] const Item* find(int index) const;

    std::shared_ptr<TextureSource> _texture;
};

/// Draws by a function: lines, rectangles, circles. Without a function it is an area that can be touched.
class CallbackDeck : public Deck {
public:
    explicit CallbackDeck(Rect bounds, std::function<void(Painter&)> paint = {})
        : _bounds(bounds), _paint(std::move(paint)) {}

    [[nodiscard]] std::optional<Rect> bounds(int) const override { return _bounds; }
    void draw(Painter& painter, int) const override {
        if (_paint) _paint(painter);
    }

private:
    Rect _bounds;
    std::function<void(Painter&)> _paint;
};

}  // namespace pelk
