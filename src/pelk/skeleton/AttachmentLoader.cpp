#include "pelk/skeleton/AttachmentLoader.h"

namespace pelk {

std::optional<RegionAttachment> AttachmentLoader::newAttachment(const std::string& type,
                                                                const std::string& name) const {
    if (type != ATTACHMENT_REGION) return std::nullopt;
    return RegionAttachment{.name = name};
}

AtlasAttachmentLoader::AtlasAttachmentLoader(Atlas atlas, std::shared_ptr<Texture> page,
                                             std::shared_ptr<Layer> layer)
    : _atlas(std::move(atlas)), _page(std::move(page)), _layer(std::move(layer)) {
    _page->setFilter(_atlas.minFilter, _atlas.maxFilter);
}

std::shared_ptr<Prop> AtlasAttachmentLoader::createImage(const RegionAttachment& attachment) const {
    const Rect* region = _atlas.findRegion(attachment.name);
    if (!region) return nullptr;
    const Size page = _page->size();
    const auto deck = std::make_shared<QuadDeck>();
    deck->setTexture(_page);
    deck->setRect({0, 0, attachment.width, attachment.height});
    deck->setUVRect({region->xMin / page.width, region->yMax / page.height, region->xMax / page.width,
                     region->yMin / page.height});
    auto prop = std::make_shared<Prop>(deck);
    prop->setPiv({attachment.width / 2.0, attachment.height / 2.0});
    if (_layer) _layer->insert(*prop);
    return prop;
}

}  // namespace pelk
