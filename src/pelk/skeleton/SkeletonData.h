#pragma once

#include "pelk/skeleton/SkeletonAnimation.h"

#include <array>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace pelk {

/// Lengths and places are already multiplied by the scale that the file was read with; y grows upwards.
struct BoneData {
    std::string name;
    std::optional<std::size_t> parent;  // always an earlier bone
    float length = 0;
    float x = 0, y = 0;
    float rotation = 0;  // degrees
    float scaleX = 1, scaleY = 1;
    bool inheritScale = true, inheritRotation = true;
};

/// A picture on a slot, placed from the slot's bone.
struct RegionAttachment {
    std::string name;  // of the image
    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    float width = 0, height = 0;
    std::optional<SlotColor> color;  // becomes the slot's when this is put on

    std::size_t number = 0;  // its place in SkeletonData::attachments
    struct Point {
        float x = 0, y = 0;
    };
    /// The corners in the bone's frame: upper left, upper right, lower right, lower left.
    std::array<Point, 4> corners{};
    /// Works out the corners anew, after place or size have changed.
    void placeCorners();
};

/// What a slot may show is known by a key, whose attachment each skin chooses for itself. Every pair of slot
/// and key has a number, so that playing skeletons compare no texts.
using LookId = std::size_t;

struct SlotData {
    std::string name;
    std::size_t bone = 0;
    SlotColor color;
    std::optional<LookId> look;  // at first
    bool additive = false;
};

struct Skin {
    std::string name;
    /// The skin's attachments by look; nullptr where it has nothing for one.
    std::vector<const RegionAttachment*> attachments;
};

/// What a skeleton file holds: bones with parents first, slots from back to front, skins and animations.
/// Read once and shared by all skeletons that are made of it.
class SkeletonData {
public:
    // nullptr, or no index, for what the file lacks.
    [[nodiscard]] const BoneData* findBone(std::string_view name) const;
    [[nodiscard]] const SlotData* findSlot(std::string_view name) const;
    [[nodiscard]] std::optional<std::size_t> findBoneIndex(std::string_view name) const;
    [[nodiscard]] std::optional<std::size_t> findSlotIndex(std::string_view name) const;
    /// "default" stands for the default skin, whatever its name. nullptr when there is none.
    [[nodiscard]] const Skin* findSkin(std::string_view name) const;
    [[nodiscard]] const SkeletonAnimation* findAnimation(std::string_view name) const;
    [[nodiscard]] std::optional<LookId> findLook(std::size_t slot, std::string_view key) const;

    // What a skin of this skeleton has for a slot.

    /// Puts the attachment in place of what the skin had under this key.
    void addAttachment(Skin& skin, std::size_t slot, const std::string& key, RegionAttachment attachment);
    [[nodiscard]] std::vector<std::string> findNamesForSlot(const Skin& skin, std::size_t slot) const;
    [[nodiscard]] std::vector<const RegionAttachment*> findAttachmentsForSlot(const Skin& skin,
                                                                              std::size_t slot) const;
    /// The look's number, found or made.
    LookId lookOf(std::size_t slot, const std::string& key);

    struct Look {
        std::size_t slot;
        std::string key;
    };

    std::vector<BoneData> bones;
    std::vector<SlotData> slots;
    std::vector<Look> looks;
    std::deque<RegionAttachment> attachments;  // skins point into it
    std::deque<Skin> skins;
    const Skin* defaultSkin = nullptr;
    std::deque<SkeletonAnimation> animations;
};

}  // namespace pelk
