#include "pelk/skeleton/SkeletonData.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pelk {
namespace {

template <class List>
std::optional<std::size_t> indexOf(const List& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& e) { return e.name == name; });
    if (found == list.end()) return std::nullopt;
    return static_cast<std::size_t>(found - list.begin());
}

}  // namespace

void RegionAttachment::placeCorners() {
    const float radians = rotation * (std::numbers::pi_v<float> / 180);
    const float cosine = std::cos(radians), sine = std::sin(radians);
    const auto corner = [&](float sideX, float sideY) {
        const float across = sideX * width / 2 * scaleX, up = sideY * height / 2 * scaleY;
        return Point{x + across * cosine - up * sine, y + across * sine + up * cosine};
    };
    corners = {corner(-1, 1), corner(1, 1), corner(1, -1), corner(-1, -1)};
}

const BoneData* SkeletonData::findBone(std::string_view name) const {
    const auto index = indexOf(bones, name);
    return index ? &bones[*index] : nullptr;
}

const SlotData* SkeletonData::findSlot(std::string_view name) const {
    const auto index = indexOf(slots, name);
    return index ? &slots[*index] : nullptr;
}

std::optional<std::size_t> SkeletonData::findBoneIndex(std::string_view name) const {
    return indexOf(bones, name);
}

std::optional<std::size_t> SkeletonData::findSlotIndex(std::string_view name) const {
    return indexOf(slots, name);
}

const Skin* SkeletonData::findSkin(std::string_view name) const {
    if (name == "default") return defaultSkin;
    const auto index = indexOf(skins, name);
    return index ? &skins[*index] : nullptr;
}

const SkeletonAnimation* SkeletonData::findAnimation(std::string_view name) const {
    const auto index = indexOf(animations, name);
    return index ? &animations[*index] : nullptr;
}

std::optional<LookId> SkeletonData::findLook(std::size_t slot, std::string_view key) const {
    const auto found = std::find_if(looks.begin(), looks.end(),
                                    [&](const Look& look) { return look.slot == slot && look.key == key; });
    if (found == looks.end()) return std::nullopt;
    return static_cast<LookId>(found - looks.begin());
}

LookId SkeletonData::lookOf(std::size_t slot, const std::string& key) {
    if (const auto look = findLook(slot, key)) return *look;
    looks.push_back({slot, key});
    return looks.size() - 1;
}

void SkeletonData::addAttachment(Skin& skin, std::size_t slot, const std::string& key,
                                 RegionAttachment attachment) {
    const LookId look = lookOf(slot, key);
    if (look >= skin.attachments.size()) skin.attachments.resize(look + 1);
    attachment.number = attachments.size();
    attachment.placeCorners();
    skin.attachments[look] = &attachments.emplace_back(std::move(attachment));
}

std::vector<std::string> SkeletonData::findNamesForSlot(const Skin& skin, std::size_t slot) const {
    std::vector<std::string> names;
    for (LookId look = 0; look < skin.attachments.size(); ++look) {
        if (skin.attachments[look] && looks[look].slot == slot) names.push_back(looks[look].key);
    }
    return names;
}

std::vector<const RegionAttachment*> SkeletonData::findAttachmentsForSlot(const Skin& skin,
                                                                          std::size_t slot) const {
    std::vector<const RegionAttachment*> found;
    for (LookId look = 0; look < skin.attachments.size(); ++look) {
        if (skin.attachments[look] && looks[look].slot == slot) found.push_back(skin.attachments[look]);
    }
    return found;
}

}  // namespace pelk
