#pragma once

#include "pelk/scene/Deck.h"
#include "pelk/scene/Prop.h"

#include <span>

namespace pelk {

/// What decks and props draw with. Everything is in the frame of the node that is being drawn; neighbours
/// with the same texture, shader, blend and clip become one draw call.
class Painter {
public:
    virtual ~Painter() = default;

    virtual void quad(const std::shared_ptr<TextureSource>& texture, const Rect& rect, const UVQuad& uv) = 0;
    /// Corners counter-clockwise, one colour or one for each corner, multiplied by the node's own.
    virtual void quad(const std::shared_ptr<TextureSource>& texture, std::span<const Vec2, 4> corners,
                      const UVQuad& uv, Color color) = 0;

    virtual void fillRect(const Rect& rect, Color color) = 0;
    virtual void fillCircle(Vec2 center, double radius, Color color) = 0;
    virtual void line(Vec2 from, Vec2 to, double width, Color color) = 0;

    /// What follows is drawn in this frame, below the current one, until `pop`.
    virtual void push(const Transform& transform, Color color = {}) = 0;
    /// The same frame, but in this colour whatever colour the frames below have.
    virtual void pushColor(Color color) = 0;
    virtual void pop() = 0;

    /// From the current frame to pixels of the picture: what is drawn on demand picks its sharpness by it.
    [[nodiscard]] virtual const Transform& toPixels() const = 0;
    /// What everything in the current frame is multiplied by.
    [[nodiscard]] virtual Color color() const = 0;
};

}  // namespace pelk
