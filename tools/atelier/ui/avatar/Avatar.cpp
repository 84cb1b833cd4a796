/*
 * Builds the player's figure as a skeleton with pictures for the parts of the wardrobe, and a
 * sheet of sample figures. avatarJob reads data/avatar.json when it bakes; buildAvatar then adds
 * the bones, gives each place a slot with its first outfit and its pictures, and adds the
 * animations last. The sheet paints the same places straight onto the pen, without a skeleton.
 * Both draw through drawWardrobePart, whose y grows down from the head, while the joints here
 * count up from the feet.
 */
#include "atelier/ui/avatar/Avatar.h"

#include "atelier/bake/Puppet.h"
#include "atelier/ui/LayoutSkeleton.h"
#include "atelier/ui/avatar/Wardrobe.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>

namespace atelier {

namespace {

using Json = nlohmann::json;

constexpr const char* skeletonName = "peeps/avatar/avatar_attachments.json";
constexpr double unitsOfFigure = 3;  // the figure is drawn small and stands 480 units high

Json readWardrobe(const Art& art) { return Json::parse(readWhole(art.data / "avatar.json")); }

// Where a place of the wardrobe hangs; from the feet, y up.
struct Joint {
    const char* name;
    const char* parent;
    Point place;
};
// The arm joints are the shoulders of Wardrobe.cpp at girth 1: x is 31 * 3 = 93 and y is (108 -
// 45) * 3 = 189. If the shoulders move there, these must follow, or the arms turn about a point
// beside them.
constexpr Point torsoJoint{0, 78}, headJoint{0, 236}, leftArmJoint{-93, 189}, rightArmJoint{93, 189};
constexpr std::array<Joint, 4> joints{{{"torso", "root", torsoJoint},
                                       {"head", "torso", headJoint},
                                       {"arm_left", "torso", leftArmJoint},
                                       {"arm_right", "torso", rightArmJoint}}};

struct Place {
    const char* slot;
    const char* joint;
};
// From back to front: the sheet paints in this order, so hair_back stays behind the head and the
// hat covers hair_top. The legs come before body and pants, which then cover their upper ends.
constexpr std::array<Place, 20> places{{
    {"hair_back", "head"},
    {"leg_left", "root"},
    {"leg_right", "root"},
    {"shoe_left", "root"},
    {"shoe_right", "root"},
    {"pants_leg_left", "root"},
    {"pants_leg_right", "root"},
    {"body", "torso"},
    {"pants", "torso"},
    {"shirt", "torso"},
    {"arm_left", "arm_left"},
    {"sleeve_left", "arm_left"},
    {"arm_right", "arm_right"},
    {"sleeve_right", "arm_right"},
    {"head", "head"},
    {"eyes", "head"},
    {"lips", "head"},
    {"hair_top", "head"},
    {"glasses", "head"},
    {"hat", "head"},
}};

Point jointPlace(const std::string& name) {
    for (const Joint& joint : joints) {
        if (name == joint.name) return joint.place;
    }
    // "root" is not in the table and ends up here, at the origin between the feet.
    return {0, 0};
}

Picture partPicture(const std::string& name, const std::string& part, const std::string& place,
                    const std::string& physique) {
    // Moves the drawing up by 108 * 3 = 324, so that the feet stand at y 0 of the picture. The
    // strings are captured by copy because the drawing runs after this function has returned.
    return {.name = name, .room = {-300, -640, 600, 660}, .draw = [=](Pen& pen) {
                pen.at(0, -figureFeet * unitsOfFigure, unitsOfFigure, 0,
                       [&] { drawWardrobePart(pen, part, place, girthOf(physique)); });
            }};
}

// How the game finds the picture of a part on a place: only clothes are cut for each physique.
std::string pictureName(const Json& wardrobe, const std::string& category, const std::string& part,
                        const std::string& place, const std::string& physique) {
    // On a const object operator[] cannot add a missing key, so each category looked up here must
    // have an entry in attachments_paths.
    const std::string path = wardrobe["attachments_paths"][category];
    if (category == "eyes" || category == "lips") return path + part + "_";
    if (category == "physique") return path + part + "_" + place;
    // The shirt "top_03" on "sleeve_left" gets a name ending in "top_03_skinny_sleeve_left" for a
    // skinny figure.
    const bool isCut = category == "shirt" || category == "pants" || category == "shoes";
    return path + part + "_" + (isCut ? physique + "_" : "") + place;
}

void dress(Puppet& puppet, const Json& wardrobe, const std::string& slot, const std::string& joint) {
    const Json& physiques = wardrobe["all_parts"]["physique"];
    for (const auto& [category, slots] : wardrobe["skin_slots"].items()) {
        if (std::find(slots.begin(), slots.end(), slot) == slots.end()) continue;
        for (const std::string part : wardrobe["all_parts"][category]) {
            if (part.ends_with("none")) continue;
            for (const std::string physique : physiques) {
                // A body is itself a physique, so "skinny" is drawn with its own girth whichever
                // physique the loop has reached.
                const std::string wearer = category == "physique" ? part : physique;
                const std::string name = pictureName(wardrobe, category, part, slot, wearer);
                puppet.wear(slot, name, partPicture(name, part, slot, wearer), jointPlace(joint));
            }
        }
    }
}

// The first outfit, so that the figure is never bare before the game dresses it.
std::string firstOutfit(const Json& wardrobe, const std::string& slot) {
    // The json object hands out its categories sorted by name, and the first one that has this
    // slot decides.
    for (const auto& [category, slots] : wardrobe["skin_slots"].items()) {
        if (std::find(slots.begin(), slots.end(), slot) == slots.end()) continue;
        const std::string part =
            category == "physique" ? "normal" : wardrobe["all_parts"][category][0].get<std::string>();
        return part.ends_with("none") ? emptyPicture : pictureName(wardrobe, category, part, slot, "normal");
    }
    return emptyPicture;
}

std::vector<AngleKey> turns(std::initializer_list<std::pair<double, double>> keys) {
    std::vector<AngleKey> result;
    for (const auto& [time, degrees] : keys) result.push_back({time, degrees, easeInOut});
    return result;
}

void addAnimations(Skeleton& skeleton) {
    Animation& wave = skeleton.animation("idle_01");
    // The arm rises to 128 degrees, swings between 124 and 152 and is down again at 1.9. Each
    // track starts and ends at 0, so the animation can repeat without a jump.
    wave.bones["arm_right"].rotate =
        turns({{0, 0}, {0.4, 128}, {0.65, 152}, {0.9, 124}, {1.15, 152}, {1.4, 128}, {1.9, 0}, {2.4, 0}});
    wave.bones["arm_left"].rotate = turns({{0, 0}, {0.5, -8}, {1.9, 0}});
    wave.bones["head"].rotate = turns({{0, 0}, {0.5, 6}, {1.4, 6}, {1.9, 0}});
    wave.bones["torso"].rotate = turns({{0, 0}, {0.5, 2}, {1.4, 2}, {1.9, 0}});

    for (const char* name : {"idle_02", "idle_02_fat"}) {
        Animation& sway = skeleton.animation(name);
        sway.bones["torso"].rotate = turns({{0, 0}, {0.6, 2.5}, {1.8, -2.5}, {2.4, 0}});
        sway.bones["head"].rotate = turns({{0, 0}, {0.6, -4}, {1.8, 4}, {2.4, 0}});
        sway.bones["arm_left"].rotate = turns({{0, 0}, {0.6, -7}, {1.8, 3}, {2.4, 0}});
        sway.bones["arm_right"].rotate = turns({{0, 0}, {0.6, -3}, {1.8, 7}, {2.4, 0}});
    }
    for (const char* name : {"idle_freeze", "idle_freeze_fat"}) {
        for (const Joint& joint : joints) skeleton.animation(name).bones[joint.name].rotate = {{0, 0}};
    }
}

Puppet buildAvatar(const Json& wardrobe) {
    Puppet puppet;
    for (const Joint& joint : joints) {
        // Joints are measured from the feet but bones from their parent: the head gets y 236 - 78
        // = 158.
        const Point from = jointPlace(joint.parent);
        puppet.skeleton.add(Bone{.name = joint.name,
                                 .parent = joint.parent,
                                 .x = joint.place.x - from.x,
                                 .y = joint.place.y - from.y});
    }
    const Picture nothing{emptyPicture, {-2, -2, 4, 4}, [](Pen&) {}};
    for (const Place& place : places) {
        puppet.skeleton.add(
            Slot{.name = place.slot, .bone = place.joint, .attachment = firstOutfit(wardrobe, place.slot)});
        // firstOutfit may answer emptyPicture, so each slot needs an attachment of that name.
        puppet.skeleton.dress(place.slot, emptyPicture, Attachment{.width = 2, .height = 2});
        dress(puppet, wardrobe, place.slot, place.joint);
    }
    addAnimations(puppet.skeleton);
    return puppet;
}

}  // namespace

Job avatarJob(const Art& art) {
    return {.name = "avatar", .inputs = {art.data / "avatar.json"}, .bake = [art](BundleWriter& bundle) {
                bakePuppets(bundle, "peeps/avatar/avatar.atlas", AtlasFormat::frames,
                            {{skeletonName, buildAvatar(readWardrobe(art))}});
            }};
}

Sheet avatarSheet(const Art& art) {
    return {"avatar", 1400, 760, [art](Pen& pen) {
                pen.rect(0, 0, 1400, 760).fill(mix(grass, teal, 0.35));
                const Json wardrobe = readWardrobe(art);
                const Json& parts = wardrobe["all_parts"];
                // Two rows of eight: figure 9 stands at x 264, y 700. The list of physiques needs
                // three entries, and a list of parts at least one, because the index is taken
                // modulo its size.
                for (int i = 0; i < 16; ++i) {
                    const std::string physique = parts["physique"][i % 3];
                    pen.at(90 + i % 8 * 174, 330 + i / 8 * 370, 1.9, 0, [&] {
                        for (const Place& place : places) {
                            for (const auto& [category, slots] : wardrobe["skin_slots"].items()) {
                                if (std::find(slots.begin(), slots.end(), place.slot) == slots.end())
                                    continue;
                                const Json& choice = parts[category];
                                const std::string part =
                                    category == "physique"
                                        ? physique
                                        : choice[static_cast<size_t>(i) % choice.size()].get<std::string>();
                                pen.at(0, -figureFeet, 1, 0,
                                       [&] { drawWardrobePart(pen, part, place.slot, girthOf(physique)); });
                            }
                        }
                    });
                }
            }};
}

}  // namespace atelier
