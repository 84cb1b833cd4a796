#pragma once

#include "pelk/scene/Prop.h"
#include "quarlo/rig/RigSettings.h"
#include "quarlo/ui/UIPosition.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quarlo {

class ListDataAdapter;

enum class Orientation { horizontal, vertical };

struct ImageSettings {
    /// Name of a picture; without one there is nothing to see.
    std::string texture{};
    /// The part of the picture that is shown, over 1 where it repeats: {left, bottom, right, top}.
    pelk::Rect uv{0, 1, 1, 0};
    pelk::Blend blendmode = pelk::Blend::normal;
    bool wrap = false;
};

enum class ItemsDisplayOrder { rightToLeft, leftToRight, topToBottom, bottomToTop };

/// One child after the other, all in view.
struct ListSettings {
    Orientation orientation = Orientation::horizontal;
    /// Where the row lies in the list. A centred horizontal one has its middle on the list's left edge.
    Anchor alignment = Anchor::left;
    /// The order in which the children are meant to be read; they are laid out in the order in which they
    /// were added.
    ItemsDisplayOrder itemsDisplayOrder = ItemsDisplayOrder::leftToRight;
    /// Only above 0.
    double spaceBetweenItems = 0;
    /// The others glide into the gap that a removed child leaves.
    bool smoothRemoval = false;
};

/// One child after the other, moved by the finger.
struct ScrollSettings {
    Orientation orientation = Orientation::horizontal;
    double spaceBetweenItems = 0;
    /// Cuts off what lies outside.
    bool clipping = true;
    /// Goes to the last child of a row, or to the first of a column, whenever one is added.
    bool snapEnd = false;
    /// A column begins with its first child, and `snapEnd` takes it to its last one.
    bool alignToBottom = false;
    /// A row that is shorter than the scroll lies in its middle.
    bool centerElements = false;
    /// A child that is held for `reorderEnableTime` seconds can be moved to another place.
    bool reorderable = false;
    double reorderEnableTime = 0.1;
    /// Makes the children when they come into view.
    std::shared_ptr<ListDataAdapter> adapter{};
};

/// A screen, or a part of one, written down the way it looks:
///
///     _view = factory.createUI({.size = screenSize, .children = {
///         {.id = "panel", .position = {center, center}, .depth = 200, .method = "popups",
///          .rig = rig({.file = "ui/popups/popup.json", .strings = {{"TITLE", title}}})},
///         {.id = "buttons", .position = {center, center}, .depth = 2000, .list = ListSettings{.alignment =
///         center}},
///     }});
///
/// At most one of `rig`, `image`, `list` and `scroll` is given; an element without them only holds others.
/// Lengths are units of the layer, that is pixels of the window.
struct UIDescription {
    /// The name by which the element is found; the tutorial allows and forbids touches by it.
    std::string id{};
    /// The name by which the element is found while it shows, wherever it stands.
    std::string globalId{};
    UIPosition position{};
    pelk::Size size{};
    /// How far the element stands in front of its parent; the highest of several children is in front.
    double depth = 0;
    std::optional<pelk::Color> color{};
    /// Waits for a click. Scrolls and skeletons always take touches.
    bool touchable = false;
    /// Keeps touches away from what lies behind, but does nothing with them.
    bool disabled = false;
    /// Isn't seen itself, but blurs what lies behind the screen.
    bool blur = false;
    /// Keeps its place when the scroll around it is reordered.
    bool reorderLock = false;
    /// Children that are added go in front of the others.
    bool insertToBeginning = false;
    /// Draws a red outline around it.
    bool debug = false;

    /// The way to a skeleton's origin from the element's, in the units of `method`.
    pelk::Vec2 offset{};
    /// Size multiplier of a skeleton.
    std::string method = "default";
    /// A skeleton plays "show" when it appears, and "hide" before it goes.
    bool comesAndGoes = false;
    std::shared_ptr<RigSettings> rig{};
    std::optional<ImageSettings> image{};
    std::optional<ListSettings> list{};
    std::optional<ScrollSettings> scroll{};

    std::vector<UIDescription> children{};
};

}  // namespace quarlo
