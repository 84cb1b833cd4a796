#pragma once

#include "pelk/render/Image.h"
#include "quarlo/system/ImageDeck.h"
#include "quarlo/ui/elements/UIElement.h"

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace quarlo {

/// A picture that fills its element.
class Image : public UIElement {
public:
    static constexpr const char* kClassName = "quarlo.ui.elements.Image";

    explicit Image(const UIDescription& description);

    /// The name of a picture; the empty one shows nothing.
    void setTexture(const std::string& name);
    [[nodiscard]] const std::string& getTexture() const { return _settings.texture; }
    /// Pixels that have no name; nothing shows nothing.
    void setImage(std::optional<pelk::Image> image);
    /// For a shader with several pictures: in place of the one that was set last, at its place and size. A
    /// frame of an atlas contributes its whole page.
    using TextureUnit = std::variant<std::string, std::shared_ptr<pelk::TextureSource>>;
    void setMultitexture(const std::vector<TextureUnit>& units);
    void setUV(pelk::Rect uv);
    [[nodiscard]] const pelk::Rect& getUV() const { return _settings.uv; }
    /// The blend mode of the next picture that is set.
    void setBlendMode(pelk::Blend blend) { _settings.blendmode = blend; }

    void setSize(pelk::Size size) override;

private:
    void onShow() override;
    void fitDeck();

    ImageSettings _settings;
    std::shared_ptr<ImageDeck> _deck;
};

}  // namespace quarlo
