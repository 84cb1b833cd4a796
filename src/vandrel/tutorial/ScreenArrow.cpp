#include "vandrel/tutorial/ScreenArrow.h"

#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HudController.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

}  // namespace

ScreenArrow::ScreenArrow(ScreenArrowSettings settings) : _settings(std::move(settings)) {}

ScreenArrow::~ScreenArrow() { hide(); }

std::optional<pelk::Vec2> ScreenArrow::findButton() const {
    if (_settings.link.size() != 2) return std::nullopt;
    const auto element = std::dynamic_pointer_cast<Rig>(elementRegistry().find(_settings.link[0]));
    const pelk::Prop* slot =
        element && element->isShowing() ? element->getPropBySlot(_settings.link[1]) : nullptr;
    if (!slot) return std::nullopt;
    const bool isOfHud = element->getLayer() == getHudController().getLayer();
    if (isOfHud && getWindowController().getShown()) return std::nullopt;
    return element->getLayer()->worldToWnd(slot->getWorldLoc());
}

void ScreenArrow::follow() {
    const auto button = findButton();
    if (!button) return hide();
    const auto layer = getTutorialController().getLayers().front();
    if (!_view) {
        _view = UIFactory(layer).createUI<Rig>(
            {.depth = 2000,
             .offset = _settings.offset,
             .method = _settings.method,
             .comesAndGoes = true,
             .rig = rig({.file = "ui/ftue/" + _settings.layout + ".json",
                         .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}}})});
        _view->show();
    }
    _view->setWorldPosition(layer->wndToWorld(*button));
}

void ScreenArrow::hide() {
    if (const auto view = std::exchange(_view, nullptr)) view->hide();
}

}  // namespace vandrel
