#pragma once

#include "pelk/render/Texture.h"
#include "pelk/scene/Deck.h"
#include "pelk/skeleton/Atlas.h"
#include "pelk/skeleton/SkeletonData.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace pelk {

/// A skeleton file together with the page that holds its pictures: what all skeletons of one kind share.
class SkeletonModel {
public:
    SkeletonModel(std::shared_ptr<const SkeletonData> data, const Atlas& atlas,
                  std::shared_ptr<TextureSource> page);

    [[nodiscard]] const std::shared_ptr<const SkeletonData>& data() const { return _data; }
    [[nodiscard]] const std::shared_ptr<TextureSource>& page() const { return _page; }

    /// Where on the page each attachment's picture lies, by the attachments' numbers; nothing where the atlas
    /// lacks it.
    [[nodiscard]] const std::vector<std::optional<UVQuad>>& uvs() const;
    /// An area that the skeleton doesn't leave in any of its animations. Nothing for a skin without pictures.
    [[nodiscard]] const std::optional<Rect>& reach(const Skin* skin) const;

private:
    std::shared_ptr<const SkeletonData> _data;
    std::shared_ptr<TextureSource> _page;
    std::vector<std::optional<Rect>> _regions;
    mutable std::vector<std::optional<UVQuad>> _uvs;
    mutable Size _uvPageSize;
    mutable std::map<const Skin*, std::optional<Rect>> _reaches;
};

}  // namespace pelk
