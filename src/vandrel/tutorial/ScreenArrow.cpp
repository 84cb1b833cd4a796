#include "vandrel/tutorial/ScreenArrow.h"

#include "quarlo/system/RenderService.h"
#include "quarlo/system/Unpacker.h"
#include "quarlo/ui/UIFactory.h"
#include "quarlo/ui/elements/ElementRegistry.h"
#include "vandrel/ui/base/WindowController.h"
#include "vandrel/ui/hud/HudController.h"

#include <utility>

namespace vandrel {
namespace {

using namespace quarlo;

/// From the other side of the button.
ScreenArrowSettings turned(ScreenArrowSettings arrow) {
    const std::string ways = "nsew", opposites = "snwe";
    if (const auto way = ways.find(arrow.layout.back()); way != std::string::npos)
        arrow.layout.back() = opposites[way];
    arrow.offset = arrow.offset * -1;
    return arrow;
}

bool isOnScreen(const ScreenArrowSettings& arrow, pelk::Vec2 button) {
    constexpr double reach = 100;  // of its picture
    const double unit = unpacker().multiplier(arrow.method), margin = reach * unit;
    const pelk::Vec2 place = button + pelk::Vec2{arrow.offset.x, -arrow.offset.y} * unit;
    const auto [width, height] = renderService().getWindowSize();
    return place.x >= margin && place.x <= width - margin && place.y >= margin && place.y <= height - margin;
}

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
    // On long phones there is no room above what stands at the top.
    const bool isTurned = !isOnScreen(_settings, *button) && isOnScreen(turned(_settings), *button);
    if (std::exchange(_isTurned, isTurned) != isTurned) hide();
    if (!_view) {
        const ScreenArrowSettings arrow = isTurned ? turned(_settings) : _settings;
        _view = UIFactory(layer).createUI<Rig>(
            {.globalId = "ftue_arrow",
             .depth = 2000,
             .offset = arrow.offset,
             .method = arrow.method,
             .comesAndGoes = true,
             .rig = rig({.file = "ui/ftue/" + arrow.layout + ".json",
                         .animations = {{"show", "appear"}, {"idle", "idle"}, {"hide", "hide"}}})});
        _view->show();
    }
    _view->setWorldPosition(layer->wndToWorld(*button));
}

void ScreenArrow::hide() {
    if (const auto view = std::exchange(_view, nullptr)) view->hide();
}

}  // namespace vandrel
