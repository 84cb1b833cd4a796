/*
 * Joins skeleton data with its atlas and page, and keeps two things it works out only when asked:
 * texture coordinates and the area a skin can cover. The constructor looks up each attachment's
 * picture once, in attachment order, so that an attachment's number also finds its region and its
 * coordinates. Coordinates are worked out anew when the page's size changes; a skin's area is
 * sampled once, on a pose made for that.
 */
#include "pelk/skeleton/SkeletonModel.h"

#include "pelk/skeleton/SkeletonPose.h"

#include <algorithm>

namespace pelk {

SkeletonModel::SkeletonModel(std::shared_ptr<const SkeletonData> data, const Atlas& atlas,
                             std::shared_ptr<TextureSource> page)
    : _data(std::move(data)), _page(std::move(page)) {
    for (const RegionAttachment& attachment : _data->attachments) {
        const Rect* region = atlas.findRegion(attachment.name);
        _regions.push_back(region ? std::optional(*region) : std::nullopt);
    }
    _uvs.resize(_regions.size());
}

const std::vector<std::optional<UVQuad>>& SkeletonModel::uvs() const {
    // The page may still be on its way, and has another size until then.
    const Size page = _page->size();
    if (page == _uvPageSize) return _uvs;
    _uvPageSize = page;
    for (std::size_t i = 0; i < _regions.size(); ++i) {
        if (!_regions[i]) continue;
        // A picture from 64 to 128 on a page 256 wide runs from 0.25 to 0.5.
        const double left = _regions[i]->xMin / page.width, right = _regions[i]->xMax / page.width;
        const double top = _regions[i]->yMin / page.height, bottom = _regions[i]->yMax / page.height;
        _uvs[i] = UVQuad{{{left, top}, {right, top}, {right, bottom}, {left, bottom}}};
    }
    return _uvs;
}

const std::optional<Rect>& SkeletonModel::reach(const Skin* skin) const {
    // An empty result is kept too, so a skin without pictures is sampled only once. Entries of a
    // map stay where they are, so references handed out earlier hold when other skins follow.
    const auto [known, isNew] = _reaches.try_emplace(skin);
    std::optional<Rect>& reach = known->second;
    if (!isNew) return reach;

    SkeletonPose pose(_data);
    if (skin) (void)pose.setSkin(skin->name);
    const auto include = [&] {
        pose.updateWorldTransform();
        const std::optional<Rect> area = pose.bounds();
        if (!area) return;
        if (!reach) reach = area;
        reach = reach->with({area->xMin, area->yMin}).with({area->xMax, area->yMax});
    };
    include();
    constexpr int samples = 16;
    for (const SkeletonAnimation& animation : _data->animations) {
        // Takes in both ends: 17 poses, which for 2 seconds means one every 0.125 seconds.
        for (int i = 0; i <= samples; ++i) {
            animation.apply(pose, animation.duration * i / samples, Playing::once);
            include();
        }
    }
    // What happens between two samples may go a little further.
    if (reach) {
        // An area of 400 by 200 grows by 50 on each side.
        const double margin = std::max(reach->width(), reach->height()) / 8;
        *reach = {reach->xMin - margin, reach->yMin - margin, reach->xMax + margin, reach->yMax + margin};
    }
    return reach;
}

}  // namespace pelk
