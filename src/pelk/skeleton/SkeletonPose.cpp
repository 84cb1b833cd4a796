/*
 * Holds the present state of one skeleton: local bone values and slots are written first, then
 * updateWorldTransform turns the bones into places in the skeleton's frame. Those places, which
 * bounds() and boneOf() read, stay as they were until that call comes again. The lists of bones
 * and slots get their sizes from the data in the constructor, so an index means the same here and
 * there.
 */
#include "pelk/skeleton/SkeletonPose.h"

#include "pelk/base/guard.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pelk {

SkeletonPose::SkeletonPose(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {
    // From here on _data is not null, which the other methods rely on without asking.
    if (!expect(_data != nullptr, "a pose needs a skeleton")) _data = std::make_shared<SkeletonData>();
    _bones.resize(_data->bones.size());
    _placed.resize(_data->bones.size());
    _slots.resize(_data->slots.size());
    setToBindPose();
    updateWorldTransform();
}

void SkeletonPose::setToBindPose() {
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        const BoneData& bone = _data->bones[i];
        _bones[i] = {bone.x, bone.y, bone.rotation, bone.scaleX, bone.scaleY};
    }
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        _slots[i].color = _data->slots[i].color;
        setAttachment(i, attachmentOf(_data->slots[i].look));
    }
}

// An unknown name changes neither the skin nor a slot.
bool SkeletonPose::setSkin(std::string_view name) {
    const Skin* skin = _data->findSkin(name);
    if (!skin) return false;
    _skin = skin;
    for (LookId look = 0; look < skin->attachments.size(); ++look) {
        if (skin->attachments[look]) setAttachment(_data->looks[look].slot, skin->attachments[look]);
    }
    return true;
}

void SkeletonPose::setAttachment(std::size_t slot, const RegionAttachment* attachment) {
    Slot& changed = _slots[slot];
    if (changed.attachment && changed.attachment->color) changed.color = {};
    if (attachment && attachment->color) changed.color = *attachment->color;
    changed.attachment = attachment;
    // Putting on the same attachment again also starts its time from zero.
    changed.attachmentTime = _time;
}

const RegionAttachment* SkeletonPose::attachmentOf(std::optional<LookId> look) const {
    // Indexed directly, so the skin's list must reach up to the look asked for.
    return look && skin() ? skin()->attachments[*look] : nullptr;
}

const RegionAttachment* SkeletonPose::getAttachment(std::string_view slotName, std::string_view key) const {
    const auto slot = _data->findSlotIndex(slotName);
    return slot ? attachmentOf(_data->findLook(*slot, key)) : nullptr;
}

// The list isn't resized after construction, so the pointer holds as long as this pose stays in
// place. What is written through it reaches the placed bones with the next updateWorldTransform.
SkeletonPose::Bone* SkeletonPose::findBone(std::string_view name) {
    const auto bone = _data->findBoneIndex(name);
    return bone ? &_bones[*bone] : nullptr;
}

const SkeletonPose::Slot* SkeletonPose::findSlot(std::string_view name) const {
    const auto slot = _data->findSlotIndex(name);
    return slot ? &_slots[*slot] : nullptr;
}

std::optional<Rect> SkeletonPose::bounds() const {
    std::optional<Rect> area;
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        if (!_slots[i].attachment || _slots[i].color.a <= 0) continue;
        for (const auto corner : _slots[i].attachment->corners) {
            const Vec2 point = boneOf(i).model(corner);
            // Starts from the first corner; starting from a rectangle at zero would draw the
            // origin into the area.
            if (!area) area = Rect{point.x, point.y, point.x, point.y};
            area = area->with(point);
        }
    }
    return area;
}

void SkeletonPose::setFlip(bool x, bool y) {
    _sideX = x ? -1 : 1;
    _sideY = y ? -1 : 1;
}

void SkeletonPose::updateWorldTransform() {
    const PlacedBone origin{.scaleX = _sideX, .scaleY = _sideY};
    // Mirroring one axis reverses the sense of rotation, mirroring both restores it. With x
    // mirrored, an unscaled root bone at the origin with 30 degrees gets -30 and scaleX -1, which
    // moves its point (1, 0) from (0.87, 0.5) to (-0.87, 0.5).
    const float turn = _sideX * _sideY;
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        const BoneData& data = _data->bones[i];
        const Bone& bone = _bones[i];
        // One pass is enough because a parent comes before its children and is already placed.
        const PlacedBone& parent = data.parent ? _placed[*data.parent] : origin;
        PlacedBone& placed = _placed[i];

        placed.x = parent.modelX(bone.x, bone.y);
        placed.y = parent.modelY(bone.x, bone.y);
        // A bone that doesn't inherit scale must still be mirrored with the rest, hence the side
        // and not 1.
        placed.scaleX = (data.inheritScale ? parent.scaleX : _sideX) * bone.scaleX;
        placed.scaleY = (data.inheritScale ? parent.scaleY : _sideY) * bone.scaleY;
        const float rotation = (data.inheritRotation ? parent.rotation : 0) + turn * bone.rotation;
        // Many bones only shift or grow; sine and cosine are what costs most here.
        if (rotation == placed.rotation) continue;
        // A new PlacedBone has rotation 0, cosine 1 and sine 0, which agree, so leaving early is
        // right on the first pass too.
        placed.rotation = rotation;
        const float radians = rotation * (std::numbers::pi_v<float> / 180);
        placed.cos = std::cos(radians);
        placed.sin = std::sin(radians);
    }
}

}  // namespace pelk
