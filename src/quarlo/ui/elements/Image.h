#pragma once

#include "quarlo/system/ImageDeck.h"
#include "quarlo/ui/elements/UIElement.h"

#include <memory>
#include <string>

namespace quarlo {

/// A picture that fills its element.
class Image : public UIElement {
public:
    static constexpr const char* kClassName = "quarlo.ui.elements.Image";

    explicit Image(const UIDescription& description);

    /// Empty shows nothing.
    void setTexture(const std::string& name);
    [[nodiscard]] const std::string& getTexture() const { return _settings.texture; }
    void setUV(pelk::Rect uv);
    [[nodiscard]] const pelk::Rect& getUV() const { return _settings.uv; }
    void setBlendMode(pelk::Blend blend) { _picture.setBlend(blend); }

    void setSize(pelk::Size size) override;
    void setColor(pelk::Color color) override;
    void setShader(const std::shared_ptr<pelk::Shader>& shader) override;
    void setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override;

private:
    void onShow() override;
    void onHide() override { getDrawingLayer()->remove(_picture); }
    void applyDepth() override { _picture.setPriority(getDepth()); }

    ImageSettings _settings;
    std::shared_ptr<ImageDeck> _deck;
    pelk::Prop _picture;
};

}  // namespace quarlo
