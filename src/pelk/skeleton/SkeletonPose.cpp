#include "pelk/skeleton/SkeletonPose.h"

#include <cassert>
#include <cmath>
#include <numbers>

namespace pelk {

SkeletonPose::SkeletonPose(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {
    assert(_data);
    _bones.resize(_data->bones.size());
    _placed.resize(_data->bones.size());
    _slots.resize(_data->slots.size());
    setToBindPose();
    placeBones();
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
}

const RegionAttachment* SkeletonPose::attachmentOf(std::optional<LookId> look) const {
    const Skin* skin = _skin ? _skin : _data->defaultSkin;
    return look && skin ? skin->attachments[*look] : nullptr;
}

void SkeletonPose::placeBones() {
    for (std::size_t i = 0; i < _bones.size(); ++i) {
        const BoneData& data = _data->bones[i];
        const Bone& bone = _bones[i];
        PlacedBone& placed = _placed[i];
        const float oldRotation = placed.rotation;
        if (data.parent) {
            const PlacedBone& parent = _placed[*data.parent];
            placed.x = parent.modelX(bone.x, bone.y);
            placed.y = parent.modelY(bone.x, bone.y);
            placed.rotation = data.inheritRotation ? parent.rotation + bone.rotation : bone.rotation;
            placed.scaleX = data.inheritScale ? parent.scaleX * bone.scaleX : bone.scaleX;
            placed.scaleY = data.inheritScale ? parent.scaleY * bone.scaleY : bone.scaleY;
        } else {
            placed.x = bone.x;
            placed.y = bone.y;
            placed.rotation = bone.rotation;
            placed.scaleX = bone.scaleX;
            placed.scaleY = bone.scaleY;
        }
        // Many bones only shift or grow; sine and cosine are what costs most here.
        if (placed.rotation == oldRotation) continue;
        const float radians = placed.rotation * (std::numbers::pi_v<float> / 180);
        placed.cos = std::cos(radians);
        placed.sin = std::sin(radians);
    }
}

}  // namespace pelk
