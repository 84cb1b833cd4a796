/*
 * Builds a tree of panels from a nested description. `build` settles the scaler, makes the
 * children first, then has `construct` make the panel itself from the body that `bodyOf` and
 * `addVisual` fill in. Lengths in units are multiplied on the way by the factor of the scaler in
 * force. `create` shows the tree only when it is finished, and only if there is a layer.
 */
#include "quarlo/nui/NUI.h"

#include "quarlo/nui/visuals/Debug.h"
#include "quarlo/nui/visuals/Rig.h"

#include <type_traits>
#include <utility>

namespace quarlo::nui {
namespace {

// A size or alignment in the description goes before the one that the image or the rig's extras
// bring; a prop or a ready visual brings none here.
void addVisual(Panel::Body& body, const PanelDescription& description, const std::string& scaler) {
    Extent size = description.visualsize;
    std::optional<Align> align = description.visualalign;
    if (description.image) {
        if (!size.isGiven()) size = description.image->size;
        if (!align) align = description.image->align;
        body.visual = std::make_shared<Image>(*description.image, description.color);
    } else if (description.text) {
        // It names the panel, and nothing else shows.
    } else if (description.prop) {
        body.visual = std::make_shared<Prop>(description.prop, description.color);
    } else if (description.visual) {
        body.visual = description.visual;
    } else if (description.rig) {
        const RigExtras& extras = description.rig->extras;
        // The size from the extras counts as units too, and is multiplied below like one from the
        // description.
        if (!size.isGiven() && extras.size) size = {extras.size->width, extras.size->height};
        if (!align) align = extras.align;
        body.visual = std::make_shared<Rig>(*description.rig, scaler);
    }
    body.visualSize = size.inPixels(scaler).value_or(pelk::Size{});
    body.visualAlign = align.value_or(Align::Center);
}

/// Lengths are multiplied by the size method `scaler`.
Panel::Body bodyOf(const PanelDescription& description, const std::string& scaler) {
    const double factor = factorOf(scaler);
    Panel::Body body{.id = description.id,
                     .flags = description.flags,
                     .align = description.align,
                     .pivot = description.pivot * factor,
                     .rot = description.rot,
                     .priority = description.priority,
                     .clipping = description.clipping,
                     .touchable = description.touchable,
                     .visible = description.visible,
                     .lock = description.lock};
    // A zero position leaves `body.pos` at the body's own default.
    if (description.pos != pelk::Vec2{}) body.pos = description.pos * factor;
    if (const auto size = description.size.inPixels(scaler)) {
        body.width = size->width;
        body.height = size->height;
    }
    // These come after `size` so that each replaces its own side: a size of 100 by 50 with a width
    // of 80 gives 160 by 100 under a factor of 2.
    if (description.width) body.width = *description.width * factor;
    if (description.height) body.height = *description.height * factor;
    if (description.debug) {
        body.debug = std::make_shared<Debug>(description.text.value_or(description.id),
                                             description.color.value_or(Debug::DEFAULT_COLOR));
    }
    addVisual(body, description, scaler);
    return body;
}

std::shared_ptr<Panel> construct(const PanelDescription& description, const std::string& scaler) {
    Panel::Body body = bodyOf(description, scaler);
    // The variant's alternative picks the class, and a description without a type becomes a plain
    // `Panel`. Each alternative compiles a single branch, so the body is moved just once.
    return std::visit(
        [&]<class Settings>(const Settings& settings) -> std::shared_ptr<Panel> {
            if constexpr (std::is_same_v<Settings, List::Settings>) {
                return std::make_shared<List>(std::move(body), scaler, settings);
            } else if constexpr (std::is_same_v<Settings, Grid::Settings>) {
                return std::make_shared<Grid>(std::move(body), scaler, settings);
            } else if constexpr (std::is_same_v<Settings, ListView::Settings>) {
                return std::make_shared<ListView>(std::move(body), scaler, settings);
            } else if constexpr (std::is_same_v<Settings, Scroll::Settings>) {
                return std::make_shared<Scroll>(std::move(body), scaler, settings);
            } else {
                return std::make_shared<Panel>(std::move(body));
            }
        },
        description.type);
}

std::shared_ptr<Panel> build(const PanelDescription& description, const std::string& scalerOfParent) {
    // The reference points into the description or to the caller's string, and both outlive the
    // recursion below.
    const std::string& scaler = description.scaler ? *description.scaler : scalerOfParent;
    std::vector<Panel::Child> children;
    // Children inherit the scaler settled here, so one that is set halfway down holds for what
    // lies below until another description names its own.
    for (const PanelDescription& child : description.children) children.push_back(build(child, scaler));
    auto panel = construct(description, scaler);
    panel->add(children);
    return panel;
}

}  // namespace

std::shared_ptr<Panel> create(const PanelDescription& description,
                              const std::shared_ptr<pelk::Layer>& layer) {
    // Nothing is above the outermost panel, so its lengths are pixels unless it names a scaler.
    auto panel = build(description, Scaler::None);
    if (layer) panel->show(layer);
    return panel;
}

std::vector<std::shared_ptr<Panel>> create(const std::vector<PanelDescription>& descriptions,
                                           const std::shared_ptr<pelk::Layer>& layer) {
    std::vector<std::shared_ptr<Panel>> panels;
    for (const PanelDescription& description : descriptions) panels.push_back(create(description, layer));
    return panels;
}

}  // namespace quarlo::nui
