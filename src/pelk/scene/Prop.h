#pragma once

#include "pelk/scene/Deck.h"
#include "pelk/scene/Node.h"
#include "pelk/scene/ScissorRect.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

namespace pelk {

class Layer;
class TileGrid;

/// How a prop's pixels meet those below.
enum class Blend : std::uint8_t { normal, add, multiply, opaque };

/// A node that can be seen, in at most one layer. Without a deck it draws nothing and no finger finds it.
class Prop : public Node {
public:
    Prop() = default;
    explicit Prop(std::shared_ptr<Deck> deck) : _deck(std::move(deck)) {}
    ~Prop() override;

    void setDeck(std::shared_ptr<Deck> deck) { _deck = std::move(deck); }
    [[nodiscard]] const std::shared_ptr<Deck>& getDeck() const { return _deck; }
    /// Repeats the deck's items over a grid of cells, whose values pick the item (0 is an empty cell).
    /// Without one the first item is shown.
    void setGrid(std::shared_ptr<TileGrid> grid) { _grid = std::move(grid); }

    /// Higher ones are drawn later. Equal ones keep the order in which they got their priority.
    void setPriority(double priority);
    [[nodiscard]] double getPriority() const { return _priority; }

    virtual void setShader(std::shared_ptr<Shader> shader) { _shader = std::move(shader); }
    [[nodiscard]] const std::shared_ptr<Shader>& getShader() const { return _shader; }
    void setBlend(Blend blend) { _blend = blend; }
    [[nodiscard]] Blend getBlend() const { return _blend; }
    void setScissorRect(std::shared_ptr<ScissorRect> rect) { _scissor = std::move(rect); }
    [[nodiscard]] const std::shared_ptr<ScissorRect>& getScissorRect() const { return _scissor; }
    /// A texture in place of the deck's own; nullptr gives that back.
    void setTexture(std::shared_ptr<TextureSource> texture) { _texture = std::move(texture); }
    [[nodiscard]] const std::shared_ptr<TextureSource>& getTexture() const { return _texture; }

    /// The name by which others find the prop.
    void setName(std::string name) { _name = std::move(name); }
    [[nodiscard]] const std::string& getName() const { return _name; }

    [[nodiscard]] Layer* getLayer() const { return _layer; }
    /// What the prop covers in its own frame; nothing when it shows nothing.
    [[nodiscard]] virtual std::optional<Rect> getBounds() const;
    /// Whether the world point lies on it, its scissor rectangles included.
    [[nodiscard]] bool inside(Vec2 world, double margin = 0) const;
    /// Called by the layer for props that are shown.
    virtual void draw(Painter& painter) const;

private:
    friend class Layer;

    std::string _name;
    std::shared_ptr<Deck> _deck;
    std::shared_ptr<TileGrid> _grid;
    std::shared_ptr<Shader> _shader;
    std::shared_ptr<ScissorRect> _scissor;
    std::shared_ptr<TextureSource> _texture;
    Layer* _layer = nullptr;
    double _priority = 0;
    // The layer's notes: ties between equal priorities, the place in its list, and whether that is out of
    // date.
    std::uint64_t _order = 0;
    std::size_t _place = 0;
    bool _moved = false;

    Blend _blend = Blend::normal;
};

}  // namespace pelk
