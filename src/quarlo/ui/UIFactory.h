#pragma once

#include "quarlo/ui/UIDescription.h"
#include "quarlo/ui/elements/UIElement.h"

#include <memory>
#include <string>
#include <utility>

namespace quarlo {

/// Builds screens from their descriptions.
class UIFactory {
public:
    /// The elements show on this layer, unless they are given another one.
    explicit UIFactory(std::shared_ptr<pelk::Layer> layer = nullptr) : _layer(std::move(layer)) {}

    /// A factory for elements that get their layer when they are shown.
    static const UIFactory Instance;

    void setLayer(std::shared_ptr<pelk::Layer> layer) { _layer = std::move(layer); }

    /// The element with all its children, not yet shown.
    [[nodiscard]] std::shared_ptr<UIElement> createUI(const UIDescription& description) const;
    /// For a description that is known to be of one kind: `createUI<Rig>({.rig = ...})->setString(...)`.
    template <class Element>
    [[nodiscard]] std::shared_ptr<Element> createUI(const UIDescription& description) const {
        return std::dynamic_pointer_cast<Element>(createUI(description));
    }
    /// One without settings, for who gives them one by one. "container", "image", "list", "scroll" or "rig",
    /// in any case; nullptr for others.
    [[nodiscard]] std::shared_ptr<UIElement> createUIById(const std::string& typeId) const;

private:
    std::shared_ptr<pelk::Layer> _layer;
};

}  // namespace quarlo
