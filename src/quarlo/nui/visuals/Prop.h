/*
 * Forwards what a panel asks of a visual to one shared drawable, which subclasses reach through
 * getProp(). The pointer is set in the constructor alone and may be null, so each forwarding
 * method tests it first.
 */
#pragma once

#include "pelk/scene/Prop.h"
#include "quarlo/nui/visuals/Visual.h"

#include <memory>
#include <optional>

namespace quarlo::nui {

/// Anything that can be drawn, such as a text box. Without it nothing shows.
class Prop : public Visual {
public:
    static constexpr const char* kClassName = "quarlo.nui.visuals.Prop";

    explicit Prop(std::shared_ptr<pelk::Prop> prop, const std::optional<pelk::Color>& color = {});

    // Null when the constructor was given null, so test it before use.
    [[nodiscard]] const std::shared_ptr<pelk::Prop>& getProp() const { return _prop; }

    void show(const std::shared_ptr<pelk::Layer>& layer) override {
        if (_prop) layer->insert(*_prop);
    }
    void hide(const std::shared_ptr<pelk::Layer>& layer) override {
        if (_prop) layer->remove(*_prop);
    }
    void updateLayout(Panel& panel, pelk::Vec2 place) override;
    void updateClipping(const std::shared_ptr<pelk::ScissorRect>& rect) override {
        if (_prop) _prop->setScissorRect(rect);
    }

private:
    std::shared_ptr<pelk::Prop> _prop;
};

}  // namespace quarlo::nui
