#pragma once

#include "atelier/draw/Geometry.h"
#include "atelier/draw/Palette.h"

#include <array>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace atelier {

enum class Side { start, middle, end };  // left or top, middle, right or bottom

/// A text that the game fills. The code that shows it may scale its box and shift it; the layout says how, so
/// that the text lands where the layout puts it.
struct TextStyle {
    std::string tag;
    int size = 20;  // letter height in half units
    std::optional<Colour> edge{};
    Side horizontal = Side::middle, vertical = Side::middle;
    double boxScaleX = 1, boxScaleY = 1;
    Point offset{0, 0};      // y down, as the code gives it
    bool isForProp = false;  // in a skeleton that the engine's own player draws
    std::string example{};
};

/// One slot of a skeleton: a picture or a text in a box. Places are middles, y up.
struct LayoutItem {
    std::string slot;
    Point place;
    double width, height;
    std::string recipe{};  // of its picture; empty for texts
    std::string key{};     // of its attachment, where it isn't named like the slot
    std::optional<TextStyle> text{};
    Colour colour{1, 1, 1, 1};
    double turn = 0;              // degrees, anticlockwise
    double scale = 1;             // of what the game puts there
    bool isGlow = false;          // lights up while pressed, unseen otherwise
    bool isTintedByCode = false;  // fades leave it alone
    bool isMirrored = false;
    std::string group{};
    std::vector<std::string> skins{};  // none: it belongs to every look
    std::string line{};                // where the recipe names it

    /// What animations call it: texts go by their tag.
    [[nodiscard]] const std::string& id() const { return text ? text->tag : slot; }
};

/// Items that move together around one point.
struct LayoutGroup {
    std::string name;
    Point place;
};

/// What an animation does with one item or group, or with everything.
struct LayoutMotion {
    std::string target;  // empty: everything; a star at the end stands for any ending
    std::string preset;  // "pop", "slide-down:400", "rest" ...
    double delay = 0;
};

/// Keys written by hand: a time and up to two values each.
struct LayoutTrack {
    enum class Kind { move, scale, turn, fade } kind;
    std::string target;
    std::vector<std::array<double, 3>> keys;
};

struct LayoutAnimation {
    std::string name;
    std::vector<LayoutMotion> motions;
    std::vector<LayoutTrack> tracks{};
    std::vector<std::string> hidden{};
    double length = 0;  // it lasts at least so long
};

/// The text description of one skeleton: a person edits it, the atelier bakes it.
struct Layout {
    std::string bundleName;  // the skeleton's file
    std::string page{};      // the atlas for its pictures, where it isn't one of the screens' own
    std::string regions{};   // the atlas of the engine's own player, for skeletons that it plays
    double pixels = 0.5;     // screen pixels for each unit on a screen 1136 pixels wide
    std::vector<LayoutItem> items;
    std::vector<LayoutGroup> groups;
    std::vector<std::string> skins;  // besides "default"
    std::vector<LayoutAnimation> animations;
};

/// Reads a layout file. Throws with the line at fault.
[[nodiscard]] Layout readLayout(const std::filesystem::path& file, const std::string& bundleName);
[[nodiscard]] Layout parseLayout(const std::string& text, const std::string& bundleName);

/// Whether a name fits a pattern whose star at the end stands for any ending.
[[nodiscard]] bool fits(const std::string& name, const std::string& pattern);

}  // namespace atelier
