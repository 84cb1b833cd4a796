#include "quarlo/ui/elements/Image.h"

#include "pelk/render/Texture.h"
#include "quarlo/log/Logger.h"
#include "quarlo/system/DeckService.h"

namespace quarlo {
namespace {

constinit const Logger logger(Image::kClassName);

}  // namespace

Image::Image(const UIDescription& description)
    : UIElement(description), _settings(description.image.value_or(ImageSettings{})) {
    _picture.setParent(&getTransformation());
    _picture.setBlend(_settings.blend);
    _picture.setColor(getColor());
    setTexture(_settings.texture);
}

void Image::setTexture(const std::string& name) {
    _settings.texture = name;
    _deck = name.empty() ? nullptr : deckService().deckForImage(name, {.wrap = _settings.wrap});
    _picture.setDeck(_deck);
    if (!_deck) return;
    _deck->setRect({0, 0, getSize().width, getSize().height});
    _deck->setUVRect(_settings.uv);
}

void Image::onShow() {
    getDrawingLayer()->insert(_picture);
    const auto texture = _deck ? std::dynamic_pointer_cast<pelk::Texture>(_deck->getTexture()) : nullptr;
    if (texture && texture->failed()) {
        logger.once(LogLevel::error, "Picture not found:", _settings.texture, "on", getScreenName());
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

void Image::setColor(pelk::Color color) {
    UIElement::setColor(color);
    _picture.setColor(color);
}

void Image::setShader(const std::shared_ptr<pelk::Shader>& shader) {
    UIElement::setShader(shader);
    _picture.setShader(shader);
}

void Image::setClipping(const std::shared_ptr<pelk::ScissorRect>& rect) {
    UIElement::setClipping(rect);
    _picture.setScissorRect(rect);
}

}  // namespace quarlo
