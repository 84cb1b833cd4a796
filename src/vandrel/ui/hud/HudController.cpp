#include "vandrel/ui/hud/HudController.h"

#include "vandrel/game/base/GameEvents.h"
#include "vandrel/game/map/manipulators/StructureSelector.h"

#include <algorithm>
#include <utility>

namespace vandrel {

using quarlo::Window;

HudController::HudController(std::shared_ptr<pelk::Layer> layer, Listener onScreen)
    : _layer(std::move(layer)),
      _onScreen(std::move(onScreen)),
      _mainBottomHud(std::make_shared<MainBottomHud>(_layer, neighbours)),
      _user(_layer, neighbours),
      _resources(_layer, neighbours),
      _bottomHuds{{_mainBottomHud, {}}} {
    showTop();
    quarlo::events().addEventHandler(*this, {LeavingCity::name, GameEvents::STARTUP});
}

HudController::~HudController() = default;

void HudController::pushBottomHud(std::shared_ptr<Window> hud, Meanwhile meanwhile) {
    if (!_bottomHuds.empty()) _bottomHuds.back().hud->hide();
    _bottomHuds.push_back({std::move(hud), meanwhile});
    showTop();
}

void HudController::popBottomHud() {
    if (_bottomHuds.size() > 1) removeBottomHud(*_bottomHuds.back().hud);
}

void HudController::removeBottomHud(const Window& hud) {
    const auto found = std::find_if(_bottomHuds.begin(), _bottomHuds.end(),
                                    [&](const Entry& entry) { return entry.hud.get() == &hud; });
    if (found == _bottomHuds.end() || found == _bottomHuds.begin()) return;
    const bool wasOnTop = std::next(found) == _bottomHuds.end();
    // Off the stack before it is hidden: some ask to be removed as they close.
    const auto removed = found->hud;
    _bottomHuds.erase(found);
    if (!wasOnTop) return;
    removed->hide();
    showTop();
}

void HudController::showTop() {
    const Entry top = _bottomHuds.back();
    _selectorHold = top.meanwhile.canSelect ? nullptr : getStructureSelector().hold();
    top.hud->show(_layer);
    setScreen(top.hud->analyticsScreen);
}

void HudController::hideBottomHud() { _bottomHuds.back().hud->hide(); }
void HudController::showBottomHud() { _bottomHuds.back().hud->show(_layer); }

void HudController::show() {
    _user.show();
    _resources.show();
}

void HudController::hide() {
    _user.hide();
    _resources.hide();
}

void HudController::setScreen(std::string name) {
    _screen = std::move(name);
    notifyAnalytics();
}

void HudController::setParent(WindowController& parent) {
    _parent = &parent;
    parent.setChild(*this);
    notifyAnalytics();
}

void HudController::notifyAnalytics() {
    if (_parent && _parent->isClear()) _onScreen(getScreen());
}

bool HudController::handleTouch(const std::shared_ptr<quarlo::Touch>& touch) {
    const auto top = _bottomHuds.back().hud;
    if (top->handleTouch(touch)) return true;
    return !neighbours.isShopping() && (_user.handleTouch(touch) || _resources.handleTouch(touch));
}

void HudController::handleEvent(const quarlo::Event& event) {
    if (event == LeavingCity::name) {
        while (_bottomHuds.size() > 1) popBottomHud();
    } else if (_bottomHuds.size() == 1) {
        // A friend's city has buttons of its own.
        hideBottomHud();
        showBottomHud();
    }
}

}  // namespace vandrel
