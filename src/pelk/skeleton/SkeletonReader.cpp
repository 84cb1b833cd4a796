#include "pelk/skeleton/SkeletonReader.h"

#include "pelk/base/Log.h"
#include "pelk/skeleton/AttachmentLoader.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <stdexcept>

namespace pelk {
namespace {

/// Ends the reading from however deep it is; caught by `readSkeletonData`.
struct BadSkeleton : std::runtime_error {
    using std::runtime_error::runtime_error;
};

const Json& required(const Json& record, std::string_view key) {
    if (const Json* member = findMember(record, key)) return *member;
    throw BadSkeleton("Missing \"" + std::string(key) + "\" in " + record.dump());
}

float number(const Json& record, std::string_view key) {
    if (const auto value = readNumber(record, key)) return static_cast<float>(*value);
    throw BadSkeleton("No number \"" + std::string(key) + "\" in " + record.dump());
}

float numberOr(const Json& record, std::string_view key, float fallback) {
    return static_cast<float>(readNumber(record, key).value_or(fallback));
}

std::string text(const Json& record, std::string_view key) {
    if (auto value = readText(record, key)) return *std::move(value);
    throw BadSkeleton("No text \"" + std::string(key) + "\" in " + record.dump());
}

/// Eight hexadecimal digits rrggbbaa.
SlotColor color(const std::string& digits) {
    std::uint32_t value = 0;
    const char* end = digits.data() + digits.size();
    const auto [parsed, error] = std::from_chars(digits.data(), end, value, 16);
    if (digits.size() != 8 || error != std::errc() || parsed != end) {
        throw BadSkeleton("No colour of the form rrggbbaa: " + digits);
    }
    const auto channel = [&](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

std::optional<SlotColor> colorIfGiven(const Json& record) {
    const auto digits = readText(record, "color");
    return digits ? std::optional(color(*digits)) : std::nullopt;
}

class Reader {
public:
    std::shared_ptr<const SkeletonData> read(const Json& file) {
        for (const Json& record : required(file, "bones")) readBone(record);
        if (const Json* slots = findMember(file, "slots")) {
            for (const Json& record : *slots) readSlot(record);
        }
        if (const Json* skins = findMember(file, "skins")) {
            for (const auto& [name, record] : skins->items()) readSkin(name, record);
        }
        if (const Json* animations = findMember(file, "animations")) {
            for (const auto& [name, record] : animations->items()) readAnimation(name, record);
        }
        // Slots and animations may name looks that a skin lacks.
        for (Skin& skin : _data->skins) skin.attachments.resize(_data->looks.size());
        return _data;
    }

private:
    void readBone(const Json& record) {
        BoneData bone{.name = text(record, "name")};
        if (const auto parent = readText(record, "parent")) {
            bone.parent = _data->findBoneIndex(*parent);
            if (!bone.parent) throw BadSkeleton("Parent bone not found: " + *parent);
        }
        bone.length = numberOr(record, "length", 0);
        bone.x = numberOr(record, "x", 0);
        bone.y = numberOr(record, "y", 0);
        bone.rotation = numberOr(record, "rotation", 0);
        bone.scaleX = numberOr(record, "scaleX", 1);
        bone.scaleY = numberOr(record, "scaleY", 1);
        bone.inheritScale = readBool(record, "inheritScale").value_or(true);
        bone.inheritRotation = readBool(record, "inheritRotation").value_or(true);
        _data->bones.push_back(std::move(bone));
    }

    void readSlot(const Json& record) {
        const std::string boneName = text(record, "bone");
        const auto bone = _data->findBoneIndex(boneName);
        if (!bone) throw BadSkeleton("Slot bone not found: " + boneName);
        SlotData slot{.name = text(record, "name"), .bone = *bone};
        slot.color = colorIfGiven(record).value_or(SlotColor{});
        slot.additive =
            readBool(record, "additive").value_or(false) || readText(record, "blend") == "additive";
        if (const auto key = readText(record, "attachment"))
            slot.look = _data->lookOf(_data->slots.size(), *key);
        _data->slots.push_back(std::move(slot));
    }

    void readSkin(const std::string& name, const Json& record) {
        Skin& skin = _data->skins.emplace_back(Skin{.name = name});
        for (const auto& [slotName, attachments] : record.items()) {
            const auto slot = _data->findSlotIndex(slotName);
            if (!slot) continue;
            for (const auto& [key, attachment] : attachments.items()) {
                _data->addAttachment(skin, *slot, key, readAttachment(key, attachment));
            }
        }
        if (name == "default" || !_data->defaultSkin) _data->defaultSkin = &skin;
    }

    static RegionAttachment readAttachment(const std::string& key, const Json& record) {
        const std::string name = readText(record, "name").value_or(key);
        const std::string type = readText(record, "type").value_or(AttachmentLoader::ATTACHMENT_REGION);
        std::optional<RegionAttachment> attachment = AttachmentLoader().newAttachment(type, name);
        if (!attachment) throw BadSkeleton("Unknown attachment type: " + type + " (" + name + ")");
        attachment->x = numberOr(record, "x", 0);
        attachment->y = numberOr(record, "y", 0);
        attachment->scaleX = numberOr(record, "scaleX", 1);
        attachment->scaleY = numberOr(record, "scaleY", 1);
        attachment->rotation = numberOr(record, "rotation", 0);
        attachment->width = number(record, "width");
        attachment->height = number(record, "height");
        attachment->color = colorIfGiven(record);
        return *attachment;
    }

    void readAnimation(const std::string& name, const Json& record) {
        SkeletonAnimation& animation = _data->animations.emplace_back();
        animation.name = name;
        if (const Json* bones = findMember(record, "bones")) {
            for (const auto& [bone, timelines] : bones->items()) {
                readBoneTimelines(animation, bone, timelines);
            }
        }
        if (const Json* slots = findMember(record, "slots")) {
            for (const auto& [slot, timelines] : slots->items()) {
                readSlotTimelines(animation, slot, timelines);
            }
        }
    }

    void readBoneTimelines(SkeletonAnimation& animation, const std::string& boneName, const Json& record) {
        const auto bone = _data->findBoneIndex(boneName);
        if (!bone) throw BadSkeleton("Bone not found: " + boneName);
        for (const auto& [kind, keys] : record.items()) {
            if (kind == "rotate") {
                addTimeline<1>(animation, animation.rotations, *bone, keys,
                               [](const Json& key) { return std::array{number(key, "angle")}; });
            } else if (kind == "translate") {
                addTimeline<2>(animation, animation.translations, *bone, keys, readPair);
            } else if (kind == "scale") {
                addTimeline<2>(animation, animation.scales, *bone, keys, readPair);
            } else {
                throw BadSkeleton("Invalid timeline type for a bone: " + kind + " (" + boneName + ")");
            }
        }
    }

    void readSlotTimelines(SkeletonAnimation& animation, const std::string& slotName, const Json& record) {
        const auto slot = _data->findSlotIndex(slotName);
        for (const auto& [kind, keys] : record.items()) {
            if (kind != "color" && kind != "attachment") {
                throw BadSkeleton("Invalid frame type for a slot: " + kind + " (" + slotName + ")");
            }
            if (!slot) continue;
            if (kind == "attachment") {
                addLooks(animation, *slot, keys);
                continue;
            }
            addTimeline<4>(animation, animation.colors, *slot, keys, [](const Json& key) {
                const SlotColor c = color(text(key, "color"));
                return std::array{c.r, c.g, c.b, c.a};
            });
        }
    }

    static std::array<float, 2> readPair(const Json& key) {
        return {numberOr(key, "x", 0), numberOr(key, "y", 0)};
    }

    template <std::size_t channels, class ReadValue>
    void addTimeline(SkeletonAnimation& animation, std::vector<Timeline<channels>>& timelines,
                     std::size_t target, const Json& records, ReadValue readValue) {
        Timeline<channels> timeline{.target = target};
        for (const Json& record : records) {
            timeline.keys.push_back({nextTime(timeline.keys, record), readValue(record), std::nullopt});
            if (const Json* curve = findMember(record, "curve")) {
                timeline.keys.back().curve = animation.curves.size();
                animation.curves.push_back(readCurve(*curve));
            }
        }
        if (timeline.keys.empty()) return;
        if constexpr (channels == 1) turnTheShortWay(timeline);
        animation.duration = std::max<double>(animation.duration, timeline.keys.back().time);
        timelines.push_back(std::move(timeline));
    }

    void addLooks(SkeletonAnimation& animation, std::size_t slot, const Json& records) {
        LookTimeline timeline{.slot = slot};
        for (const Json& record : records) {
            const auto key = readText(record, "name");
            timeline.keys.push_back({nextTime(timeline.keys, record),
                                     key ? std::optional(_data->lookOf(slot, *key)) : std::nullopt});
        }
        if (timeline.keys.empty()) return;
        animation.duration = std::max<double>(animation.duration, timeline.keys.back().time);
        animation.looks.push_back(std::move(timeline));
    }

    template <class Key>
    static float nextTime(const std::vector<Key>& keys, const Json& record) {
        const float time = number(record, "time");
        if (!keys.empty() && time < keys.back().time) {
            throw BadSkeleton("Key before the one that it follows: " + record.dump());
        }
        return time;
    }

    static KeyCurve readCurve(const Json& curve) {
        if (curve == "stepped") return KeyCurve::stepped();
        if (!curve.is_array() || curve.size() != 4) return KeyCurve::linear();
        std::array<float, 4> control{};
        for (std::size_t i = 0; i < control.size(); ++i) {
            control[i] = static_cast<float>(asNumber(curve[i]).value_or(0));
        }
        return KeyCurve::bezier(control[0], control[1], control[2], control[3]);
    }

    /// From 170 to -170 degrees are 20, not 340: later angles go on counting from the one before.
    static void turnTheShortWay(Timeline<1>& timeline) {
        for (std::size_t i = 1; i < timeline.keys.size(); ++i) {
            const float before = timeline.keys[i - 1].value[0];
            float& angle = timeline.keys[i].value[0];
            angle = before + shortestTurn(angle - before);
        }
    }

    std::shared_ptr<SkeletonData> _data = std::make_shared<SkeletonData>();
};

}  // namespace

std::shared_ptr<const SkeletonData> readSkeletonData(const std::string& fileName, const Json& document,
                                                     double scale) {
    try {
        const auto drawn = Reader().read(document);
        return scale == 1 ? drawn : scaled(*drawn, scale);
    } catch (const BadSkeleton& error) {
        logLine(Severity::error, "pelk.Skeleton", fileName + ": " + error.what());
        return nullptr;
    }
}

std::shared_ptr<const SkeletonData> scaled(const SkeletonData& drawn, double scale) {
    const auto factor = static_cast<float>(scale);
    const auto data = std::make_shared<SkeletonData>(drawn);
    for (BoneData& bone : data->bones) {
        bone.length *= factor;
        bone.x *= factor;
        bone.y *= factor;
    }
    for (RegionAttachment& attachment : data->attachments) {
        attachment.x *= factor;
        attachment.y *= factor;
        attachment.width *= factor;
        attachment.height *= factor;
        attachment.placeCorners();
    }
    for (SkeletonAnimation& animation : data->animations) {
        for (Timeline<2>& translation : animation.translations) {
            for (auto& key : translation.keys) key.value = {key.value[0] * factor, key.value[1] * factor};
        }
    }
    // The copied skins still point into the skeleton that they come from.
    for (Skin& skin : data->skins) {
        for (const RegionAttachment*& attachment : skin.attachments) {
            if (attachment) attachment = &data->attachments[attachment->number];
        }
        if (drawn.defaultSkin && drawn.defaultSkin->name == skin.name) data->defaultSkin = &skin;
    }
    return data;
}

}  // namespace pelk
