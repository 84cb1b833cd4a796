#include "quarlo/nui/NUI.h"

#include <type_traits>

namespace quarlo::nui {
namespace {

std::shared_ptr<Panel> construct(const PanelDescription& description, const std::string& scaler) {
    return std::visit(
        [&]<class Settings>(const Settings& settings) -> std::shared_ptr<Panel> {
            if constexpr (std::is_same_v<Settings, List::Settings>) {
                return std::make_shared<List>(description, scaler, settings);
            } else if constexpr (std::is_same_v<Settings, Grid::Settings>) {
                return std::make_shared<Grid>(description, scaler, settings);
            } else if constexpr (std::is_same_v<Settings, ListView::Settings>) {
                return std::make_shared<ListView>(description, scaler, settings);
            } else if constexpr (std::is_same_v<Settings, Scroll::Settings>) {
                return std::make_shared<Scroll>(description, scaler, settings);
            } else {
                return std::make_shared<Panel>(description, scaler);
            }
        },
        description.type);
}

std::shared_ptr<Panel> build(const PanelDescription& description, const std::string& scalerOfParent) {
    const std::string& scaler = description.scaler ? *description.scaler : scalerOfParent;
    std::vector<Panel::Child> children;
    for (const PanelDescription& child : description.children) children.push_back(build(child, scaler));
    auto panel = construct(description, scaler);
    panel->add(children);
    return panel;
}

}  // namespace

std::shared_ptr<Panel> create(const PanelDescription& description,
                              const std::shared_ptr<pelk::Layer>& layer) {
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
