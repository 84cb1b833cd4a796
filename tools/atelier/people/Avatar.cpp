/*
 * Turns the table in avatar.json into the player's skeleton, its pictures and the icons that parts
 * are chosen by. Bones come first, then each slot gets an empty attachment and one for each part
 * and build, named by AvatarTable; the idle animations are added last. The job bakes that puppet
 * and the icons into two atlases, while the sheet draws the same icons and samples the animations
 * from the skeleton's JSON. Drawing closures hold copies of what they need, since they run after
 * the code that made them has returned.
 */
#include "atelier/people/Avatar.h"

#include "atelier/bake/Atlas.h"
#include "atelier/bake/Puppet.h"
#include "atelier/bake/cycle.h"
#include "atelier/check/SkeletonView.h"
#include "atelier/people/AvatarTable.h"
#include "atelier/people/body.h"

#include <algorithm>
#include <array>

namespace atelier::people {

namespace {

constexpr const char* skeletonName = "peeps/avatar/avatar_attachments.json";
constexpr const char* emptyPicture = "general/empty";
// They index `builds`, so their values have to match its order.
constexpr int normal = 1, curvy = 2;  // builds
// Fills the portrait of 128 x 256 with the tallest hat.
constexpr double avatarScale = 1 / (standardPixels * figurePixel);

// --- the bones

struct Bone {
    // `place` is measured from the feet with y downwards and is not relative to the parent;
    // addBones works out the difference.
    Joint joint;
    const char* name;
    const char* parent;
    Spot place;
};
// Each parent stands before its children, and addBones hands them over in this order. A `parent`
// has to match another entry's `name` exactly.
constexpr std::array<Bone, 5> bones{{{Joint::root, "root", "", {0, 0}},
                                     {Joint::torso, "torso", "root", hips},
                                     {Joint::head, "head", "torso", neck},
                                     {Joint::armLeft, "arm_left", "torso", {-shoulder.x, shoulder.y}},
                                     {Joint::armRight, "arm_right", "torso", shoulder}}};

// The result of the search is dereferenced unchecked, so every joint that a figure slot uses needs
// an entry in `bones`.
const Bone& boneOf(Joint joint) {
    return *std::find_if(bones.begin(), bones.end(), [&](const Bone& bone) { return bone.joint == joint; });
}

// Seen from the feet, with y up as skeletons have it.
Point placeOf(const Bone& bone) { return {bone.place.x * avatarScale, -bone.place.y * avatarScale}; }

void addBones(Skeleton& skeleton) {
    for (const Bone& bone : bones) {
        // The root names no parent, so the search below would find nothing to dereference.
        if (bone.joint == Joint::root) continue;
        const Bone& parent = *std::find_if(bones.begin(), bones.end(), [&](const Bone& other) {
            // Compared as a string, because `==` on two `const char*` would compare addresses.
            return std::string(other.name) == bone.parent;
        });
        // Offsets are relative: the torso gets the whole way from the feet to the hips, the head
        // only the way from the hips to the neck.
        const Point way = placeOf(bone) - placeOf(parent);
        skeleton.add(atelier::Bone{.name = bone.name, .parent = bone.parent, .x = way.x, .y = way.y});
    }
}

// --- the slots with all that can be worn there

Picture partPicture(const std::string& name, const FigureSlot& slot, const Figure& figure) {
    // The room reaches from 400 left to 400 right of the feet, and from 700 above to 40 below
    // them. The slot and figure are captured by copy, as the caller's figure is gone after its
    // loop step.
    return {.name = name, .room = {-400, -700, 800, 740}, .draw = [=](Pen& pen) {
                Brush brush(pen);
                brush.at(0, 0, avatarScale, 0, [&] { slot.draw(brush, figure); });
            }};
}

// Hangs every part of the slot's category on it, once for each build. Part names come from the
// category's chooser, so a category that follows another gets one attachment for each part of the
// one it follows.
void dress(Puppet& puppet, const AvatarTable& table, const FigureSlot& slot) {
    const std::string category = table.categoryOf(slot.name);
    // The pictures are drawn from the feet but hang on a bone, so `wear` is also told where that
    // bone lies from the feet.
    const Point joint = placeOf(boneOf(slot.joint));
    const bool isBody = table.chooserOf(category) == "physique";
    for (const std::string& part : table.partsOf(category)) {
        for (int build = 0; build < static_cast<int>(builds.size()); ++build) {
            Figure figure = table.wearing(part);
            // A body part is itself a build: "curvy" sets `figure.build`, and only that round of
            // the loop keeps it. Clothes go through every build, which the next line sets.
            if (isBody && figure.build != build) continue;
            figure.build = build;
            const std::string name = table.attachment(category, part, slot.name, build);
            puppet.wear(slot.name, name, partPicture(table.picture(category, name), slot, figure), joint);
        }
    }
}

// It starts in the clothes of a new player, cut for a build.
Puppet buildAvatar(const AvatarTable& table, int build) {
    Puppet puppet;
    addBones(puppet.skeleton);
    for (const FigureSlot& slot : figureSlots()) {
        const std::string category = table.categoryOf(slot.name);
        // A build counts as the chosen part of "physique". Elsewhere firstPart gives an empty
        // string for a category that follows another or starts with "none", and the slot then
        // begins with the empty picture.
        const std::string part =
            category == "physique" ? builds[static_cast<size_t>(build)].name : table.firstPart(category);
        puppet.skeleton.add(Slot{
            .name = slot.name,
            .bone = boneOf(slot.joint).name,
            .attachment = part.empty() ? emptyPicture : table.attachment(category, part, slot.name, build)});
        // Every slot gets this attachment, also one that starts dressed, so that the name can be
        // resolved wherever nothing is worn.
        puppet.skeleton.dress(slot.name, emptyPicture, Attachment{.width = 2, .height = 2});
        dress(puppet, table, slot);
    }
    return puppet;
}

// --- how it moves while nobody touches it. Degrees are clockwise, as in `Turns`.

struct Moment {
    double time;
    Turns turns;
};

// Writes a key for all four moving bones at every moment, so none keeps gliding past a pose. Keys
// are appended as given, so moments must come in order of time, and a second call with the same
// name would add to the first. The angles change sign because `Turns` counts clockwise and the
// skeleton, with y up, the other way.
void addMoves(Skeleton& skeleton, const std::string& name, const std::vector<Moment>& moments) {
    auto& moved = skeleton.animation(name).bones;
    for (const auto& [time, turns] : moments) {
        moved["torso"].rotate.push_back({time, -turns.torso, easeInOut});
        moved["head"].rotate.push_back({time, -turns.head, easeInOut});
        moved["arm_left"].rotate.push_back({time, -turns.armLeft, easeInOut});
        moved["arm_right"].rotate.push_back({time, -turns.armRight, easeInOut});
    }
}

// The arms follow the body a little late.
void addSway(Skeleton& skeleton, const std::string& name) {
    // `late` is a share of the cycle: 0.1 of 2.4 seconds is about 0.042. The arms therefore start
    // at phase 0.958, just short of a full round, where the body was 0.1 seconds before.
    constexpr double seconds = 2.4, late = 0.1 / seconds;
    // These degrees go into the keys without the change of sign in addMoves, so they count the
    // skeleton's way. The whole list of keys is replaced, not extended.
    const auto swing = [&](const char* bone, double degrees, double start) {
        skeleton.animation(name).bones[bone].rotate = cycle<AngleKey>(
            seconds, start, [=](double time, double phase) { return AngleKey{time, degrees * wave(phase)}; });
    };
    swing("torso", -2, 0);
    swing("head", 4, 0);
    swing("arm_left", -3, 1 - late);
    swing("arm_right", -3, 1 - late);
}

// Arms that hang farther out rise less.
void addWave(Skeleton& skeleton, const std::string& name, double up) {
    // With `up` at 122 the arm swings between 136 and 116 degrees, with 106 between 120 and 100.
    // It is back at rest by 1.95 and stays there until 2.4 seconds.
    const auto raised = [&](double swing) { return Turns{2, 6, up + swing, -5}; };
    addMoves(skeleton, name,
             {{0, {}},
              {0.4, raised(0)},
              {0.62, raised(14)},
              {0.84, raised(-6)},
              {1.06, raised(14)},
              {1.28, raised(-6)},
              {1.5, raised(14)},
              {1.95, {}},
              {2.4, {}}});
}

// Leans back with a hand on the belly and shakes three times.
void addLaugh(Skeleton& skeleton, const std::string& name, double hand) {
    // A shake of 2 takes the torso from -5 to -3 and the head from -9 to -11, so they move against
    // each other, while a hand at -44 goes to -40.
    const auto leaning = [&](double shake) {
        return Turns{-5 + shake, -9 - shake, hand + shake * 2, -22 - shake};
    };
    addMoves(skeleton, name,
             {{0, {}},
              {0.3, leaning(0)},
              {0.45, leaning(2)},
              {0.6, leaning(0)},
              {0.75, leaning(2)},
              {0.9, leaning(0)},
              {1.05, leaning(2)},
              {1.2, leaning(0)},
              {1.6, {}}});
}

void addLookRound(Skeleton& skeleton, const std::string& name) {
    // Each look is keyed twice to hold it, from 0.5 to 1.4 and from 1.8 to 2.6 seconds; with one
    // key the pose would drift on at once.
    addMoves(skeleton, name,
             {{0, {}},
              {0.5, {0, -5, 0, 0}},
              {1.4, {0, -5, 0, 0}},
              {1.8, {0, 5, 0, 0}},
              {2.6, {0, 5, 0, 0}},
              {3, {}}});
}

// Both sets go into every puppet, whatever its build. The ending "_fat" marks the curvy variant,
// and drawMoments relies on it; "idle_04" serves both.
void addAnimations(Skeleton& skeleton) {
    addWave(skeleton, "idle_01", 122);
    addWave(skeleton, "idle_01_fat", 106);
    for (const char* name : {"idle_02", "idle_02_fat"}) addSway(skeleton, name);
    addLaugh(skeleton, "idle_03", -44);
    addLaugh(skeleton, "idle_03_fat", -58);
    addLookRound(skeleton, "idle_04");
    // A single key at time 0 holds the resting pose.
    for (const char* name : {"idle_freeze", "idle_freeze_fat"}) addMoves(skeleton, name, {{0, {}}});
}

// --- the buttons of the wardrobe

void drawNothing(Brush& brush) {
    // The stroke ends about 34 from the centre, inside the ring's radius of 36.
    brush.ring(disc(0, 0, 36), road, 11);
    brush.stroke({{-24, 24}, {24, -24}}, road, 11);
}

// A part alone as it lies on the figure; a choice of bodies shows them dressed.
void drawPart(Brush& brush, const AvatarTable& table, const std::string& part) {
    const Figure figure = table.wearing(part);
    const std::string category = table.categoryWith(part);
    if (category == "physique") return drawFigure(brush, figure);
    for (const FigureSlot& slot : figureSlots()) {
        // Asking for the chooser also draws the slots of categories that only follow this one.
        if (table.chooserOf(table.categoryOf(slot.name)) == category) drawSlot(brush, slot, figure);
    }
}

Picture buttonPicture(const AvatarTable& table, const std::string& part) {
    constexpr double side = 130, margin = 5, largest = 2.4;
    const std::string name = "ui/popups/character_creator/icon_" + part + "_.png";
    const Rect box = centredRect(side, side);
    if (part.ends_with("none"))
        return {name, box, [](Pen& pen) {
                    Brush brush(pen);
                    drawNothing(brush);
                }};
    // The copy takes the whole table along, so the picture can be drawn after the caller's table
    // is gone.
    const auto draw = [=](Pen& pen) {
        Brush brush(pen);
        drawPart(brush, table, part);
    };
    // Drawn once at full size just to learn which area the part fills; only the room of the result
    // is used.
    const Rect filled = fitted({name, {-160, -300, 320, 320}, draw}, 1).room;
    // The longer side is to fill 120 of the 130. A part of 100 by 60 is scaled by 1.2, but one of
    // 30 by 20 would need 4 and stops at 2.4, so small things stay small.
    const double scale = std::min(largest, (side - 2 * margin) / std::max(filled.width, filled.height));
    // Brings the scaled centre to the middle of the button: a centre at (10, -200) with scale 1.2
    // needs a shift of (-12, 240).
    const Point shift = filled.centre() * -scale;
    return {name, box, [=](Pen& pen) { pen.at(shift.x, shift.y, scale, 0, [&] { draw(pen); }); }};
}

std::vector<Picture> buttonPictures(const AvatarTable& table) {
    std::vector<Picture> pictures;
    for (const std::string& part : table.allParts()) pictures.push_back(buttonPicture(table, part));
    return pictures;
}

Puppet movingAvatar(const AvatarTable& table, int build) {
    Puppet avatar = buildAvatar(table, build);
    addAnimations(avatar.skeleton);
    return avatar;
}

// Some moments of every animation for a build, worked out from the skeleton file itself.
void drawMoments(Pen& pen, const AvatarTable& table, int build) {
    std::map<std::string, Puppet> puppets{{skeletonName, movingAvatar(table, build)}};
    std::map<std::string, Picture> pictures;
    for (Picture& picture : dressPuppets(puppets)) pictures.emplace(picture.name, std::move(picture));
    // The view asks for pictures by the names it meets in the skeleton's JSON; an unknown name
    // yields nothing.
    const SkeletonView view(puppets.at(skeletonName).skeleton.toJson(), [&](const std::string& name) {
        const auto found = pictures.find(name);
        return found == pictures.end() ? std::nullopt : std::optional(found->second);
    });
    double y = 170;
    for (const std::string& animation : view.animations()) {
        const bool isForCurvy = animation.ends_with("_fat");
        // Keeps the variants for this build: curvy shows "idle_01_fat" and skips "idle_01".
        // "idle_04" has no variant and passes for both.
        if (isForCurvy != (build == curvy) && animation != "idle_04") continue;
        constexpr int moments = 7;
        for (int moment = 0; moment < moments; ++moment) {
            // Seven even steps from the start, leaving out the end: an animation of 2.4 seconds is
            // last seen at about 2.06. The length is a double and is multiplied first, so nothing
            // is lost to integer division.
            const double time = view.length(animation) * moment / moments;
            pen.at(moment * 102, y, 0.27, 0, [&] { view.draw(pen, animation, "default", time); });
        }
        pen.text(animation, 0, y + 12, 13, ink);
        y += 170;
    }
}

}  // namespace

Job avatarJob(const Art& art) {
    const std::filesystem::path file = art.data / "avatar.json";
    return {.name = "avatar", .inputs = {file}, .bake = [file](BundleWriter& bundle) {
                const AvatarTable table(file);
                // Only the starting clothes are those of the normal build; the attachments cover
                // all builds.
                bakePuppets(bundle, "peeps/avatar/avatar.atlas", AtlasFormat::frames,
                            {{skeletonName, movingAvatar(table, normal)}});
                bakeAtlas(bundle, "ui/popups/character_creator/parts.atlas", AtlasFormat::frames,
                          buttonPictures(table));
            }};
}

Sheet avatarSheet(const Art& art) {
    return {"avatar", 1500, 1880, [file = art.data / "avatar.json"](Pen& pen) {
                const AvatarTable table(file);
                pen.rect(0, 0, 1500, 1880).fill(mix(grass, teal, 0.35));
                const std::vector<Picture> buttons = buttonPictures(table);
                // Fourteen columns, 104 apart, end at 1462 of 1500. Nine rows, or 126 buttons, end
                // at 942, above the moments that begin at 980.
                for (size_t i = 0; i < buttons.size(); ++i) {
                    const Point at{60 + static_cast<double>(i % 14) * 104,
                                   60 + static_cast<double>(i / 14) * 104};
                    pen.rect(at.x - 50, at.y - 50, 100, 100, 14).fill(i % 2 ? glass : cream);
                    pen.at(at.x, at.y, 0.72, 0, [&] { buttons[i].draw(pen); });
                }
                pen.at({60, 980}, [&] { drawMoments(pen, table, normal); });
                pen.at({810, 980}, [&] { drawMoments(pen, table, curvy); });
            }};
}

}  // namespace atelier::people
