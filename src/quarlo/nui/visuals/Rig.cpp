/*
 * Lets a panel drive a RigObject whose hide animation may outlast the visual. hide() notes where
 * the skeleton stands, and the destructor uses that place to free it from the panel's node before
 * a task takes it over.
 */
#include "quarlo/nui/visuals/Rig.h"

#include "pelk/time/Task.h"
#include "quarlo/nui/Extent.h"
#include "quarlo/nui/panels/Panel.h"

#include <utility>

namespace quarlo::nui {
namespace {

std::shared_ptr<RigSettings> scaled(RigSettings settings, const std::string& scaler) {
    // The settings are a copy. A scale of 2 and a factor of 0.5 give 1; an unset scale counts as
    // 1.
    settings.scale = settings.scale.value_or(1) * factorOf(scaler);
    return rig(std::move(settings));
}

// Taken by value, so the coroutine itself keeps the skeleton alive until hiding ends.
pelk::Task leave(std::shared_ptr<RigObject> rig) {
    while (rig->isHiding()) co_await pelk::nextFrame();
}

}  // namespace

Rig::Rig(const RigSettings& settings, const std::string& scaler)
    : _rig(std::make_shared<RigObject>(nullptr, scaled(settings, scaler))) {}

Rig::~Rig() {
    pelk::SkeletonProp& prop = _rig->prop();
    if (!_rig->isHiding() || !prop.getModel()) return;
    prop.setParent(nullptr);
    // Without a parent the local place is the world place, hence the one hide() noted.
    prop.setLoc(_hiddenAt);
    prop.setPriority(prop.getPriority() + 1);  // over what takes its place, with its labels
    pelk::start(leave(std::move(_rig)));
}

Rig& Rig::onTouch(const std::string& slot, const std::string& attachment, Touch::Type phase,
                  RigObject::TouchCallback callback) {
    _rig->onTouch(slot, attachment, phase, std::move(callback));
    return *this;
}

Rig& Rig::clearTouch(const std::string& slot, const std::string& attachment,
                     std::optional<Touch::Type> phase) {
    _rig->clearTouch(slot, attachment, phase);
    return *this;
}

void Rig::show(const std::shared_ptr<pelk::Layer>& layer) {
    _rig->start();
    _rig->show(layer);
}

void Rig::hide(const std::shared_ptr<pelk::Layer>& /*layer*/) {
    _rig->hide();
    _hiddenAt = _rig->prop().getWorldLoc();
    // Stopping at once would cut a running hide animation short.
    if (!_rig->isHiding()) _rig->stop();
}

void Rig::updateLayout(Panel& panel, pelk::Vec2 place) {
    pelk::Prop& prop = _rig->prop();
    prop.setParent(&panel.getNode());
    prop.setLoc(place);
    prop.setPriority(panel.getPriority());
}

}  // namespace quarlo::nui
