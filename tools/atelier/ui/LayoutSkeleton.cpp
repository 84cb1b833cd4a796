#include "atelier/ui/LayoutSkeleton.h"

#include "atelier/ui/Motion.h"
#include "atelier/ui/TextSlot.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

namespace atelier {

namespace {

constexpr const char* body = "body";

// A name that tells what a shared picture shows and how large it is; it lies in the folder of its page.
std::string pictureName(const std::string& page, const PieceOrder& order) {
    std::string name = page.empty() ? "ui/" : page.substr(0, page.rfind('/') + 1);
    name += "pieces/" + order.recipe + "_" + std::to_string(std::lround(order.width)) + "x" +
            std::to_string(std::lround(order.height));
    if (order.pixels != 0.5) name += "_" + std::to_string(std::lround(order.pixels * 1000));
    std::replace(name.begin(), name.end(), ':', '-');
    return name;
}

class SkeletonBuilder {
public:
    explicit SkeletonBuilder(const Layout& layout) : _layout(layout) {}

    LayoutSkeleton build() {
        addBones();
        for (const LayoutItem& item : _layout.items) addItem(item);
        fillOtherSkins();
        for (const LayoutAnimation& animation : _layout.animations) addAnimation(animation);
        restoreWhatOthersMove();
        return std::move(_result);
    }

private:
    // --- bones

    [[nodiscard]] bool movesByItself(const LayoutItem& item) const {
        for (const LayoutAnimation& animation : _layout.animations) {
            for (const LayoutMotion& motion : animation.motions) {
                if (!motion.target.empty() && !isGroup(motion.target) && fits(item.id(), motion.target))
                    return true;
            }
            for (const LayoutTrack& track : animation.tracks) {
                if (track.kind != LayoutTrack::Kind::fade && !isGroup(track.target) &&
                    fits(item.id(), track.target))
                    return true;
            }
        }
        return false;
    }

    [[nodiscard]] bool isGroup(const std::string& name) const {
        return std::any_of(_layout.groups.begin(), _layout.groups.end(),
                           [&](const LayoutGroup& group) { return fits(group.name, name); });
    }

    static std::string groupBone(const std::string& group) { return "group " + group; }

    void addBones() {
        _result.skeleton.add(Bone{.name = body});
        for (const LayoutGroup& group : _layout.groups) {
            _result.skeleton.add(
                Bone{.name = groupBone(group.name), .parent = body, .x = group.place.x, .y = group.place.y});
        }
    }

    // --- slots

    struct SlotRecord {
        std::string bone;
        Point boneShift;  // from the parent of the items to their own bone
        Colour colour;
        bool isGlow, isFaded;
        std::set<std::string> skins;  // those that dress it; empty: all
        std::string key;
    };

    void addItem(const LayoutItem& item) {
        const std::string slot = item.text ? textSlotName(*item.text) : item.slot;
        const std::string key = item.key.empty() ? item.slot : item.key;
        if (!_slots.contains(slot)) addSlot(item, slot, key);
        SlotRecord& record = _slots.at(slot);

        Attachment attachment = attachmentOf(item);
        attachment.x -= record.boneShift.x;
        attachment.y -= record.boneShift.y;

        const std::vector<std::string> skins = skinsOf(item);
        for (const std::string& skin : skins) _result.skeleton.dress(slot, key, attachment, skin);
        if (!item.skins.empty()) record.skins.insert(skins.begin(), skins.end());
    }

    void addSlot(const LayoutItem& item, const std::string& slot, const std::string& key) {
        const std::string parent = item.group.empty() ? body : groupBone(item.group);
        SlotRecord record{.bone = parent,
                          .boneShift = {0, 0},
                          .colour = item.colour,
                          .isGlow = item.isGlow,
                          .isFaded = !item.isTintedByCode,
                          .skins = {},
                          .key = key};
        if (movesByItself(item)) {
            record.bone = "slot " + slot;
            record.boneShift = item.place;
            _result.skeleton.add(
                Bone{.name = record.bone, .parent = parent, .x = item.place.x, .y = item.place.y});
        }
        _result.skeleton.add(Slot{.name = slot,
                                  .bone = record.bone,
                                  .attachment = key,
                                  .colour = item.isGlow ? fade(item.colour, 0) : item.colour,
                                  .isAdditive = item.isGlow});
        _order.push_back(slot);
        _slots.emplace(slot, std::move(record));
    }

    // A text that all looks share stays on its slot when the look changes; one text box thus keeps its words.
    // Pictures are listed in each skin, since the game looks them up in the one that is worn.
    [[nodiscard]] std::vector<std::string> skinsOf(const LayoutItem& item) const {
        if (!item.skins.empty()) return item.skins;
        std::vector<std::string> skins{"default"};
        if (!item.text) skins.insert(skins.end(), _layout.skins.begin(), _layout.skins.end());
        return skins;
    }

    Attachment attachmentOf(const LayoutItem& item) {
        if (item.text) {
            const Rect region = textRegion(item);
            return {.width = region.width, .height = region.height, .x = region.x, .y = region.y};
        }
        Attachment attachment{.width = item.width,
                              .height = item.height,
                              .x = item.place.x,
                              .y = item.place.y,
                              .rotation = item.turn,
                              .picture = emptyPicture,
                              .scale = item.scale};
        if (item.recipe == "empty") return attachment;
        if (item.recipe.starts_with("file:")) {
            attachment.picture = item.recipe.substr(5);
            return attachment;
        }
        const PieceOrder order{item.recipe, item.width, item.height, _layout.pixels, item.line};
        attachment.picture = pictureName(_layout.page, order);
        const Rect room = drawPiece(attachment.picture, order).room;
        attachment.width = room.width;
        attachment.height = room.height;
        attachment.isMirrored = item.isMirrored;
        _result.pictures.emplace(attachment.picture, order);
        return attachment;
    }

    // A slot keeps what it showed when the next look doesn't name it, so looks name what they leave out.
    void fillOtherSkins() {
        std::vector<std::string> skins = _layout.skins;
        for (const std::string& skin : skins) _result.skeleton.addSkin(skin);
        const bool isDefaultWorn = std::ranges::any_of(
            _slots, [](const auto& slot) { return slot.second.skins.contains("default"); });
        if (isDefaultWorn) skins.push_back("default");
        for (const std::string& slot : _order) {
            const SlotRecord& record = _slots.at(slot);
            if (record.skins.empty()) continue;
            for (const std::string& skin : skins) {
                if (record.skins.contains(skin)) continue;
                // A text slot always shows a text, but it may be too small to be seen.
                const Attachment nothing{.width = 2, .height = 2, .picture = emptyPicture, .scale = 0.001};
                _result.skeleton.dress(slot, record.key, nothing, skin);
            }
        }
    }

    // --- animations

    void addAnimation(const LayoutAnimation& source) {
        Animation& animation = _result.skeleton.animation(source.name);
        std::map<std::string, std::vector<Motion::Opacity>> fades;
        for (const LayoutMotion& motion : source.motions) {
            const Motion keys = delayed(motionNamed(motion.preset), motion.delay);
            for (const std::string& bone : bonesOf(motion.target)) {
                BoneMoves& moves = animation.bones[bone];
                append(moves.translate, keys.move);
                append(moves.scale, keys.scale);
                append(moves.rotate, keys.turn);
            }
            if (!keys.fade.empty()) {
                for (const std::string& slot : fadingSlotsOf(motion.target)) fades[slot] = keys.fade;
            }
        }
        for (const std::string& hidden : source.hidden) {
            for (const std::string& slot : fadingSlotsOf(hidden)) fades[slot] = {{0, 0}};
        }
        for (const LayoutTrack& track : source.tracks) addTrack(animation, fades, track);
        for (const auto& [slot, keys] : fades) {
            for (const Motion::Opacity& key : keys) {
                animation.slots[slot].colour.push_back({key.time, fade(_slots.at(slot).colour, key.share)});
            }
        }
        if (source.length > 0) animation.bones[body].translate.push_back({source.length, 0, 0});
        if (source.motions.front().preset != "hold") _animations.push_back(source.name);
    }

    static Motion delayed(Motion motion, double delay) {
        if (delay <= 0) return motion;
        const auto shift = [&](auto& keys) {
            if (keys.empty()) return;
            for (auto& key : keys) key.time += delay;
            auto first = keys.front();
            first.time = 0;
            keys.insert(keys.begin(), first);
        };
        shift(motion.move);
        shift(motion.scale);
        shift(motion.turn);
        shift(motion.fade);
        return motion;
    }

    void addTrack(Animation& animation, std::map<std::string, std::vector<Motion::Opacity>>& fades,
                  const LayoutTrack& track) {
        if (track.kind == LayoutTrack::Kind::fade) {
            for (const std::string& slot : fadingSlotsOf(track.target)) {
                fades[slot].clear();
                for (const auto& key : track.keys) fades[slot].push_back({key[0], key[1]});
            }
            return;
        }
        for (const std::string& bone : bonesOf(track.target)) {
            BoneMoves& moves = animation.bones[bone];
            for (const auto& [time, x, y] : track.keys) {
                if (track.kind == LayoutTrack::Kind::move) moves.translate.push_back({time, x, y});
                if (track.kind == LayoutTrack::Kind::scale) moves.scale.push_back({time, x, y});
                if (track.kind == LayoutTrack::Kind::turn) moves.rotate.push_back({time, x});
            }
        }
    }

    template <class Key>
    static void append(std::vector<Key>& all, const std::vector<Key>& more) {
        all.insert(all.end(), more.begin(), more.end());
    }

    [[nodiscard]] std::vector<std::string> bonesOf(const std::string& target) const {
        if (target.empty()) return {body};
        std::vector<std::string> bones;
        for (const LayoutGroup& group : _layout.groups) {
            if (fits(group.name, target)) bones.push_back(groupBone(group.name));
        }
        if (!bones.empty()) return bones;
        for (const std::string& slot : slotsOf(target)) bones.push_back(_slots.at(slot).bone);
        return bones;
    }

    // Slots whose opacity follows the target; glow copies stay unseen.
    [[nodiscard]] std::vector<std::string> fadingSlotsOf(const std::string& target) const {
        std::vector<std::string> slots = slotsOf(target);
        std::erase_if(slots, [&](const std::string& slot) {
            const SlotRecord& record = _slots.at(slot);
            return record.isGlow || !record.isFaded;
        });
        return slots;
    }

    [[nodiscard]] std::vector<std::string> slotsOf(const std::string& target) const {
        std::vector<std::string> slots;
        for (const LayoutItem& item : _layout.items) {
            const bool isMeant = target.empty() || fits(item.id(), target) ||
                                 (!item.group.empty() && fits(item.group, target));
            const std::string slot = item.text ? textSlotName(*item.text) : item.slot;
            if (isMeant && std::find(slots.begin(), slots.end(), slot) == slots.end()) slots.push_back(slot);
        }
        if (slots.empty() && !target.empty()) {
            throw std::runtime_error(_layout.bundleName + ": an animation names \"" + target +
                                     "\", which isn't there");
        }
        return slots;
    }

    // An animation begins with whatever the last one left, so each sets all that any other changes, unless it
    // is there to hold a pose.
    void restoreWhatOthersMove() {
        std::set<std::string> shifted, scaled, turned, coloured;
        for (const std::string& name : _animations) {
            for (const auto& [bone, moves] : _result.skeleton.animation(name).bones) {
                if (!moves.translate.empty()) shifted.insert(bone);
                if (!moves.scale.empty()) scaled.insert(bone);
                if (!moves.rotate.empty()) turned.insert(bone);
            }
            for (const auto& [slot, moves] : _result.skeleton.animation(name).slots) coloured.insert(slot);
        }
        for (const std::string& name : _animations) {
            Animation& animation = _result.skeleton.animation(name);
            for (const std::string& bone : shifted) {
                if (auto& keys = animation.bones[bone].translate; keys.empty()) keys = {{0, 0, 0}};
            }
            for (const std::string& bone : scaled) {
                if (auto& keys = animation.bones[bone].scale; keys.empty()) keys = {{0, 1, 1}};
            }
            for (const std::string& bone : turned) {
                if (auto& keys = animation.bones[bone].rotate; keys.empty()) keys = {{0, 0}};
            }
            for (const std::string& slot : coloured) {
                if (auto& keys = animation.slots[slot].colour; keys.empty())
                    keys = {{0, _slots.at(slot).colour}};
            }
        }
    }

    const Layout& _layout;
    LayoutSkeleton _result;
    std::vector<std::string> _order, _animations;
    std::map<std::string, SlotRecord> _slots;
};

}  // namespace

LayoutSkeleton buildSkeleton(const Layout& layout) { return SkeletonBuilder(layout).build(); }

}  // namespace atelier
