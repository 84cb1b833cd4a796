#include "atelier/bake/Skeleton.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <set>
#include <stdexcept>

namespace atelier {
namespace {

using OrderedJson = nlohmann::ordered_json;

// Hundredths are finer than any screen shows and keep the files short.
double rounded(double value) { return std::round(value * 1000) / 1000; }

void setUnless(OrderedJson& record, const char* key, double value, double usual) {
    if (std::abs(value - usual) > 1e-9) record[key] = rounded(value);
}

std::string colourText(Colour c) {
    const auto byte = [](double channel) {
        return static_cast<int>(std::lround(std::clamp(channel, 0.0, 1.0) * 255));
    };
    char text[9];
    std::snprintf(text, sizeof text, "%02x%02x%02x%02x", byte(c.r), byte(c.g), byte(c.b), byte(c.a));
    return text;
}

OrderedJson withCurve(OrderedJson key, const Curve& curve) {
    if (curve.kind == Curve::Kind::stepped) key["curve"] = "stepped";
    if (curve.kind == Curve::Kind::bezier) key["curve"] = curve.control;
    return key;
}

OrderedJson toJson(const AngleKey& key) {
    return withCurve({{"time", rounded(key.time)}, {"angle", rounded(key.degrees)}}, key.curve);
}
OrderedJson toJson(const PairKey& key) {
    return withCurve({{"time", rounded(key.time)}, {"x", rounded(key.x)}, {"y", rounded(key.y)}}, key.curve);
}
OrderedJson toJson(const ColourKey& key) {
    return withCurve({{"time", rounded(key.time)}, {"color", colourText(key.colour)}}, key.curve);
}
OrderedJson toJson(const AttachmentKey& key) {
    return {{"time", rounded(key.time)},
            {"name", key.attachment ? OrderedJson(*key.attachment) : OrderedJson(nullptr)}};
}

template <class Key>
void setTimeline(OrderedJson& moves, const char* kind, const std::vector<Key>& keys) {
    if (keys.empty()) return;
    OrderedJson& timeline = moves[kind] = OrderedJson::array();
    for (const Key& key : keys) timeline.push_back(toJson(key));
}

OrderedJson toJson(const Animation& animation) {
    OrderedJson record = OrderedJson::object();
    for (const auto& [bone, moves] : animation.bones) {
        OrderedJson& timelines = record["bones"][bone] = OrderedJson::object();
        setTimeline(timelines, "rotate", moves.rotate);
        setTimeline(timelines, "translate", moves.translate);
        setTimeline(timelines, "scale", moves.scale);
    }
    for (const auto& [slot, moves] : animation.slots) {
        OrderedJson& timelines = record["slots"][slot] = OrderedJson::object();
        setTimeline(timelines, "color", moves.colour);
        setTimeline(timelines, "attachment", moves.attachment);
    }
    return record;
}

OrderedJson toJson(const Bone& bone) {
    OrderedJson record = {{"name", bone.name}};
    if (!bone.parent.empty()) record["parent"] = bone.parent;
    setUnless(record, "x", bone.x, 0);
    setUnless(record, "y", bone.y, 0);
    setUnless(record, "rotation", bone.rotation, 0);
    setUnless(record, "scaleX", bone.scaleX, 1);
    setUnless(record, "scaleY", bone.scaleY, 1);
    return record;
}

OrderedJson toJson(const Slot& slot) {
    OrderedJson record = {{"name", slot.name}, {"bone", slot.bone}};
    if (const std::string colour = colourText(slot.colour); colour != "ffffffff") record["color"] = colour;
    if (slot.attachment) record["attachment"] = *slot.attachment;
    if (slot.isAdditive) {
        // One player reads the first key, the other the second.
        record["additive"] = true;
        record["blend"] = "additive";
    }
    return record;
}

OrderedJson toJson(const Attachment& attachment) {
    OrderedJson record = OrderedJson::object();
    if (!attachment.picture.empty()) record["name"] = attachment.picture;
    setUnless(record, "x", attachment.x, 0);
    setUnless(record, "y", attachment.y, 0);
    setUnless(record, "rotation", attachment.rotation, 0);
    setUnless(record, "scaleX", attachment.isMirrored ? -attachment.scale : attachment.scale, 1);
    setUnless(record, "scaleY", attachment.scale, 1);
    record["width"] = rounded(attachment.width);
    record["height"] = rounded(attachment.height);
    return record;
}

void require(bool isThere, const std::string& what, const std::string& name) {
    if (!isThere) throw std::runtime_error("the skeleton has no " + what + " named " + name);
}

}  // namespace

Skeleton& Skeleton::add(Bone bone) {
    _bones.push_back(std::move(bone));
    return *this;
}

Skeleton& Skeleton::add(Slot slot) {
    _slots.push_back(std::move(slot));
    return *this;
}

Skeleton& Skeleton::dress(const std::string& slot, const std::string& key, Attachment attachment,
                          const std::string& skin) {
    _skins[skin][slot].insert_or_assign(key, std::move(attachment));
    return *this;
}

Skeleton& Skeleton::addSkin(const std::string& skin) {
    _skins[skin];
    return *this;
}

void Skeleton::check() const {
    std::set<std::string> bones, slots;
    for (const Bone& bone : _bones) {
        if (!bone.parent.empty())
            require(bones.contains(bone.parent), "bone before " + bone.name, bone.parent);
        bones.insert(bone.name);
    }
    for (const Slot& slot : _slots) {
        require(bones.contains(slot.bone), "bone", slot.bone);
        if (!slots.insert(slot.name).second) throw std::runtime_error("two slots are named " + slot.name);
    }
    for (const auto& [name, skin] : _skins) {
        for (const auto& [slot, attachments] : skin) require(slots.contains(slot), "slot", slot);
    }
    const auto hasAttachment = [&](const std::string& slot, const std::string& key) {
        return std::any_of(_skins.begin(), _skins.end(), [&](const auto& entry) {
            const auto found = entry.second.find(slot);
            return found != entry.second.end() && found->second.contains(key);
        });
    };
    for (const Slot& slot : _slots) {
        if (slot.attachment) {
            require(hasAttachment(slot.name, *slot.attachment), "attachment on " + slot.name,
                    *slot.attachment);
        }
    }
    for (const auto& [name, animation] : _animations) {
        for (const auto& [bone, moves] : animation.bones) require(bones.contains(bone), "bone", bone);
        for (const auto& [slot, moves] : animation.slots) {
            require(slots.contains(slot), "slot", slot);
            for (const AttachmentKey& key : moves.attachment) {
                if (!key.attachment) continue;
                require(hasAttachment(slot, *key.attachment), "attachment on " + slot, *key.attachment);
            }
        }
    }
}

std::string Skeleton::toJson() const {
    check();
    OrderedJson file = {
        {"bones", OrderedJson::array()}, {"slots", OrderedJson::array()}, {"skins", OrderedJson::object()}};
    for (const Bone& bone : _bones) file["bones"].push_back(atelier::toJson(bone));
    for (const Slot& slot : _slots) file["slots"].push_back(atelier::toJson(slot));
    for (const auto& [name, skin] : _skins) {
        OrderedJson& slots = file["skins"][name] = OrderedJson::object();
        for (const auto& [slot, attachments] : skin) {
            for (const auto& [key, attachment] : attachments) slots[slot][key] = atelier::toJson(attachment);
        }
    }
    file["animations"] = OrderedJson::object();
    for (const auto& [name, animation] : _animations) file["animations"][name] = atelier::toJson(animation);
    return file.dump() + "\n";
}

}  // namespace atelier
