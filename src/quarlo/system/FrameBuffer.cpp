/*
 * Builds a target, a quad and a layer that form a circle. The quad shows the target or a given
 * picture, the layer holds the quad, and the target captures the layer. setRenderTable later puts
 * other layers in place of that first content.
 */
#include "quarlo/system/FrameBuffer.h"

namespace quarlo {
namespace {

std::shared_ptr<pelk::TextureSource> withExtras(
    std::shared_ptr<pelk::TextureSource> shown,
    const std::vector<std::shared_ptr<pelk::TextureSource>>& extras) {
    if (extras.empty()) return shown;
    auto all = std::make_shared<pelk::MultiTexture>(extras.size() + 1);
    all->set(0, std::move(shown));
    for (std::size_t i = 0; i < extras.size(); ++i) all->set(i + 1, extras[i]);
    return all;
}

}  // namespace

FrameBuffer::FrameBuffer(pelk::Size size, Options options) {
    // Only the target shrinks: 800 by 600 with a divisor of 2 gives 400 by 300 pixels, while the
    // quad keeps 800 by 600.
    const pelk::Size pixels{size.width / options.divisor, size.height / options.divisor};
    _buffer = std::make_shared<pelk::FrameBuffer>(pixels, options.colorFormat);
    const std::shared_ptr<pelk::TextureSource> shown =
        options.renderedTexture ? options.renderedTexture : _buffer;

    _deck = std::make_shared<pelk::QuadDeck>();
    _deck->setTexture(withExtras(shown, options.textures));
    _textures = options.textures.empty() ? std::vector{shown} : options.textures;
    _deck->setRect(pelk::Rect::centered(size));
    _deck->setUVRect({0, 0, 1, 1});
    _prop.setDeck(_deck);

    // The display layer covers the whole target, whatever its resolution.
    _layer =
        std::make_shared<pelk::Layer>(std::make_shared<const pelk::Viewport>(pelk::Viewport{pixels, size}));
    _layer->insert(_prop);
    setRenderTable({_layer});
}

void FrameBuffer::setRenderTable(std::vector<std::shared_ptr<pelk::Layer>> layers) {
    _captured = std::move(layers);
    std::vector<pelk::Layer*> table;
    // The table holds bare pointers, so _captured has to own the layers while the buffer uses
    // them.
    for (const auto& layer : _captured) table.push_back(layer.get());
    _buffer->setRenderTable(std::move(table));
}

}  // namespace quarlo
