#pragma once

#include "pelk/render/Texture.h"
#include "pelk/scene/Layer.h"
#include "pelk/skeleton/Atlas.h"
#include "pelk/skeleton/SkeletonData.h"

#include <memory>
#include <optional>
#include <string>

namespace pelk {

/// Decides what the slots of a skeleton file may hold, and what shows it.
class AttachmentLoader {
public:
    static constexpr const char* ATTACHMENT_REGION = "region";

    virtual ~AttachmentLoader() = default;

    /// Nothing for a type that can't be shown.
    [[nodiscard]] virtual std::optional<RegionAttachment> newAttachment(const std::string& type,
                                                                        const std::string& name) const;
    /// nullptr when there is no picture for it.
    [[nodiscard]] virtual std::shared_ptr<Prop> createImage(const RegionAttachment& /*attachment*/) const {
        return nullptr;
    }
};

/// Shows attachments on a layer, with the pictures of one page.
class AtlasAttachmentLoader : public AttachmentLoader {
public:
    /// The page is drawn as the atlas wants it from now on.
    AtlasAttachmentLoader(Atlas atlas, std::shared_ptr<Texture> page, std::shared_ptr<Layer> layer);

    /// Centred on its place, in the attachment's size.
    [[nodiscard]] std::shared_ptr<Prop> createImage(const RegionAttachment& attachment) const override;

private:
    Atlas _atlas;
    std::shared_ptr<Texture> _page;
    std::shared_ptr<Layer> _layer;
};

}  // namespace pelk
