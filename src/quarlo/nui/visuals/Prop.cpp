/*
 * Tints a prop once when it is made and, at each layout, hangs it under the panel's node with the
 * panel's priority.
 */
#include "quarlo/nui/visuals/Prop.h"

#include "quarlo/nui/panels/Panel.h"

namespace quarlo::nui {

Prop::Prop(std::shared_ptr<pelk::Prop> prop, const std::optional<pelk::Color>& color)
    : _prop(std::move(prop)) {
    if (_prop && color) _prop->setColor(*color);
}

void Prop::updateLayout(Panel& panel, pelk::Vec2 place) {
    if (!_prop) return;
    _prop->setParent(&panel.getNode());
    _prop->setLoc(place);
    _prop->setPriority(panel.getPriority());
}

}  // namespace quarlo::nui
