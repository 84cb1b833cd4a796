#pragma once

#include "pelk/base/geometry.h"
#include "pelk/render/Shader.h"
#include "pelk/scene/Prop.h"
#include "quarlo/localization/LocalizedString.h"
#include "quarlo/nui/bits.h"
#include "quarlo/rig/RigActionSettings.h"
#include "quarlo/system/ImageProp.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace quarlo {

struct RigSettings;

/// One animation of several that play together, each on its own track.
struct RigTrack {
    std::string animation;
    /// Seconds into the animation at which it starts.
    std::optional<double> start{};
    /// Seconds at which it stands still.
    std::optional<double> force{};
    /// Takes the setup pose first.
    bool setup = false;
};

struct RigText {
    /// The tag itself when there is none.
    std::optional<LocalizedString> string{};
    /// Key of the configuration's fonts.
    std::string font = "default";
    std::optional<double> size{};
    pelk::Vec2 scale{1, 1};
    pelk::Vec2 offset{};
    std::shared_ptr<pelk::Shader> shader{};
    /// Shows how large the box is.
    bool debug = false;
};

/// A picture or another skeleton that stands in a slot. A picture's name alone fills the attachment, and so
/// does a description without a size. Skeletons that name no scale or shader take over those around them.
struct RigAttachment {
    std::string slot;
    /// Which of the slot's attachments it takes the place of; the first one it shows when empty.
    std::string attachment{};
    std::variant<std::string, std::shared_ptr<RigSettings>, std::shared_ptr<pelk::Prop>, ImageDescription>
        prop;
};

/// What only skeletons of the extended runtime have.
struct RigExtras {
    /// By the code's name for the animation, in place of `animations`.
    std::map<std::string, std::vector<RigTrack>> tracks{};
    std::map<std::string, RigText> tags{};
    std::vector<RigAttachment> attachments{};
    std::vector<RigActionSettings> touch{};
    pelk::Vec2 offset{};
    /// Where it stands in a panel of the layout toolkit, as if it were so large.
    std::optional<pelk::Size> size{};
    nui::Align align = nui::Align::Center;
    std::shared_ptr<pelk::Shader> shader{};
    /// Plays "show" and "hide" when it is shown and hidden.
    bool defaultShow = false, defaultHide = false;
    /// Starts without answering touches.
    bool lock = false;
    /// Whether the skeleton never moves.
    bool noAnim = false;
    /// Tells nobody when an animation ends.
    bool noAnimationCallbacks = false;
    /// Shows how large all text boxes are.
    bool debug = false;
};

}  // namespace quarlo
