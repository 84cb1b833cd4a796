/*
 * Draws one picture over the whole area of an element, through a deck that the element's props
 * share. A picture given by name or as pixels replaces the deck, and fitDeck then gives it the
 * element's size and UV and hands it to the props. A multitexture, a new size or new UV change the
 * deck that is there, so without one they show nothing.
 */
#include "quarlo/ui/elements/Image.h"

#include "pelk/render/Texture.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

#include <utility>

namespace quarlo {
namespace {

constinit const Logger imageLog(Image::kClassName);

}  // namespace

Image::Image(const UIDescription& description)
    : UIElement(description), _settings(description.image.value_or(ImageSettings{})) {
    const auto picture = std::make_shared<pelk::Prop>();
    picture->setColor(getColor());
    // The prop must be there before setTexture, since fitDeck hands the deck to the props that it
    // finds.
    addProp(picture);
    setTexture(_settings.texture);
}

void Image::setTexture(const std::string& name) {
    _settings.texture = name;
    _deck = name.empty() ? nullptr : deckService().deckForImage(name, {.wrap = _settings.wrap});
    fitDeck();
}

void Image::setImage(std::optional<pelk::Image> image) {
    _settings.texture.clear();
    _deck = nullptr;
    if (image) {
        const auto texture = std::make_shared<pelk::Texture>();
        texture->set(std::move(*image));
        texture->setWrap(_settings.wrap ? pelk::Wrap::repeat : pelk::Wrap::clamp);
        _deck = std::make_shared<ImageDeck>();
        _deck->setTexture(texture);
    }
    fitDeck();
}

void Image::setMultitexture(const std::vector<TextureUnit>& units) {
    if (!_deck) return imageLog.warn("No picture to put others in the place of:", getId());
    const auto textures = std::make_shared<pelk::MultiTexture>(units.size());
    for (std::size_t unit = 0; unit < units.size(); ++unit) {
        const auto* name = std::get_if<std::string>(&units[unit]);
        textures->set(unit, name ? deckService().getTextureData(*name).texture
                                 : std::get<std::shared_ptr<pelk::TextureSource>>(units[unit]));
    }
    _deck->setTexture(textures);
}

void Image::fitDeck() {
    if (_deck) {
        _deck->setRect({0, 0, getWidth(), getHeight()});
        _deck->setUVRect(_settings.uv);
    }
    // A null deck is handed on, too, or the last picture would stay. The blend mode reaches the
    // props only here, so setBlendMode waits for this.
    for (pelk::Prop* prop : UIElement::getProps()) {
        prop->setBlend(_settings.blendmode);
        prop->setDeck(_deck);
    }
}

void Image::onShow() {
    // No deck, or a source that isn't a pelk::Texture, gives nullptr and isn't checked.
    const auto texture = _deck ? std::dynamic_pointer_cast<pelk::Texture>(_deck->getTexture()) : nullptr;
    if (texture && texture->failed()) {
        imageLog.once(LogLevel::error, "Picture not found:", _settings.texture, "on", getScreenName());
    }
}

void Image::setUV(pelk::Rect uv) {
    _settings.uv = uv;
    if (_deck) _deck->setUVRect(uv);
}

void Image::setSize(pelk::Size size) {
    UIElement::setSize(size);
    if (_deck) _deck->setRect({0, 0, size.width, size.height});
}

}  // namespace quarlo
