#pragma once

#include "pelk/render/ClipArea.h"
#include "pelk/scene/Deck.h"
#include "pelk/scene/DrawList.h"
#include "pelk/scene/Prop.h"

#include <array>
#include <cstdint>
#include <deque>
#include <span>
#include <vector>

namespace pelk {

class Layer;

/// What decks and props draw with. Everything is in the frame of the node that is being drawn; neighbours
/// with the same texture, shader and blend become one draw call, whatever clips them.
class Painter {
public:
    void quad(const std::shared_ptr<TextureSource>& texture, const Rect& rect, const UVQuad& uv);
    /// Corners in the order of their texture coordinates; the colour is multiplied by the node's own.
    void quad(const std::shared_ptr<TextureSource>& texture, std::span<const Vec2, 4> corners,
              const UVQuad& uv, Color color);

    void fillRect(const Rect& rect, Color color);
    void fillCircle(Vec2 center, double radius, Color color);
    void line(Vec2 from, Vec2 to, double width, Color color);

    /// What follows is drawn in this frame, below the current one, until `pop`.
    void push(const Transform& transform, Color color = {});
    /// What follows is drawn in the current frame, but in this colour, whatever colour the frames below have.
    void pushColor(Color color);
    void pop();
    /// Shifts the frame that was pushed last to another place of the one below it: cheaper than to push one
    /// for each of many.
    void moveTo(Vec2 place);

    /// From the current frame to pixels of the picture: what is drawn on demand picks its sharpness by it.
    [[nodiscard]] Transform toPixels() const;
    /// What everything in the current frame is multiplied by.
    [[nodiscard]] Color color() const { return _state.color; }
    /// The part of the current frame that can be seen. What lies outside need not be drawn.
    [[nodiscard]] Rect visibleArea() const;
    /// Whether there is time to make one more letter for this picture. A new screen needs a hundred of them,
    /// which would make its frame late.
    [[nodiscard]] bool hasTimeForLetter() { return _lettersInTime-- > 0; }

    /// Draws another prop of the same layer here, for example in the slot of a skeleton. It keeps its own
    /// place.
    void draw(const Prop& prop);
    /// Draws the props whose world is the current frame: those of a layer.
    void drawWorld(std::span<Prop* const> props);

    /// Starts a picture of so many pixels, into which layers are then drawn, the lowest first.
    void begin(Size pixels);
    void drawLayer(const Layer& layer);
    [[nodiscard]] const DrawList& list() const { return _list; }

private:
    struct State {
        Transform world;  // from the layer's world into clip space
        Color worldColor;
        Transform frame;  // from the current node's own frame into clip space
        Color color;
        std::uint32_t packedColor = ~0U;
        Blend blend = Blend::normal;
        // These belong to what is being drawn, or to this painter, and stay until it is done.
        const std::shared_ptr<Shader>* shader = nullptr;
        const std::shared_ptr<TextureSource>* texture = nullptr;
        const ClipArea* clip = nullptr;
    };

    void enter(const Prop& prop, const ClipArea& outerClip);
    void setColor(Color color);
    [[nodiscard]] const ClipArea& clipFor(const ScissorRect& scissor, const ClipArea& outerClip);
    void add(const std::shared_ptr<TextureSource>& texture, std::span<const Vec2, 4> corners,
             const UVQuad& uv, std::uint32_t color);
    void addShape(const std::shared_ptr<TextureSource>& texture, std::uint32_t color);
    DrawBatch& batchFor(const std::shared_ptr<TextureSource>& texture);

    DrawList _list;
    Size _pixels;
    State _state;
    std::vector<State> _outer;
    std::vector<Corner> _shape;
    int _lettersInTime = 0;

    const ClipArea _wholePicture;
    std::deque<ClipArea> _clips;  // kept from frame to frame; the first `_clipsUsed` are this picture's
    std::size_t _clipsUsed = 0;
    // Neighbours in a list share their rectangle, so the last one is remembered.
    const ScissorRect* _lastScissor = nullptr;
    const ClipArea* _lastOuterClip = nullptr;
    const ClipArea* _lastClip = nullptr;
};

}  // namespace pelk
