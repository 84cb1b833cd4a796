/*
 * Builds a textured prop from the settings, leaves placing it to Prop, and sizes its quad at each
 * layout. The constructor keeps a typed pointer to the prop's deck, which updateLayout() changes
 * in place.
 */
#include "quarlo/nui/visuals/Image.h"

#include "quarlo/nui/panels/Panel.h"
#include "quarlo/system/ImageProp.h"

namespace quarlo::nui {
namespace {

std::shared_ptr<pelk::Prop> makeProp(const Image::Settings& settings) {
    return PropFactory::imageObject(nullptr, {.textures = settings.texture,
                                              .pivot = settings.pivot,
                                              .wrap = settings.wrap,
                                              .color = settings.color,
                                              .name = settings.name,
                                              .shader = settings.shader,
                                              .blend = settings.blend});
}

}  // namespace

Image::Image(const Settings& settings, const std::optional<pelk::Color>& color)
    : Prop(makeProp(settings), color),
      _flags(settings.flags),
      _wrap(settings.wrap),
      _deck(std::static_pointer_cast<pelk::QuadDeck>(getProp()->getDeck())) {}

void Image::updateLayout(Panel& panel, pelk::Vec2 place) {
    const pelk::Size whole = panel.getSize(), own = panel.getVisualSize();
    // Each axis is chosen alone: with only ScaleHorizontal, a 300 by 80 panel and a visual size of
    // 100 by 50 give 300 by 50.
    const pelk::Size size{has(_flags, Stretch::ScaleHorizontal) ? whole.width : own.width,
                          has(_flags, Stretch::ScaleVertical) ? whole.height : own.height};
    Prop::updateLayout(panel, place);
    _deck->setRect(pelk::Rect::centered(size));
    // The UVs count pictures, so 300 over an own width of 100 repeats three times. An own size of
    // zero would divide by zero.
    if (_wrap && own.width > 0 && own.height > 0) {
        _deck->setUVRect({0, 0, size.width / own.width, -size.height / own.height});
    }
}

}  // namespace quarlo::nui
