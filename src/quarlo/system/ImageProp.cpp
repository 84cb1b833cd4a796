/*
 * Turns a description into a prop: DeckService supplies the deck, which is sized around the origin
 * before the prop takes it.
 */
#include "quarlo/system/ImageProp.h"

#include "quarlo/system/DeckService.h"

namespace quarlo {

std::shared_ptr<pelk::Prop> PropFactory::imageObject(const std::shared_ptr<pelk::Layer>& layer,
                                                     const ImageDescription& image) {
    std::shared_ptr<pelk::QuadDeck> deck;
    // Only a single picture gets an ImageDeck, which makes up for trimmed borders.
    if (image.textures.size() == 1) {
        deck = deckService().deckForImage(image.textures.front(), {.wrap = image.wrap});
    } else {
        deck = deckService().deckForMultiImage(image.textures, {.wrap = image.wrap});
    }
    deck->setRect(pelk::Rect::centered({image.size.width * image.scale, image.size.height * image.scale}));
    auto prop = std::make_shared<pelk::Prop>();
    prop->setDeck(std::move(deck));
    prop->setLoc(image.offset);
    prop->setPiv(image.pivot);
    if (image.color) prop->setColor(*image.color);
    prop->setName(image.name);
    prop->setShader(image.shader);
    prop->setBlend(image.blend);
    // The layer doesn't own the prop, which leaves it on dying: whoever wants the picture to stay
    // must keep the result.
    if (layer) layer->insert(*prop);
    return prop;
}

}  // namespace quarlo
