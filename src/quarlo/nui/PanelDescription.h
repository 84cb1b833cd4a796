#pragma once

#include "quarlo/nui/Extent.h"
#include "quarlo/nui/bits.h"
#include "quarlo/nui/panels/Grid.h"
#include "quarlo/nui/panels/List.h"
#include "quarlo/nui/panels/ListView.h"
#include "quarlo/nui/panels/Scroll.h"
#include "quarlo/nui/visuals/Image.h"
#include "quarlo/rig/RigSettings.h"

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace quarlo::nui {

/// A panel with all that it holds. `type` says how it lines its children up; without one each stands for
/// itself. Lengths are units of the size method `scaler`.
struct PanelDescription {
    std::string id{};
    std::variant<std::monostate, List::Settings, Grid::Settings, ListView::Settings, Scroll::Settings> type{};
    Flags flags = Flags::None;
    /// The parent's when not given.
    std::optional<std::string> scaler{};

    /// Where it stands in its parent, and how far from there.
    Align align = Align::Center;
    pelk::Vec2 pos{};
    /// The panel's size: that of its content where nothing is given; `width` and `height` go before `size`.
    Extent size{};
    std::optional<double> width{}, height{};
    /// The point, from its middle, that stands in its place and around which it turns.
    pelk::Vec2 pivot{};
    /// Degrees, counter-clockwise.
    double rot = 0;
    /// true cuts off what lies outside, false escapes the rectangles of the parents.
    std::optional<bool> clipping{};
    /// What is added to the parent's priority.
    double priority = 1;
    bool touchable = true;
    /// false waits for a `show` of its own.
    bool visible = true;
    bool lock = false;

    /// Shows the panel's outline with a text, by default the id.
    bool debug = false;
    std::optional<std::string> text{};
    /// The colour of the outline and of a picture.
    std::optional<pelk::Color> color{};

    // What it shows: the first of these. None of the last three stands beside a text.

    std::optional<Image::Settings> image{};
    std::shared_ptr<pelk::Prop> prop{};
    std::shared_ptr<Visual> visual{};
    std::shared_ptr<RigSettings> rig{};
    /// Where that stands in the panel; by default as the picture says.
    Extent visualsize{};
    std::optional<Align> visualalign{};

    std::vector<PanelDescription> children{};
};

}  // namespace quarlo::nui
