#pragma once

#include "pelk/base/geometry.h"
#include "pelk/skeleton/SkeletonData.h"

#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace pelk {

/// One skeleton as it stands now: its bones' and slots' values, which animations change, and where the bones
/// are in the skeleton's frame.
class SkeletonPose {
public:
    explicit SkeletonPose(std::shared_ptr<const SkeletonData> data);

    void setToBindPose();
    /// Puts on what the skin has for each slot; slots that it doesn't name keep theirs. From now on looks
    /// come from this skin alone. false when there is no such skin.
    bool setSkin(std::string_view name);
    void setAttachment(std::size_t slot, const RegionAttachment* attachment);
    /// What the look means in the current skin, or else in the default one; nullptr when it means nothing.
    [[nodiscard]] const RegionAttachment* attachmentOf(std::optional<LookId> look) const;

    /// What the current skin, or else the default one, has for a slot under this key; nullptr when it has
    /// nothing.
    [[nodiscard]] const RegionAttachment* getAttachment(std::string_view slotName,
                                                        std::string_view key) const;
    /// Lets time pass for the slots, which know for how many seconds they have shown what they show.
    void update(double seconds) { _time += seconds; }
    [[nodiscard]] double getAttachmentTime(std::size_t slot) const {
        return _time - _slots[slot].attachmentTime;
    }
    void setAttachmentTime(std::size_t slot, double seconds) {
        _slots[slot].attachmentTime = _time - seconds;
    }

    /// Mirrors the whole skeleton around its origin; seen after the next `updateWorldTransform`.
    void setFlip(bool x, bool y);
    /// Places the bones after their own values have changed.
    void updateWorldTransform();

    /// What the pictures cover that can be seen; nothing when none can.
    [[nodiscard]] std::optional<Rect> bounds() const;

    /// A bone's values from its parent.
    struct Bone {
        float x, y, rotation, scaleX, scaleY;
    };
    /// Place, turn and size of a bone in the skeleton. Turns and sizes add up along the chain on their own,
    /// so nothing is ever skewed.
    struct PlacedBone {
        float x = 0, y = 0;
        float rotation = 0, scaleX = 1, scaleY = 1;
        float cos = 1, sin = 0;  // of the rotation

        [[nodiscard]] Vec2 model(RegionAttachment::Point p) const {
            return {modelX(p.x, p.y), modelY(p.x, p.y)};
        }
        [[nodiscard]] float modelX(float px, float py) const {
            return x + px * cos * scaleX - py * sin * scaleY;
        }
        [[nodiscard]] float modelY(float px, float py) const {
            return y + px * sin * scaleX + py * cos * scaleY;
        }
    };
    struct Slot {
        SlotColor color;
        const RegionAttachment* attachment = nullptr;
        double attachmentTime = 0;  // at which it was put on
    };

    [[nodiscard]] const SkeletonData& data() const { return *_data; }
    [[nodiscard]] const std::shared_ptr<const SkeletonData>& getData() const { return _data; }
    [[nodiscard]] const Skin* skin() const { return _skin ? _skin : _data->defaultSkin; }
    [[nodiscard]] std::span<Bone> bones() { return _bones; }
    /// All others hang on it. nullptr for a skeleton without bones.
    [[nodiscard]] Bone* getRootBone() { return _bones.empty() ? nullptr : _bones.data(); }
    // nullptr for what the skeleton lacks.
    [[nodiscard]] Bone* findBone(std::string_view name);
    [[nodiscard]] const Slot* findSlot(std::string_view name) const;
    [[nodiscard]] std::span<Slot> slots() { return _slots; }
    [[nodiscard]] std::span<const Slot> slots() const { return _slots; }
    [[nodiscard]] std::span<const PlacedBone> placedBones() const { return _placed; }
    [[nodiscard]] const PlacedBone& boneOf(std::size_t slot) const {
        return _placed[_data->slots[slot].bone];
    }

private:
    std::shared_ptr<const SkeletonData> _data;
    const Skin* _skin = nullptr;
    double _time = 0;
    float _sideX = 1, _sideY = 1;  // -1 where mirrored
    std::vector<Bone> _bones;
    std::vector<PlacedBone> _placed;
    std::vector<Slot> _slots;
};

}  // namespace pelk
