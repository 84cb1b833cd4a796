#pragma once

#include "pelk/scene/Deck.h"
#include "quarlo/system/AtlasFrame.h"

#include <memory>

namespace quarlo {

/// Shows a picture, whether it has a file of its own or is a frame of an atlas. Rectangles and texture
/// coordinates are those of the whole picture: the deck finds its place in the page and makes up for cut
/// borders.
class ImageDeck : public pelk::QuadDeck {
public:
    explicit ImageDeck(std::shared_ptr<const AtlasFrame> frame = nullptr);

    void setRect(pelk::Rect rect) override;
    void setUVRect(pelk::Rect uv) override;
    void draw(pelk::Painter& painter, int index) const override;

    /// What is shown of the whole picture.
    [[nodiscard]] pelk::Rect getUVRect() const { return _uv; }
    [[nodiscard]] const std::shared_ptr<const AtlasFrame>& frame() const { return _frame; }
    [[nodiscard]] bool isRotated() const { return _frame && _frame->rotated; }
    /// Takes over another deck's place in its page, but not the texture.
    void showFrameOf(const ImageDeck& other);

    /// Size of the whole picture in layer units at scale 1.
    pelk::Size realSize;
    /// Set where the picture is drawn mirrored: what was cut away on its left now lies on its right.
    bool flipRectOffsetX = false;

private:
    std::shared_ptr<const AtlasFrame> _frame;
    pelk::Rect _uv;
};

}  // namespace quarlo
