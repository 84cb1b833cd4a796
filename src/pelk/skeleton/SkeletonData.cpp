#include "pelk/skeleton/SkeletonData.h"

#include <algorithm>

namespace pelk {
namespace {

template <class List>
std::optional<std::size_t> indexOf(const List& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& e) { return e.name == name; });
    if (found == list.end()) return std::nullopt;
    return static_cast<std::size_t>(found - list.begin());
}

}  // namespace

std::optional<std::size_t> SkeletonData::findBone(std::string_view name) const {
    return indexOf(bones, name);
}

std::optional<std::size_t> SkeletonData::findSlot(std::string_view name) const {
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

}  // namespace pelk
