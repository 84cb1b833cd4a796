#pragma once

#include "pelk/base/geometry.h"
#include "quarlo/localization/LocalizedString.h"
#include "quarlo/rig/RigExtras.h"
#include "quarlo/rig/SlotPicture.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace quarlo {

/// Who draws a skeleton.
enum class RigRuntime {
    /// Every slot is a prop of its own that can hold texts, other pictures and touches: screens.
    script,
    /// One prop draws it all: what stands in the city by the hundreds.
    native,
    /// As native, with texts and touches in its slots: the layout toolkit's. It makes a `RigObject` itself.
    extended,
};

struct RigFlip {
    bool x = false, y = false;
};

/// Each from 0 to 255.
struct SlotRgb {
    float red = 255, green = 255, blue = 255;
};

/// How a button answers a finger on one of its `tappable` slots.
struct RigHighlight {
    std::vector<std::string> tappable;
    /// Slots that glow, usually additive copies that are invisible at rest.
    std::vector<std::string> highlight;
    /// Slots that grow.
    std::vector<std::string> zoom;
    /// Keys of the sounds that are played.
    std::vector<std::string> sound;
};

/// Which skeleton to show, and how. Written down with every screen and every object of the map:
///
///     .rig = rig({.file = "ui/popups/button.json",
///                 .animations = {{"show", "appear"}, {"idle", "animation"}},
///                 .strings = {{"BTN_TXT", tr("ok", "OK")}}})
///
/// Elements that are made from one description share it: what one of them writes into it, all show.
struct RigSettings {
    /// Bundle name of the skeleton.
    std::string file;
    /// Bundle name of the text atlas with its pictures; the script runtime takes them from anywhere instead.
    std::string atlas{};
    RigRuntime runtime = RigRuntime::script;
    std::optional<double> scale{};
    std::string skin{};
    RigFlip flip{};
    /// Draw priority; without it the element's depth counts.
    std::optional<double> priority{};
    /// Name that the code uses → name in the file. Others are played under their own names.
    std::map<std::string, std::string> animations{};
    /// Sound that is played with an animation, by the code's name for it.
    std::map<std::string, std::string> sounds{};

    // Script runtime. Texts are known by their tags, pictures by their slots.

    std::map<std::string, LocalizedString> strings{};
    /// Keys of the configuration's fonts.
    std::map<std::string, std::string> fonts{};
    std::map<std::string, double> textSize{};
    std::map<std::string, double> lineSpacing{};
    std::map<std::string, pelk::Vec2> offsets{};
    /// Factors for the width and height of text boxes.
    std::map<std::string, pelk::Vec2> textboxscale{};
    std::map<std::string, SlotPicture> attachmentOverride{};
    /// Red, green and blue in place of what the slot's colour has; its alpha stays.
    std::map<std::string, SlotRgb> colorOverride{};
    std::vector<RigHighlight> highlighting{};
    /// Without it, touches on slots that do nothing stay here.
    bool propagateTouch = true;
    /// Updates at most so many times a second; 0 updates every frame.
    double fps = 0;
    /// Animations that stand still at a time.
    std::map<std::string, double> forceTime{};
    /// Slots that show a picture although their name is that of a text.
    std::set<std::string> ignoreText{};
    /// Draws the bones on top, for whoever looks for a mistake.
    bool debugBones = false;

    // Native runtime.

    /// Whether the end of an animation is told, and followed by the last loop.
    bool needsAnimationCallback = false;
    /// Stays in the pose it starts with.
    bool skipAnimStart = false;
    /// By which its owner on the map finds it.
    std::string id{};

    /// Extended runtime.
    RigExtras extras{};
};

[[nodiscard]] inline std::shared_ptr<RigSettings> rig(RigSettings settings) {
    return std::make_shared<RigSettings>(std::move(settings));
}

/// A skeleton with its place, as descriptions of screens and map objects give it.
struct RigDescription {
    std::shared_ptr<RigSettings> rig;
    /// Of the skeleton's origin from its owner's.
    pelk::Vec2 offset{};
    /// Size multiplier for the offset and the scale.
    std::string method = "default";
    std::optional<double> depth{};
};

}  // namespace quarlo
